// A canvas that shows 10,000 bonds: what moving the highlight costs beside a full repaint.

#include "chemobjects/editing/HitTests.h"
#include "editor/CanvasRig.h"
#include "support/Aminophenols.h"

#include <benchmark/benchmark.h>

using namespace qor;
using namespace qor::chemobjects;

namespace {

constexpr int PageBonds = 10'000;

/// Marks the atom under the mouse.
class THoverTool : public document::TLocalHandler
{
public:
    using TLocalHandler::TLocalHandler;

    void MouseMove(TPoint point, int /*keys*/) override
    {
        DrawMarks();
        m_hit = PictureHitTest(*EditHandler().Picture, point, THitKind::AtomsThenBonds, EditHandler().HitTolerance());
        m_point = point;
        DrawMarks();
    }

    void DrawMarks() override
    {
        if (m_hit)
            EditHandler().DrawHandleMark(m_point, false);
    }

private:
    THit m_hit;
    TPoint m_point;
};

struct TFullPage : tests::TCanvasRig
{
    TFullPage()
    {
        FillWithAminophenols(*Editor.Picture, PageBonds);
        Use<THoverTool>();
        Editor.SetZoomKeepView(editor::TEditWnd::MinZoom);
        Settle();
    }
};

void FullRepaint(benchmark::State& state)
{
    TFullPage page;
    for (auto _ : state)
        page.Repaint();
}

void Hover(benchmark::State& state)
{
    TFullPage page;
    // Late in the stacking order, where the search is longest.
    const auto& structure = static_cast<const TEdMol&>(*page.Editor.Picture->ObjectAt(1000));
    int corner = 0;
    for (auto _ : state) {
        const TPoint atom = graphics::RealPointToPoint(structure.AtomAt(corner++ % 6)->Point());
        page.Table.Perform(gui::WM_MOUSEMOVE, 0, gui::ToParam(page.Editor.ToDevice(atom)));
        page.Settle();
    }
}

void ScrollOneLine(benchmark::State& state)
{
    TFullPage page;
    page.Editor.SetZoomKeepView(document::ActualSizeZoom);
    for (int step = 0; auto _ : state)
        page.Frame.Scroller()->ScrollTo(0, ++step % 2);
}

} // namespace

BENCHMARK(FullRepaint)->Unit(benchmark::kMillisecond);
BENCHMARK(Hover)->Unit(benchmark::kMillisecond);
BENCHMARK(ScrollOneLine)->Unit(benchmark::kMillisecond);
