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

    float LongestBond = 2; ///< Inches.

private:
    float LargestScale(int resolution) const;
};

} // namespace qor::chemobjects
