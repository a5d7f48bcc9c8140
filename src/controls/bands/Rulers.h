#pragma once

#include "controls/bands/BandWindow.h"
#include "graphics/units/Units.h"

namespace qor::controls {

/// How a ruler is divided. Lengths are in hundredths of an inch, millimetres or points.
struct TRulerScale
{
    struct TLabel
    {
        std::string Whole;
        int Numerator = 0; ///< of a reduced fraction of an inch; 0 for none
        int Denominator = 0;

        bool operator==(const TLabel&) const = default;
    };

    /// For a drawing space of `span` pixels, with labels at least about `labelDistance` pixels apart.
    TRulerScale(graphics::TUnit unit, int span, int labelDistance);

    TLabel LabelOf(int tick) const;

    graphics::TUnit Unit;
    int Range = 0; ///< the length of the drawing space
    int TicksPerLabel = 0;
    double Step = 0;     ///< from tick to tick
    int Denominator = 0; ///< ticks per inch when labels are fractions, else 0
    double PixelsPerTick = 0;
};

/// A part of the rulers. Moving the mouse over it makes its `HelpContext` current.
class TRChildWnd : public TBandWindow
{
public:
    explicit TRChildWnd(gui::TComponent* owner);

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "Qor/GRRL"; }
};

class TRullerLine : public TRChildWnd
{
public:
    TRullerLine(gui::TComponent* owner, const gui::TControl& table, bool vertical);

    /// Follows the table when that has moved.
    void SyncScroll();

protected:
    void PaintContents() override;

private:
    int Along(TPoint point) const { return m_vertical ? point.Y : point.X; }
    int TableStart() const;
    TRect Strip(int from, int to, int depth) const;
    void PaintLabel(const TRulerScale::TLabel& label, int position);

    const gui::TControl& m_table;
    bool m_vertical = false;
    int m_scrollOffset = 0;
};

/// The corner between the lines, which names the unit.
class TMesureWnd : public TRChildWnd
{
public:
    using TRChildWnd::TRChildWnd;

protected:
    void PaintContents() override;
};

/// The rulers above and left of an editing table, whose window spans the whole drawing space.
/// It lies behind the window that docks after it.
class TDrawRuller : public TBandWindow
{
public:
    /// The table must stay as long as the rulers show.
    TDrawRuller(gui::TComponent* owner, const gui::TControl& table);

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "Qor/GRR"; }

    void SetHelpContext(int context);
    void SyncScroll();
    TPoint Origin() const { return m_origin; }
    void SetOrigin(TPoint origin);
    void Refresh(bool updateNow);

private:
    void WMDock(gui::TMessage& message);
    void RaiseTable();
    void WMRefresh(gui::TMessage& message);

    const gui::TControl& m_table;
    TRullerLine& m_horizontal;
    TRullerLine& m_vertical;
    TMesureWnd& m_corner;
    TPoint m_origin;
    bool m_repaintPending = false;
};

} // namespace qor::controls
