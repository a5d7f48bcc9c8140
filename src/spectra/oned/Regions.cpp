#include "spectra/oned/Regions.h"

#include "graphics/geometry/Rects.h"
#include "graphics/objects/FontStyle.h"
#include "graphics/ports/GraphPort.h"
#include "spectra/oned/LabelList.h"
#include "spectra/oned/Records.h"

#include <algorithm>

namespace qor::spectra {

using namespace core;
using namespace graphics;

namespace {

int CaptionGap(const TFontStyle& font)
{
    return 3 * (font.GetHeight() / 4);
}

void BringToLevel(TMarkedRegion& region, const TGraphLabelList& labels, int gap)
{
    TRect& box = region.Box;
    region.Moved = region.Above ? box.Bottom < region.LevelDev - gap : box.Top > region.LevelDev + gap;
    if (!region.Moved)
        return;
    const int edge = labels.LabelEdgeIn(region.Span().Left, region.Span().Right, region.Above);
    box = box.Moved({0, region.Above ? std::max(std::min(edge, region.LevelDev) - gap - box.Bottom, 0)
                                     : std::min(std::max(edge, region.LevelDev) + gap - box.Top, 0)});
}

/// How far a caption must go down to be beyond another on its side.
int ShiftBeyond(const TRect& box, const TMarkedRegion& other, int gap)
{
    if (other.Above)
        return std::min((other.Visible ? other.Box.Top : other.Box.Bottom) - gap - box.Bottom, 0);
    return std::max((other.Visible ? other.Box.Bottom : other.Box.Top) + gap - box.Top, 0);
}

} // namespace

TMarkedRegion TMarkedRegion::CreateFromStream(TBaseStream& stream)
{
    TMarkedRegion region;
    stream.ReadByte();
    ReadSingles(stream, {&region.From, &region.To, &region.Level});
    region.Text = stream.ReadPChar();
    return region;
}

void TMarkedRegion::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(0);
    WriteSingles(stream, {From, To, Level});
    stream.WritePChar(Text);
}

TRect TMarkedRegion::Span() const
{
    return {Visible ? std::min(FromDev, Box.Left) : FromDev, Box.Top, Visible ? std::max(ToDev, Box.Right) : ToDev,
            Box.Bottom};
}

TGrRegionList TGrRegionList::CreateFromStream(TBaseStream& stream)
{
    TGrRegionList list;
    stream.ReadByte();
    list.Items = ReadRecords(stream, TMarkedRegion::CreateFromStream);
    if (stream.IsOk())
        std::ranges::stable_sort(list.Items, {}, [](const TMarkedRegion& region) { return region.To - region.From; });
    return list;
}

void TGrRegionList::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(0);
    WriteRecords(stream, Items);
}

void TGrRegionList::ReadSides(TBaseStream& stream)
{
    stream.ReadByte();
    for (TMarkedRegion& region : Items)
        region.Above = stream.ReadBoolean();
}

void TGrRegionList::WriteSides(TBaseStream& stream) const
{
    stream.WriteByte(0);
    for (const TMarkedRegion& region : Items)
        stream.WriteBoolean(region.Above);
}

bool TGrRegionList::AnyAbove() const
{
    return std::ranges::any_of(Items, &TMarkedRegion::Above);
}

bool TGrRegionList::AnyBelow() const
{
    return !std::ranges::all_of(Items, &TMarkedRegion::Above);
}

void TGrRegionList::ReserveStrips(TRRect& rect, const TFontStyle& font, TCaptionRows rows)
{
    m_area = RoundRealRect(rect);
    const float height = IntToReal(font.GetHeight()), row = height + IntToReal(CaptionGap(font));
    HasRoom = !Items.empty() && rect.Height() / 3 > height * IntToReal(rows.Top + rows.Bottom);
    if (HasRoom && AnyAbove())
        rect.Top += row * IntToReal(rows.Top);
    if (AnyBelow())
        rect.Bottom = std::max(rect.Bottom - row * IntToReal(rows.Bottom), rect.Top);
}

void TGrRegionList::Layout(const TRRect& plot, const TFontStyle& font)
{
    for (TMarkedRegion& region : Items) {
        region.FromDev = PlotX(plot, region.From);
        region.ToDev = PlotX(plot, region.To);
        region.LevelDev = PlotY(plot, region.Level);
        const TSize size{font.TextWidth(region.Text), font.GetHeight()};
        region.Visible = size.Width < m_area.Width();
        int left = region.FromDev + (region.ToDev - region.FromDev - size.Width) / 2;
        if (region.Visible)
            left = std::clamp(left, m_area.Left, m_area.Right - size.Width);
        region.Box = TRect::At({left, region.Above ? m_area.Top : m_area.Bottom - size.Height}, size);
    }
}

TCaptionRows TGrRegionList::PlaceCaptions(const TGraphLabelList& labels, const TFontStyle& font)
{
    for (TMarkedRegion& region : Items)
        BringToLevel(region, labels, CaptionGap(font));
    TCaptionRows rows;
    for (std::size_t index = 0; index < Items.size(); ++index)
        if (Items[index].Visible)
            StackCaption(index, CaptionGap(font), rows);
    return rows;
}

void TGrRegionList::StackCaption(std::size_t index, int gap, TCaptionRows& rows)
{
    TMarkedRegion& region = Items[index];
    TRect& box = region.Box;
    const auto earlier = std::span(Items).first(index);
    for (const TMarkedRegion& other : earlier)
        if (other.Above == region.Above && other.Span().Intersects(region.Span()))
            box = box.Moved({0, ShiftBeyond(box, other, gap)});

    const int outside = region.Above ? std::min(box.Top - m_area.Top, 0) : std::max(box.Bottom - m_area.Bottom, 0);
    if (outside != 0 && !earlier.empty() && earlier.back().Moved) {
        (region.Above ? m_area.Top : m_area.Bottom) += outside;
        ++(region.Above ? rows.Top : rows.Bottom);
    } else {
        box = box.Moved({0, -outside});
    }
    for (TMarkedRegion& other : earlier)
        if (other.Box.Intersects(box))
            other.Visible = false;
}

void TGrRegionList::Draw(const TRect& clip, TGraphPort& port) const
{
    if (!HasRoom)
        return;
    const int tick = port.Font.Height() / 4;
    for (const TMarkedRegion& region : Items) {
        const int left = std::max(region.FromDev, clip.Left), right = std::min(region.ToDev, clip.Right);
        if (right < left)
            continue;
        const int y = region.Above ? region.Box.Bottom : region.Box.Top;
        port.DrawLine({left, y}, {right, y});
        for (const int end : {region.FromDev, region.ToDev})
            if (end >= left && end <= right)
                port.DrawLine({end, y}, {end, region.Above ? y + tick : y - tick});
        if (region.Visible)
            port.DrawTextInRect(region.Box, region.Text, AlignCentre | AlignMiddle);
    }
}

} // namespace qor::spectra
