#include "lib/core/Containers.h"

#include "lib/core/MemoryEstimate.h"

namespace qor::core {

TIntArray::TIntArray(int size)
{
    const auto count = static_cast<std::size_t>(std::max(size, 0));
    if (!FitsInMemory(count * sizeof(int)))
        Fail();
    m_data.resize(count);
}

int TIntArray::GetAt(int index) const
{
    return index >= 0 && index < Size() ? m_data[static_cast<std::size_t>(index)] : 0;
}

void TIntArray::PutAt(int index, int value)
{
    if (index >= 0 && index < Size())
        m_data[static_cast<std::size_t>(index)] = value;
}

TListObject* TListObject::LastNode()
{
    TListObject* node = this;
    while (node->m_next)
        node = node->m_next;
    return node;
}

void TListObject::InsertAfter(TListObject* node)
{
    Unlink();
    if (!node || node == this)
        return;
    m_prev = node;
    m_next = std::exchange(node->m_next, this);
    if (m_next)
        m_next->m_prev = this;
}

void TListObject::Unlink()
{
    if (m_prev)
        m_prev->m_next = m_next;
    if (m_next)
        m_next->m_prev = m_prev;
    m_prev = nullptr;
    m_next = nullptr;
}

void TListObject::FreeChain(std::unique_ptr<TListObject> node)
{
    // Each destructor unlinks its node, so the next one moves up.
    while (node && (node->m_next || node->m_prev)) {
        const std::unique_ptr<TListObject> neighbour(node->m_next ? node->m_next : node->m_prev);
    }
}

} // namespace qor::core
