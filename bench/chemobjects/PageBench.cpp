// Pages of aminophenols: drawing 10,000 bonds beside Qt alone, and how saving, loading and hit tests grow.

#include "chemobjects/Registration.h"
#include "chemobjects/editing/HitTests.h"
#include "document/model/Picture.h"
#include "graphics/ports/DCPort.h"
#include "graphics/ports/GraphInfoPort.h"
#include "lib/core/MemStream.h"
#include "platform/gui/Screen.h"
#include "support/Aminophenols.h"

#include <QImage>
#include <QPainter>
#include <benchmark/benchmark.h>

using namespace qor;
using namespace qor::chemobjects;

namespace {

constexpr int PageBonds = 10'000;
constexpr TSize Pixels{4800, 4800};
constexpr double Scale = 96.0 / 300;

std::unique_ptr<document::TPicture> PageOf(std::int64_t bonds)
{
    auto picture = std::make_unique<document::TPicture>();
    FillWithAminophenols(*picture, bonds);
    return picture;
}

/// Collects the lines and texts of a page.
struct TRecorder : graphics::TGraphInfoPort
{
    TRecorder() : TGraphInfoPort(300) {}

    void DrawLine(TPoint a, TPoint b) override
    {
        Lines.emplace_back(QPointF(a.X, a.Y) * Scale, QPointF(b.X, b.Y) * Scale);
    }
    void DrawTextAt(TPoint at, std::string_view text) override
    {
        Texts.emplace_back(QPointF(at.X, at.Y) * Scale, QString::fromLatin1(text.data(), std::ssize(text)));
    }

    std::vector<QLineF> Lines;
    std::vector<std::pair<QPointF, QString>> Texts;
};

void DrawPage(benchmark::State& state)
{
    const auto page = PageOf(PageBonds);
    const gui::TOwned bitmap{gui::CreateBitmap(Pixels)};
    const gui::TOwned dc{gui::CreateCompatibleDC()};
    gui::SelectObject(dc.Get(), bitmap.Get());
    gui::SetMapping(dc.Get(), {gui::MM_ANISOTROPIC, {}, {300, 300}, {}, {96, 96}});
    graphics::TPrnPort port(300);
    for (auto _ : state) {
        const graphics::TPortAttachment attached(port, dc.Get());
        page->DrawAll(port);
    }
}

void DrawPageWithBareQPainter(benchmark::State& state)
{
    gui::EnsureToolkit();
    TRecorder page;
    const auto picture = PageOf(PageBonds);
    for (const graphics::TGraphObject* structure : picture->Objects)
        structure->Draw(page);
    QImage image(Pixels.Width, Pixels.Height, QImage::Format_RGB32);
    QFont font("Liberation Sans");
    font.setPixelSize(13);
    font.setHintingPreference(QFont::PreferNoHinting);
    for (auto _ : state) {
        QPainter painter(&image);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(Qt::black, 1));
        painter.setFont(font);
        for (const QLineF& line : page.Lines)
            painter.drawLine(line);
        for (const auto& [at, text] : page.Texts)
            painter.drawText(at, text);
    }
}

void SavePage(benchmark::State& state)
{
    const auto page = PageOf(state.range());
    for (auto _ : state) {
        core::TMemStream stream;
        page->WriteTo(stream);
    }
    state.SetComplexityN(state.range());
}

void LoadPage(benchmark::State& state)
{
    RegisterChemObjects();
    core::TMemStream stream;
    PageOf(state.range())->WriteTo(stream);
    for (auto _ : state) {
        stream.SeekTo(0);
        benchmark::DoNotOptimize(document::TPicture(nullptr, stream).Count());
    }
    state.SetComplexityN(state.range());
}

void HitTestThatMisses(benchmark::State& state)
{
    const auto page = PageOf(state.range());
    for (auto _ : state)
        benchmark::DoNotOptimize(PictureHitTest(*page, {5, 5}, THitKind::AtomsThenBonds, 9));
    state.SetComplexityN(state.range());
}

void Growing(benchmark::internal::Benchmark* run)
{
    run->Arg(PageBonds / 16)
        ->Arg(PageBonds / 4)
        ->Arg(PageBonds)
        ->Unit(benchmark::kMillisecond)
        ->Complexity(benchmark::oN);
}

} // namespace

BENCHMARK(DrawPage)->Unit(benchmark::kMillisecond);
BENCHMARK(DrawPageWithBareQPainter)->Unit(benchmark::kMillisecond);
BENCHMARK(SavePage)->Apply(Growing);
BENCHMARK(LoadPage)->Apply(Growing);
BENCHMARK(HitTestThatMisses)->Apply(Growing);
