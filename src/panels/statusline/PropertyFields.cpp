#include "panels/statusline/PropertyFields.h"

#include "controls/drawing/Look.h"
#include "graphics/strings/LabelMarkup.h"
#include "panels/MarkupFont.h"

namespace qor::panels {

using namespace controls;
using namespace gui;

namespace {

constexpr int FormulaPadding = 12, PropertyPadding = 13;
constexpr int TextIndent = 4;

/// All lines have one font, so the first port serves for all.
const TMarkupFont& FieldFont(const graphics::TDCPort& port)
{
    static const TMarkupFont font(port.Font.GetLogFont());
    return font;
}

void PaintMarkup(const graphics::TDCPort& port, const TRect& field, std::string_view text)
{
    const TSavedDC saved(port.DC);
    SetTextColor(port.DC, Look().Text);
    FieldFont(port).Draw(port.DC, field.Moved({TextIndent, 0}), text);
}

} // namespace

TSLFormulaControl::TSLFormulaControl(TComponent* owner, TStatusLine* line, const core::TTextOrId& text)
    : TCommentControl(owner, line, text)
{}

void TSLFormulaControl::SetFormatting(bool on)
{
    const int oldWidth = NeededWidth();
    m_formatting = on;
    ContentsChanged(oldWidth);
}

int TSLFormulaControl::NeededWidth() const
{
    return m_formatting ? FormulaPadding + FieldFont(Port).Width(graphics::DigitsToSubscript(Text()))
                        : TCommentControl::NeededWidth();
}

void TSLFormulaControl::PaintContents()
{
    if (m_formatting)
        PaintMarkup(Port, PaintStatusLineFrame(), graphics::DigitsToSubscript(Text()));
    else
        TCommentControl::PaintContents();
}

TSLPropControl::TSLPropControl(TComponent* owner, TStatusLine* line, const core::TTextOrId& text)
    : TCommentControl(owner, line, text)
{}

int TSLPropControl::NeededWidth() const
{
    return PropertyPadding + FieldFont(Port).Width(Text());
}

void TSLPropControl::PaintContents()
{
    PaintMarkup(Port, PaintStatusLineFrame(), Text());
}

} // namespace qor::panels
