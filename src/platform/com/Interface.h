#pragma once

// One declaration of an interface gives the abstract class, its proxy, its dispatcher and its introspection data:
//
//   QOR_INTERFACE(IShelf, com::IUnknown, "{5E0C2B1A-...}",
//       (int, get_Count),
//       (bool, Find, (const std::string&, name), (int&, place)));
//
// A method is (result, name, (type, parameter)...), and a non-const reference is an output. Marshal.h has the types.
// An object derives from all its interfaces, virtually where a base class has one of them already, and fails a call
// by throwing. On the bus the interface is "com.qorsoft.IShelf"; a caller may name any interface of the object, or
// none, for any of its methods.

#include "platform/com/Marshal.h"

// clang-format off
#define QOR_INTERFACE(Name, Base, id, ...)                                                                  \
    class Name : public virtual Base                                                                        \
    {                                                                                                       \
        using TDeclared = Name;                                                                             \
                                                                                                            \
    public:                                                                                                 \
        Name() { Implements(Describe()); }                                                                  \
        QOR_COM_METHODS(QOR_COM_DECLARE, __VA_ARGS__)                                                       \
                                                                                                            \
        static const ::qor::com::TInterfaceInfo& Describe()                                                 \
        {                                                                                                   \
            static const ::qor::com::TInterfaceInfo info{#Name, id,                                         \
                                                         {QOR_COM_METHODS(QOR_COM_DESCRIBE, __VA_ARGS__)}}; \
            return info;                                                                                    \
        }                                                                                                   \
                                                                                                            \
        template <class Interface>                                                                          \
        class TProxy : public Base::TProxy<Interface>                                                       \
        {                                                                                                   \
        public:                                                                                             \
            explicit TProxy(std::shared_ptr<::qor::com::TChannel> channel)                                  \
                : Base::TProxy<Interface>(std::move(channel)) {}                                            \
            QOR_COM_METHODS(QOR_COM_FORWARD, __VA_ARGS__)                                                   \
        };                                                                                                  \
    }

#define QOR_COM_CALL(name) ::qor::com::detail::TCall<decltype(&TDeclared::name)>
#define QOR_COM_DECLARE(Result, name, ...) virtual Result name(QOR_COM_LIST(QOR_COM_PARAMETER, __VA_ARGS__)) = 0;
#define QOR_COM_DESCRIBE(Result, name, ...) \
    QOR_COM_CALL(name)::Describe<&TDeclared::name>(#name, {QOR_COM_LIST(QOR_COM_QUOTED, __VA_ARGS__)}),
#define QOR_COM_FORWARD(Result, name, ...)                                                                     \
    Result name(QOR_COM_LIST(QOR_COM_PARAMETER, __VA_ARGS__)) override                                         \
    {                                                                                                          \
        return QOR_COM_CALL(name)::Send(*this->Channel(), #name                                                \
                                        __VA_OPT__(,) QOR_COM_LIST(QOR_COM_ARGUMENT, __VA_ARGS__));            \
    }

#define QOR_COM_PARAMETER(Type, name) Type name
#define QOR_COM_ARGUMENT(Type, name) name
#define QOR_COM_QUOTED(Type, name) #name

// Applies a macro to each of up to 80 methods; every rescan of the text unrolls one more.
#define QOR_COM_METHODS(apply, ...) __VA_OPT__(QOR_COM_RESCAN(QOR_COM_METHOD(apply, __VA_ARGS__)))
#define QOR_COM_METHOD(apply, first, ...) apply first __VA_OPT__(QOR_COM_AGAIN QOR_COM_LATER(apply, __VA_ARGS__))
#define QOR_COM_AGAIN() QOR_COM_METHOD
#define QOR_COM_LATER ()
#define QOR_COM_RESCAN(...) QOR_COM_RESCAN2(QOR_COM_RESCAN2(QOR_COM_RESCAN2(QOR_COM_RESCAN2(__VA_ARGS__))))
#define QOR_COM_RESCAN2(...) QOR_COM_RESCAN1(QOR_COM_RESCAN1(QOR_COM_RESCAN1(QOR_COM_RESCAN1(__VA_ARGS__))))
#define QOR_COM_RESCAN1(...) QOR_COM_RESCAN0(QOR_COM_RESCAN0(QOR_COM_RESCAN0(QOR_COM_RESCAN0(__VA_ARGS__))))
#define QOR_COM_RESCAN0(...) __VA_ARGS__

// Applies a macro to each of up to 8 parameters, with commas between them.
#define QOR_COM_LIST(apply, ...) __VA_OPT__(QOR_COM_LIST1(apply, __VA_ARGS__))
#define QOR_COM_LIST1(apply, first, ...) apply first __VA_OPT__(, QOR_COM_LIST2(apply, __VA_ARGS__))
#define QOR_COM_LIST2(apply, first, ...) apply first __VA_OPT__(, QOR_COM_LIST3(apply, __VA_ARGS__))
#define QOR_COM_LIST3(apply, first, ...) apply first __VA_OPT__(, QOR_COM_LIST4(apply, __VA_ARGS__))
#define QOR_COM_LIST4(apply, first, ...) apply first __VA_OPT__(, QOR_COM_LIST5(apply, __VA_ARGS__))
#define QOR_COM_LIST5(apply, first, ...) apply first __VA_OPT__(, QOR_COM_LIST6(apply, __VA_ARGS__))
#define QOR_COM_LIST6(apply, first, ...) apply first __VA_OPT__(, QOR_COM_LIST7(apply, __VA_ARGS__))
#define QOR_COM_LIST7(apply, first, ...) apply first __VA_OPT__(, QOR_COM_LIST8(apply, __VA_ARGS__))
#define QOR_COM_LIST8(apply, last) apply last
// clang-format on
