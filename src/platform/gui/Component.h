#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <stdexcept>
#include <vector>

namespace qor::gui {

/// A control was asked for something that its state does not allow.
class EInvalidOperation : public std::logic_error
{
public:
    using logic_error::logic_error;
};

using TNotifyEvent = std::function<void()>;

/// An object in a tree of owners.
///
/// A component made by `Make` lives until `Free` is called on it or its owner ends. Any other (a field, a local, one
/// in a `unique_ptr`) is listed by its owner too, but lives as C++ says.
class TComponent
{
public:
    explicit TComponent(TComponent* owner = nullptr);
    virtual ~TComponent();
    TComponent(const TComponent&) = delete;
    TComponent& operator=(const TComponent&) = delete;

    TComponent* Owner() const { return m_owner; }
    const std::vector<TComponent*>& Components() const { return m_components; }
    void SetOwner(TComponent* owner);

    /// Runs BeforeDestruction, then destroys a component that `Make` made or `Adopt` took.
    void Free();
    bool IsDestroying() const { return m_destroying; }

    /// Asks this component to tell the observer when it ends.
    void FreeNotification(TComponent& observer);

    /// Leaves a component's life to its owner and to Free.
    template <std::derived_from<TComponent> T>
    static T& Adopt(std::unique_ptr<T> component)
    {
        T& adopted = *component;
        static_cast<TComponent&>(adopted).m_self = std::move(component);
        return adopted;
    }

protected:
    /// The last moment at which virtual calls reach the subclass.
    virtual void BeforeDestruction() {}

    /// A component that this one owns or observes is ending.
    virtual void Notification(TComponent& /*removed*/) {}

    void FreeComponents();

private:
    TComponent* m_owner = nullptr;
    std::vector<TComponent*> m_components;
    std::vector<TComponent*> m_observers;
    std::vector<TComponent*> m_observed;
    std::unique_ptr<TComponent> m_self;
    bool m_destroying = false;
};

/// `auto& ok = Make<TBitBtn>(this);`
template <std::derived_from<TComponent> T, typename... Arguments>
T& Make(Arguments&&... arguments)
{
    return TComponent::Adopt(std::make_unique<T>(std::forward<Arguments>(arguments)...));
}

} // namespace qor::gui
