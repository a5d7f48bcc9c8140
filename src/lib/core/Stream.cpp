#include "lib/core/Stream.h"

#include <algorithm>
#include <bit>
#include <climits>

namespace qor::core {
namespace {

static_assert(std::endian::native == std::endian::little, "Values are stored in their memory layout");

constexpr int ChunkLengthSize = sizeof(std::int32_t);

/// -1, which no stream accepts, when the sum is no position.
int Offset(int position, int offset)
{
    const std::int64_t sum = std::int64_t{position} + offset;
    return sum < INT_MIN || sum > INT_MAX ? -1 : static_cast<int>(sum);
}

/// A plain stream may fail by throwing; here that counts as the result -1.
template <class Operation>
int ResultOrFailure(Operation operation)
{
    try {
        return operation();
    } catch (const std::exception&) {
        return -1;
    }
}

} // namespace

int TStream::GetSize()
{
    const int position = GetPosition();
    const int size = Seek(0, TSeekOrigin::End);
    Seek(position, TSeekOrigin::Begin);
    return size;
}

int TStream::CopyFrom(TStream& source, int count)
{
    if (count == 0) {
        source.Seek(0, TSeekOrigin::Begin);
        count = source.GetSize();
    }
    constexpr int BlockSize = 32768;
    std::array<char, BlockSize> block;
    int copied = 0;
    while (copied < count) {
        const int got = source.Read(block.data(), std::min(count - copied, BlockSize));
        if (got <= 0 || Write(block.data(), got) != got)
            break;
        copied += got;
    }
    return copied;
}

TBaseStream::TBaseStream(TStream* inner) : m_inner(inner), m_innerBase(dynamic_cast<TBaseStream*>(inner))
{
    TakeInnerError();
}

TBaseStream::TBaseStream(std::unique_ptr<TStream> inner)
    : m_ownedInner(std::move(inner)), m_inner(m_ownedInner.get()), m_innerBase(dynamic_cast<TBaseStream*>(m_inner))
{
    TakeInnerError();
}

// Errors

void TBaseStream::ReportError(int code, int data)
{
    const bool hard = StreamHardErrorsRaise && code < StreamError::StringTooLong;
    if (IsOk() || hard) {
        Status = code;
        ErrorInfo = data;
    }
    if (RaiseOnError || hard)
        throw EBaseStream(this, data, code);
}

void TBaseStream::ClearError()
{
    const bool hadError = !IsOk();
    Status = StreamError::None;
    if (m_innerBase)
        m_innerBase->ClearError();
    if (hadError)
        SeekTo(0);
}

bool TBaseStream::InnerReady()
{
    if (IsOk() && !m_inner)
        ReportError(StreamError::NoInnerStream, 0);
    return IsOk();
}

void TBaseStream::TakeInnerError()
{
    if (!m_innerBase || m_innerBase->IsOk())
        return;
    // An inner stream may hand over a hard error that its owner has caught; it is only a status here.
    if (RaiseOnError)
        ReportError(m_innerBase->Status, m_innerBase->ErrorInfo);
    Status = m_innerBase->Status;
    ErrorInfo = m_innerBase->ErrorInfo;
}

// Transfers through the inner stream

void TBaseStream::ReadData(void* buffer, int count)
{
    if (!InnerReady())
        return;
    if (m_innerBase) {
        m_innerBase->ReadData(buffer, count);
        TakeInnerError();
    } else if (count < 0 || ResultOrFailure([&] { return m_inner->Read(buffer, count); }) < count) {
        std::fill_n(static_cast<char*>(buffer), count, 0);
        ReportError(StreamError::Read, count);
    }
}

void TBaseStream::WriteData(const void* buffer, int count)
{
    if (!InnerReady())
        return;
    if (m_innerBase) {
        m_innerBase->WriteData(buffer, count);
        TakeInnerError();
    } else if (count < 0 || ResultOrFailure([&] { return m_inner->Write(buffer, count); }) < count) {
        ReportError(StreamError::Write, count);
    }
}

void TBaseStream::SeekTo(int position)
{
    if (!InnerReady())
        return;
    if (m_innerBase) {
        m_innerBase->SeekTo(position);
        TakeInnerError();
    } else if (position < 0 || m_inner->Seek(position, TSeekOrigin::Begin) != position) {
        ReportError(StreamError::Access, -1);
    }
}

void TBaseStream::TruncateHere()
{
    if (!InnerReady())
        return;
    if (m_innerBase) {
        m_innerBase->TruncateHere();
        TakeInnerError();
        return;
    }
    const int position = GetPosition();
    if (!IsOk())
        return;
    const int size = ResultOrFailure([&] {
        m_inner->SetSize(position);
        return m_inner->GetSize();
    });
    if (size != position)
        ReportError(StreamError::Write, 0);
}

int TBaseStream::InnerMeasure(int (TStream::*measure)())
{
    if (!InnerReady())
        return -1;
    const int result = (m_inner->*measure)();
    TakeInnerError();
    if (result < 0 && IsOk())
        ReportError(StreamError::Access, -1);
    return IsOk() ? result : -1;
}

int TBaseStream::GetSize()
{
    return InnerMeasure(&TStream::GetSize);
}

int TBaseStream::GetPosition()
{
    return InnerMeasure(&TStream::GetPosition);
}

void TBaseStream::Flush()
{
    if (InnerReady() && m_innerBase) {
        m_innerBase->Flush();
        TakeInnerError();
    }
}

std::int32_t TBaseStream::GetTimeStamp()
{
    if (!InnerReady())
        return -1;
    const std::int32_t stamp = m_innerBase ? m_innerBase->GetTimeStamp() : 0;
    TakeInnerError();
    return stamp;
}

std::string TBaseStream::GetStreamName()
{
    if (!InnerReady() || !m_innerBase)
        return {};
    std::string name = m_innerBase->GetStreamName();
    TakeInnerError();
    return name;
}

// The operations of a plain stream

void TBaseStream::SetSize(int size)
{
    if (size == GetSize())
        return;
    const int position = GetPosition();
    SeekTo(size);
    TruncateHere();
    SeekTo(position);
}

int TBaseStream::Seek(int offset, TSeekOrigin origin)
{
    int base = 0;
    if (origin == TSeekOrigin::Current) {
        base = GetPosition();
        if (offset == 0)
            return base;
    } else if (origin == TSeekOrigin::End) {
        base = GetSize();
    }
    if (base < 0)
        return -1;
    SeekTo(Offset(base, offset));
    return GetPosition();
}

int TBaseStream::ReadCounted(void* buffer, int count)
{
    count = std::min(count, BytesLeft());
    if (count <= 0)
        return 0;
    ReadData(buffer, count);
    return IsOk() ? count : 0;
}

int TBaseStream::WriteCounted(const void* buffer, int count)
{
    WriteBlock(buffer, count);
    return IsOk() ? count : 0;
}

// Blocks

void TBaseStream::SkipBytes(int count)
{
    SeekTo(Offset(GetPosition(), count));
}

int TBaseStream::BytesLeft()
{
    const int size = GetSize();
    const int position = GetPosition();
    return IsOk() && position >= 0 ? std::max(size - position, 0) : 0;
}

bool TBaseStream::CanRead(std::int64_t count, int itemSize)
{
    if (IsOk() && (count < 0 || count > BytesLeft() / std::max(itemSize, 1)))
        ReportError(StreamError::Read, static_cast<int>(std::clamp<std::int64_t>(count, INT_MIN, INT_MAX)));
    return IsOk();
}

void TBaseStream::ReadBlock(void* buffer, int count)
{
    if (count != 0)
        ReadData(buffer, count);
}

void TBaseStream::WriteBlock(const void* buffer, int count)
{
    if (count != 0)
        WriteData(buffer, count);
}

std::string TBaseStream::ReadBytes(int count)
{
    if (count == 0 || !CanRead(count))
        return {};
    std::string bytes(static_cast<std::size_t>(count), '\0');
    ReadData(bytes.data(), count);
    if (!IsOk())
        bytes.clear();
    return bytes;
}

void TBaseStream::WriteBytes(std::string_view bytes)
{
    if (bytes.size() > INT_MAX)
        ReportError(StreamError::Write, INT_MAX);
    else
        WriteBlock(bytes.data(), static_cast<int>(bytes.size()));
}

// Chunks

void TBaseStream::OpenChunkForStore()
{
    m_chunkStack.push_back({GetPosition(), 0});
    WriteLongInt(0);
}

void TBaseStream::BeginStore(std::uint8_t version)
{
    OpenChunkForStore();
    WriteByte(version);
}

void TBaseStream::BeginStoreW(std::uint16_t version)
{
    OpenChunkForStore();
    WriteWord(version);
}

void TBaseStream::EndStore()
{
    if (m_chunkStack.empty()) {
        ReportError(StreamError::EndStoreWithoutChunk, 0);
        return;
    }
    const int start = m_chunkStack.back().Start;
    m_chunkStack.pop_back();
    const int end = GetPosition();
    if (!IsOk())
        return;
    SeekTo(start);
    WriteLongInt(end - start);
    SeekTo(end);
}

void TBaseStream::OpenChunkForLoad(int versionSize)
{
    const int start = GetPosition();
    const int length = ReadLongInt();
    m_chunkStack.push_back({start, length});
    if (IsOk() && (length < ChunkLengthSize + versionSize || length - ChunkLengthSize > BytesLeft()))
        ReportError(StreamError::Read, length);
}

std::uint8_t TBaseStream::BeginLoad()
{
    OpenChunkForLoad(sizeof(std::uint8_t));
    return ReadByte();
}

std::uint16_t TBaseStream::BeginLoadW()
{
    OpenChunkForLoad(sizeof(std::uint16_t));
    return ReadWord();
}

void TBaseStream::EndLoad()
{
    if (m_chunkStack.empty()) {
        ReportError(StreamError::EndLoadWithoutChunk, 0);
        return;
    }
    const TStoreStackItem chunk = m_chunkStack.back();
    m_chunkStack.pop_back();
    if (IsOk())
        SeekTo(Offset(chunk.Start, chunk.Length));
}

int TBaseStream::ChunkBytesLeft()
{
    if (m_chunkStack.empty() || !IsOk())
        return 0;
    const TStoreStackItem& chunk = m_chunkStack.back();
    return std::max(Offset(chunk.Start, chunk.Length) - GetPosition(), 0);
}

} // namespace qor::core
