#pragma once

#include "automation/Interfaces.h"

namespace qor::automation {

/// Base of all automation objects: gives each an identity by which a client can compare them.
class TAutoObjectSimple : public virtual IQorObjectIdentity
{
public:
    TAutoObjectSimple();
    ~TAutoObjectSimple() override;

    QorObjectIdentity GetIdentity() override;

    /// The part of the editor that all objects for it have in common; null where there is none to compare.
    virtual const void* Subject() const { return nullptr; }

private:
    int m_id = 0;
};

/// Null unless it is that of a live object of this process.
TAutoObjectSimple* IdentityToObject(const QorObjectIdentity& identity);

/// Null for an object of another kind or of another server.
template <class Object>
Object* FindAutomationObject(const TRef<IUnknown>& object)
{
    return dynamic_cast<Object*>(object.get());
}

} // namespace qor::automation
