#include "lib/core/FileStream.h"

#include <algorithm>
#include <climits>
#include <exception>

namespace qor::core {
namespace {

using system::TFile;
using system::TFileAccess;
using system::TFileCreation;

/// A write this close behind the pending data joins it, with the bytes in between read from the file.
constexpr int MaxWriteGap = 4096;

TFile OpenFile(const std::string& fileName, TFileMode mode)
{
    switch (mode) {
    case TFileMode::Create:
        return {fileName, TFileAccess::ReadWrite, TFileCreation::Replace};
    case TFileMode::Read:
        return {fileName, TFileAccess::Read};
    // Joining writes reads the file, so the writing modes ask for both.
    case TFileMode::Write:
    case TFileMode::ReadWrite:
        return {fileName, TFileAccess::ReadWrite};
    case TFileMode::WriteOrCreate:
    case TFileMode::ReadWriteOrCreate:
        return {fileName, TFileAccess::ReadWrite, TFileCreation::OpenAlways};
    }
    return {};
}

std::unique_ptr<THandleStream> OpenFileStream(const std::string& fileName, TFileMode mode)
{
    TFile file = OpenFile(fileName, mode);
    return file.IsOpen() ? std::make_unique<THandleStream>(std::move(file)) : nullptr;
}

} // namespace

// THandleStream

void THandleStream::SetSize(int size)
{
    m_file.SetSize(size);
}

int THandleStream::Read(void* buffer, int count)
{
    return count > 0 ? static_cast<int>(m_file.Read(buffer, static_cast<std::size_t>(count))) : 0;
}

int THandleStream::Write(const void* buffer, int count)
{
    return count > 0 ? static_cast<int>(m_file.Write(buffer, static_cast<std::size_t>(count))) : 0;
}

int THandleStream::Seek(int offset, TSeekOrigin origin)
{
    std::int64_t base = 0;
    if (origin != TSeekOrigin::Begin)
        base = origin == TSeekOrigin::Current ? m_file.Position() : m_file.Size();
    const std::int64_t position = base + offset;
    if (base < 0 || position < 0 || position > INT_MAX || !m_file.Seek(position))
        return -1;
    return static_cast<int>(position);
}

// TCustomBufStream

void TCustomBufStream::TWindow::CutAt(int position)
{
    if (position < End())
        Bytes.resize(static_cast<std::size_t>(std::max(position - Start, 0)));
}

TCustomBufStream::TCustomBufStream(std::unique_ptr<TStream> inner, int bufferSize)
    : TBaseStream(std::move(inner)), m_bufferSize(std::max(bufferSize, 0))
{
    if (bufferSize < 0 || !InnerStream())
        TBaseStream::ReportError(StreamError::Init, std::min(bufferSize, 0));
}

TCustomBufStream::~TCustomBufStream()
{
    RaiseOnError = false;
    WritePending();
}

void TCustomBufStream::ReadInner(int position, char* buffer, int count)
{
    TBaseStream::SeekTo(position);
    TBaseStream::ReadData(buffer, count);
}

void TCustomBufStream::WriteInner(int position, const void* buffer, int count)
{
    TBaseStream::SeekTo(position);
    TBaseStream::WriteData(buffer, count);
}

void TCustomBufStream::WritePending()
{
    if (!IsOk() || m_pending.Bytes.empty())
        return;
    WriteInner(m_pending.Start, m_pending.Bytes.data(), m_pending.End() - m_pending.Start);
    m_pending = {};
}

/// Reads as much of the request as lies in one place and gives that count; 0 after a refill.
int TCustomBufStream::ReadSome(char* buffer, int count)
{
    for (const TWindow* window : {&m_pending, &m_read}) {
        if (window->Holds(m_position)) {
            const int taken = std::min(count, window->End() - m_position);
            std::copy_n(window->Bytes.begin() + (m_position - window->Start), taken, buffer);
            return taken;
        }
    }

    // The file is out of date, or too short, where pending writes lie ahead.
    if (m_pending.End() > m_position)
        WritePending();
    if (count >= m_bufferSize) {
        ReadInner(m_position, buffer, count);
        return count;
    }
    const int filled = std::min(GetSize() - m_position, m_bufferSize);
    if (!IsOk())
        return 0;
    m_read.Start = m_position;
    m_read.Bytes.resize(static_cast<std::size_t>(filled));
    ReadInner(m_position, m_read.Bytes.data(), filled);
    return 0;
}

void TCustomBufStream::ReadData(void* buffer, int count)
{
    if (!IsOk() || count == 0)
        return;
    auto* bytes = static_cast<char*>(buffer);
    if (count < 0 || count > GetSize() - m_position) {
        std::fill_n(bytes, count, 0);
        ReportError(StreamError::Read, count < 0 ? count : -1);
        return;
    }
    for (int done = 0; done < count && IsOk();) {
        const int taken = ReadSome(bytes + done, count - done);
        done += taken;
        m_position += taken;
    }
    if (!IsOk())
        std::fill_n(bytes, count, 0);
}

/// Makes the pending range reach from its start over the position to `end`; false when it cannot.
bool TCustomBufStream::ExtendPending(int end)
{
    const int oldEnd = m_pending.End();
    if (m_pending.Bytes.empty() || m_position < m_pending.Start || end - m_pending.Start > m_bufferSize ||
        m_position - oldEnd > MaxWriteGap)
        return false;
    if (end <= oldEnd)
        return true;

    const int gapEnd = m_position > oldEnd ? std::min(m_position, GetSize()) : oldEnd;
    m_pending.Bytes.resize(static_cast<std::size_t>(end - m_pending.Start));
    if (gapEnd > oldEnd)
        ReadInner(oldEnd, m_pending.Bytes.data() + (oldEnd - m_pending.Start), gapEnd - oldEnd);
    return true;
}

void TCustomBufStream::WriteData(const void* buffer, int count)
{
    if (!IsOk() || count == 0)
        return;
    if (count < 0 || count > INT_MAX - m_position) {
        ReportError(StreamError::Write, count);
        return;
    }
    const auto* bytes = static_cast<const char*>(buffer);
    const int end = m_position + count;
    if (end > m_read.Start)
        m_read.CutAt(m_position);

    if (ExtendPending(end)) {
        std::copy_n(bytes, count, m_pending.Bytes.begin() + (m_position - m_pending.Start));
    } else {
        WritePending();
        if (count < m_bufferSize)
            m_pending = {m_position, {bytes, bytes + count}};
        else
            WriteInner(m_position, bytes, count);
    }
    m_position = end;
    if (m_knownSize >= 0)
        m_knownSize = std::max(m_knownSize, end);
}

void TCustomBufStream::SeekTo(int position)
{
    if (!IsOk())
        return;
    if (position < 0)
        ReportError(StreamError::Access, position);
    else
        m_position = position;
}

void TCustomBufStream::TruncateHere()
{
    TBaseStream::SeekTo(m_position);
    TBaseStream::TruncateHere();
    if (!IsOk())
        return;
    m_read.CutAt(m_position);
    m_pending.CutAt(m_position);
    if (m_pending.Bytes.empty())
        m_pending = {};
    m_knownSize = m_position;
}

int TCustomBufStream::GetSize()
{
    if (IsOk() && m_knownSize < 0)
        m_knownSize = std::max(TBaseStream::GetSize(), m_pending.End());
    return IsOk() ? m_knownSize : -1;
}

void TCustomBufStream::Flush()
{
    WritePending();
    TBaseStream::SeekTo(m_position);
    TBaseStream::Flush();
}

void TCustomBufStream::ClearError()
{
    WritePending();
    m_read = {};
    m_pending = {};
    m_knownSize = -1;
    TBaseStream::ClearError();
}

// TDosStream

TDosStream::TDosStream(const std::string& fileName, TFileMode mode, int bufferSize)
    : THandleBufStream(OpenFileStream(fileName, mode), bufferSize), m_fileName(fileName),
      m_replacing(mode == TFileMode::Create && InnerStream()), m_exceptionsAtOpen(std::uncaught_exceptions())
{}

TDosStream::TDosStream(std::unique_ptr<THandleStream> file, int bufferSize)
    : THandleBufStream(std::move(file), bufferSize)
{}

TDosStream::~TDosStream()
{
    RaiseOnError = false;
    if (m_replacing && std::uncaught_exceptions() <= m_exceptionsAtOpen)
        TDosStream::Flush();
}

void TDosStream::Flush()
{
    TCustomBufStream::Flush();
    if (!IsOk() || !m_replacing)
        return;
    if (File().Commit())
        m_replacing = false;
    else
        ReportError(StreamError::Write, 0);
}

std::int32_t TDosStream::GetTimeStamp()
{
    const std::int32_t stamp = IsOk() && InnerStream() ? File().DosTime() : -1;
    return stamp == -1 ? 0 : stamp;
}

bool SaveStreamToFile(const std::string& fileName, const std::function<void(TBaseStream&)>& write)
{
    constexpr int BufferSize = 32768;
    TBufStream stream(fileName, TFileMode::Create, BufferSize);
    if (stream.IsOk())
        write(stream);
    stream.Flush();
    return stream.IsOk();
}

} // namespace qor::core
