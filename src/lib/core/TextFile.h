#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace qor::core {

class TBaseStream;

/// Ends a text, wherever it stands.
inline constexpr char EndOfFileMark = 26;

enum class TTextMode
{
    Closed,
    Input,
    Output,
    Append
};

enum class TIoResult
{
    Ok = 0,
    CannotOpen = 1,
    NotOpen = 2,
    StreamFailed = 3
};

/// Reads or writes lines, on a caller's stream or on a file that it opens itself:
///
///     TTextFile text;
///     AssignTextToFile(text, name);
///     if (text.Open(TTextMode::Input) == TIoResult::Ok)
///         while (!text.Eof())
///             Parse(text.ReadLine());
///
/// It reads ahead, so a caller's stream is left somewhere beyond the last line read.
class TTextFile
{
public:
    TTextFile();
    TTextFile(TTextFile&&) noexcept;
    TTextFile& operator=(TTextFile&&) noexcept;
    ~TTextFile();

    /// A file is read or appended to only when it passes `IsTextStream`. A caller's stream is read or written from
    /// its position. After opening to append, the mode is `Output`.
    [[nodiscard]] TIoResult Open(TTextMode mode);
    /// Flushes and tells whether all went well since `Open`. A caller's stream stays open.
    TIoResult Close();
    TTextMode Mode() const { return m_mode; }

    /// True too when the stream has failed, and unless the mode is `Input`.
    bool Eof() { return PeekChar() == EndOfFileMark; }
    /// Every line end comes as CR LF; from the end on, `EndOfFileMark`.
    char ReadChar();
    char PeekChar();
    /// The rest of the line, of any length, without its end.
    std::string ReadLine();

    // A failed write shows in the result of `Flush` and `Close`.

    void Write(std::string_view text);
    /// Ends the line with CR LF.
    void WriteLine(std::string_view text = {});
    TIoResult Flush();

    friend bool AssignTextToStream(TTextFile& text, TBaseStream* stream);
    friend void AssignTextToFile(TTextFile& text, std::string fileName);

private:
    TBaseStream* Stream() const { return m_file ? m_file.get() : m_callerStream; }
    void Refill();

    TTextMode m_mode = TTextMode::Closed;
    TBaseStream* m_callerStream = nullptr;
    std::string m_fileName;
    std::unique_ptr<TBaseStream> m_file;
    std::string m_input;
    std::size_t m_inputPosition = 0;
    /// The last byte taken from the stream was a CR, whose line end has been delivered.
    bool m_afterReturn = false;
    bool m_writeRefused = false;
};

/// Leaves the text closed. False, and nothing changes, for a stream that is null or in error.
bool AssignTextToStream(TTextFile& text, TBaseStream* stream);

/// Leaves the text closed; the file is not touched yet.
void AssignTextToFile(TTextFile& text, std::string fileName);

/// Whether the first 10 KB hold no control character but zeros, tabs, line ends and `EndOfFileMark`.
/// The position stays.
bool IsTextStream(TBaseStream& stream);

} // namespace qor::core
