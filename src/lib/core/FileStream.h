#pragma once

#include "lib/core/Stream.h"
#include "platform/system/File.h"

#include <functional>

namespace qor::core {

enum class TFileMode
{
    Create = 1,           ///< read and write; starts an empty file
    Read = 2,             ///< the file must exist
    Write = 3,            ///< the file must exist
    ReadWrite = 4,        ///< the file must exist
    WriteOrCreate = 5,    ///< keeps what the file holds
    ReadWriteOrCreate = 6 ///< keeps what the file holds
};

inline constexpr int DefaultStreamBufferSize = 4096;

/// A plain stream over an open file.
class THandleStream : public TStream
{
public:
    explicit THandleStream(system::TFile file) : m_file(std::move(file)) {}

    system::TFile& File() { return m_file; }

    void SetSize(int size) override;
    int Read(void* buffer, int count) override;
    int Write(const void* buffer, int count) override;
    int Seek(int offset, TSeekOrigin origin) override;

private:
    system::TFile m_file;
};

/// Puts a read buffer and a buffer of pending writes in front of a plain stream.
///
/// The destructor flushes but cannot report a failure: a writer calls `Flush` and tests `IsOk`.
class TCustomBufStream : public TBaseStream
{
public:
    /// A buffer size of 0 sends every transfer straight to `inner`; a null `inner` is `StreamError::Init`.
    TCustomBufStream(std::unique_ptr<TStream> inner, int bufferSize);
    ~TCustomBufStream() override;

    void ReadData(void* buffer, int count) override;
    void WriteData(const void* buffer, int count) override;
    void SeekTo(int position) override;
    void TruncateHere() override;
    int GetSize() override;
    int GetPosition() override { return IsOk() ? m_position : -1; }
    void Flush() override;
    /// Drops pending writes when there was an error.
    void ClearError() override;

private:
    /// A copy of the stream's bytes from `Start` on.
    struct TWindow
    {
        int Start = 0;
        std::vector<char> Bytes;

        int End() const { return Start + static_cast<int>(Bytes.size()); }
        bool Holds(int position) const { return position >= Start && position < End(); }
        void CutAt(int position);
    };

    void WritePending();
    int ReadSome(char* buffer, int count);
    bool ExtendPending(int end);
    void ReadInner(int position, char* buffer, int count);
    void WriteInner(int position, const void* buffer, int count);

    int m_bufferSize = 0;
    int m_position = 0;
    /// Pending writes included; -1 until asked for.
    int m_knownSize = -1;
    TWindow m_read;
    TWindow m_pending;
};

class THandleBufStream : public TCustomBufStream
{
public:
    using TCustomBufStream::TCustomBufStream;
};

/// A buffered file. One that cannot be opened leaves `StreamError::Init` and throws nothing.
///
/// With `TFileMode::Create` the new file takes the place of the old one at the first `Flush`, or
/// else in the destructor. A stream that is in error by then, or that an exception destroys, leaves
/// the old file as it was. To save: write, `Flush`, test `IsOk`.
class TDosStream : public THandleBufStream
{
public:
    TDosStream(const std::string& fileName, TFileMode mode, int bufferSize = DefaultStreamBufferSize);
    /// Buffers a file that the caller opened.
    explicit TDosStream(std::unique_ptr<THandleStream> file, int bufferSize = DefaultStreamBufferSize);
    ~TDosStream() override;

    void Flush() override;
    std::int32_t GetTimeStamp() override;
    std::string GetStreamName() override { return m_fileName; }

private:
    system::TFile& File() { return static_cast<THandleStream*>(InnerStream())->File(); }

    std::string m_fileName;
    bool m_replacing = false;
    int m_exceptionsAtOpen = 0;
};

/// The file stream that the suite creates.
class TBufStream : public TDosStream
{
public:
    using TDosStream::TDosStream;
};

/// Creates the file, lets `write` fill it, flushes and checks. On failure the old file stays.
[[nodiscard]] bool SaveStreamToFile(const std::string& fileName, const std::function<void(TBaseStream&)>& write);

} // namespace qor::core
