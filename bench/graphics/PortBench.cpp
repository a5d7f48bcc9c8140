// A page of 10,000 bonds and 2,500 labels, through a port and with Qt alone, and a long trace.

#include "graphics/ports/DCPort.h"
#include "platform/gui/Screen.h"

#include <QImage>
#include <QPainter>
#include <benchmark/benchmark.h>

#include <random>

using namespace qor;
using namespace qor::gui;

namespace {

constexpr TSize Pixels{1600, 1000};
constexpr double Scale = 96.0 / 300;
constexpr int BondCount = 10000;
constexpr int BondsPerLabel = 4;
constexpr int BondWidth = 3;
constexpr const char* Labels[] = {"OH", "N", "CH", "Cl"};

void DrawPage(auto line, auto label)
{
    for (int i = 0; i < BondCount; ++i) {
        const TPoint atom{i % 100 * 49, i / 100 * 30};
        line(atom, atom + TPoint{52, i % 2 ? 30 : -30});
        if (i % BondsPerLabel == 0)
            label(atom, Labels[i / BondsPerLabel % std::size(Labels)]);
    }
}

void ThroughPort(benchmark::State& state)
{
    const TOwned bitmap{CreateBitmap(Pixels)};
    const TOwned dc{CreateCompatibleDC()};
    SelectObject(dc.Get(), bitmap.Get());
    SetMapping(dc.Get(), {MM_ANISOTROPIC, {}, {300, 300}, {}, {96, 96}});
    graphics::TPrnPort port(300);
    for (auto _ : state) {
        const graphics::TPortAttachment attached(port, dc.Get());
        port.Pen.SetSolid(BondWidth, 0);
        DrawPage([&](TPoint from, TPoint to) { port.DrawLine(from, to); },
                 [&](TPoint at, const char* text) { port.DrawTextAt(at, text); });
    }
}

void BareQPainter(benchmark::State& state)
{
    EnsureToolkit();
    QImage image(Pixels.Width, Pixels.Height, QImage::Format_RGB32);
    QFont font("Liberation Sans");
    font.setPixelSize(13);
    font.setHintingPreference(QFont::PreferNoHinting);
    const auto scaled = [](TPoint point) { return QPointF(point.X, point.Y) * Scale; };
    for (auto _ : state) {
        QPainter painter(&image);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(Qt::black, 1.01));
        painter.setFont(font);
        DrawPage([&](TPoint from, TPoint to) { painter.drawLine(scaled(from), scaled(to)); },
                 [&](TPoint at, const char* text) { painter.drawText(scaled(at), text); });
    }
}

void NoisySpectrum(benchmark::State& state)
{
    constexpr int PointCount = 32768;
    std::minstd_rand random;
    std::vector<TPoint> trace;
    for (int i = 0; i < PointCount; ++i)
        trace.push_back({i * Pixels.Width / PointCount, 500 + int(random() % 20)});
    const TOwned bitmap{CreateBitmap(Pixels)};
    const TOwned dc{CreateCompatibleDC()};
    SelectObject(dc.Get(), bitmap.Get());
    graphics::TDCPort port;
    const graphics::TPortAttachment attached(port, dc.Get());
    for (auto _ : state)
        port.DrawPolyline(trace);
}

} // namespace

BENCHMARK(ThroughPort)->Unit(benchmark::kMillisecond);
BENCHMARK(BareQPainter)->Unit(benchmark::kMillisecond);
BENCHMARK(NoisySpectrum)->Unit(benchmark::kMillisecond);
