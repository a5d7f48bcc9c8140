#include "editor/periodic/ButtonsWindow.h"

#include "controls/drawing/Look.h"
#include "lib/core/Numbers.h"
#include "molecule/Elements.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"

#include <algorithm>
#include <cmath>

namespace qor::editor {

using namespace controls;
using namespace gui;
using namespace window;
using molecule::TElement;
using molecule::TElementCollection;

namespace {

constexpr int Pitch = 30, Margin = 10;
constexpr TPoint FirstButton{4, 6};
constexpr TSize ButtonSize{29, 29};
constexpr TRect Panel = TRect::At({97, 2}, {263, 90});
constexpr TPoint PanelPadding{10, 5};
constexpr int LineHeight = 20;
constexpr int MassDecimals = 4, DensityDecimals = 2;
constexpr COLORREF Navy = RGB(0, 0, 128), Maroon = RGB(128, 0, 0), Red = RGB(255, 0, 0);

constexpr std::array NonMetals{1, 2, 5, 6, 7, 8, 9, 10, 14, 15, 16, 17, 18, 33, 34, 35, 36, 52, 53, 54, 86};

TRect ButtonRect(const TElement& element)
{
    return TRect::At(FirstButton + TPoint{Pitch * (element.Group - 1), Pitch * (element.Row - 1)}, ButtonSize);
}

void DrawPanelText(HDC dc, int line, unsigned alignment, std::string_view text)
{
    const int top = Panel.Top + PanelPadding.Y + line * LineHeight;
    DrawText(dc, text, {Panel.Left + PanelPadding.X, top, Panel.Right - PanelPadding.X, top + LineHeight},
             alignment | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
}

} // namespace

TElementFacts DescribeElement(const TElement& element)
{
    const bool densityKnown = std::abs(element.Density - molecule::UnknownDensity) > 0.01;
    const bool nonMetal = std::ranges::binary_search(NonMetals, element.Number);
    return {.Mass = "Mass: " + core::RealToStrFmt(-1, MassDecimals, element.Mass),
            .Density =
                "Density: " + (densityKnown ? core::RealToStrFmt(-1, DensityDecimals, element.Density) : "unknown"),
            .Bonding = nonMetal ? "Valence: " + std::string(element.Valences)
                                : "Oxidation states: " + std::string(element.OxidationStates),
            .Configuration = "Electron configuration: " + std::string(element.Configuration)};
}

TButtonsWindow::TButtonsWindow(TControl* dialog, int id, TPicked picked)
    : TWindow(CreateForItem, dialog, id), m_picked(std::move(picked)),
      m_symbolFont(CreateFontIndirect({.Height = 18, .Weight = FW_BOLD, .FaceName = "Times New Roman"})),
      m_detailFont(CreateFontIndirect({.Height = 15, .FaceName = "Arial"}))
{
    SetColor(GetSysColor(COLOR_BTNFACE));
}

const THandlerTable& TButtonsWindow::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TWindow::Handlers(), {
        {WM_MOUSEMOVE, &TButtonsWindow::FollowMouse},
        {WM_LBUTTONUP, &TButtonsWindow::OnButtonUp},
        {CM_MOUSELEAVE, [](TButtonsWindow& self) { self.SetHot(nullptr); }},
    }};
    // clang-format on
    return table;
}

TSize TButtonsWindow::NeededSize()
{
    const auto elements = TElementCollection::All();
    return {Pitch * std::ranges::max(elements, {}, &TElement::Group).Group + Margin,
            Pitch * std::ranges::max(elements, {}, &TElement::Row).Row + Margin};
}

const TElement* TButtonsWindow::ElementAt(TPoint point)
{
    for (const TElement& element : TElementCollection::All())
        if (ButtonRect(element).Contains(point))
            return &element;
    return nullptr;
}

void TButtonsWindow::InvalidateButton(const TElement* element)
{
    if (!element)
        return;
    const TRect rect = ButtonRect(*element);
    InvalidateRect(Handle(), &rect);
}

void TButtonsWindow::SetHot(const TElement* element)
{
    if (element == m_hot)
        return;
    InvalidateButton(std::exchange(m_hot, element));
    InvalidateButton(element);
    if (element) {
        m_described = element;
        InvalidateRect(Handle(), &Panel);
    }
}

void TButtonsWindow::FollowMouse(TMessage& message)
{
    SetHot(ElementAt(PointFromParam(message.LParam)));
}

void TButtonsWindow::WMLButtonDown(TMessage& message)
{
    m_pressed = true;
    FollowMouse(message);
    InvalidateButton(m_hot);
}

void TButtonsWindow::OnButtonUp(TMessage& message)
{
    FollowMouse(message);
    if (std::exchange(m_pressed, false) && m_hot)
        m_picked(*m_hot);
}

void TButtonsWindow::DrawButton(HDC dc, const TElement& element) const
{
    const bool hot = &element == m_hot;
    const TRect rect = ButtonRect(element);
    DrawPlate(dc, rect, hot ? Look().Checked : Look().Paper, hot ? Look().Accent : Look().Edge);
    SetTextColor(dc, !hot ? Navy : m_pressed ? Red : Maroon);
    DrawText(dc, element.Symbol, rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
}

void TButtonsWindow::DrawPanel(HDC dc) const
{
    DrawPlate(dc, Panel, GetSysColor(COLOR_BTNFACE), Look().Edge);
    if (!m_described)
        return;
    SetTextColor(dc, Maroon);
    DrawPanelText(dc, 0, DT_LEFT, m_described->Symbol);
    DrawPanelText(dc, 0, DT_CENTER, m_described->Name);
    DrawPanelText(dc, 0, DT_RIGHT, std::to_string(m_described->Number));

    const TElementFacts facts = DescribeElement(*m_described);
    SelectObject(dc, m_detailFont.Get());
    SetTextColor(dc, Look().Text);
    DrawPanelText(dc, 1, DT_LEFT, facts.Mass);
    DrawPanelText(dc, 1, DT_RIGHT, facts.Density);
    DrawPanelText(dc, 2, DT_LEFT, facts.Bonding);
    DrawPanelText(dc, 3, DT_LEFT, facts.Configuration);
}

void TButtonsWindow::DrawContents(HDC dc, const PAINTSTRUCT&)
{
    SelectObject(dc, m_symbolFont.Get());
    SetBkMode(dc, TRANSPARENT);
    for (const TElement& element : TElementCollection::All())
        DrawButton(dc, element);
    DrawPanel(dc);
}

} // namespace qor::editor
