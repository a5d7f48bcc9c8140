#include "lib/core/ResourceStrings.h"

#include "lib/core/CStrings.h"
#include "lib/core/ErrorBox.h"
#include "platform/system/Resources.h"

namespace qor::core {
namespace {

constexpr std::size_t MaxLongStringLength = 2047;
constexpr std::size_t MaxBoxTextLength = 255;
constexpr unsigned BoxStyleBits = 0xFFFF;
constexpr int CancelButton = 2;

std::string Load(int id, std::size_t maxLength, std::string_view whenMissing)
{
    const std::string text = system::LoadString(system::ThisModule(), id);
    return text.empty() ? std::string(whenMissing) : text.substr(0, maxLength);
}

} // namespace

std::string LoadStringRes(int id)
{
    return Load(id, MaxResStringLength, "");
}

std::string LoadStringResNew(int id)
{
    return Load(id, MaxResStringLength, "  ");
}

const char* LoadStringResShared(int id)
{
    static char shared[MaxResStringLength + 1];
    const char* text = LoadStringResBuf(id, shared);
    return *text ? text : " ";
}

const char* LoadStringResBuf(int id, std::span<char> buffer)
{
    const std::string text = LoadStringRes(id);
    return text.empty() || buffer.empty() ? "" : StrCopySafe(buffer, text.c_str());
}

std::string LoadStringNew(int id)
{
    return Load(id, MaxLongStringLength, " ");
}

int MessageBoxByIds(std::uint32_t owner, int textId, int captionId, unsigned style)
{
    return MessageBoxProc(owner, LoadStringResNew(textId), LoadStringResNew(captionId), style & BoxStyleBits);
}

int MessageBoxByIdOrText(std::uint32_t owner, const TTextOrId& text, const TTextOrId& caption, unsigned style)
{
    if (text.IsNull() || caption.IsNull())
        return CancelButton;
    return MessageBoxProc(owner, text.Text().substr(0, MaxBoxTextLength), caption.Text().substr(0, MaxBoxTextLength),
                          style & BoxStyleBits);
}

std::string ReplaceSubstring(std::string_view text, std::string_view pattern, std::string_view replacement)
{
    std::string result(text);
    if (pattern.empty())
        return result;
    const bool onlyFirst = replacement.find(pattern) != std::string_view::npos;
    // A replacement can join its neighbours to a new occurrence. Going back for those is sure to end only while
    // the text shrinks.
    const bool searchesAgain = replacement.size() < pattern.size();
    for (std::size_t at = result.find(pattern); at != std::string::npos;) {
        result.replace(at, pattern.size(), replacement);
        at = onlyFirst ? std::string::npos : result.find(pattern, searchesAgain ? 0 : at + replacement.size());
    }
    return result;
}

} // namespace qor::core
