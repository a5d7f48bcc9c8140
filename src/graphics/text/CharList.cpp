#include "graphics/text/CharList.h"

namespace qor::graphics {

void TCharList::Insert(std::string_view chars)
{
    m_chars.insert(m_current, chars);
    m_current += static_cast<int>(chars.size());
}

bool TCharList::Delete(int count)
{
    if (AtEnd())
        return false;
    m_chars.erase(m_current, count);
    return true;
}

void TCharList::Clear()
{
    First();
    Delete(Count());
}

} // namespace qor::graphics
