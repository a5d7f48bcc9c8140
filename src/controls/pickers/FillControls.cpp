#include "controls/pickers/FillControls.h"

#include "controls/drawing/SharedObjects.h"
#include "controls/panels/DrawItems.h"
#include "controls/panels/PanelMessages.h"
#include "controls/pickers/FillSelectors.h"
#include "controls/popups/ColorSelector.h"
#include "controls/values/ValueText.h"

namespace qor::controls {

using namespace gui;
using namespace window;
using namespace graphics;

namespace {

constexpr int FillToolBar = 2300, MixedFillToolBar = 2303;
constexpr int FirstFillCommand = 200;
/// In the order of their commands.
constexpr TBrushKind FillKinds[] = {TBrushKind::None, TBrushKind::Solid, TBrushKind::Hatched, TBrushKind::Gradient,
                                    TBrushKind::Mixed};

constexpr int FullAmount = 128;
constexpr int IdShadeEdit = 101;
constexpr int PercentTextLimit = 9;

bool HasMixedLook(const TGrBrushInfo& brush)
{
    switch (brush.Kind) {
    case TBrushKind::None:
        return false;
    case TBrushKind::Solid:
        return brush.Color == MixedColor;
    case TBrushKind::Hatched:
        return brush.Color == MixedColor || brush.Hatch == THatchStyle::Mixed;
    case TBrushKind::Gradient:
        return brush.Color == MixedColor || brush.GradientDirection == TGradientDirection::Mixed;
    default:
        return true;
    }
}

} // namespace

TFillStyleControl::TFillStyleControl(TControl* page, int id, bool mixedAllowed)
    : TToolsControl(page, id, mixedAllowed ? MixedFillToolBar : FillToolBar), m_mixedAllowed(mixedAllowed)
{}

void TFillStyleControl::SetKind(TBrushKind kind)
{
    m_kind = kind;
    for (int command = FirstFillCommand; const TBrushKind listed : FillKinds)
        ToolBar.CheckTool(command++, listed == kind);
}

void TFillStyleControl::ToolClicked(int command)
{
    const int index = command - FirstFillCommand;
    if (index < 0 || index >= std::ssize(FillKinds) || (FillKinds[index] == TBrushKind::Mixed && !m_mixedAllowed))
        return;
    SetKind(FillKinds[index]);
    NotifyParent(NotifyClicked);
}

TFillPreviewBtn::TFillPreviewBtn(TControl* page, int id, bool mixedAllowed) : TCustComboBtn(page, id)
{
    MixedAllowed = mixedAllowed;
}

void TFillPreviewBtn::SetBrush(const TGrBrushInfo& brush)
{
    Brush = brush;
    Invalidate();
}

bool TFillPreviewBtn::StoreBrush(TGrBrushInfo& brush) const
{
    brush.Color = Brush.Color;
    return true;
}

TCustomListWnd* TFillPreviewBtn::CreateListWindow()
{
    return &Make<TColorSelector>(this, MixedAllowed, Brush.Color);
}

void TFillPreviewBtn::ListPicked(LPARAM value)
{
    Brush.Color = static_cast<COLORREF>(value);
}

void TFillPreviewBtn::DrawFace(TDCPort& port, const TRect& rect)
{
    if (HasMixedLook(Brush))
        return DrawMixedFace(port, rect);
    if (Brush.Kind == TBrushKind::Hatched) {
        port.Brush.SetSolid(WhiteColor);
        port.DrawRectangle(rect);
    }
    TGrBrushInfo shown = Brush;
    if (shown.GradientAmount == MixedMarker)
        shown.GradientAmount = -FullAmount;
    port.Brush.SetInfo(shown);
    port.DrawRectangle(rect);
}

void TFillStyleBtn::SetBrush(const TGrBrushInfo& brush)
{
    TGrBrushInfo sample = brush;
    const bool darkens = brush.GradientAmount < 0; // as the mixed marker is
    sample.GradientAmount = darkens ? -FullAmount : FullAmount;
    sample.Color = darkens && brush.Kind != TBrushKind::Hatched ? WhiteColor : BlackColor;
    TFillPreviewBtn::SetBrush(sample);
}

bool TFillStyleBtn::StoreBrush(TGrBrushInfo& brush) const
{
    if (Brush.Kind == TBrushKind::Hatched)
        brush.Hatch = Brush.Hatch;
    else if (Brush.Kind == TBrushKind::Gradient)
        brush.GradientDirection = Brush.GradientDirection;
    return true;
}

TCustomListWnd* TFillStyleBtn::CreateListWindow()
{
    if (Brush.Kind == TBrushKind::Hatched)
        return &Make<TFillPatternSelector>(this, MixedAllowed, Brush.Hatch);
    if (Brush.Kind == TBrushKind::Gradient)
        return &Make<TFillShadeSelector>(this, MixedAllowed, Brush);
    return nullptr;
}

void TFillStyleBtn::ListPicked(LPARAM value)
{
    if (Brush.Kind == TBrushKind::Hatched)
        Brush.Hatch = static_cast<THatchStyle>(value);
    else if (Brush.Kind == TBrushKind::Gradient)
        Brush.GradientDirection = static_cast<TGradientDirection>(value);
}

TFillShadeEdit::TFillShadeEdit(TControl* parent, int id) : TOWLEdit(parent, id, {}, 0, 0, 0, 0, PercentTextLimit) {}

const THandlerTable& TFillShadeEdit::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TOWLEdit::Handlers(), {
        {WM_KILLFOCUS, &TFillShadeEdit::WMKillFocus},
    }};
    // clang-format on
    return table;
}

void TFillShadeEdit::ShowAmount(int amount)
{
    m_amount = amount;
    m_mixedShown |= amount == MixedMarker;
    SetText(amount == MixedMarker ? "" : std::to_string(AmountToPercent(amount)) + "%");
    if (Focused())
        SelectAll();
}

int TFillShadeEdit::ReadAmount()
{
    if (m_mixedShown && Text().find_first_of("+-.0123456789") == std::string::npos)
        m_amount = MixedMarker;
    else if (const auto percent = ParseValueWithUnit(Text()))
        m_amount = PercentToAmount(percent->Value);
    return m_amount;
}

void TFillShadeEdit::ReportAmount()
{
    ShowAmount(ReadAmount());
    SendToParent(*this, WM_AMOUNTTYPED, GetId(), ToParam(ExistingHandle()));
}

void TFillShadeEdit::KeyPress(char& key)
{
    if (key != VK_TAB && key != VK_RETURN && key != VK_ESCAPE)
        return TOWLEdit::KeyPress(key);
    key = 0;
    ReportAmount();
}

void TFillShadeEdit::WMKillFocus(TMessage& message)
{
    DefaultMessage(message);
    ReportAmount();
}

TShadeLevelBtn::TShadeLevelBtn(TControl* page, int id, bool mixedAllowed)
    : TCustComboBtn(page, id), Edit(Make<TFillShadeEdit>(this, IdShadeEdit))
{
    MixedAllowed = mixedAllowed;
}

const THandlerTable& TShadeLevelBtn::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TCustComboBtn::Handlers(), {
        {TFillShadeEdit::WM_AMOUNTTYPED, &TShadeLevelBtn::OnAmountTyped},
        {CM_ENABLEDCHANGED, &TShadeLevelBtn::CMEnabledChanged},
    }};
    // clang-format on
    return table;
}

void TShadeLevelBtn::InitWindow()
{
    constexpr int EditChars = 7, Border = 2, LabelPadding = 8;
    TCustComboBtn::InitWindow();
    TDCPort port;
    UseDialogFont(port);
    const int rowHeight = port.Font.Height() + 2 * port.Font.Descent();
    Edit.SetBounds(port.TextWidth(Text()) + LabelPadding, Border, EditChars * port.Font.AverageCharWidth() + 3,
                   rowHeight);
    SetSize({Width(), rowHeight + 2 * Border});
}

void TShadeLevelBtn::SetBrush(const TGrBrushInfo& brush)
{
    m_brush = brush;
    if (m_brush.Color == MixedColor)
        m_brush.Color = SilverColor;
    Edit.ShowAmount(brush.GradientAmount);
}

bool TShadeLevelBtn::StoreBrush(TGrBrushInfo& brush) const
{
    brush.GradientAmount = m_brush.GradientAmount;
    return true;
}

TCustomListWnd* TShadeLevelBtn::CreateListWindow()
{
    auto& selector = Make<TShadeLevelSelector>(this, MixedAllowed, m_brush.Color, m_brush.GradientAmount);
    selector.AlignLeft = false;
    return &selector;
}

void TShadeLevelBtn::ListPicked(LPARAM value)
{
    m_brush.GradientAmount = static_cast<int>(value);
    Edit.ShowAmount(m_brush.GradientAmount);
}

void TShadeLevelBtn::DrawFace(TDCPort& port, const TRect& rect)
{
    DrawEntryText(port, rect, Text());
}

void TShadeLevelBtn::OnAmountTyped()
{
    m_brush.GradientAmount = Edit.ReadAmount();
    SendNotification(*this, NotifySelected);
}

void TShadeLevelBtn::CMEnabledChanged(TMessage& message)
{
    Inherited(TCustComboBtn::Handlers(), message);
    Edit.SetEnabled(Enabled());
}

} // namespace qor::controls
