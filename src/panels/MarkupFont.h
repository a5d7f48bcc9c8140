#pragma once

#include "platform/gui/drawing/Fonts.h"

namespace qor::panels {

/// Sets one line in which "_" starts a subscript, "^" a superscript and "$" the Symbol font; "}" ends them and "{"
/// is ignored.
class TMarkupFont
{
public:
    explicit TMarkupFont(const gui::LOGFONT& font);

    int Width(std::string_view text) const;
    /// From the left edge, in the middle of the height, in the context's text colour.
    void Draw(gui::HDC dc, const TRect& rect, std::string_view text) const;

private:
    struct TRun
    {
        gui::HFONT Font;
        int Drop = 0; ///< below the baseline
        std::string Text;
    };

    std::vector<TRun> Runs(std::string_view text) const;

    gui::TOwned<gui::HFONT> m_normal;
    gui::TOwned<gui::HFONT> m_small;
    gui::TOwned<gui::HFONT> m_symbol;
};

} // namespace qor::panels
