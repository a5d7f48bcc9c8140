// A canvas that shows 10,000 bonds: what moving the highlight costs beside a full repaint.

#include "editor/CanvasRig.h"
#include "editor/structure/handler/MolHandler.h"
#include "support/Aminophenols.h"

#include <benchmark/benchmark.h>

using namespace qor;
using namespace qor::chemobjects;

namespace {

constexpr int PageBonds = 10'000;

/// Does on a hover the most that any mode does: it marks the selected fragment and highlights the part under the mouse.
struct THoverMode : editor::TModeHandler
{
    using TModeHandler::TModeHandler;

    void MouseMove(TPoint point, int /*keys*/) override
    {
        const THit hit = Owner.SelectFragmentMarks(point);
        Owner.SetHotObject(hit.Atom, hit.Bond);
    }
};

struct TFullPage : tests::TCanvasRig
{
    TFullPage()
    {
        FillWithAminophenols(*Editor.Picture, PageBonds);
        static editor::TToolTable tools;
        tools.AddMode<THoverMode>(editor::MolCommand::DrawNormal);
        Use<editor::TMolHandler>(tools);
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
