#pragma once

#include "lib/core/BaseObject.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace qor::core {

/// Values of `TBaseStream::Status`. Down to `StringTooLong` they are soft; the others always throw.
namespace StreamError {
inline constexpr int None = 0;
inline constexpr int Access = -1;
inline constexpr int Init = -2;
inline constexpr int Read = -3;
inline constexpr int Write = -4;
inline constexpr int PutUnregistered = -5;
inline constexpr int GetUnregistered = -6;
inline constexpr int StringTooLong = -7;
inline constexpr int EndLoadWithoutChunk = -8;
inline constexpr int EndStoreWithoutChunk = -9;
inline constexpr int NoInnerStream = -10;
inline constexpr int NumberTooWide = -11;
inline constexpr int XMLEndStore = -12;
inline constexpr int XMLUnknownClass = -13;
inline constexpr int XMLUnknownRecord = -14;
inline constexpr int XMLEndLoad = -15;
inline constexpr int XMLNoValue = -16;
inline constexpr int XMLNoVariable = -17;
inline constexpr int BadCollection = -18;
inline constexpr int CollectionTooBig = -19;
} // namespace StreamError

inline constexpr bool StreamHardErrorsRaise = true;

enum class TSeekOrigin
{
    Begin,
    Current,
    End
};

/// A plain sequence of bytes without a status: short transfers show in the counts returned.
class TStream : public TBaseObject
{
public:
    TStream() = default;
    TStream(const TStream&) = delete;
    TStream& operator=(const TStream&) = delete;

    virtual void SetSize(int size) = 0;
    virtual int Read(void* buffer, int count) = 0;
    virtual int Write(const void* buffer, int count) = 0;
    /// The new position, or -1.
    virtual int Seek(int offset, TSeekOrigin origin) = 0;

    /// The size, or -1; the position stays.
    virtual int GetSize();
    virtual int GetPosition() { return Seek(0, TSeekOrigin::Current); }

    /// Copies `count` bytes from the position of `source`, or all of it when `count` is 0.
    /// Gives the number of bytes copied, which is smaller when either stream failed.
    int CopyFrom(TStream& source, int count);
};

/// Lets a stream with transfers of its own stand in for a plain one.
class TCustomRWStream : public TStream
{
public:
    int Read(void* buffer, int count) override { return ReadCounted(buffer, count); }
    int Write(const void* buffer, int count) override { return WriteCounted(buffer, count); }

    virtual int ReadCounted(void* buffer, int count) = 0;
    virtual int WriteCounted(const void* buffer, int count) = 0;
};

/// The stream that every file and exchange format is written with. All values are little-endian.
///
/// The first error stays in `Status`; from then on transfers do nothing and readers give zero or
/// an empty text, so a whole record can be read and `IsOk` tested once. A subclass either passes
/// an inner stream or overrides the transfers.
class TBaseStream : public TCustomRWStream
{
public:
    TBaseStream() = default;
    /// Works on a stream that must outlive this one.
    explicit TBaseStream(TStream* inner);
    explicit TBaseStream(std::unique_ptr<TStream> inner);

    int Status = StreamError::None;
    /// The count, index or position reported with the error.
    int ErrorInfo = 0;
    /// Soft errors throw `EBaseStream` too.
    bool RaiseOnError = false;

    bool IsOk() const { return Status == StreamError::None; }
    /// Records the error and throws `EBaseStream` when it is hard or `RaiseOnError` is set.
    virtual void ReportError(int code, int data);
    /// Sets `Status` without throwing.
    virtual void SetErrorCode(int code) { Status = code; }
    /// Clears `Status` and, when there was an error, moves to the start.
    virtual void ClearError();

    // Transfers

    /// Reads exactly `count` bytes; a short read is an error and gives zeros.
    virtual void ReadData(void* buffer, int count);
    virtual void WriteData(const void* buffer, int count);
    virtual void SeekTo(int position);
    virtual void TruncateHere();
    /// -1 while in error.
    int GetSize() override;
    /// -1 while in error.
    int GetPosition() override;
    virtual void Flush();
    /// The file's date in the packed DOS form; 0 when there is no file.
    virtual std::int32_t GetTimeStamp();
    virtual std::string GetStreamName();

    void SetSize(int size) override;
    int Seek(int offset, TSeekOrigin origin) override;
    int ReadCounted(void* buffer, int count) override;
    int WriteCounted(const void* buffer, int count) override;

    void SkipBytes(int count);
    /// Bytes between the position and the end; 0 while in error.
    int BytesLeft();
    /// Checks a stored count before it is trusted: true when `count` items of at least `itemSize`
    /// bytes can follow. Otherwise reports a read beyond the end.
    bool CanRead(std::int64_t count, int itemSize = 1);

    // Typed values

    std::uint8_t ReadByte() { return ReadValue<std::uint8_t>(); }
    std::int8_t ReadShortInt() { return ReadValue<std::int8_t>(); }
    bool ReadBoolean() { return ReadByte() != 0; }
    char ReadChar() { return ReadValue<char>(); }
    std::int16_t ReadSmallInt() { return ReadValue<std::int16_t>(); }
    int ReadInt16() { return ReadSmallInt(); }
    std::uint16_t ReadWord() { return ReadValue<std::uint16_t>(); }
    std::int32_t ReadLongInt() { return ReadValue<std::int32_t>(); }
    int ReadInteger() { return ReadLongInt(); }
    std::uint32_t ReadCardinal() { return ReadValue<std::uint32_t>(); }
    std::int64_t ReadInt64() { return ReadValue<std::int64_t>(); }
    float ReadSingle() { return ReadValue<float>(); }
    double ReadDouble() { return ReadValue<double>(); }
    double ReadReal48();
    void ReadBlock(void* buffer, int count);
    /// `count` raw bytes; empty on an error. Safe for a count taken from the stream.
    std::string ReadBytes(int count);

    void WriteByte(std::uint8_t value) { WriteValue(value); }
    void WriteShortInt(std::int8_t value) { WriteValue(value); }
    void WriteBoolean(bool value) { WriteByte(value ? 1 : 0); }
    void WriteChar(char value) { WriteValue(value); }
    void WriteSmallInt(std::int16_t value) { WriteValue(value); }
    /// The low 16 bits.
    void WriteInt16(int value) { WriteSmallInt(static_cast<std::int16_t>(value)); }
    void WriteWord(std::uint16_t value) { WriteValue(value); }
    void WriteLongInt(std::int32_t value) { WriteValue(value); }
    void WriteInteger(int value) { WriteLongInt(value); }
    void WriteCardinal(std::uint32_t value) { WriteValue(value); }
    void WriteInt64(std::int64_t value) { WriteValue(value); }
    void WriteSingle(float value) { WriteValue(value); }
    void WriteDouble(double value) { WriteValue(value); }
    void WriteReal48(double value);
    void WriteBlock(const void* buffer, int count);
    /// The bytes alone, without a length.
    void WriteBytes(std::string_view bytes);

    /// A number, an enumeration or a record without padding, in its memory layout.
    template <class T>
    requires std::is_trivially_copyable_v<T> T ReadValue()
    {
        T value{};
        ReadData(&value, sizeof value);
        return value;
    }

    template <class T>
    requires std::is_trivially_copyable_v<T>
    void WriteValue(const T& value) { WriteData(&value, sizeof value); }

    // Texts. "Short" has an 8-bit length, "Long" a 32-bit one, the others a 16-bit one. The writers
    // give false when they had to cut the text. The PChar forms end the text at its first zero.

    std::string ReadString() { return ReadBytes(ReadWord()); }
    std::string ReadShortString() { return ReadBytes(ReadByte()); }
    std::string ReadLongString();
    std::string ReadPChar();
    std::string ReadShortPChar();
    /// A field of `width` + 1 bytes: length, characters, padding.
    std::string ReadFixedString(int width);

    bool WriteString(std::string_view text);
    bool WriteShortString(std::string_view text);
    bool WriteLongString(std::string_view text);
    bool WritePChar(std::string_view text);
    bool WriteShortPChar(std::string_view text);
    bool WriteLongPChar(std::string_view text);
    void WriteFixedString(std::string_view text, int width);

    // Lines. They are written with CR LF and may end in CR, LF, CR LF or LF CR.

    std::string ReadLine();
    /// True in front of a CR or LF and at the end of a sound stream.
    bool AtLineEnd();
    /// Moves behind the next line end.
    void SkipLineEnd();
    void WriteLine(std::string_view text);
    void WriteLineEnd();

    // Registered objects (see StreamTypes.h)

    /// Writes the object's type id and data; id 0 for null.
    virtual void PutObject(const TBaseObject* object);
    /// Null for id 0, for an unknown id and when the object's loading gave up with `EFail`.
    virtual std::unique_ptr<TBaseObject> GetObject();

    /// `GetObject` where only a `T` may stand; any other object counts as unregistered.
    template <class T>
    std::unique_ptr<T> GetObjectAs()
    {
        std::unique_ptr<TBaseObject> object = GetObject();
        if (object && !IsInstanceOf<T>(object.get()))
            ReportError(StreamError::GetUnregistered, 1);
        return DynamicCast<T>(std::move(object));
    }

    // Chunks: a 32-bit length, a version (a byte; 16 bits in the W forms) and the content.

    void BeginStore(std::uint8_t version);
    void BeginStoreW(std::uint16_t version);
    void EndStore();
    /// Enters a chunk and gives its version. A length that does not fit the stream is a read error.
    std::uint8_t BeginLoad();
    std::uint16_t BeginLoadW();
    void BeginLoadAnyVersion() { BeginLoad(); }
    /// Leaves the innermost chunk, skipping what was not read of it.
    void EndLoad();
    /// Bytes not yet read of the innermost chunk; 0 without one or while in error.
    int ChunkBytesLeft();

    // XML mode: one tag or variable a line, read in the order written. Its errors are hard.

    void XMLBeginStoreClass(const TBaseObject& object, std::string_view superclass = {});
    void XMLBeginStoreRecord(std::string_view name, bool empty = false);
    void XMLStoreVar(std::string_view name, std::string_view value);
    void XMLEndStore();
    void XMLIndent();
    bool XMLBeginLoadClass(const TBaseObject& object, std::string_view superclass = {});
    /// False for a record that was stored as empty; it is still left with `XMLEndLoad`.
    bool XMLBeginLoadRecord(std::string_view name);
    std::string XMLLoadVar(std::string_view name);
    bool XMLEndLoad();

protected:
    TStream* InnerStream() const { return m_inner; }

private:
    /// An open chunk. `Length` counts from `Start` and is known only while reading.
    struct TStoreStackItem
    {
        int Start = 0;
        int Length = 0;
    };

    bool InnerReady();
    void TakeInnerError();
    int InnerMeasure(int (TStream::*measure)());
    void OpenChunkForStore();
    void OpenChunkForLoad(int versionSize);

    std::unique_ptr<TStream> m_ownedInner;
    TStream* m_inner = nullptr;
    /// The inner stream when it keeps a status of its own.
    TBaseStream* m_innerBase = nullptr;
    std::vector<TStoreStackItem> m_chunkStack;
    /// Closing tags while writing, opening lines while reading.
    std::vector<std::string> m_xmlStack;
    int m_objectDepth = 0;
};

/// A 6-byte real: the exponent biased by 129, 39 bits of fraction, the sign.
using TReal48 = std::array<std::uint8_t, 6>;

double Real48ToDouble(const TReal48& real);
/// Rounds to nearest; too small a value and NaN give 0, too large a one the largest real.
TReal48 DoubleToReal48(double value);

std::string_view BoolToXMLText(bool flag);
bool XMLTextToBool(std::string_view text);

} // namespace qor::core
