#pragma once

#include "chemobjects/chemistry/ExternEdMol.h"

namespace qor::chemobjects {

/// A molecule for previews: it belongs to no document, and fits itself into the rectangle that it is drawn in.
class TDrawEdMol : public TExternEdMol
{
public:
    /// Throws `EFail` for a molecule without atoms or with more than 255.
    explicit TDrawEdMol(const molecule::TMolecule& source);

    /// Centred, with a margin. A target without room inside that draws nothing.
    void DrawInto(graphics::TGraphPort& port, const TRect& target);

    /// Whether some atom or bond has state bits. None has at first.
    bool HasHighlights() const;
    /// Draws those over what `DrawInto` drew last.
    void DrawHighlights(graphics::TGraphPort& port) const;

    float LongestBond = 2; ///< Inches.
    graphics::COLORREF HighlightColor = gui::RGB(255, 0, 0);
    graphics::COLORREF HighlightFillColor = graphics::WhiteColor;

private:
    /// With room for the hidden labels, which a highlight may show.
    TRRect ComputeExtent();
    float LargestScale(int resolution) const;
    void HighlightAtom(graphics::TGraphPort& port, TEdAtom& atom, std::uint8_t state) const;

    std::unique_ptr<TEdMol> m_fitted; ///< As it was drawn last; null when there was no room.
};

} // namespace qor::chemobjects
