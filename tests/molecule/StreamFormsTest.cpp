#include "Sketch.h"
#include "lib/core/MemStream.h"
#include "molecule/AtomNMRLabels.h"
#include "molecule/EdMolecule.h"
#include "molecule/StoreMolecule.h"
#include "molecule/molfile/Descriptors.h"

#include <gmock/gmock.h>

namespace qor::molecule::test {
namespace {

using core::EFail;
using core::TMemStream;

std::string Bytes(std::initializer_list<int> values)
{
    return {values.begin(), values.end()};
}

template <typename Write>
std::string Written(Write write)
{
    TMemStream stream;
    write(stream);
    return stream.Bytes();
}

TEdMolecule EditorMolecule()
{
    TMolFile file = SketchFile("C N+ C. R Cl", "1-2-3-1^4 3-5");
    file.Atoms[3].Alias = "Boc";
    file.Atoms[4].Isotope = 37;
    return TEdMolecule::CreateFromSDF(TSDFMolecule(file));
}

TEST(MoleculeStream, HasItsExactBytes)
{
    TMolecule molecule;
    molecule.AddAtom({.Charge = -1, .X = 3, .Y = -2, .Element = "O"});
    molecule.AddAtom({.HCount = 3, .Element = "C"});
    molecule.SetBond(1, 2, 25);
    molecule.Text2 = "t";
    EXPECT_EQ(Written([&](auto& stream) { molecule.WriteTo(stream); }),
              Bytes({2, 0, 20, 0, 20, 0}) +
                  Bytes({1, 0, 255, 255, 0, 0, 3, 0, 254, 255, 0, 0, 0, 2, 'O', ' ', 1, 2, 0, 25, 0, 0}) +
                  Bytes({2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 3, 2, 'C', ' ', 1, 1, 0, 45, 0, 0}) + Bytes({1, 't', 0}));
}

TEST(MoleculeStream, IsotopesAndMarksNeedTheExtras)
{
    T3DCoordMolecule molecule = EditorMolecule();
    molecule.SetAtomMark(2, 6, -70000);
    for (const bool extras : {false, true}) {
        TMemStream stream(Written([&](auto& out) { molecule.WriteWithCoords(out, extras); }));
        const auto read = T3DCoordMolecule::CreateFromStream(stream);
        EXPECT_EQ(read.Atom(5).Isotope, extras ? 37 : 0);
        EXPECT_EQ(read.AtomMark(2, 6), extras ? -70000 : 0);
        EXPECT_EQ(read.Coordinates, molecule.Coordinates);
    }
}

TEST(MoleculeStream, DamagedExtrasChangeNothing)
{
    const TEdMolecule source = EditorMolecule();
    std::string extras = Written([&](auto& stream) { source.WriteAtomExtras(stream); });
    extras.pop_back();
    TMemStream stream(Written([&](auto& out) {
        out.BeginStore(0);
        out.WriteBytes(extras);
        out.EndStore();
    }));
    stream.RaiseOnError = true;
    stream.BeginLoad();
    TMolecule molecule = Sketch("C C C C C");
    EXPECT_FALSE(molecule.ReadAtomExtras(stream));
    EXPECT_EQ(stream.ChunkBytesLeft(), std::ssize(extras));
    EXPECT_EQ(molecule.Atom(5).Isotope, 0);
}

TEST(EdMoleculeStream, KeepsLabelsRadicalsAndCoordinates)
{
    const TEdMolecule source = EditorMolecule();
    TMemStream stream(Written([&](auto& out) {
        source.WriteTo(out);
        source.WriteAtomExtras(out);
    }));
    TEdMolecule read = TEdMolecule::CreateFromStream(stream);
    EXPECT_TRUE(read.ReadAtomExtras(stream));
    EXPECT_EQ(read.Label(4), "Boc");
    EXPECT_EQ(read.Radical(3), TRadicalKind::Doublet);
    EXPECT_EQ(TSDFMolecule::CreateFrom3DCoords(read).MolFile.Text(),
              TSDFMolecule::CreateFrom3DCoords(source).MolFile.Text());
}

TEST(StoreMolecule, HasItsExactBytes)
{
    TMolecule molecule;
    molecule.AddAtom({.X = 10, .Y = 20, .HCount = 3, .Element = "C"});
    molecule.AddAtom({.Charge = 1, .X = 30, .Y = -40, .HCount = 4, .Element = "N"});
    molecule.AddAtom({.Element = "R"});
    molecule.SetBond(2, 1, 25);
    molecule.MarkAromaticBond(1, 2);
    molecule.SetBond(2, 3, QueryRingBond);
    const std::string bytes = Bytes({3, 0, 20, 0, 20, 0, 6, 53, 7, 70, 0, 5, 2, 'R', ' '}) +
                              Bytes({2, 0, 1, 2, 45, 1, 2, 3, 0x83, 0}) +
                              Bytes({10, 0, 30, 0, 0, 0, 20, 0, 216, 255, 0, 0});
    EXPECT_EQ(Written([&](auto& stream) { TStoreMoleculeWithXY::Store(molecule, stream); }), bytes);

    TMemStream stream(bytes);
    const auto read = TStoreMoleculeWithXY::Load(stream);
    for (const TAtom& atom : molecule.Atoms())
        EXPECT_TRUE(read.AtomsIdentical(read.Atom(atom.Number), atom)) << atom.Number;
    EXPECT_TRUE(read.IsAromaticBond(2, 1));
}

TEST(StoreMolecule, RefusesWhatTheFormCannotHold)
{
    TMemStream stream;
    for (const TAtom& atom : {TAtom{.Charge = RadicalCharge}, {.Charge = -6}, {.HCount = 16}, {.X = 40000}}) {
        TMolecule molecule;
        molecule.AddAtom(atom);
        EXPECT_THROW(TStoreMoleculeWithXY::Store(molecule, stream), EFail);
    }
    TMolecule large;
    while (large.Count() <= MaxAtoms)
        large.AddAtom({.Element = "C"});
    EXPECT_THROW(TStoreMolecule::Store(large, stream), EFail);
    EXPECT_EQ(stream.Bytes(), "");
}

/// Every truncation must be refused; a changed byte may also give another object, which must then be usable.
template <typename Read>
void CheckDamage(const std::string& bytes, Read read)
{
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        TMemStream truncated(bytes.substr(0, i));
        EXPECT_THROW(read(truncated), EFail) << i;
        for (const int value : {0, 1, 7, 127, 255}) {
            std::string changed = bytes;
            changed[i] = static_cast<char>(value);
            TMemStream stream(changed);
            try {
                read(stream);
            } catch (const EFail&) {
                continue;
            }
        }
    }
}

void Use(TMolecule molecule)
{
    EXPECT_TRUE(molecule.ClassifyRingBonds());
    molecule.PerceiveStructure();
    molecule.BuildMoleculeCode();
    molecule.FoldAllExplicitHydrogens();
}

TEST(StreamForms, FailCleanlyWhenDamaged)
{
    const TEdMolecule edited = EditorMolecule();
    CheckDamage(Written([&](auto& stream) { edited.WriteTo(stream); }),
                [](auto& stream) { Use(TEdMolecule::CreateFromStream(stream)); });
    const TMolecule benzene = Benzene();
    CheckDamage(Written([&](auto& stream) { TStoreMoleculeWithXY::Store(benzene, stream); }),
                [](auto& stream) { Use(TStoreMoleculeWithXY::Load(stream)); });
    CheckDamage(Written([&](auto& stream) { benzene.Rings.WriteTo(stream); }), TRings::CreateFromStream);
}

TEST(SortedLists, ComeBackFromTheirStreams)
{
    TAtomNMRLabels labels;
    labels.Add(3, "4a");
    labels.Add(1, "2");
    EXPECT_FALSE(labels.Add(3, "5"));
    AllDes descriptors;
    descriptors.Add({"MP", "12"});

    TMemStream stream;
    labels.WriteTo(stream);
    EXPECT_EQ(stream.Bytes(), Bytes({2, 0, 10, 0, 10, 0, 1, 0, 1, '2', 3, 0, 2, '4', 'a', 0}));
    descriptors.WriteTo(stream);
    Benzene().Rings.WriteTo(stream);
    stream.SeekTo(0);
    EXPECT_EQ(TAtomNMRLabels::CreateFromStream(stream).Find(3)->Text, "4a");
    EXPECT_EQ(AllDes::CreateFromStream(stream).Find("MP")->Value, "12");
    EXPECT_EQ(TRings::CreateFromStream(stream)[0].Cycle, Benzene().Rings[0].Cycle);
}

TEST(AtomLabels, AreOrderedByNumberThenText)
{
    const std::vector<const char*> ascending{"", "a", "1", "4", "4'", "4a", "10", "99999999999"};
    for (std::size_t i = 1; i < ascending.size(); ++i)
        EXPECT_EQ(CompareAtomLabels(ascending[i - 1], ascending[i]), -1) << ascending[i];
    EXPECT_EQ(CompareAtomLabels("04a", "4a"), 0);
}

} // namespace
} // namespace qor::molecule::test
