#pragma once

#include <algorithm>
#include <string>
#include <string_view>

namespace qor::graphics {

/// Characters with a caret, which stands before a character or on the end marker. The end marker reads as 0.
class TCharList
{
public:
    virtual ~TCharList() = default;

    /// Inserts before the caret, so that successive insertions come out in order.
    virtual void Insert(std::string_view chars);
    /// Deletes up to `count` characters from the caret on; false at the end marker.
    virtual bool Delete(int count);

    bool DeleteCurrent() { return Delete(1); }
    void Clear();

    char Seek(int index)
    {
        m_current = std::clamp(index, 0, Count());
        return Current();
    }

    char First() { return Seek(0); }
    char End() { return Seek(Count()); }
    char Next() { return Seek(m_current + 1); }
    char Prev() { return AtFirst() ? '\0' : Seek(m_current - 1); }

    int Count() const { return static_cast<int>(m_chars.size()); }
    int CurrentIndex() const { return m_current; }
    char CharAt(int index) const { return index >= 0 && index < Count() ? m_chars[index] : '\0'; }
    char Current() const { return CharAt(m_current); }
    char PeekNext() const { return CharAt(m_current + 1); }
    bool AtFirst() const { return m_current == 0; }
    bool AtEnd() const { return m_current == Count(); }

protected:
    std::string_view Chars() const { return m_chars; }

private:
    std::string m_chars;
    int m_current = 0;
};

/// Walks a character list without moving its caret.
class TCharListIterator
{
public:
    explicit TCharListIterator(const TCharList& list) : m_list(&list), m_index(list.CurrentIndex()) {}

    void Reset() { m_index = m_list->CurrentIndex(); }

    char Seek(int index)
    {
        m_index = std::clamp(index, 0, m_list->Count());
        return Current();
    }

    char First() { return Seek(0); }
    char End() { return Seek(m_list->Count()); }
    char Next() { return Seek(m_index + 1); }
    char Prev() { return m_index > 0 ? Seek(m_index - 1) : '\0'; }

    char Current() const { return m_list->CharAt(m_index); }
    int Index() const { return m_index; }

private:
    const TCharList* m_list;
    int m_index;
};

} // namespace qor::graphics
