#include "lib/core/TextFile.h"

#include "lib/core/FileStream.h"

#include <algorithm>

namespace qor::core {
namespace {

constexpr int TransferSize = 128;
constexpr std::string_view LineEnd = "\r\n";

bool IsTextByte(unsigned char byte)
{
    return byte >= ' ' || byte == 0 || byte == '\t' || byte == '\n' || byte == '\r' || byte == EndOfFileMark;
}

std::unique_ptr<TBaseStream> OpenFile(const std::string& fileName, TTextMode mode)
{
    const TFileMode fileMode = mode == TTextMode::Input    ? TFileMode::Read
                               : mode == TTextMode::Append ? TFileMode::ReadWrite
                                                           : TFileMode::Create;
    auto file = std::make_unique<TBufStream>(fileName, fileMode);
    if (!file->IsOk() || (mode != TTextMode::Output && !IsTextStream(*file)))
        return nullptr;
    return file;
}

} // namespace

TTextFile::TTextFile() = default;
TTextFile::TTextFile(TTextFile&&) noexcept = default;
TTextFile& TTextFile::operator=(TTextFile&&) noexcept = default;
TTextFile::~TTextFile() = default;

TIoResult TTextFile::Open(TTextMode mode)
{
    Close();
    if (mode == TTextMode::Closed)
        return TIoResult::CannotOpen;
    if (!m_fileName.empty())
        m_file = OpenFile(m_fileName, mode);
    TBaseStream* stream = Stream();
    if (!stream)
        return TIoResult::CannotOpen;
    if (mode == TTextMode::Append)
        stream->SeekTo(stream->GetSize());
    m_mode = mode == TTextMode::Input ? TTextMode::Input : TTextMode::Output;
    return TIoResult::Ok;
}

TIoResult TTextFile::Close()
{
    const TIoResult result = Flush();
    m_mode = TTextMode::Closed;
    m_file.reset();
    m_input.clear();
    m_inputPosition = 0;
    m_afterReturn = false;
    m_writeRefused = false;
    return result;
}

void TTextFile::Refill()
{
    m_input.clear();
    m_inputPosition = 0;
    TBaseStream& stream = *Stream();
    for (const char byte : stream.ReadBytes(std::min(stream.BytesLeft(), TransferSize))) {
        if (byte == '\r' || (byte == '\n' && !m_afterReturn))
            m_input += LineEnd;
        else if (byte != '\n')
            m_input += byte;
        m_afterReturn = byte == '\r';
    }
}

char TTextFile::PeekChar()
{
    if (m_mode == TTextMode::Input && m_inputPosition == m_input.size())
        Refill();
    return m_inputPosition < m_input.size() ? m_input[m_inputPosition] : EndOfFileMark;
}

char TTextFile::ReadChar()
{
    const char c = PeekChar();
    if (c != EndOfFileMark)
        ++m_inputPosition;
    return c;
}

std::string TTextFile::ReadLine()
{
    std::string line;
    for (char c = ReadChar(); c != '\n' && c != EndOfFileMark; c = ReadChar())
        if (c != '\r')
            line += c;
    return line;
}

void TTextFile::Write(std::string_view text)
{
    if (m_mode == TTextMode::Output)
        Stream()->WriteBytes(text);
    else
        m_writeRefused = true;
}

void TTextFile::WriteLine(std::string_view text)
{
    Write(text);
    Write(LineEnd);
}

TIoResult TTextFile::Flush()
{
    if (m_mode == TTextMode::Closed || m_writeRefused)
        return TIoResult::NotOpen;
    if (m_mode == TTextMode::Output)
        Stream()->Flush();
    return Stream()->IsOk() ? TIoResult::Ok : TIoResult::StreamFailed;
}

bool AssignTextToStream(TTextFile& text, TBaseStream* stream)
{
    if (!stream || !stream->IsOk())
        return false;
    text = {};
    text.m_callerStream = stream;
    return true;
}

void AssignTextToFile(TTextFile& text, std::string fileName)
{
    text = {};
    text.m_fileName = std::move(fileName);
}

bool IsTextStream(TBaseStream& stream)
{
    constexpr int SampleSize = 10240;
    if (!stream.IsOk())
        return false;
    const int position = stream.GetPosition();
    stream.SeekTo(0);
    const std::string sample = stream.ReadBytes(std::min(stream.BytesLeft(), SampleSize));
    stream.SeekTo(position);
    return stream.IsOk() && std::ranges::all_of(sample, IsTextByte);
}

} // namespace qor::core
