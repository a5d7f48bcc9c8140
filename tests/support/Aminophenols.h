#pragma once

#include "chemobjects/editing/Editing.h"
#include "chemobjects/model/Plane.h"
#include "document/model/Picture.h"

#include <numbers>

namespace qor::chemobjects {

inline void AddAminophenol(document::TPicture& picture, TRPoint centre)
{
    TEdMol& structure = picture.Emplace<TEdMol>();
    const auto add = [&](const char* symbol, int corner, double radius) {
        const TRPoint at = centre + DirectionAt((corner + 0.5) * std::numbers::pi / 3) * radius;
        return CreateEdAtom(picture, *molecule::TElementCollection::FindBySymbol(symbol), &structure, 1, at.X, at.Y);
    };
    for (int i = 0; i < 6; ++i)
        add("C", i, 105);
    for (int i = 0; i < 6; ++i)
        CreateEdBond(*structure.AtomAt(i), *structure.AtomAt((i + 1) % 6))->Kind = static_cast<TBondKind>(1 + i % 2);
    CreateEdBond(*structure.AtomAt(1), *add("O", 1, 210));
    CreateEdBond(*structure.AtomAt(4), *add("N", 4, 210));
    structure.RecomputeLayout();
}

/// Rows of separate molecules; 10,000 bonds about fill the workspace.
inline void FillWithAminophenols(document::TPicture& picture, std::int64_t bonds)
{
    constexpr int BondsPerMolecule = 8;
    constexpr int Columns = 44;
    for (int i = 0; i < bonds / BondsPerMolecule; ++i)
        AddAminophenol(picture, {200 + i % Columns * 300, 300 + i / Columns * 500});
}

} // namespace qor::chemobjects
