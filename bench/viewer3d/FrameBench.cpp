// One step of the automatic rotation, which has 40 ms: 250 atoms in a picture of 1000 by 1000.

#include "viewer3d/model/MolHolder.h"

#include <benchmark/benchmark.h>

using namespace qor;
using namespace qor::viewer3d;

namespace {

/// A compact block, so that the balls are large and lie many deep.
molecule::T3DCoordMolecule Block()
{
    constexpr int AtomCount = 250, Row = 6;
    constexpr float Spacing = 1.8f;
    molecule::T3DCoordMolecule block;
    for (int i = 0; i < AtomCount; ++i) {
        block.AddAtom({.Element = "C"});
        block.Coordinates.push_back({Spacing * (i % Row), Spacing * (i / Row % Row), Spacing * (i / Row / Row)});
        if (i % Row != 0)
            block.SetBond(i, i + 1, molecule::ChainSingle);
    }
    return block;
}

void Frame(benchmark::State& state, TDisplayStyle style)
{
    TMolHolder model;
    model.Molecule = Block();
    model.Style = style;
    model.Resize({1000, 1000});
    for (auto _ : state) {
        model.Rotate(TAxis::Vertical, 7);
        model.Rotate(TAxis::Horizontal, 5);
        model.Render();
        benchmark::DoNotOptimize(model.Buffer.Pixels().data());
    }
}

} // namespace

BENCHMARK_CAPTURE(Frame, Spacefill, TDisplayStyle::Spacefill)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Frame, BallsAndSticks, TDisplayStyle::BallsAndSticks)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Frame, DotsOnly, TDisplayStyle::DotsOnly)->Unit(benchmark::kMillisecond);
