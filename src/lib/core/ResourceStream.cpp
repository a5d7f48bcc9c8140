#include "lib/core/ResourceStream.h"

#include <algorithm>

namespace qor::core {

TResStream::TResStream(const system::TResourceId& type, const system::TResourceId& name)
    : m_resData(system::FindResource(system::ThisModule(), name, type))
{
    if (!m_resData)
        Status = StreamError::Access;
}

void TResStream::ReadData(void* buffer, int count)
{
    if (!m_resData)
        return;
    if (count < 0 || m_resPos < 0 || count > GetSize() - m_resPos)
        return ReportError(StreamError::Read, 0);
    std::copy_n(m_resData->data() + m_resPos, count, static_cast<char*>(buffer));
    m_resPos += count;
}

void TResStream::WriteData(const void* /*buffer*/, int /*count*/)
{
    ReportError(StreamError::Write, 0);
}

void TResStream::SeekTo(int position)
{
    m_resPos = position;
    if (position < 0 || position > GetSize())
        ReportError(StreamError::Access, 0);
}

void TResStream::TruncateHere()
{
    ReportError(StreamError::Access, 0);
}

} // namespace qor::core
