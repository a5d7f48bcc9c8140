#pragma once

#include "spectra/oned/Label.h"
#include "spectra/oned/Regions.h"

namespace qor::document {
class TExternGraphObject;
}

namespace qor::spectra {

/// The peak labels and marked regions of a spectrum.
struct TGraphLabelList
{
    std::vector<TGraphLabel> Items;
    TGrRegionList Regions;
    /// As those of a label.
    std::uint16_t Flags = 0;
    /// The last layout left room for the texts.
    bool Fitted = false;
    /// What the last layout left for the curves.
    TRRect Area = InitialFrame;
    /// `Area` and the room of the labels.
    TRRect PlotRect = InitialFrame;

    static TGraphLabelList CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    /// The labels' own styles are stored apart.
    bool HasLabelStyles() const;
    void ReadLabelStyles(core::TBaseStream& stream);
    void WriteLabelStyles(core::TBaseStream& stream) const;

    /// Every label takes the fields that change. A new anchor height moves the anchors back onto their peaks.
    void SetFlags(std::uint16_t flags);

    /// Shrinks the rectangle until the labels fit beside the curves, and places them.
    void Layout(TRRect& rect, const graphics::TFontStyle* font);
    /// The top, or else the bottom, of the labels in a column of the plot; without any, the plot's opposite edge.
    int LabelEdgeIn(int left, int right, bool above) const;
    /// Uses the port's pen and font, and the owner's styles.
    void Draw(graphics::TGraphPort& port, const document::TExternGraphObject& owner) const;

private:
    void LayoutBoxes(const TRRect& data, const graphics::TFontStyle& font);
    void FitLabels(TRRect& rect, const graphics::TFontStyle& font);
    void PlaceLabels();
};

} // namespace qor::spectra
