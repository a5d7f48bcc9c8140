#pragma once

#include "lib/core/BaseObject.h"

#include <type_traits>

namespace qor::gui {
class TComponent;
}

namespace qor::document {

/// An argument of an interface code: a number or a pointer, as the code says.
class TInterfaceArg
{
public:
    TInterfaceArg() = default;

    template <typename Number>
    requires std::is_integral_v<Number> || std::is_enum_v<Number> TInterfaceArg(Number number)
        : m_number(static_cast<std::intptr_t>(number))
    {}

    TInterfaceArg(const void* pointer) : m_pointer(const_cast<void*>(pointer)) {}

    int Int() const { return static_cast<int>(m_number); }
    bool Bool() const { return m_number != 0 || m_pointer != nullptr; }
    /// All bits of a message parameter.
    std::intptr_t Param() const { return m_pointer ? reinterpret_cast<std::intptr_t>(m_pointer) : m_number; }

    /// `T` must be the very class that the sender pointed to, not a base of it. Null for a number.
    template <typename T>
    T* As() const
    {
        return static_cast<T*>(m_pointer);
    }

private:
    std::intptr_t m_number = 0;
    void* m_pointer = nullptr;
};

/// The menus, tool bars and panels of an editor or of one of its modes, as the handlers see them.
class TGraphInterface : public core::TBaseObject
{
public:
    explicit TGraphInterface(gui::TComponent* owner = nullptr) : m_owner(owner) {}

    /// The topic that F1 opens over the canvas.
    int HelpContext = 0;

    gui::TComponent* Owner() const { return m_owner; }

    /// False for a code that it does not know.
    virtual bool HandleCommand(int /*code*/, TInterfaceArg /*first*/, TInterfaceArg /*second*/) { return false; }

private:
    gui::TComponent* m_owner;
};

} // namespace qor::document
