#include "spectra/oned/Records.h"
#include "spectra/oned/lines/GrSpectrum.h"

#include <algorithm>
#include <limits>
#include <numbers>

namespace qor::spectra {

using namespace core;

namespace {

/// The bits of the switches in the older forms.
namespace Older {
constexpr std::uint32_t Curve = 0x0002;
constexpr std::uint32_t Grid = 0x8000;
constexpr std::uint32_t ProtonLabels = 0x0070;
constexpr std::uint32_t ProtonIntegral = 0x0100;
constexpr std::uint32_t CarbonLabels = 0x0120;
constexpr std::uint32_t CarbonIntegral = 0x0040;
constexpr std::uint32_t CarbonMultiplets = 0x0080;
} // namespace Older

using TData = TLineSpectrumData;

constexpr std::array StoredSwitches{&TData::ShowCurve,      &TData::HasMultiplets, &TData::HasKind2,
                                    &TData::ShowMultiplets, &TData::ShowLabels,    &TData::ShowIntegral,
                                    &TData::ShowGrid,       &TData::ShowVertAxis,  &TData::ShowHorzAxis};

/// An infinity could be saved, but not read again.
float FiniteSingle(double value)
{
    constexpr double Largest = std::numeric_limits<float>::max();
    return static_cast<float>(std::clamp(value, -Largest, Largest));
}

} // namespace

bool TGrSpectrum::ReadData(TBaseStream& stream, int /*length*/)
{
    ReadInt16s(stream, {&Kind2Pen, &Kind3Pen, &LabelPen, &IntegralPen, &AxisPen, &GridPen, &AxisFont});
    ReadRanges(stream);
    for (const auto on : StoredSwitches)
        this->*on = stream.ReadBoolean();
    ReadLines(stream, TSimVImpulse::CreateFromStream);
    ReadShapes(stream);
    return true;
}

void TGrSpectrum::WriteData(TBaseStream& stream) const
{
    WriteInt16s(stream, {Kind2Pen, Kind3Pen, LabelPen, IntegralPen, AxisPen, GridPen, AxisFont});
    for (const TValueRange range : {X, Y, XAxis, YAxis})
        WriteSingles(stream, {range.Low, range.High});
    WriteInt16s(stream, {First, Last});
    for (const auto on : StoredSwitches)
        stream.WriteBoolean(this->*on);
    WriteRecords(stream, Lines);
    WritePart(stream, CurvePoints);
    WritePart(stream, Integral);
}

void TGrSpectrum::ReadRanges(TBaseStream& stream)
{
    for (TValueRange* range : {&X, &Y, &XAxis, &YAxis})
        ReadSingles(stream, {&range->Low, &range->High});
    ReadInt16s(stream, {&First, &Last});
}

void TGrSpectrum::ReadLines(TBaseStream& stream, TSimVImpulse (*readLine)(TBaseStream&))
{
    Lines = ReadRecords(stream, readLine);
    if (stream.IsOk())
        std::ranges::stable_sort(Lines, {}, &TSimVImpulse::Position);
}

void TGrSpectrum::ReadShapes(TBaseStream& stream)
{
    if (stream.ReadBoolean())
        CurvePoints = TRCPoints::CreateFromStream(stream);
    if (stream.ReadBoolean())
        Integral = TRealIntegral::CreateFromStream(stream);
}

bool THNMRSpectrum::ReadData(TBaseStream& stream, int /*length*/)
{
    ReadInt16s(stream, {&AxisPen, &LabelPen, &GridPen, &IntegralPen, &AxisFont});
    ReadRanges(stream);
    const std::uint32_t switches = stream.ReadCardinal();
    ShowCurve = switches & Older::Curve;
    ShowLabels = switches & Older::ProtonLabels;
    ShowIntegral = switches & Older::ProtonIntegral;
    ShowGrid = switches & Older::Grid;
    ShowVertAxis = stream.ReadBoolean();
    ShowHorzAxis = stream.ReadBoolean();
    ReadLines(stream, TSimVImpulse::ReadOlderProtonForm);
    ReadShapes(stream);
    Last = std::min(Last, static_cast<int>(Lines.size()) - 1);
    return true;
}

bool TCNMRSpectrum::ReadData(TBaseStream& stream, int /*length*/)
{
    ReadInt16s(stream, {&Kind2Pen, &Kind3Pen, &AxisPen, &LabelPen, &GridPen, &IntegralPen, &AxisFont});
    for (TValueRange* range : {&X, &Y, &YAxis})
        *range = {FiniteSingle(stream.ReadReal48()), FiniteSingle(stream.ReadReal48())};
    XAxis = X;
    ReadInt16s(stream, {&First, &Last});
    const std::uint16_t switches = stream.ReadWord();
    ShowCurve = switches & Older::Curve;
    ShowLabels = switches & Older::CarbonLabels;
    ShowMultiplets = switches & Older::CarbonMultiplets;
    ShowIntegral = switches & Older::CarbonIntegral;
    ShowGrid = switches & Older::Grid;
    ShowVertAxis = stream.ReadBoolean();
    ShowHorzAxis = stream.ReadBoolean();

    // Only the narrowing of the lines is still used of what follows.
    stream.ReadBytes(2 * sizeof(TReal48));
    const double narrowing = stream.ReadReal48();
    stream.ReadByte();
    stream.ReadString();
    stream.ReadString();

    ReadLines(stream, TSimVImpulse::ReadOlderCarbonForm);
    Rescale(narrowing > 0 ? narrowing : 1);
    HasMultiplets = std::ranges::any_of(Lines, [](const TSimVImpulse& line) { return line.MultipletHalfWidth != 0; });
    HasKind2 = std::ranges::count(Lines, LineKind::Solvent, &TSimVImpulse::Kind) > 0;
    return true;
}

/// Lines keep their areas, so they grow as they narrow.
void TCNMRSpectrum::Rescale(double narrowing)
{
    const double growth = 2 / std::numbers::pi * narrowing;
    Y = {FiniteSingle(Y.Low * growth), FiniteSingle(Y.High * growth)};
    for (TSimVImpulse& line : Lines) {
        line.LineWidth = FiniteSingle(line.LineWidth / narrowing);
        line.PeakHeight = FiniteSingle(line.PeakHeight * growth);
    }
}

} // namespace qor::spectra
