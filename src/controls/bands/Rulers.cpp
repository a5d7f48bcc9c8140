#include "controls/bands/Rulers.h"

#include "controls/bands/Docking.h"
#include "controls/drawing/Look.h"
#include "document/editing/ViewPref.h"
#include "lib/core/Numbers.h"
#include "lib/core/ResourceStrings.h"
#include "lib/window/Help.h"

#include <algorithm>
#include <numeric>

namespace qor::controls {

using namespace gui;
using namespace graphics;
using namespace window;
using core::TrueRound;

namespace {

constexpr int HundredthsPerInch = 100;
constexpr int MillimetresPerCentimetre = 10;
constexpr float PaddingPoints = 4, LabelGapPoints = 2;

int RangeOf(TUnit unit)
{
    constexpr double Inches = double{LogicalSpaceSize} / LogicalResolution;
    return TrueRound(Inches * (unit == TUnit::Inch ? HundredthsPerInch : unit == TUnit::Point ? 72 : 25.4));
}

int UnitNameId(TUnit unit)
{
    switch (unit) {
    case TUnit::Inch:
        return 12015;
    case TUnit::Centimetre:
        return 12014;
    case TUnit::Point:
        return 12013;
    default:
        return 12012;
    }
}

int RoundedUp(int value, int multiple)
{
    return (value + multiple - 1) / multiple * multiple;
}

} // namespace

TRulerScale::TRulerScale(TUnit unit, int span, int labelDistance)
    : Unit(unit), Range(RangeOf(unit)), TicksPerLabel(unit == TUnit::Inch ? 4 : 10)
{
    span = std::max(span, 1);
    const int labels = std::max(TrueRound(static_cast<double>(span) / labelDistance), 2);
    const int finest = Range / (labels * TicksPerLabel);
    if (unit != TUnit::Inch) {
        Step = std::max(RoundedUp(finest, 5), 1);
    } else if (finest >= HundredthsPerInch) {
        Step = RoundedUp(finest, 5 * HundredthsPerInch);
    } else {
        Denominator = 1;
        for (int step = HundredthsPerInch / 2; step > finest; step /= 2)
            Denominator *= 2;
        Step = static_cast<double>(HundredthsPerInch) / Denominator;
    }
    PixelsPerTick = Step * span / Range;
}

TRulerScale::TLabel TRulerScale::LabelOf(int tick) const
{
    if (Denominator == 0) {
        const int divisor = Unit == TUnit::Inch         ? HundredthsPerInch
                            : Unit == TUnit::Centimetre ? MillimetresPerCentimetre
                                                        : 1;
        return {std::to_string(TrueRound(tick * Step / divisor))};
    }
    const int whole = tick / Denominator, rest = tick % Denominator;
    if (rest == 0)
        return {std::to_string(whole)};
    const int common = std::gcd(rest, Denominator);
    return {whole != 0 ? std::to_string(whole) : "", rest / common, Denominator / common};
}

TRChildWnd::TRChildWnd(TComponent* owner) : TBandWindow(owner, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS)
{
    const int padding = TrueRound(Port.FromPoints(PaddingPoints));
    SetSize({2 * padding + Port.Font.TextWidth("9999"), padding + Port.Font.Height() + 4});
    Port.Font.SetColor(Look().QuietText);
}

const THandlerTable& TRChildWnd::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TBandWindow::Handlers(), {
        {WM_MOUSEMOVE, [](TRChildWnd& self) { SetHelpContext(self.HelpContext); }},
    }};
    // clang-format on
    return table;
}

TRullerLine::TRullerLine(TComponent* owner, const TControl& table, bool vertical)
    : TRChildWnd(owner), m_table(table), m_vertical(vertical)
{}

int TRullerLine::TableStart() const
{
    return Along(ScreenToClient(m_table.ClientToScreen({})));
}

void TRullerLine::SyncScroll()
{
    if (TableStart() != m_scrollOffset)
        Repaint();
}

/// The part between two positions that reaches `depth` pixels in from the edge beside the table.
TRect TRullerLine::Strip(int from, int to, int depth) const
{
    return m_vertical ? TRect{Width() - depth, from, Width(), to} : TRect{from, Height() - depth, to, Height()};
}

void TRullerLine::PaintContents()
{
    const int start = m_scrollOffset = TableStart();
    const int span = Along(m_table.ClientRect().BottomRight());
    const int length = Along(ClientRect().BottomRight());
    const int thickness = m_vertical ? Width() : Height();
    FillRect(Port.DC, Strip(std::max(start, 0), std::min(start + span, length), thickness), Look().Paper);

    const int labelDistance = Port.Font.TextWidth("99999") + TrueRound(Port.FromPoints(LabelGapPoints));
    const TRulerScale scale(document::ViewPref().Units, span, labelDistance);
    const int fontHeight = Port.Font.Height();
    for (int tick = std::max(0, static_cast<int>((-start - labelDistance) / scale.PixelsPerTick));; ++tick) {
        const int position = start + TrueRound(tick * scale.PixelsPerTick);
        if (position > std::min(length + labelDistance, start + span))
            break;
        const bool labelled = tick % scale.TicksPerLabel == 0;
        const bool half = tick % (scale.TicksPerLabel / 2) == 0;
        const int depth = labelled ? fontHeight * 2 / 3 : half ? fontHeight / 2 : fontHeight / 3;
        FillRect(Port.DC, Strip(position, position + 1, depth), labelled ? Look().QuietText : Look().StrongEdge);
        if (labelled)
            PaintLabel(scale.LabelOf(tick), position);
    }
    FillRect(Port.DC, Strip(0, length, 1), Look().StrongEdge);
}

void TRullerLine::PaintLabel(const TRulerScale::TLabel& label, int position)
{
    const auto write = [this](std::uint16_t style, const std::string& text) {
        Port.Font.SetStyle(style);
        Port.WriteText(text);
    };
    Port.BeginFormText();
    write(0, label.Whole);
    if (label.Numerator != 0) {
        write(FontSuperscript, std::to_string(label.Numerator));
        write(0, "/");
        write(FontSubscript, std::to_string(label.Denominator));
        Port.Font.SetStyle(0);
    }
    Port.EndFormText();

    // A label is centred on its tick, but for one at the very start, half of which would be cut off.
    const TSize size = Port.GetFormTextRect().Size();
    const int along = position == 0 ? 1 : position - (m_vertical ? size.Height : size.Width) / 2;
    const int roomBesideTicks = Width() - Port.Font.Height() * 2 / 3 - 2;
    Port.DrawFormText(m_vertical ? TPoint{std::max(0, roomBesideTicks - size.Width), along} : TPoint{along, 0});
    Port.ClearFormText();
}

void TMesureWnd::PaintContents()
{
    TRect inside = ClientRect();
    FillRect(Port.DC, TakeBand(inside, TEdge::Right, 1), Look().StrongEdge);
    FillRect(Port.DC, TakeBand(inside, TEdge::Bottom, 1), Look().StrongEdge);
    Port.DrawTextInRect(inside, core::LoadStringRes(UnitNameId(document::ViewPref().Units)), AlignCentre | AlignMiddle);
}

TDrawRuller::TDrawRuller(TComponent* owner, const TControl& table)
    : TBandWindow(owner, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS), m_table(table),
      m_horizontal(Make<TRullerLine>(this, table, false)), m_vertical(Make<TRullerLine>(this, table, true)),
      m_corner(Make<TMesureWnd>(this))
{}

const THandlerTable& TDrawRuller::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TBandWindow::Handlers(), {
        {WM_DOCK, &TDrawRuller::WMDock},
        {WM_REFRESHRULER, &TDrawRuller::WMRefresh},
    }};
    // clang-format on
    return table;
}

void TDrawRuller::SetHelpContext(int context)
{
    HelpContext = m_horizontal.HelpContext = m_vertical.HelpContext = m_corner.HelpContext = context;
}

void TDrawRuller::SyncScroll()
{
    m_horizontal.SyncScroll();
    m_vertical.SyncScroll();
}

void TDrawRuller::SetOrigin(TPoint origin)
{
    if (std::exchange(m_origin, origin) != origin)
        Refresh(false);
}

void TDrawRuller::Refresh(bool updateNow)
{
    for (TControl* part : Controls())
        part->Invalidate();
    if (updateNow)
        Update();
}

void TDrawRuller::WMRefresh(TMessage& message)
{
    if (message.WParam & 0xFF00)
        m_horizontal.Invalidate();
    if (message.WParam & 0x00FF)
        m_vertical.Invalidate();
    if (message.LParam != 0)
        Update();
}

/// The rulers cover the whole free area, so the window that holds the table must lie above them.
void TDrawRuller::RaiseTable()
{
    const auto& siblings = Parent()->Controls();
    const auto holder =
        std::ranges::find_if(siblings, [this](TControl* control) { return control->ContainsControl(&m_table); });
    if (holder != siblings.end())
        (*holder)->BringToFront();
}

void TDrawRuller::WMDock(TMessage& message)
{
    TRect& free = FreeRectOf(message);
    if (!Visible())
        return;
    if (free.IsEmpty()) {
        m_repaintPending = true;
        return;
    }
    SetBoundsRect(free);
    RaiseTable();
    const TPoint corner{m_vertical.Width(), m_horizontal.Height()};
    m_corner.SetBoundsRect({0, 0, corner.X, corner.Y});
    m_horizontal.SetBoundsRect({corner.X, 0, std::max(corner.X, Width()), corner.Y});
    m_vertical.SetBoundsRect({0, corner.Y, corner.X, std::max(corner.Y, Height())});
    free.Left += corner.X;
    free.Top += corner.Y;
    if (std::exchange(m_repaintPending, false))
        Refresh(false);
}

} // namespace qor::controls
