#include "platform/com/Unknown.h"

#include "platform/com/bus/Channels.h"

#include <algorithm>

namespace qor::com {

const TMethodInfo* TInterfaceInfo::FindMethod(std::string_view name) const
{
    const auto found = std::ranges::find(Methods, name, &TMethodInfo::Name);
    return found == Methods.end() ? nullptr : &*found;
}

IUnknown::~IUnknown() = default;

std::shared_ptr<TChannel> IUnknown::OpenEventChannel(const TInterfaceInfo& events)
{
    m_eventInterfaces.push_back(&events);
    return std::make_shared<TEventChannel>(*this);
}

bool Supports(IUnknown& object, const TInterfaceInfo& interface)
{
    if (std::ranges::count(object.Interfaces(), interface.Id, &TInterfaceInfo::Id) != 0)
        return true;
    auto* remote = dynamic_cast<TRemoteChannel*>(object.Channel().get());
    return remote && remote->Supports(interface);
}

} // namespace qor::com
