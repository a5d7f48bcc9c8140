#include "spectra/oned/LabelList.h"

#include "document/shapes/ExternGraphObject.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "spectra/oned/LabelPlacement.h"
#include "spectra/oned/Records.h"

#include <algorithm>
#include <cmath>

namespace qor::spectra {

using namespace core;
using namespace graphics;
using namespace LabelFlag;

namespace {

constexpr std::uint8_t VersionWithRegions = 1;
constexpr int ShrinkingRounds = 11;
constexpr int CaptionPasses = 2;

} // namespace

TGraphLabelList TGraphLabelList::CreateFromStream(TBaseStream& stream)
{
    TGraphLabelList list;
    const std::uint8_t version = stream.ReadByte();
    list.Flags = stream.ReadWord();
    list.Items = ReadRecords(stream, TGraphLabel::CreateFromStream);
    if (version >= VersionWithRegions)
        list.Regions = TGrRegionList::CreateFromStream(stream);
    return list;
}

void TGraphLabelList::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(VersionWithRegions);
    stream.WriteWord(Flags);
    WriteRecords(stream, Items);
    Regions.WriteTo(stream);
}

bool TGraphLabelList::HasLabelStyles() const
{
    return std::ranges::any_of(Items,
                               [](const TGraphLabel& label) { return label.StyleIndex != TGraphLabel::NoStyle; });
}

void TGraphLabelList::ReadLabelStyles(TBaseStream& stream)
{
    for (TGraphLabel& label : Items)
        label.StyleIndex = stream.ReadInt16();
}

void TGraphLabelList::WriteLabelStyles(TBaseStream& stream) const
{
    for (const TGraphLabel& label : Items)
        stream.WriteInt16(label.StyleIndex);
}

void TGraphLabelList::SetFlags(std::uint16_t flags)
{
    std::uint16_t changed = 0;
    for (const std::uint16_t field : {ShownBits, ModeBits, AnchorBits, KindBits})
        if ((flags ^ Flags) & field)
            changed |= field;
    Flags = flags;
    for (TGraphLabel& label : Items) {
        label.Flags = (label.Flags & ~changed) | (flags & changed);
        if (changed & AnchorBits)
            label.Anchor = label.Peak;
        label.ComputeDirection();
    }
}

void TGraphLabelList::Layout(TRRect& rect, const TFontStyle* font)
{
    if (!font || !(Flags & ShownBits))
        return;
    const TRRect whole = rect;
    TCaptionRows rows;
    for (int pass = 0; pass < CaptionPasses; ++pass) {
        rect = whole;
        Regions.ReserveStrips(rect, *font, rows);
        FitLabels(rect, *font);
        if (!Regions.HasRoom)
            break;
        Regions.Layout(rect, *font);
        rows = Regions.PlaceCaptions(*this, *font);
        if (rows == TCaptionRows{})
            break;
    }
    Area = rect;
}

void TGraphLabelList::LayoutBoxes(const TRRect& data, const TFontStyle& font)
{
    const TRect plot = RoundRealRect(PlotRect);
    for (TGraphLabel& label : Items) {
        label.MapTo(data);
        label.LayoutBox(plot, font);
    }
}

void TGraphLabelList::FitLabels(TRRect& rect, const TFontStyle& font)
{
    PlotRect = rect;
    const TRect plot = RoundRealRect(PlotRect);
    for (int round = 0; round < ShrinkingRounds; ++round) {
        LayoutBoxes(rect, font);
        TRect needed = plot;
        for (const TGraphLabel& label : Items)
            needed = needed.United(label.Box);
        if (needed.Top >= plot.Top && needed.Bottom <= plot.Bottom)
            break;
        rect.Top += IntToReal(std::max(plot.Top - needed.Top, 0));
        rect.Bottom -= IntToReal(std::max(needed.Bottom - plot.Bottom, 0));
    }
    Fitted = rect.Height() > PlotRect.Height() / 3;
    if (Fitted) {
        PlaceLabels();
    } else {
        rect = PlotRect;
        LayoutBoxes(rect, font);
    }
}

void TGraphLabelList::PlaceLabels()
{
    const int mode = Flags & ModeBits;
    for (const int direction : {TGraphLabel::Up, TGraphLabel::Down}) {
        std::vector<TGraphLabel*> labels;
        for (auto label = Items.rbegin(); label != Items.rend(); ++label)
            if (label->Direction == direction && label->IsShown())
                labels.push_back(&*label);
        std::ranges::stable_sort(labels, std::greater{},
                                 [](const TGraphLabel* label) { return std::abs(label->Height); });
        PlaceHeightList(labels, mode != Vertical && mode != Centred);
    }
}

int TGraphLabelList::LabelEdgeIn(int left, int right, bool above) const
{
    const TRect plot = RoundRealRect(PlotRect), column{left, plot.Top, right, plot.Bottom};
    TRect boxes;
    for (const TGraphLabel& label : Items)
        if (label.Box.Intersects(column))
            boxes = boxes.United(label.Box);
    if (boxes.IsEmpty())
        return above ? plot.Bottom : plot.Top;
    return above ? boxes.Top : boxes.Bottom;
}

void TGraphLabelList::Draw(TGraphPort& port, const document::TExternGraphObject& owner) const
{
    if (!(Flags & ShownBits))
        return;
    const TRect clip = RoundRealRect(Area);
    Regions.Draw(clip, port);
    const TGrPenInfo pen = port.Pen.Info;
    const TGrFontInfo font = port.Font.Info;
    for (const TGraphLabel& label : Items) {
        if (label.StyleIndex != TGraphLabel::NoStyle) {
            owner.SelectStyle(port, label.StyleIndex);
            port.Pen.SetColor(port.Font.Info.Color);
        }
        label.Draw(clip, port);
        port.Pen.SetInfo(pen);
        port.Font.SetInfo(font);
    }
}

} // namespace qor::spectra
