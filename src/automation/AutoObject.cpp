#include "automation/AutoObject.h"

#include "platform/system/Process.h"

#include <map>

namespace qor::automation {

namespace {

std::map<int, TAutoObjectSimple*> LiveObjects;
int LastId = 0;

} // namespace

TAutoObjectSimple::TAutoObjectSimple() : m_id(++LastId)
{
    LiveObjects[m_id] = this;
}

TAutoObjectSimple::~TAutoObjectSimple()
{
    LiveObjects.erase(m_id);
}

QorObjectIdentity TAutoObjectSimple::GetIdentity()
{
    return {system::GetCurrentProcessId(), m_id};
}

TAutoObjectSimple* IdentityToObject(const QorObjectIdentity& identity)
{
    const auto found = LiveObjects.find(identity.Object);
    return identity.Process == system::GetCurrentProcessId() && found != LiveObjects.end() ? found->second : nullptr;
}

} // namespace qor::automation
