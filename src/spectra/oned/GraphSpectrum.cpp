#include "spectra/oned/GraphSpectrum.h"

#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "graphics/streams/NumberColls.h"
#include "spectra/Geometry.h"
#include "spectra/oned/Records.h"

#include <algorithm>

namespace qor::spectra {

using namespace core;
using namespace graphics;

namespace {

/// The optional parts of the stored form, in their order.
namespace Stored {
constexpr std::uint8_t RegionSides = 0x01;
constexpr std::uint8_t CurvePens = 0x02;
constexpr std::uint8_t Captions = 0x04;
constexpr std::uint8_t LabelStyles = 0x08;
constexpr std::uint8_t GridPen = 0x10;
constexpr std::uint8_t ShadedRanges = 0x20;
constexpr std::uint8_t HalfHeightMarks = 0x40;
constexpr std::uint8_t Triangles = 0x80;
} // namespace Stored

constexpr std::uint8_t KindWithTrailer = 0x01;
constexpr std::size_t MostNodesOfShortCurve = 8189;
constexpr double PenWidthInInches = 0.75 / 72;

void TakeMargins(float& low, float& high, int before, int after)
{
    if (IntToReal(2 * (before + after)) >= high - low)
        return;
    low += IntToReal(before);
    high -= IntToReal(after);
}

std::vector<int> ReadIndexes(TBaseStream& stream)
{
    TIntegerColl stored(0, 1);
    stored.ReadItems(stream);
    std::vector<int> indexes;
    for (int at = 0; at < stored.Count(); ++at)
        indexes.push_back(stored.ValueAt(at));
    return indexes;
}

void WriteIndexes(TBaseStream& stream, const std::vector<int>& indexes)
{
    TIntegerColl stored(static_cast<int>(indexes.size()), 1);
    for (const int index : indexes)
        stored.Add(index);
    stored.WriteTo(stream);
}

} // namespace

TGraphSpectrum::TGraphSpectrum(TBasePicture* picture) : TExternGraphObject(TObjectType::Spectrum, picture) {}

TGraphSpectrum::TGraphSpectrum(const TGraphSpectrum& source, TBasePicture* picture)
    : TExternGraphObject(source, picture), TSpectrumData(source)
{
    Layout();
}

TGraphSpectrum::TGraphSpectrum(TBaseStream& stream, TBasePicture* picture)
    : TExternGraphObject(TObjectType::Spectrum, stream, picture)
{}

std::unique_ptr<TGraphObject> TGraphSpectrum::Clone(TBasePicture* picture) const
{
    return std::make_unique<TGraphSpectrum>(*this, picture);
}

TObjectType TGraphSpectrum::TypeCode() const
{
    const auto isLong = [](const TBaseSpectrum& curve) {
        return curve.Nodes && curve.Nodes->size() > MostNodesOfShortCurve;
    };
    return std::ranges::any_of(Curves, isLong) ? TObjectType::SpectrumVariant : TObjectType::Spectrum;
}

// Settings

void TGraphSpectrum::SetResolution(int resolution)
{
    for (int index = 0; index < StyleCount(); ++index)
        if (const TPenStyle* pen = PenStyleAt(index))
            ReplacePenStyle({RoundToUnits(resolution * PenWidthInInches), pen->Info.Style, pen->Info.Color}, index);
    m_objectRect.reset();
}

void TGraphSpectrum::SetStyleAttribute(const TStyleRecord& record)
{
    TExternGraphObject::SetStyleAttribute(record);
    if (std::holds_alternative<TGrFontInfo>(record))
        Layout();
}

void TGraphSpectrum::SetRulerFlags(std::uint16_t mask, std::uint16_t value)
{
    if (Ruler)
        Ruler->SetFlags(mask, value);
    Layout();
}

void TGraphSpectrum::SetLabelFlags(std::uint16_t flags)
{
    if (Labels)
        Labels->SetFlags(flags);
    Layout();
}

void TGraphSpectrum::SetIntegralFlags(std::uint16_t flags)
{
    if (Integrals)
        Integrals->Flags = flags;
    Layout();
}

void TGraphSpectrum::SetFWHHFlags(std::uint16_t flags)
{
    if (HalfHeightMarks)
        HalfHeightMarks->SetFlags(flags);
    Layout();
}

// Drawing

void TGraphSpectrum::FollowFrame() const
{
    if (m_objectRect != RoundRealRect(Rect))
        Layout();
}

void TGraphSpectrum::Layout() const
{
    m_objectRect = RoundRealRect(Rect);
    TRRect plot = Rect;
    NormalizeRealRect(plot);
    if (Ruler)
        Ruler->Layout(plot, FontStyleAt(RulerFont));
    TakeMargins(plot.Left, plot.Right, Margins.Left, Margins.Right);
    TakeMargins(plot.Top, plot.Bottom, Margins.Top, Margins.Bottom);
    if (Integrals)
        Integrals->Layout(plot, FontStyleAt(IntegralFont));
    if (Labels)
        Labels->Layout(plot, FontStyleAt(LabelFont));

    m_plotRect = plot;
    if (Ruler)
        Ruler->SetPlotRect(plot);
    if (Integrals)
        Integrals->SetFrame(plot);
    for (TBaseSpectrum& curve : Curves)
        curve.SetFrame(plot);
}

void TGraphSpectrum::Draw(TGraphPort& port) const
{
    FollowFrame();
    if (ShadedRanges)
        ShadedRanges->Draw(port, m_plotRect);
    DrawRuler(port);
    DrawCurves(port);

    SelectStyle(port, IntegralPen);
    SelectStyle(port, IntegralFont);
    if (Integrals)
        Integrals->Draw(port);

    SelectStyle(port, LabelPen);
    SelectStyle(port, LabelFont);
    port.Pen.SetColor(port.Font.Info.Color);
    if (Labels)
        Labels->Draw(port, *this);

    SelectStyle(port, HalfHeightPen);
    if (HalfHeightMarks)
        HalfHeightMarks->Draw(port, m_plotRect);
    if (Triangles)
        Triangles->Draw(port, m_plotRect);
}

void TGraphSpectrum::DrawRuler(TGraphPort& port) const
{
    SelectStyle(port, RulerPen);
    SelectStyle(port, RulerFont);
    if (!Ruler)
        return;
    if (const TPenStyle* grid = PenStyleAt(GridPen))
        Ruler->GridPen = grid->Info;
    Ruler->Draw(port);
}

/// The first curve comes last, on top of the others.
void TGraphSpectrum::DrawCurves(TGraphPort& port) const
{
    SelectStyle(port, SpectrumPen);
    for (std::size_t turn = 1; turn <= Curves.size(); ++turn) {
        const std::size_t index = turn % Curves.size();
        if (index < CurvePens.size())
            SelectStyle(port, CurvePens[index]);
        Curves[index].Draw(port);
    }
}

// The stored form

bool TGraphSpectrum::ReadData(TBaseStream& stream, int /*length*/)
{
    const std::uint8_t parts = stream.ReadByte();
    ReadInt16s(stream, {&Margins.Left, &Margins.Top, &Margins.Right, &Margins.Bottom});
    ReadInt16s(stream,
               {&SpectrumPen, &LabelPen, &IntegralPen, &RulerPen, &PenA, &PenB, &LabelFont, &IntegralFont, &RulerFont});
    Curves = ReadRecords(stream, TBaseSpectrum::CreateFromStream);
    if (stream.ReadBoolean())
        Ruler.emplace(stream);
    if (stream.ReadBoolean())
        Labels = TGraphLabelList::CreateFromStream(stream);
    if (stream.ReadBoolean())
        Integrals = TGrSpIntegral::CreateFromStream(stream);

    if ((!Labels && (parts & (Stored::RegionSides | Stored::LabelStyles))) || (!Ruler && (parts & Stored::Captions)))
        stream.ReportError(StreamError::Read, parts);
    else
        ReadOptionalParts(stream, parts);
    return false;
}

void TGraphSpectrum::ReadOptionalParts(TBaseStream& stream, std::uint8_t parts)
{
    if (parts & Stored::RegionSides)
        Labels->Regions.ReadSides(stream);
    CurvePens = parts & Stored::CurvePens ? ReadIndexes(stream) : std::vector(Curves.size(), SpectrumPen);
    if (parts & Stored::Captions)
        Ruler->ReadCaptions(stream);
    if (parts & Stored::LabelStyles)
        Labels->ReadLabelStyles(stream);
    GridPen = parts & Stored::GridPen ? stream.ReadInt16() : AddPenStyle(TSpRuller().GridPen);
    if (parts & Stored::ShadedRanges)
        ShadedRanges = TFilledRegionList::CreateFromStream(stream);
    if (parts & Stored::HalfHeightMarks) {
        HalfHeightPen = stream.ReadInt16();
        HalfHeightMarks = TGraphFWHHList::CreateFromStream(stream);
    }
    if (parts & Stored::Triangles)
        Triangles = TGrTriangles::CreateFromStream(stream);
}

std::uint8_t TGraphSpectrum::StoredParts() const
{
    const auto partIf = [](bool present, std::uint8_t part) { return present ? part : 0; };
    return Stored::GridPen | partIf(Labels.has_value(), Stored::RegionSides) |
           partIf(!CurvePens.empty(), Stored::CurvePens) | partIf(Ruler.has_value(), Stored::Captions) |
           partIf(Labels && Labels->HasLabelStyles(), Stored::LabelStyles) |
           partIf(ShadedRanges.has_value(), Stored::ShadedRanges) |
           partIf(HalfHeightMarks.has_value(), Stored::HalfHeightMarks) |
           partIf(Triangles.has_value(), Stored::Triangles);
}

void TGraphSpectrum::WriteData(TBaseStream& stream) const
{
    const std::uint8_t parts = StoredParts();
    stream.WriteByte(parts);
    WriteInt16s(stream, {Margins.Left, Margins.Top, Margins.Right, Margins.Bottom});
    WriteInt16s(stream, {SpectrumPen, LabelPen, IntegralPen, RulerPen, PenA, PenB, LabelFont, IntegralFont, RulerFont});
    WriteRecords(stream, Curves);
    WritePart(stream, Ruler);
    WritePart(stream, Labels);
    WritePart(stream, Integrals);
    WriteOptionalParts(stream, parts);
    if (Kind & KindWithTrailer)
        stream.WriteByte(0);
}

void TGraphSpectrum::WriteOptionalParts(TBaseStream& stream, std::uint8_t parts) const
{
    if (Labels)
        Labels->Regions.WriteSides(stream);
    if (parts & Stored::CurvePens)
        WriteIndexes(stream, CurvePens);
    if (Ruler)
        Ruler->WriteCaptions(stream);
    if (parts & Stored::LabelStyles)
        Labels->WriteLabelStyles(stream);
    stream.WriteInt16(GridPen);
    if (ShadedRanges)
        ShadedRanges->WriteTo(stream);
    if (HalfHeightMarks) {
        stream.WriteInt16(HalfHeightPen);
        HalfHeightMarks->WriteTo(stream);
    }
    if (Triangles)
        Triangles->WriteTo(stream);
}

} // namespace qor::spectra
