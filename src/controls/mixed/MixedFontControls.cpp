#include "controls/mixed/MixedFontControls.h"

#include "controls/Messages.h"
#include "controls/panels/PanelMessages.h"
#include "controls/values/ValueText.h"
#include "lib/core/Strings.h"

namespace qor::controls::mixed {

using namespace gui;
using namespace graphics;

namespace {

constexpr int SizeTextLimit = 6;
constexpr int LargestListedSize = 72, LargestSize = 1000;

constexpr int CmBold = 3001, CmItalic = 3002, CmMixed = 3003, CmOwn = 3004;
constexpr int MixedBitmap = 612, OwnBitmap = 613;

bool IsMarker(int size)
{
    return size == MixedMarker || size == OwnMarker;
}

std::string SizeText(int points)
{
    return points == MixedMarker ? MixedText() : points == OwnMarker ? OwnText() : std::to_string(points);
}

bool IsSpecial(std::uint16_t style)
{
    return style == MixedStyleWord || style == OwnStyleWord;
}

} // namespace

void TFontNameDI::DrawContents(TDCPort& port, const TRect& rect)
{
    if (Name == OwnFace)
        DrawEntryText(port, rect, OwnText(), AlignCentre);
    else
        DrawEntryText(port, rect, Name);
}

TFontNameCombo::TFontNameCombo(TControl* page, int id) : TPDComboBox(page, id)
{
    for (const std::string& face : EnumFontFamilies())
        AddItem(std::make_unique<TFontNameDI>(face));
    FillList();
}

std::string TFontNameCombo::EntryText(const TDlgDrawItem& item) const
{
    return static_cast<const TFontNameDI&>(item).Name;
}

void TFontNameCombo::SetSpecialEntry(TSpecialEntry entry)
{
    if (entry == m_special)
        return;
    if (std::exchange(m_special, entry) != TSpecialEntry::None)
        RemoveItem(DrawItems.front().get());
    if (const bool isMixed = entry == TSpecialEntry::Mixed; entry != TSpecialEntry::None)
        DrawItems.insert(DrawItems.begin(),
                         std::make_unique<TFontNameDI>(std::string(isMixed ? "" : OwnFace), isMixed));
    FillList();
}

void TFontNameCombo::SelectName(std::string_view name)
{
    SetItemIndex(IndexOf(core::TrimTrailing(name)));
}

std::string TFontNameCombo::GetSelectedText() const
{
    return Item(ItemIndex());
}

bool TFontNameCombo::GetName(std::string& name) const
{
    if (GetSelectedText() == OwnFace)
        return false;
    name = GetSelectedText();
    return true;
}

TFontSizeCombo::TFontSizeCombo(TControl* page, int id) : TBigComboBox(page, id, SizeTextLimit)
{
    // The item data are sizes, not draw items.
    SetOwnerDraw(TOwnerDraw::None);
    SetSorted(false);
    for (int points = 1; points <= LargestListedSize; ++points)
        InsertSize(-1, points);
}

void TFontSizeCombo::InsertSize(int position, int points)
{
    constexpr int Columns = 3;
    InsertItem(position, core::PadLeftBlanks(SizeText(points), Columns), points);
}

void TFontSizeCombo::SetSpecialEntry(TSpecialEntry entry)
{
    if (entry == m_special)
        return;
    if (std::exchange(m_special, entry) != TSpecialEntry::None)
        DeleteItem(0);
    if (entry != TSpecialEntry::None)
        InsertSize(0, entry == TSpecialEntry::Mixed ? MixedMarker : OwnMarker);
}

void TFontSizeCombo::ShowSize(int size)
{
    const int points = IsMarker(size) ? size : size / 2;
    for (int index = 0; index < Count(); ++index)
        if (ItemData(index) == points)
            return SetItemIndex(index);
    SetText(SizeText(points));
}

int TFontSizeCombo::ReadSize() const
{
    if (const auto points = ParseDigits(Text()); points && *points >= 1 && *points <= LargestSize)
        return 2 * *points;
    return m_special == TSpecialEntry::Own ? OwnMarker : MixedMarker;
}

bool TFontSizeCombo::GetSize(int& size)
{
    const int typed = ReadSize();
    if (typed == OwnMarker) {
        ShowSize(OwnMarker);
        return false;
    }
    if (typed != MixedMarker || m_special == TSpecialEntry::Mixed)
        size = typed;
    ShowSize(size);
    return true;
}

TFontStyleControl::TFontStyleControl(TControl* page, int id) : TToolsControl(page, id, "FontStyle") {}

void TFontStyleControl::SetSpecialButton(TSpecialEntry entry)
{
    if (std::exchange(m_special, entry) == entry)
        return;
    ToolBar.RemoveTool(CmMixed);
    ToolBar.RemoveTool(CmOwn);
    if (entry == TSpecialEntry::Mixed)
        ToolBar.AddTool(std::make_unique<TCheckButton>(ToolBar, CmMixed, MixedBitmap, MixedText()));
    else if (entry == TSpecialEntry::Own)
        ToolBar.AddTool(std::make_unique<TCheckButton>(ToolBar, CmOwn, OwnBitmap, OwnText()));
    SetStyle(m_fontStyle);
}

void TFontStyleControl::SetStyle(std::uint16_t style)
{
    m_fontStyle = style;
    ToolBar.CheckTool(CmBold, !IsSpecial(style) && (style & FontBold));
    ToolBar.CheckTool(CmItalic, !IsSpecial(style) && (style & FontItalic));
    ToolBar.CheckTool(CmMixed, style == MixedStyleWord);
    ToolBar.CheckTool(CmOwn, style == OwnStyleWord);
}

bool TFontStyleControl::GetStyle(std::uint16_t& style) const
{
    if (m_fontStyle == OwnStyleWord)
        return false;
    style = m_fontStyle;
    return true;
}

void TFontStyleControl::ToolClicked(int command)
{
    const bool down = command < UncheckCommandOffset;
    const int tool = command % UncheckCommandOffset;
    if (tool == CmBold || tool == CmItalic) {
        const int bit = tool == CmBold ? FontBold : FontItalic;
        const int style = IsSpecial(m_fontStyle) ? 0 : m_fontStyle;
        SetStyle(static_cast<std::uint16_t>(down ? style | bit : style & ~bit));
    } else if (tool == CmMixed || tool == CmOwn) {
        SetStyle(!down ? 0 : tool == CmMixed ? MixedStyleWord : OwnStyleWord);
    } else {
        return;
    }
    NotifyParent(NotifyClicked);
}

} // namespace qor::controls::mixed
