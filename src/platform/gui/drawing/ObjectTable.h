#pragma once

#include "platform/gui/toolkit/Toolkit.h"

#include <cstdint>
#include <unordered_map>
#include <utility>

namespace qor::gui {

/// The objects behind one kind of handle. Numbers are not reused, so a stale handle finds nothing.
template <typename Handle, typename Object>
class TObjectTable
{
public:
    TObjectTable() = default;

    /// The stock objects take the numbers from 1 and cannot be removed.
    explicit TObjectTable(std::initializer_list<Object> stock) : m_stockCount(stock.size())
    {
        for (const Object& object : stock)
            Add(object);
    }

    Handle Add(Object object)
    {
        m_objects.emplace(++m_last, std::move(object));
        return Handle{m_last};
    }

    Object* Find(Handle handle)
    {
        const auto found = m_objects.find(handle.Value);
        return found == m_objects.end() ? nullptr : &found->second;
    }

    Object FindOr(Handle handle, Object fallback)
    {
        const Object* object = Find(handle);
        return object ? *object : fallback;
    }

    void Remove(Handle handle)
    {
        if (handle.Value > m_stockCount)
            m_objects.erase(handle.Value);
    }

private:
    std::unordered_map<std::uint32_t, Object> m_objects;
    std::size_t m_stockCount = 0;
    std::uint32_t m_last = 0;
};

} // namespace qor::gui
