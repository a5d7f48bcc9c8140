#include "appbase/files/PathTexts.h"

#include "lib/core/CommandLine.h"
#include "lib/window/ProgramFiles.h"
#include "lib/window/ScopeExit.h"
#include "platform/gui/Control.h"
#include "platform/gui/Window.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/system/CodePages.h"
#include "platform/system/FileSystem.h"

namespace qor::appbase {

using namespace gui;

namespace {

constexpr int MaxCaptionName = 80;

/// Works on characters, so that no cut goes through a UTF-8 sequence.
class TPathShortener
{
public:
    TPathShortener(HDC dc, std::string_view path, int width)
        : m_dc(dc), m_path(system::Utf8ToUtf16(path)), m_width(width)
    {}

    bool IsNeeded() const { return m_path.size() > Ellipsis.size() && !Fits(m_path); }

    std::u16string Shortened() const
    {
        const std::size_t first = m_path.find(u'/'), last = m_path.rfind(u'/');
        if (first == m_path.npos)
            return CutMiddle(0, m_path.size());
        if (last > first && Fits(Elided(first + 1, last)))
            return CutMiddle(first + 1, last);
        if (Fits(Elided(0, last + 1)))
            return CutMiddle(0, last + 1);
        return CutEnd(m_path.substr(last + 1));
    }

private:
    static constexpr std::u16string_view Ellipsis = u"...";

    bool Fits(std::u16string_view text) const { return GetTextExtent(m_dc, system::FromUtf16(text)).Width <= m_width; }

    std::u16string Elided(std::size_t begin, std::size_t end) const
    {
        return std::u16string(m_path).replace(begin, end - begin, Ellipsis);
    }

    /// Widens a gap from the middle of the range, to the left and to the right by turns.
    std::u16string CutMiddle(std::size_t begin, std::size_t end) const
    {
        std::size_t left = (begin + end + 1) / 2, right = left;
        for (bool leftsTurn = true; right - left < end - begin && !Fits(Elided(left, right)); leftsTurn = !leftsTurn) {
            if (right == end || (leftsTurn && left > begin))
                --left;
            else
                ++right;
        }
        return Elided(left, right);
    }

    std::u16string CutEnd(std::u16string name) const
    {
        if (name.size() <= Ellipsis.size())
            return name;
        name += Ellipsis;
        while (name.size() > Ellipsis.size() + 1 && !Fits(name))
            name.erase(name.size() - Ellipsis.size() - 1, 1);
        return name;
    }

    HDC m_dc;
    std::u16string m_path;
    int m_width = 0;
};

} // namespace

bool SetCaptionDocument(HWND window, std::string_view documentName, bool asObject)
{
    if (!IsWindow(window))
        return false;
    std::string caption = GetWindowText(window);
    if (const std::size_t dash = caption.find('-'); dash != caption.npos)
        caption.resize(caption.find_last_not_of("- ", dash) + 1);
    if (!documentName.empty()) {
        const std::string name = core::ShortenPath(documentName, MaxCaptionName);
        caption += asObject ? " - Object in " + name : " - [" + name + "]";
    }
    SetWindowText(window, caption);
    return true;
}

std::string ShortenPathToWidth(HDC dc, std::string_view path, int width)
{
    const TPathShortener shortener(dc, path, width);
    return shortener.IsNeeded() ? system::Utf16ToUtf8(shortener.Shortened()) : std::string(path);
}

std::string ShortenPathForWindow(HWND window, std::string_view path, int width)
{
    const HDC dc = GetDC({});
    const window::TScopeExit release{[dc] { ReleaseDC({}, dc); }};
    if (const TControl* control = FindControl(window))
        SelectObject(dc, control->Font().Handle());
    return ShortenPathToWidth(dc, path, width);
}

std::string NormalizeProgramPath(std::string_view path)
{
    return path.empty() ? std::string() : system::JoinPath(window::ProgramDirectory(), path);
}

} // namespace qor::appbase
