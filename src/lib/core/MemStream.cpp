#include "lib/core/MemStream.h"

#include <algorithm>
#include <climits>

namespace qor::core {

bool TMemStream::Resize(std::int64_t size)
{
    if (size > INT_MAX)
        return false;
    try {
        m_bytes.resize(static_cast<std::size_t>(size));
        return true;
    } catch (const std::bad_alloc&) {
        return false;
    }
}

void TMemStream::ReadData(void* buffer, int count)
{
    if (!IsOk() || count == 0)
        return;
    if (count < 0 || count > std::ssize(m_bytes) - m_position) {
        std::fill_n(static_cast<char*>(buffer), count, 0);
        ReportError(StreamError::Read, count);
        return;
    }
    std::copy_n(m_bytes.data() + m_position, count, static_cast<char*>(buffer));
    m_position += count;
}

void TMemStream::WriteData(const void* buffer, int count)
{
    if (!IsOk() || count == 0)
        return;
    const std::int64_t end = std::int64_t{m_position} + count;
    if (count < 0 || (end > std::ssize(m_bytes) && !Resize(end))) {
        ReportError(StreamError::Write, count);
        return;
    }
    std::copy_n(static_cast<const char*>(buffer), count, m_bytes.data() + m_position);
    m_position += count;
}

void TMemStream::SeekTo(int position)
{
    if (!IsOk())
        return;
    if (position < 0)
        ReportError(StreamError::Access, -1);
    else
        m_position = position;
}

void TMemStream::TruncateHere()
{
    if (IsOk() && !Resize(m_position))
        ReportError(StreamError::Write, 0);
}

TFixedMemStream::TFixedMemStream(const void* block, int length)
    : m_block(static_cast<const char*>(block)), m_length(std::max(length, 0))
{
    if (length < 0)
        TBaseStream::ReportError(StreamError::Init, -1);
}

void TFixedMemStream::ReadData(void* buffer, int count)
{
    if (!IsOk() || count < 0 || count > m_length - m_position) {
        std::fill_n(static_cast<char*>(buffer), count, 0);
        ReportError(StreamError::Read, -1);
        return;
    }
    std::copy_n(m_block + m_position, count, static_cast<char*>(buffer));
    m_position += count;
}

void TFixedMemStream::WriteData(const void* /*buffer*/, int /*count*/)
{
    ReportError(StreamError::Write, 0);
}

void TFixedMemStream::SeekTo(int position)
{
    if (position < 0)
        ReportError(StreamError::Access, -1);
    else
        m_position = position;
}

void TFixedMemStream::TruncateHere()
{
    ReportError(StreamError::Write, 0);
}

} // namespace qor::core
