#pragma once

#include "lib/core/Coll.h"

namespace qor::core {

/// A stack of borrowed pointers with a fixed capacity.
template <class T>
class TPointerStack : public TBaseObject
{
public:
    explicit TPointerStack(int capacity) : m_capacity(capacity) {}

    int Count() const { return static_cast<int>(m_items.size()); }
    void Clear() { m_items.clear(); }

    /// Ignored when the stack is full.
    void Push(T* item)
    {
        if (Count() < m_capacity)
            m_items.push_back(item);
    }

    /// Null when the stack is empty.
    T* Pop()
    {
        if (m_items.empty())
            return nullptr;
        T* item = m_items.back();
        m_items.pop_back();
        return item;
    }

private:
    std::vector<T*> m_items;
    int m_capacity = 0;
};

/// A fixed number of integers, zero at first. Indexes outside it store nothing and read 0.
class TIntArray : public TBaseObject
{
public:
    /// Throws `EFail` when the block would not fit in memory.
    explicit TIntArray(int size);

    int Size() const { return static_cast<int>(m_data.size()); }
    int GetAt(int index) const;
    void PutAt(int index, int value);

private:
    std::vector<int> m_data;
};

/// Owns plain records.
template <class Record>
class TRecCollection : public TColl<Record>
{
public:
    using TColl<Record>::TColl;
};

/// A node of a doubly linked chain. A chain has no head: any node stands for it.
class TListObject : public TBaseObject
{
public:
    TListObject() = default;
    TListObject(const TListObject&) = delete;
    TListObject& operator=(const TListObject&) = delete;
    ~TListObject() override { Unlink(); }

    TListObject* PrevNode() const { return m_prev; }
    TListObject* NextNode() const { return m_next; }
    TListObject* LastNode();

    /// Leaves the present chain and, unless `node` is null, follows `node` in its chain.
    void InsertAfter(TListObject* node);
    void Unlink();

    /// Frees a chain whose nodes were all released from their owners when they were linked.
    static void FreeChain(std::unique_ptr<TListObject> node);

private:
    TListObject* m_prev = nullptr;
    TListObject* m_next = nullptr;
};

} // namespace qor::core
