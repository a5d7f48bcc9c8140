#include "controls/pickers/FontControls.h"

#include "controls/Messages.h"
#include "controls/panels/DrawItems.h"
#include "controls/panels/PanelMessages.h"
#include "lib/core/Numbers.h"

namespace qor::controls {

using namespace gui;
using namespace graphics;

namespace {

constexpr int FaceTextLimit = 64, SizeTextLimit = 4;
constexpr int LargestListedSize = 72, LargestSize = 144;

constexpr int StyleToolBar = 2301;
constexpr int FirstStyleCommand = 200;

struct TStyleTool
{
    std::uint16_t Field = 0; ///< the two bits of the style word
    std::uint16_t Value = 0; ///< what they hold while the tool is down
};

/// In the order of their commands.
constexpr TStyleTool StyleTools[] = {
    {3 * FontBold, FontBold},           {3 * FontItalic, FontItalic},    {3 * FontUnderline, FontUnderline},
    {3 * FontStrikeOut, FontStrikeOut}, {FontPosition, FontSuperscript}, {FontPosition, FontSubscript},
};

/// The blank keeps it apart from any face.
std::string MixedFaceText()
{
    return " " + MixedText();
}

} // namespace

TFontNameCombo::TFontNameCombo(TControl* page, int id, bool mixedAllowed)
    : TPnlExtComboBox(page, id, FaceTextLimit), m_mixedAllowed(mixedAllowed)
{
    SetSorted(false);
    if (mixedAllowed)
        AddString(MixedFaceText());
    for (const std::string& face : EnumFontFamilies())
        AddString(face);
}

void TFontNameCombo::ShowFontInfo(const TGrFontInfo& font)
{
    SetText(FormatText(font.Face));
}

void TFontNameCombo::StoreFontInfo(TGrFontInfo& font)
{
    TakeOverIfModified();
    font.Face = m_mixedAllowed && ItemIndex() == 0 ? "" : GetText();
}

std::string TFontNameCombo::FormatText(std::string_view text) const
{
    if (!text.empty())
        return std::string(text);
    return m_mixedAllowed ? MixedFaceText() : "Unknown";
}

TFontSizeCombo::TFontSizeCombo(TControl* page, int id, bool mixedAllowed)
    : TPnlExtComboBox(page, id, SizeTextLimit), m_mixedAllowed(mixedAllowed)
{
    SetSorted(false);
    if (mixedAllowed)
        AddString(MixedText());
    for (int points = 1; points <= LargestListedSize; ++points)
        AddString(std::to_string(points));
}

void TFontSizeCombo::ShowFontInfo(const TGrFontInfo& font)
{
    m_size = font.Size;
    SetText(FormatText({}));
}

void TFontSizeCombo::StoreFontInfo(TGrFontInfo& font)
{
    TakeOverIfModified();
    font.Size = m_size;
}

bool TFontSizeCombo::AcceptText(std::string_view text)
{
    int points = 0;
    if (m_mixedAllowed && ItemIndex() == 0)
        m_size = MixedMarker;
    else if (core::StrToIntChecked(text, points) && points >= 1 && points <= LargestSize)
        m_size = 2 * points;
    else
        return false;
    return true;
}

std::string TFontSizeCombo::FormatText(std::string_view) const
{
    return m_size == MixedMarker ? MixedText() : std::to_string(core::TrueRound(m_size / 2.0));
}

TFontStyleControl::TFontStyleControl(TControl* page, int id) : TToolsControl(page, id, StyleToolBar) {}

void TFontStyleControl::ShowFontInfo(const TGrFontInfo& font)
{
    m_fontStyle = font.Style;
    CheckTools();
}

void TFontStyleControl::CheckTools()
{
    for (int command = FirstStyleCommand; const TStyleTool& tool : StyleTools)
        ToolBar.CheckTool(command++, (m_fontStyle & tool.Field) == tool.Value);
}

void TFontStyleControl::ToolClicked(int command)
{
    const int index = command % UncheckCommandOffset - FirstStyleCommand;
    if (index < 0 || index >= std::ssize(StyleTools))
        return;
    const TStyleTool& tool = StyleTools[index];
    const int otherFields = m_fontStyle == MixedFontStyle ? 0 : m_fontStyle & ~tool.Field;
    m_fontStyle = static_cast<std::uint16_t>(otherFields | (command < UncheckCommandOffset ? tool.Value : 0));
    CheckTools();
    NotifyParent(NotifyClicked);
}

} // namespace qor::controls
