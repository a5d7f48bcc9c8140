#pragma once

#include <memory>

namespace qor::core {

/// Base of an object whose end others must be able to notice. It costs nothing until somebody watches.
class TWatchable
{
public:
    TWatchable() = default;
    TWatchable(const TWatchable&) = delete;
    TWatchable& operator=(const TWatchable&) = delete;

    /// Expires when the object ends; it never keeps it alive.
    template <typename Object>
    static std::weak_ptr<Object> Watch(Object& object)
    {
        std::shared_ptr<void>& life = static_cast<TWatchable&>(object).m_life;
        if (!life)
            life = std::make_shared<char>();
        return std::shared_ptr<Object>(life, &object);
    }

private:
    std::shared_ptr<void> m_life;
};

} // namespace qor::core
