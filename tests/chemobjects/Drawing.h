#pragma once

#include "chemobjects/chemistry/Formula.h"
#include "chemobjects/editing/Editing.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "document/model/Picture.h"

#include <gtest/gtest.h>

namespace qor::chemobjects {

/// A picture to draw on, with the preferences put back afterwards.
class TDrawingTest : public testing::Test
{
protected:
    ~TDrawingTest() override { MolPref = {}; }

    TEdAtom& Atom(std::string_view symbol, float x, float y)
    {
        return *CreateEdAtom(Picture, *molecule::TElementCollection::FindBySymbol(symbol), nullptr, 1, x, y);
    }

    /// A new atom one bond away; the angle counts clockwise from the right.
    TEdAtom& Grow(TEdAtom& from, std::string_view symbol, double degrees, TBondKind kind = TBondKind::Single)
    {
        const TRPoint at = from.Point() + DirectionAt(degrees * std::numbers::pi / 180) * StandardBondLength;
        TEdAtom& atom = Atom(symbol, at.X, at.Y);
        ConnectAtoms(from, atom)->SetKind(kind);
        return atom;
    }

    TEdMol& Benzene(float x = 300, float y = 300)
    {
        TEdAtom& first = Atom("C", x, y);
        TEdAtom* last = &first;
        for (int i = 0; i < 5; ++i)
            last = &Grow(*last, "C", 30 + 60 * i, i % 2 ? TBondKind::Single : TBondKind::Double);
        ConnectAtoms(*last, first);
        first.Structure().RecomputeLayout();
        return first.Structure();
    }

    std::string Formula() const { return GrossFormulaText(ComputeGrossFormula(Picture).Counts); }

    document::TPicture Picture;
    TRect Changed = graphics::EmptyBounds;
};

} // namespace qor::chemobjects
