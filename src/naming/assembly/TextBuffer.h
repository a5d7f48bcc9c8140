#pragma once

#include "naming/protocol/Protocol.h"

#include <string>
#include <string_view>

namespace qor::naming {

inline constexpr int MaxNameLength = 9999;
inline constexpr int MaxShortTextLength = 255;

/// A name text in the making, optionally with the protocol of what its pieces stand for.
///
/// An addition that would exceed `MaxNameLength` is refused, and so is every later one to any buffer until
/// `CheckTextFits` is asked.
class TTextBuffer
{
public:
    explicit TTextBuffer(bool recordProtocol = false) : m_recording(recordProtocol) {}

    /// An empty buffer that records when this one does.
    TTextBuffer Scratch() const { return TTextBuffer(m_recording); }

    const std::string& Text() const { return m_text; }
    int Length() const { return static_cast<int>(m_text.size()); }
    bool IsEmpty() const { return m_text.empty(); }
    /// Null unless the buffer records.
    TProtocolItems* Protocol() { return m_recording ? &m_protocol : nullptr; }

    void AppendNameChar(char c) { AppendText({&c, 1}); }
    /// Answers where the text went.
    TNamePart AppendText(std::string_view text);
    /// Also takes the other's protocol, each of whose items gains the range `shared`.
    void AppendText(TTextBuffer other, TNamePart shared = {});
    void PrependText(std::string_view text);
    /// Adds "-" unless the text is empty or ends with one.
    void Hyphenate();

private:
    bool HasRoomFor(std::string_view text) const;

    std::string m_text;
    TProtocolItems m_protocol;
    bool m_recording = false;
};

/// Whether every addition since the last call fitted; if not, it leaves `Msg::NameTooLong`.
bool CheckTextFits();

/// At most `MaxShortTextLength` characters; with `ellipsis` a text that is cut ends in "...".
std::string BufferToString(std::string_view text, bool ellipsis = false);

} // namespace qor::naming
