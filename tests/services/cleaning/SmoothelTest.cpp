#include "chemobjects/Drawing.h"
#include "chemobjects/editing/Cleaning.h"
#include "chemobjects/editing/Imports.h"
#include "chemobjects/editing/Selection.h"
#include "lib/core/AnswerBlock.h"
#include "molecule/CoordMolecule.h"
#include "support/HeapGrowth.h"

namespace qor::chemobjects {
namespace {

using system::HGLOBAL;

HGLOBAL ChainBlock(int length)
{
    molecule::TMolecule chain;
    for (int atom = 1; atom <= length; ++atom) {
        chain.AddAtom({.Element = "C"});
        chain.SetBond(atom - 1, atom, molecule::ChainSingle);
    }
    return core::WriteToNewBlock(
        [&](core::TBaseStream& stream) { molecule::T3DCoordMolecule(chain).WriteWithCoords(stream); });
}

/// The number of points in the library's answer, or -1 for none. Frees both blocks.
int PointsFor(HGLOBAL request)
{
    const system::TLibrary library("SMOOTHEL.DLL");
    const HGLOBAL handle = system::GetProc<HGLOBAL(HGLOBAL)>(library.Handle(), 2)(request);
    EXPECT_EQ(system::GlobalFree(request), nullptr);
    if (!handle)
        return -1;
    core::TGMStream answer(handle);
    const int count = answer.ReadInteger();
    EXPECT_EQ(answer.GetSize(), 4 + 8 * count);
    answer.FreeHandle();
    return count;
}

TEST(Smoothel, ExportsByNameAndOrdinal)
{
    const system::TLibrary library("SMOOTHEL.DLL");
    ASSERT_TRUE(library);
    for (int ordinal = 0; const char* name : {"GetVersion", "OptimizeMolecule"})
        EXPECT_EQ(system::GetProcAddress(library.Handle(), name), system::GetProcAddress(library.Handle(), ++ordinal));
    EXPECT_EQ(system::GetProc<int()>(library.Handle(), 1)(), 1);
}

TEST(Smoothel, AnswersAPointForEachAtomOrNothing)
{
    EXPECT_EQ(PointsFor(ChainBlock(0)), 0);
    EXPECT_EQ(PointsFor(ChainBlock(255)), 255);
    EXPECT_EQ(PointsFor(ChainBlock(256)), -1);
    EXPECT_EQ(PointsFor(nullptr), -1);
    EXPECT_EQ(PointsFor(system::GlobalFromBytes("a block that holds no stream")), -1);

    core::TGMStream cutShort(ChainBlock(5));
    cutShort.SeekTo(cutShort.GetSize() - 1);
    cutShort.TruncateHere();
    EXPECT_EQ(PointsFor(cutShort.Handle), -1);
}

TEST(Smoothel, CanBeLoadedUsedAndFreedWithoutALeak)
{
    EXPECT_LT(test::HeapGrowthOverHundredRuns([] { EXPECT_EQ(PointsFor(ChainBlock(12)), 12); }), 1000);
}

using SmoothelInTheEditor = TDrawingTest;

TEST_F(SmoothelInTheEditor, ACrookedStructureGetsEvenBondsWhereItLies)
{
    TEdMol& structure = Benzene(900, 900);
    TEdAtom& branch = Grow(*structure.AtomAt(0), "C", -70);
    Grow(branch, "O", -10, TBondKind::Double);
    Grow(branch, "N", -100);
    structure.AtomAt(3)->MoveTo(structure.AtomAt(3)->Point() + TRPoint{30, 25});
    const TRPoint centre = structure.GetAtomExtent().Centre();
    SelectAllMolecules(Picture);

    ASSERT_TRUE(TExtCleanDLL().IsLoaded());
    CleanSelectedStructures(Picture, Changed);
    for (const auto& bond : structure.Bonds())
        EXPECT_NEAR(bond->Length2D(), StandardBondLength, 0.5);
    EXPECT_NEAR(structure.GetAtomExtent().Centre().X, centre.X, 1);
    EXPECT_NEAR(structure.GetAtomExtent().Centre().Y, centre.Y, 1);
}

TEST_F(SmoothelInTheEditor, AnImportedSaltWithoutCoordinatesIsLaidOutOnThePage)
{
    TEdMol& salt = Benzene();
    Grow(*salt.AtomAt(0), "O", -90).SetCharge(-1);
    JoinStructures(salt, Atom("Na", 0, 0).Structure());
    for (const auto& atom : salt.Atoms())
        atom->MoveTo({});

    PrepareImportedStructures(Picture);
    const std::vector<TEdMol*> ions = StructuresOf(Picture);
    ASSERT_EQ(ions.size(), 2U);
    for (const auto& bond : ions[0]->Bonds())
        EXPECT_NEAR(bond->Length2D(), StandardBondLength, 0.5);
    EXPECT_FALSE(ions[0]->GetBounds().Intersects(ions[1]->GetBounds()));
    EXPECT_TRUE(Picture.GetBounds().Left >= 0 && Picture.GetBounds().Top >= 0);
}

TEST_F(SmoothelInTheEditor, AnImportedLargeRingKeepsItsTransDoubleBond)
{
    // With small rings on both ends of the double bond the library draws it cis, so the drawing must stay as it came.
    for (const bool spanned : {false, true}) {
        TEdAtom& start = Atom("C", 900, spanned ? 2500 : 900);
        std::vector<TEdAtom*> ring{&start};
        for (const int degrees : {-30, 30, -30, 30, 90, 150, 210, 150, 210})
            ring.push_back(&Grow(*ring.back(), "C", degrees));
        ConnectAtoms(*ring.back(), start);
        FindEdBond(*ring[1], *ring[2])->SetKind(TBondKind::Double);
        if (spanned) {
            ConnectAtoms(Grow(Grow(*ring[1], "C", -90), "O", -170), start);
            ConnectAtoms(Grow(*ring[2], "C", 90), *ring[3]);
        }
        ring[7]->MoveTo(ring[7]->Point() + TRPoint{20, 25});

        PrepareImportedStructures(Picture);
        const auto side = [&](int atom) {
            return Cross(ring[2]->Point() - ring[1]->Point(), ring[atom]->Point() - ring[1]->Point());
        };
        EXPECT_LT(side(0) * side(3), 0) << spanned;
        const float unevenness = FindEdBond(*ring[6], *ring[7])->Length2D() - StandardBondLength;
        EXPECT_EQ(std::abs(unevenness) > 0.5, spanned);
    }
}

TEST_F(SmoothelInTheEditor, ARingThatComesOutMirroredHasItsWedgeInverted)
{
    for (const int sense : {1, -1}) {
        TEdAtom& centre = Atom("C", 2000 + 1000 * sense, 900);
        TEdAtom& oxygen = Grow(centre, "O", 30 * sense);
        TEdAtom& carbon = Grow(centre, "C", -30 * sense);
        ConnectAtoms(oxygen, carbon);
        const TEdBond& wedge = *Grow(centre, "N", 180, TBondKind::Wedge).Bonds()[0];
        const auto isClockwiseFromTheWedge = [&] {
            const TRPoint a = oxygen.Point() - centre.Point();
            const TRPoint b = carbon.Point() - centre.Point();
            return (a.X * b.Y > a.Y * b.X) == (wedge.Kind == TBondKind::Wedge);
        };
        const bool before = isClockwiseFromTheWedge();
        ASSERT_TRUE(CleanStructure2D(centre.Structure()));
        EXPECT_EQ(isClockwiseFromTheWedge(), before) << sense;
    }
}

} // namespace
} // namespace qor::chemobjects
