#pragma once

// How the C++ types of parameters become variants, and from that the two ends of a call.

#include "platform/com/Unknown.h"
#include "platform/system/CodePages.h"

#include <array>
#include <tuple>

namespace qor::com {

template <typename T>
struct TMarshal;

namespace detail {

template <typename T, typename Stored, char... Code>
struct TMarshalAs
{
    static std::string Signature() { return {Code...}; }
    static TVariant Pack(const T& value) { return static_cast<Stored>(value); }

    static T Unpack(const TVariant& value)
    {
        // Script languages send a whole number as a plain integer, whatever the method wants.
        if constexpr (std::is_arithmetic_v<Stored>)
            if (const auto* whole = value.GetIf<std::int32_t>())
                return static_cast<T>(*whole);
        return static_cast<T>(value.As<Stored>());
    }
};

} // namespace detail

// clang-format off
template <> struct TMarshal<bool> : detail::TMarshalAs<bool, bool, 'b'> {};
template <> struct TMarshal<std::int32_t> : detail::TMarshalAs<std::int32_t, std::int32_t, 'i'> {};
template <> struct TMarshal<std::uint32_t> : detail::TMarshalAs<std::uint32_t, std::uint32_t, 'u'> {};
template <> struct TMarshal<std::int64_t> : detail::TMarshalAs<std::int64_t, std::int64_t, 'x'> {};
template <> struct TMarshal<double> : detail::TMarshalAs<double, double, 'd'> {};
template <> struct TMarshal<TNativeText> : detail::TMarshalAs<TNativeText, std::string, 's'> {};
template <> struct TMarshal<TBytes> : detail::TMarshalAs<TBytes, TBytes, 'a', 'y'> {};
template <> struct TMarshal<TVariantArray> : detail::TMarshalAs<TVariantArray, TVariantArray, 'a', 'v'> {};
template <typename T> requires std::is_enum_v<T> struct TMarshal<T> : detail::TMarshalAs<T, std::int32_t, 'i'> {};
// clang-format on

template <>
struct TMarshal<std::string>
{
    static std::string Signature() { return "s"; }
    static TVariant Pack(const std::string& text) { return system::ToUtf8(text); }
    static std::string Unpack(const TVariant& value) { return system::FromUtf8(value.As<std::string>()); }
};

template <>
struct TMarshal<TVariant>
{
    static std::string Signature() { return "v"; }
    static TVariant Pack(const TVariant& value) { return value; }
    static TVariant Unpack(const TVariant& value) { return value; }
};

template <class Interface>
struct TMarshal<TRef<Interface>>
{
    static std::string Signature() { return "o"; }
    static TVariant Pack(const TRef<Interface>& object) { return TRef<IUnknown>(object); }
    static TRef<Interface> Unpack(const TVariant& value)
    {
        return AssumeInterface<Interface>(value.As<TRef<IUnknown>>());
    }
};

template <typename T>
using TMarshalOf = TMarshal<std::remove_cvref_t<T>>;

/// A struct that lists its fields, none of them a TVariant: `auto Fields() { return std::tie(X, Y); }`.
template <typename T>
concept Record = requires(T record)
{
    record.Fields();
};

template <Record T>
struct TMarshal<T>
{
    static std::string Signature()
    {
        T record;
        return std::apply([](auto&... field) { return "(" + (TMarshalOf<decltype(field)>::Signature() + ...) + ")"; },
                          record.Fields());
    }

    static TVariant Pack(T record)
    {
        return std::apply([](auto&... field) { return TRecord{{TMarshalOf<decltype(field)>::Pack(field)...}}; },
                          record.Fields());
    }

    static T Unpack(const TVariant& value)
    {
        const TVariantArray& values = value.As<TRecord>().Fields;
        T record;
        std::size_t next = 0;
        std::apply([&](auto&... field) { ((field = TMarshalOf<decltype(field)>::Unpack(values.at(next++))), ...); },
                   record.Fields());
        return record;
    }
};

namespace detail {

template <typename Parameter>
inline constexpr bool IsOutput = std::is_reference_v<Parameter> && !std::is_const_v<std::remove_reference_t<Parameter>>;

/// These two pass over the parameters of the other direction.
template <bool Outputs, typename Parameter>
void PackIf(TVariantArray& values, const std::remove_cvref_t<Parameter>& argument)
{
    if constexpr (IsOutput<Parameter> == Outputs)
        values.push_back(TMarshalOf<Parameter>::Pack(argument));
}

template <bool Outputs, typename Parameter>
void UnpackIf(const TVariantArray& values, std::size_t& next, std::remove_reference_t<Parameter>& argument)
{
    if constexpr (IsOutput<Parameter> == Outputs)
        argument = TMarshalOf<Parameter>::Unpack(values.at(next++));
}

template <typename Method>
struct TCall;

template <typename Result, class Interface, typename... Parameters>
struct TCall<Result (Interface::*)(Parameters...)>
{
    /// The caller's end.
    static Result Send(TChannel& channel, std::string_view name, Parameters... arguments)
    {
        TVariantArray inputs;
        (PackIf<false, Parameters>(inputs, arguments), ...);
        const TInterfaceInfo& info = Interface::Describe();
        const TVariantArray outputs = channel.Call(info, *info.FindMethod(name), inputs);
        [[maybe_unused]] std::size_t next = 0;
        (UnpackIf<true, Parameters>(outputs, next, arguments), ...);
        if constexpr (!std::is_void_v<Result>)
            return TMarshal<Result>::Unpack(outputs.at(next));
    }

    /// The object's end.
    template <auto Method>
    static TVariantArray Serve(IUnknown& object, const TVariantArray& inputs)
    {
        const auto call = [&](std::remove_cvref_t<Parameters>... arguments) {
            [[maybe_unused]] std::size_t next = 0;
            (UnpackIf<false, std::conditional_t<IsOutput<Parameters>, Parameters, decltype(arguments)>>(inputs, next,
                                                                                                        arguments),
             ...);
            auto& target = dynamic_cast<Interface&>(object);
            TVariant result;
            if constexpr (std::is_void_v<Result>)
                (target.*Method)(arguments...);
            else
                result = TMarshal<Result>::Pack((target.*Method)(arguments...));

            TVariantArray outputs;
            (PackIf<true, Parameters>(outputs, arguments), ...);
            if constexpr (!std::is_void_v<Result>)
                outputs.push_back(std::move(result));
            return outputs;
        };
        return call(std::remove_cvref_t<Parameters>{}...);
    }

    template <auto Method>
    static TMethodInfo Describe(std::string_view name,
                                [[maybe_unused]] std::array<std::string_view, sizeof...(Parameters)> parameterNames)
    {
        TMethodInfo info{name, {}, {}, &Serve<Method>};
        [[maybe_unused]] std::size_t next = 0;
        ((IsOutput<Parameters> ? info.Outputs : info.Inputs)
             .push_back({parameterNames[next++], TMarshalOf<Parameters>::Signature()}),
         ...);
        if constexpr (!std::is_void_v<Result>)
            info.Outputs.push_back({"result", TMarshal<Result>::Signature()});
        return info;
    }
};

} // namespace detail
} // namespace qor::com
