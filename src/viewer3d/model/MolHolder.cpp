#include "viewer3d/model/MolHolder.h"

#include "lib/core/MemStream.h"
#include "lib/core/StreamTypes.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Metafiles.h"
#include "platform/gui/drawing/PlaceableMetafile.h"
#include "viewer3d/model/K3DMolecule.h"

#include <algorithm>

namespace qor::viewer3d {

using namespace core;
using namespace gui;

namespace {

constexpr int StreamVersion = 1;

enum class TRecord : std::uint8_t
{
    Molecule,
    Radii,
    Colours,
    Size,
    View,
    End
};

/// The entry for unknown elements is not stored.
template <typename Table>
auto StoredPart(Table& table)
{
    return std::span(table).subspan(1);
}

TColour ReadColour(TBaseStream& stream)
{
    const auto colour = stream.ReadValue<TColour>();
    if (stream.IsOk() && (colour < TColour::Black || colour > TColour::Magenta))
        stream.ReportError(StreamError::Read, static_cast<int>(colour));
    return colour;
}

/// Rows count from the bottom, so `Top` is the lowest.
TRect DrawnArea(const TZ_Buffer& buffer)
{
    TRect area;
    for (int y = 0; y < buffer.Side(); ++y)
        for (int x = 0; x < buffer.Side(); ++x)
            if (buffer.PixelAt(x, y) != buffer.Background)
                area = area.United(TRect::At({x, y}, {1, 1}));
    return area;
}

} // namespace

TMolHolder::TMolHolder(TBaseStream& stream) : TMolHolder()
{
    if (!ReadFromStream(stream, true))
        Fail();
}

void TMolHolder::Register()
{
    RegisterStreamType(
        {StreamTypeId,
         [](TBaseStream& stream) -> std::unique_ptr<TBaseObject> { return std::make_unique<TMolHolder>(stream); },
         [](const TBaseObject& holder, TBaseStream& stream) {
             dynamic_cast<const TMolHolder&>(holder).Store(stream);
         }});
}

void TMolHolder::InitColours()
{
    SelectionColour = TColour::Green;
    BackgroundColour = TColour::Black;
    ApplyColours();
}

void TMolHolder::ApplyColours()
{
    Buffer.Background = BrightIndex(BackgroundColour);
    Buffer.PickColour = BrightIndex(SelectionColour);
    Buffer.PickedColour = RampBase(SelectionColour);
}

void TMolHolder::Assign(const TMolHolder& other)
{
    TMolInfo3d::Assign(other);
    SelectionColour = other.SelectionColour;
    BackgroundColour = other.BackgroundColour;
}

TDisplayStyle TMolHolder::NormalizeStyle(TDisplayStyle style) const
{
    using enum TDisplayStyle;
    if (style == BallsAndSticks || style == Spacefill || style == DotsOnly || style == Disks)
        return style;
    const auto isLone = [](const molecule::TAtom& atom) { return molecule::AtomRecordDegree(atom) == 0; };
    if (Molecule && !Buffer.DotsOn && std::ranges::all_of(Molecule->Atoms(), isLone))
        return BallsAndSticks;
    return style == Sticks ? Sticks : Wireframe;
}

// Streams

void TMolHolder::Store(TBaseStream& stream) const
{
    stream.WriteInt16(StreamVersion);
    WriteToStream(stream, true, {});
}

void TMolHolder::WriteToStream(TBaseStream& stream, bool withMolecule, TSettingsGroups groups) const
{
    if (withMolecule && Molecule) {
        stream.WriteValue(TRecord::Molecule);
        TK3DMolecule::Write(*Molecule, stream);
    }
    if (groups.View) {
        stream.WriteValue(TRecord::View);
        stream.WriteValue(Style);
        stream.WriteBoolean(Buffer.DotsOn);
    }
    if (groups.Colours) {
        stream.WriteValue(TRecord::Colours);
        stream.WriteValue(SelectionColour);
        stream.WriteValue(BackgroundColour);
        for (const TColour colour : StoredPart(Elements.Colours))
            stream.WriteValue(colour);
    }
    if (groups.Radii) {
        stream.WriteValue(TRecord::Radii);
        for (const int radius : StoredPart(Elements.Radii))
            stream.WriteInt16(radius);
    }
    stream.WriteValue(TRecord::Size);
    for (const int edge : {0, 0, Buffer.Side(), Buffer.Side()})
        stream.WriteInt16(edge);
    stream.WriteValue(TRecord::End);
}

bool TMolHolder::ReadFromStream(TBaseStream& stream, bool withVersion)
{
    if (withVersion)
        stream.ReadInt16();
    while (ReadRecord(stream, withVersion)) {
    }
    Style = NormalizeStyle(Style);
    return stream.IsOk();
}

bool TMolHolder::ReadRecord(TBaseStream& stream, bool withMolecule)
{
    const auto record = stream.ReadValue<TRecord>();
    if (!stream.IsOk() || record == TRecord::End)
        return false;

    if (record == TRecord::Molecule && withMolecule)
        Molecule = TK3DMolecule::CreateFromStream(stream);
    else if (record == TRecord::Radii)
        ReadRadii(stream);
    else if (record == TRecord::Colours)
        ReadColours(stream);
    else if (record == TRecord::Size)
        ReadSize(stream);
    else if (record == TRecord::View)
        ReadView(stream);
    else
        stream.ReportError(StreamError::Read, static_cast<int>(record));
    return true;
}

void TMolHolder::ReadRadii(TBaseStream& stream)
{
    TRadiusTable radii = Elements.Radii;
    for (std::uint16_t& radius : StoredPart(radii))
        radius = static_cast<std::uint16_t>(std::clamp(stream.ReadInt16(), SmallestRadiusEntry, LargestRadiusEntry));
    if (stream.IsOk())
        Elements.Radii = radii;
}

void TMolHolder::ReadColours(TBaseStream& stream)
{
    const TColour selection = ReadColour(stream);
    const TColour background = ReadColour(stream);
    TColourTable colours = Elements.Colours;
    for (TColour& colour : StoredPart(colours))
        colour = ReadColour(stream);
    if (!stream.IsOk())
        return;
    SelectionColour = selection;
    BackgroundColour = background;
    Elements.Colours = colours;
    ApplyColours();
}

void TMolHolder::ReadSize(TBaseStream& stream)
{
    const auto [left, top, width, height] = stream.ReadValue<std::array<std::int16_t, 4>>();
    if (stream.IsOk())
        Buffer.FitSize({width, height});
}

void TMolHolder::ReadView(TBaseStream& stream)
{
    const auto style = stream.ReadValue<TDisplayStyle>();
    const bool dotsOn = stream.ReadBoolean();
    if (stream.IsOk()) {
        Style = style;
        Buffer.DotsOn = dotsOn;
    }
}

// Pictures

void TMolHolder::Resize(TSize size)
{
    Buffer.FitSize(size);
    FitScale();
}

void TMolHolder::Render()
{
    Buffer.Clear();
    Draw();
}

TDibView TMolHolder::Picture() const
{
    return m_palette.Dib({Buffer.Side(), Buffer.Side()}, Buffer.Pixels());
}

std::optional<TCroppedImage> TMolHolder::CropToDrawing()
{
    Render();
    const TRect area = DrawnArea(Buffer);
    if (area.IsEmpty())
        return std::nullopt;

    const auto width = static_cast<int>(DibRowBytes(area.Width(), 8));
    TCroppedImage image{{width, area.Height()}, {}};
    for (int y = area.Top; y < area.Bottom; ++y)
        for (int x = area.Left; x < area.Left + width; ++x)
            image.Pixels.push_back(x < area.Right ? Buffer.PixelAt(x, y) : Buffer.Background);
    return image;
}

std::optional<std::string> TMolHolder::MakeCroppedBitmap()
{
    const auto image = CropToDrawing();
    if (!image)
        return std::nullopt;
    const TDibView dib = m_palette.Dib(image->Size, image->Pixels);
    TMemStream stream;
    stream.WriteValue(dib.Header);
    stream.WriteBlock(dib.Colors.data(), static_cast<int>(dib.Colors.size_bytes()));
    stream.WriteBlock(dib.Bits.data(), static_cast<int>(dib.Bits.size()));
    return stream.Bytes();
}

std::optional<std::string> TMolHolder::MakeMetafilePicture()
{
    const auto image = CropToDrawing();
    if (!image)
        return std::nullopt;
    const HDC dc = CreateMetaFile();
    {
        const TSavedDC saved(dc);
        SetMapping(dc, {.Mode = MM_ANISOTROPIC, .WindowExt = image->Size});
        StretchDIBits(dc, TRect::At({}, image->Size), m_palette.Dib(image->Size, image->Pixels));
    }
    const TOwned<HMETAFILE> metafile{CloseMetaFile(dc)};
    return MakePlaceableMetafile(metafile.Get(), image->Size, ScreenPixelsPerInch);
}

} // namespace qor::viewer3d
