#pragma once

#include "chemobjects/model/EdAtom.h"

namespace qor::chemobjects {

/// Where the pieces of an atom's label lie, relative to the atom.
struct TLabelLayout
{
    explicit TLabelLayout(const TEdAtom& atom);

    struct TRun
    {
        TLabelPart Part = TLabelPart::Symbol;
        /// Empty for the dot of a radical, which fills `Ink`.
        std::string Text;
        TRPoint Origin; ///< The start of the baseline.
        TRRect Ink;
    };

    /// How far along a line the label, grown by `margin`, reaches; 0 when the line misses it.
    /// `direction` has length 1. The number does not count.
    float Reach(TRPoint start, TRPoint direction, float margin) const;

    std::vector<TRun> Runs;
    bool Shown = false;
    THydrogenPosition Side = THydrogenPosition::Right;
    TRRect Box; ///< Without the number.
};

} // namespace qor::chemobjects
