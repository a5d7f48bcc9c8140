#pragma once

// Texts of the string table of the module that this code is linked into, in Windows-1252.

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace qor::core {

/// Where all loaders but `LoadStringNew` cut a text.
inline constexpr std::size_t MaxResStringLength = 254;

/// Empty for a missing id.
std::string LoadStringRes(int id);
/// Two blanks for a missing id.
std::string LoadStringResNew(int id);
/// Valid until the next call; one blank for a missing id.
const char* LoadStringResShared(int id);
/// Gives the buffer, or for a missing id an empty text without touching the buffer.
const char* LoadStringResBuf(int id, std::span<char> buffer);
/// Up to 2047 characters; one blank for a missing id.
std::string LoadStringNew(int id);

/// What a message routine takes for a text: the text itself, its string-table id, or nothing.
class TTextOrId
{
public:
    TTextOrId(int id) : m_value(id) {}
    TTextOrId(const char* text) : m_value(text ? TValue(std::string(text)) : TValue()) {}
    TTextOrId(std::string_view text) : m_value(std::string(text)) {}
    TTextOrId(std::string text) : m_value(std::move(text)) {}

    /// True for a null text and for the id 0.
    bool IsNull() const { return m_value == TValue(); }
    bool IsId() const { return std::holds_alternative<int>(m_value); }
    /// 0 for a text.
    int Id() const { return IsId() ? std::get<int>(m_value) : 0; }
    std::string Text() const { return IsId() ? LoadStringRes(Id()) : std::get<std::string>(m_value); }

private:
    using TValue = std::variant<int, std::string>;
    TValue m_value;
};

/// Show a box through `MessageBoxProc` and give the button pressed.
int MessageBoxByIds(std::uint32_t owner, int textId, int captionId, unsigned style);
/// Answers Cancel, without a box, when the text or the caption is null.
int MessageBoxByIdOrText(std::uint32_t owner, const TTextOrId& text, const TTextOrId& caption, unsigned style);

/// Replaces every occurrence of the pattern; only the first when the replacement contains the pattern itself.
std::string ReplaceSubstring(std::string_view text, std::string_view pattern, std::string_view replacement);

} // namespace qor::core
