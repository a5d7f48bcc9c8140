#include "platform/gui/Component.h"

#include <algorithm>

namespace qor::gui {

TComponent::TComponent(TComponent* owner)
{
    SetOwner(owner);
}

TComponent::~TComponent()
{
    m_destroying = true;
    FreeComponents();
    for (TComponent* observed : m_observed)
        std::erase(observed->m_observers, this);
    while (!m_observers.empty()) {
        TComponent* observer = m_observers.back();
        m_observers.pop_back();
        std::erase(observer->m_observed, this);
        observer->Notification(*this);
    }
    if (TComponent* owner = m_owner) {
        SetOwner(nullptr);
        owner->Notification(*this);
    }
}

void TComponent::SetOwner(TComponent* owner)
{
    if (owner == m_owner)
        return;
    if (m_owner)
        std::erase(m_owner->m_components, this);
    m_owner = owner;
    if (m_owner)
        m_owner->m_components.push_back(this);
}

void TComponent::Free()
{
    if (m_destroying)
        return;
    m_destroying = true;
    const auto self = std::move(m_self);
    BeforeDestruction();
    m_destroying = self != nullptr;
}

void TComponent::FreeNotification(TComponent& observer)
{
    if (std::ranges::find(m_observers, &observer) != m_observers.end())
        return;
    m_observers.push_back(&observer);
    observer.m_observed.push_back(this);
}

void TComponent::FreeComponents()
{
    while (!m_components.empty()) {
        TComponent& component = *m_components.back();
        if (component.m_self)
            component.Free();
        else
            component.SetOwner(nullptr);
    }
}

} // namespace qor::gui
