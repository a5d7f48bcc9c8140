#pragma once

#include "platform/com/Variant.h"

#include <string_view>

namespace qor::com {

struct TArgumentInfo
{
    std::string_view Name;
    std::string Signature; ///< the D-Bus type
};

struct TMethodInfo
{
    std::string_view Name;
    std::vector<TArgumentInfo> Inputs;
    std::vector<TArgumentInfo> Outputs; ///< the reference parameters, then the result
    TVariantArray (*Invoke)(IUnknown& object, const TVariantArray& inputs) = nullptr;
};

/// What a type library would tell of an interface. Inherited methods are listed with the base.
struct TInterfaceInfo
{
    std::string_view Name;
    std::string_view Id;
    std::vector<TMethodInfo> Methods;

    const TMethodInfo* FindMethod(std::string_view name) const;
};

/// Carries the calls of a proxy out of the process.
class TChannel
{
public:
    virtual ~TChannel() = default;
    virtual TVariantArray Call(const TInterfaceInfo& interface, const TMethodInfo& method,
                               const TVariantArray& inputs) = 0;
};

/// The root of every interface (see Interface.h). Make objects with std::make_shared.
class IUnknown : public std::enable_shared_from_this<IUnknown>
{
public:
    IUnknown() = default;
    IUnknown(const IUnknown&) = delete;
    IUnknown& operator=(const IUnknown&) = delete;
    virtual ~IUnknown();

    /// Null for an object of this process.
    const std::shared_ptr<TChannel>& Channel() const { return m_channel; }
    const std::vector<const TInterfaceInfo*>& Interfaces() const { return m_interfaces; }
    const std::vector<const TInterfaceInfo*>& EventInterfaces() const { return m_eventInterfaces; }

    template <class Interface>
    class TProxy : public Interface
    {
    public:
        explicit TProxy(std::shared_ptr<TChannel> channel) { this->m_channel = std::move(channel); }
    };

protected:
    void Implements(const TInterfaceInfo& interface) { m_interfaces.push_back(&interface); }

    /// A call on the answer goes to the clients of this object as a signal. It must not outlive the object.
    template <class Events>
    TRef<Events> MakeEventSource()
    {
        return std::make_shared<typename Events::template TProxy<Events>>(OpenEventChannel(Events::Describe()));
    }

    template <class Interface>
    TRef<Interface> Self()
    {
        return std::dynamic_pointer_cast<Interface>(shared_from_this());
    }

private:
    std::shared_ptr<TChannel> OpenEventChannel(const TInterfaceInfo& events);

    std::shared_ptr<TChannel> m_channel;
    std::vector<const TInterfaceInfo*> m_interfaces;
    std::vector<const TInterfaceInfo*> m_eventInterfaces;
};

/// Asks the process that the object lives in.
bool Supports(IUnknown& object, const TInterfaceInfo& interface);

/// Null for a local object of another kind. A remote one is taken on trust: if it is another kind, its calls fail.
template <class Interface>
TRef<Interface> AssumeInterface(const TRef<IUnknown>& object)
{
    if (auto same = std::dynamic_pointer_cast<Interface>(object); same || !object || !object->Channel())
        return same;
    return std::make_shared<typename Interface::template TProxy<Interface>>(object->Channel());
}

/// Null when the object lacks the interface.
template <class Interface>
TRef<Interface> QueryInterface(const TRef<IUnknown>& object)
{
    return object && Supports(*object, Interface::Describe()) ? AssumeInterface<Interface>(object) : nullptr;
}

} // namespace qor::com
