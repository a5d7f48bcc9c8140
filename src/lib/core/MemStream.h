#pragma once

#include "lib/core/Stream.h"

namespace qor::core {

/// A stream over memory of its own, which grows as needed.
class TMemStream : public TBaseStream
{
public:
    TMemStream() = default;
    /// Starts at position 0 of `bytes`.
    explicit TMemStream(std::string bytes) : m_bytes(std::move(bytes)) {}

    /// Valid until the next write; null while in error.
    char* GetMemory() { return IsOk() ? m_bytes.data() : nullptr; }
    /// The whole content, wherever the position is.
    const std::string& Bytes() const { return m_bytes; }

    void ReadData(void* buffer, int count) override;
    void WriteData(const void* buffer, int count) override;
    void SeekTo(int position) override;
    void TruncateHere() override;
    int GetSize() override { return IsOk() ? static_cast<int>(m_bytes.size()) : -1; }
    int GetPosition() override { return IsOk() ? m_position : -1; }
    void Flush() override {}
    std::int32_t GetTimeStamp() override { return IsOk() ? 0 : -1; }
    std::string GetStreamName() override { return {}; }

private:
    bool Resize(std::int64_t size);

    std::string m_bytes;
    int m_position = 0;
};

/// A read-only stream over a block that must outlive it.
class TFixedMemStream : public TBaseStream
{
public:
    TFixedMemStream(const void* block, int length);
    explicit TFixedMemStream(std::string_view bytes) : TFixedMemStream(bytes.data(), static_cast<int>(bytes.size())) {}

    void ReadData(void* buffer, int count) override;
    void WriteData(const void* buffer, int count) override;
    void SeekTo(int position) override;
    void TruncateHere() override;
    int GetSize() override { return IsOk() ? m_length : -1; }
    int GetPosition() override { return IsOk() && m_position <= m_length ? m_position : -1; }

private:
    const char* m_block = nullptr;
    int m_length = 0;
    int m_position = 0;
};

} // namespace qor::core
