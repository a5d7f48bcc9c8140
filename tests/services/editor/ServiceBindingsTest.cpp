// Drawn structures pass through the editor's bindings to the real libraries and back.

#include "bindings/Companions.h"
#include "chemobjects/Drawing.h"
#include "chemobjects/chemistry/Conversion.h"
#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/editing/Imports.h"
#include "lib/core/FileStream.h"
#include "lib/core/Paths.h"

namespace qor::chemobjects {
namespace {

using namespace bindings;

class ServiceBindings : public TDrawingTest
{
protected:
    TEdMol& Import(const std::string& smiles)
    {
        const TScratchFile exchange;
        EXPECT_TRUE(TSmilesDLL(Suite).GetStructure(smiles, exchange.Path));
        core::TBufStream file(exchange.Path, core::TFileMode::Read);
        TEdMol* structure = Picture.AddObject(ReadMolFileToEdMol(file, &Picture));
        if (!structure)
            throw std::runtime_error("Unreadable: " + smiles);
        ScaleEdMolToBondLength(*structure, DefaultBondLength());
        PrepareImportedStructures(Picture);
        return *structure;
    }

    std::string Export() const
    {
        const TScratchFile exchange;
        EXPECT_TRUE(core::SaveStreamToFile(exchange.Path,
                                           [&](core::TBaseStream& file) { WriteMolFileFromPicture(Picture, file); }));
        return TSmilesDLL(Suite).GetSmiles(exchange.Path).value_or("nothing");
    }

    const std::string Suite = core::ExtractDir(system::GetModuleFileName(system::TLibrary("LABELS.DLL").Handle()));
};

TEST_F(ServiceBindings, ASmilesSurvivesDrawingAndCleaning)
{
    for (const char* smiles : {"CC(=O)[O-].[Na+]", "C[C@H](N)O", "C[C@@H](N)O", "[13CH3]O", "C[CH2]", "N1C=CC=C1",
                               "C\\C=C\\C", "C\\C=C/C", "C1CCC\\C=C\\CCCCCC1", "C1CCC\\C=C/CCCCCC1"}) {
        Import(smiles);
        EXPECT_EQ(Export(), smiles);
        for (TEdMol* structure : StructuresOf(Picture))
            structure->Clear();
        SplitPictureMolecules(Picture);
    }
}

TEST_F(ServiceBindings, AnImportedPorphyrinKeepsItsPyrrolesWhole)
{
    for (const auto& bond : Import("C1=CC2=CC3=CC=C(N3)C=C4C=CC(=N4)C=C5C=CC(=CC1=N2)N5").Bonds()) {
        EXPECT_LT(bond->Length2D(), 1.5 * StandardBondLength);
        const std::vector<TEdAtom*> ring = SmallestRingOf(*bond, 5);
        if (bond->Kind != TBondKind::Double || ring.empty())
            continue;
        const auto side = [&](const TEdAtom* atom) {
            return Cross(ring.back()->Point() - ring[0]->Point(), atom->Point() - ring[0]->Point());
        };
        EXPECT_GT(side(ring[1]) * side(ring[3]), 0);
    }
}

TEST_F(ServiceBindings, ABadSmilesGivesItsReason)
{
    const TSmilesDLL library(Suite);
    EXPECT_FALSE(library.GetStructure("C1CC", TScratchFile().Path));
    EXPECT_EQ(library.GetLastErrorText(), "Incorrect or unrecognized SMILES.");
}

TEST_F(ServiceBindings, AtomsAreNumberedFromTheOxygen)
{
    const auto labels = TLabelDLL(Suite).GetLabels(CreateFromEdMolWhole(Import("CCO")));
    ASSERT_TRUE(labels);
    for (int atom = 1; atom <= 3; ++atom)
        EXPECT_EQ(labels->Find(atom)->Text, std::to_string(4 - atom));
}

TEST_F(ServiceBindings, EveryListedPropertyHasAValueForBenzene)
{
    const TVardexPropsDLL library(Suite);
    const auto benzene = CreateFromEdMolWhole(Benzene());
    ASSERT_EQ(library.PropertyCount(), 11);
    for (int index = 0; index < library.PropertyCount(); ++index)
        EXPECT_TRUE(library.Calculate(index, benzene)) << library.PropertyName(index);
    EXPECT_EQ(library.PropertyName(8), "Monoisotopic Mass");
    EXPECT_EQ(library.Calculate(8, benzene), "78.04695 Da");
}

} // namespace
} // namespace qor::chemobjects
