#pragma once

#include "lib/core/BaseObject.h"
#include "lib/core/MemoryEstimate.h"
#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"

#include <algorithm>
#include <span>
#include <vector>

namespace qor::core {

/// A growing array of plain values. Any index may be stored to; elements never stored are zero.
template <class T>
class TSmartArray : public TBaseObject
{
public:
    TSmartArray() = default;
    /// Throws `EFail` when the block would not fit in memory.
    TSmartArray(int capacity, int delta) : m_delta(delta)
    {
        if (SetCapacity(capacity) < capacity)
            Fail();
    }
    explicit TSmartArray(std::span<const T> elements)
        : m_data(elements.begin(), elements.end()), m_count(static_cast<int>(elements.size()))
    {}

    /// The highest index stored, plus one.
    int Count() const { return std::min(m_count, Capacity()); }
    int Capacity() const { return static_cast<int>(m_data.size()); }
    bool IsEmpty() const { return Count() == 0; }

    T* Data() { return m_data.data(); }
    const T* Data() const { return m_data.data(); }
    T* begin() { return Data(); }
    T* end() { return Data() + Count(); }
    const T* begin() const { return Data(); }
    const T* end() const { return Data() + Count(); }

    /// Unchecked.
    T& operator[](int index) { return Data()[index]; }
    const T& operator[](int index) const { return Data()[index]; }
    /// Zero for an index outside the array.
    T GetAt(int index) const { return Holds(index) ? (*this)[index] : T{}; }
    /// Null for an index outside the capacity.
    T* ItemAddress(int index) { return Holds(index) ? Data() + index : nullptr; }
    const T* ItemAddress(int index) const { return Holds(index) ? Data() + index : nullptr; }

    /// Grows as far as needed, or throws `std::bad_alloc`. A negative index stores nothing.
    void PutAt(int index, T element)
    {
        if (index < 0)
            return;
        m_count = Count();
        if (index >= Capacity()) {
            const auto needed = static_cast<std::size_t>(index) + 1;
            m_data.resize(std::max(needed, m_data.size() + static_cast<std::size_t>(std::max(m_delta, 0))));
        }
        (*this)[index] = element;
        m_count = std::max(m_count, index + 1);
    }
    void Append(T element) { PutAt(Count(), element); }

    /// Never shrinks. Gives the new capacity, or 0 when there is no memory for it.
    int SetCapacity(int capacity)
    {
        if (capacity <= Capacity())
            return Capacity();
        if (!FitsInMemory(static_cast<std::uint64_t>(capacity) * sizeof(T)))
            return 0;
        m_data.resize(static_cast<std::size_t>(capacity));
        return capacity;
    }

    /// At most the capacity.
    void SetCount(int count) { m_count = std::clamp(count, 0, Capacity()); }

    /// Zeroes all elements; the capacity stays.
    void Clear()
    {
        std::fill(m_data.begin(), m_data.end(), T{});
        m_count = 0;
    }

    void Reverse() { std::reverse(begin(), end()); }

private:
    bool Holds(int index) const { return index >= 0 && index < Capacity(); }

    std::vector<T> m_data;
    int m_count = 0;
    int m_delta = 0;
};

using TSmartIntArray = TSmartArray<std::int32_t>;
using TSmartRealArray = TSmartArray<float>;
using TSmartPointArray = TSmartArray<TPoint>;
using TSmartRPointArray = TSmartArray<TRPoint>;
using TSmartRectArray = TSmartArray<TRect>;

} // namespace qor::core
