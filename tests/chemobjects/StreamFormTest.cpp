#include "Drawing.h"
#include "chemobjects/Registration.h"
#include "chemobjects/chemistry/Version1.h"
#include "chemobjects/editing/Selection.h"
#include "chemobjects/model/Monomer.h"
#include "document/Samples.h"
#include "document/model/ObjectRegistry.h"
#include "lib/core/Exceptions.h"
#include "lib/core/MemStream.h"

namespace qor::chemobjects {
namespace {

using StructureStreams = TDrawingTest;
using document::BytesOf;
using document::TGraphDocument;

std::vector<std::uint8_t> PixelsOf(const TGraphDocument& document)
{
    document::TCanvas canvas({1500, 1500});
    document.PictureAt(0)->DrawAll(canvas.Port);
    return canvas.Pixels();
}

std::unique_ptr<TGraphDocument> Load(std::string bytes)
{
    core::TMemStream stream(std::move(bytes));
    return TGraphDocument::CreateFromStream("loaded.vx2", stream);
}

TEST_F(StructureStreams, EverythingSurvivesAndDamageFailsCleanly)
{
    RegisterChemObjects();
    TEdMol& ring = Benzene();
    ring.MarkedAtom = &Grow(*ring.AtomAt(0), "N", -90, TBondKind::Hashed);
    ring.MarkedAtom->SetCharge(1);
    ring.MarkedAtom->SetIsotope(15);
    ring.MarkedAtom->SetNumberText("1a");
    SetAtomColor(*ring.MarkedAtom, 0xFF0000);
    Grow(*ring.AtomAt(3), "C", 90).SetLabelText("HOOC", true);
    ring.BondAt(7)->ChangeKind(BondQuery::Chain, TBondKind::Single, false);
    Grow(*ring.AtomAt(2), "O", 30).SetRadical(TRadicalKind::Doublet);
    SetCrossingLevel(*ring.BondAt(1), true);
    SelectAllMolecules(Picture);
    ASSERT_TRUE(AddAromaticCircles(Picture, Changed));
    TMonomer unit(3, &Picture);
    unit.SetLabel("n");
    unit.AddAtom(*ring.AtomAt(1));
    ResetMonomers(Picture);

    const std::string bytes = BytesOf(Picture);
    core::TMemStream stream(bytes);
    const document::TPicture loaded(nullptr, stream);
    EXPECT_EQ(BytesOf(loaded), bytes);
    const TEdMol& copy = *StructuresOf(loaded).at(0);
    for (const auto& atom : ring.Atoms())
        EXPECT_TRUE(static_cast<TAtomProperties&>(*copy.AtomAt(atom->Index())) == *atom) << atom->Index();
    for (const auto& bond : ring.Bonds())
        EXPECT_TRUE(static_cast<TBondProperties&>(*copy.BondAt(bond->Index())) == *bond) << bond->Index();
    EXPECT_EQ(copy.Circles().size(), 1U);
    EXPECT_EQ(MonomersOf(loaded).at(0)->Atoms(), std::vector{copy.AtomAt(1)});

    const std::string payload = BytesOf(ring);
    for (std::size_t i = 0; i < payload.size(); ++i) {
        core::TMemStream cut(payload.substr(0, i));
        EXPECT_THROW(TEdMol(cut, &Picture), core::EFail) << i;
        core::TMemStream changed(std::string(payload).replace(i, 1, "\x7F"));
        if (const auto survivor = core::TryCreate<TEdMol>(changed, &Picture)) {
            survivor->Revalidate();
            EXPECT_FALSE(survivor->GetBounds().IsEmpty());
        }
    }
}

TEST_F(StructureStreams, ADocumentOfEveryKindOfObjectComesBackTheSame)
{
    RegisterChemObjects();
    for (const float x : {400.0F, 900.0F}) {
        TEdMol& ring = Benzene(x, 1200);
        TEdAtom& oxygen = Grow(*ring.AtomAt(0), "O", -90, TBondKind::Wedge);
        TMonomer unit(HighestMonomerNumber(Picture) + 1, &Picture);
        unit.SetLabel("n");
        unit.AddAtom(oxygen);
        Grow(oxygen, "C", -30).SetLabelText("CO2Et");
        ResetMonomers(Picture);
    }
    SelectAllMolecules(Picture);
    ASSERT_TRUE(AddAromaticCircles(Picture, Changed));
    bool notAdjacent = false;
    document::TDrawGroup::GroupObjects(Picture, {Picture.ObjectAt(0), &AddRect(Picture)}, notAdjacent);

    const auto original = TGraphDocument::Create(1);
    AddEveryKind(*original->CurrentPicture());
    original->CurrentPicture()->AppendCopiesOf(Picture);
    original->AddPage()->Picture().AppendCopiesOf(Picture);

    const std::string bytes = BytesOf(*original);
    document::AllObjectsRead = true;
    const auto loaded = Load(bytes);
    EXPECT_TRUE(document::AllObjectsRead);
    EXPECT_EQ(AllStructuresOf(*loaded->PictureAt(1)).size(), 2U);
    EXPECT_EQ(MonomersOf(*loaded->PictureAt(0)).size(), 2U);
    EXPECT_TRUE(BytesOf(*loaded) == bytes);
    EXPECT_TRUE(PixelsOf(*loaded) == PixelsOf(*original));
    EXPECT_TRUE(PixelsOf(*TGraphDocument::CreateCopy(*loaded)) == PixelsOf(*original));
    for (std::size_t length = 0; length < bytes.size(); ++length)
        EXPECT_THROW(Load(bytes.substr(0, length)), core::EFail) << length;
}

TEST_F(StructureStreams, ReadsAVersion1Body)
{
    using namespace std::string_literals;
    const std::string methoxide = "\2\0"
                                  "\6\0\0\0\0\0\0\0"
                                  "\x08\x69\0\0\0\xFF\0\0"
                                  "\1\0"
                                  "\0\0\1\0\1"s;
    core::TMemStream stream(methoxide);
    ASSERT_TRUE(AddToPicture(ReadVersion1Structure(stream, &Picture)));
    EXPECT_EQ(Formula(), " C H3 O");
    for (std::size_t length = 0; length < methoxide.size(); ++length) {
        core::TMemStream cut(methoxide.substr(0, length));
        EXPECT_FALSE(ReadVersion1Structure(cut, &Picture)) << length;
    }
}

TEST_F(StructureStreams, PreferencesLastAndBadValuesAreIgnored)
{
    TMolPref saved{.FixedBondAngle = false, .BondLength = 90, .AnimateDelay = -5};
    saved.Save();
    TMolPref loaded;
    loaded.Load();
    saved.AnimateDelay = TMolPref().AnimateDelay;
    EXPECT_EQ(loaded, saved);
}

} // namespace
} // namespace qor::chemobjects
