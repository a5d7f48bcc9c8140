#include "TestPaths.h"
#include "lib/core/Strings.h"
#include "molecule/molfile/MolText.h"
#include "platform/system/File.h"
#include "platform/system/Module.h"
#include "services/smiles/Converter.h"
#include "services/smiles/Layout.h"
#include "services/smiles/SmilesParser.h"
#include "support/HeapGrowth.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

namespace qor::smiles {
namespace {

using testing::HasSubstr;
using TBonds = std::vector<std::array<int, 3>>;

std::string Field(std::size_t value)
{
    return core::PadLeftBlanks(std::to_string(value), 3);
}

/// Each atom is its line from the symbol on; each bond is two atoms and a type.
std::string Record(const std::vector<std::string>& atoms, const TBonds& bonds = {}, const std::string& properties = {})
{
    std::string text = "name\n\n\n" + Field(atoms.size()) + Field(bonds.size()) + "\n";
    for (const std::string& atom : atoms)
        text += "    0.0000    0.0000    0.0000 " + atom + "\n";
    for (const auto& [first, second, type] : bonds)
        text += Field(first) + Field(second) + Field(type) + "\n";
    return text + properties + "M  END\n$$$$\n";
}

std::string Repeated(std::string_view text, int count)
{
    std::string all;
    while (count-- > 0)
        all += text;
    return all;
}

class Strandel : public testing::Test
{
protected:
    /// The SMILES, or "!" and the error.
    std::string Written(const std::string& molfile, std::size_t room = 4096)
    {
        EXPECT_TRUE(system::WriteWholeFile(File, molfile));
        std::vector<char> buffer(room, '?');
        const bool done = Converter.MolToSmiles(File, buffer);
        EXPECT_TRUE(done || buffer[0] == '\0');
        return done ? buffer.data() : "!" + Converter.LastError();
    }

    std::string Molfile(const std::string& smiles)
    {
        EXPECT_TRUE(Converter.SmilesToMol(smiles, File, false)) << smiles;
        return system::ReadWholeFile(File).value_or("");
    }

    tests::TScratchFolder Folder;
    std::string File = Folder / "structure.mol";
    TConverter Converter;
};

TEST_F(Strandel, WritesAtomsInTheOrderOfTheFile)
{
    const TBonds chain{{1, 2, 1}, {2, 3, 1}};
    const TBonds fiveRing{{1, 2, 4}, {2, 3, 4}, {3, 4, 4}, {4, 5, 4}, {5, 1, 4}};
    const std::pair<std::string, const char*> cases[] = {
        {Record({}), ""},
        {Record({"C", "C", "O"}, chain), "CCO"},
        {Record({"O", "C", "C"}, chain), "OCC"},
        {Record({"C", "C"}), "C.C"},
        {Record({"H", "C", "D"}, chain), "C[2H]"},
        {Record({"H", "H"}, {{1, 2, 1}}), "[HH]"},
        {Record({"C   0  0  0  3", "C"}, {{1, 2, 1}}), "[CH2]C"},
        {Record({"N   0  3"}), "[NH4+]"},
        {Record({"C", "O   0  5"}, {{1, 2, 1}}), "C[O-]"},
        {Record({"C   0  4"}), "[CH3]"},
        {Record({"C   1"}), "[13CH4]"},
        {Record({"N   0  3", "Sn"}, {}, "A    1\nX\nM  CHG  1   2   4\n"), "N.[Sn+4]"},
        {Record({"C", "C", "N", "C", "C"}, fiveRing), "c1c[nH]cc1"},
        {Record({"N", "C", "N   0  0  0  2", "C", "C"}, fiveRing), "n1c[nH]cc1"},
        {Record({"C", "C", "S", "C", "C"}, fiveRing), "c1cscc1"},
    };
    for (const auto& [molfile, smiles] : cases)
        EXPECT_EQ(Written(molfile), smiles) << molfile;
}

TEST_F(Strandel, TakesAParityByAtomNumbersWhateverTheOrderOfTheBonds)
{
    const std::vector<std::string> atoms{"F", "C   0  0  1", "Cl", "Br", "I"};
    EXPECT_EQ(Written(Record(atoms, {{1, 2, 1}, {2, 3, 1}, {2, 4, 1}, {2, 5, 1}})), "F[C@@](Cl)(Br)I");
    EXPECT_EQ(Written(Record(atoms, {{1, 2, 1}, {2, 4, 1}, {2, 3, 1}, {2, 5, 1}})), "F[C@](Br)(Cl)I");
}

TEST_F(Strandel, NumbersRingsAnewInEachFragmentAndNeverBeyond99)
{
    EXPECT_EQ(Written(Molfile("C1CC1.C2CC2")), "C1CC1.C1CC1");
    EXPECT_THAT(Written(Molfile(Repeated("C1CC1", 10))), HasSubstr("C9CC9C%10CC%10"));

    // A strip of 108 triangles.
    const std::vector<std::string> atoms(110, "C");
    TBonds bonds;
    for (int step : {1, 2})
        for (int atom = 1; atom + step <= std::ssize(atoms); ++atom)
            bonds.push_back({atom, atom + step, 1});
    const std::string strip = Written(Record(atoms, bonds));
    const auto parsed = std::make_unique<TSmilesMolecule>();
    ASSERT_TRUE(ParseSmiles(strip, *parsed)) << strip;
    EXPECT_EQ(parsed->BondCount, std::ssize(bonds));
    for (const TSmilesBond& bond : parsed->AllBonds())
        EXPECT_LE(bond.Second - bond.First, 2);
}

TEST_F(Strandel, RefusesBadRecordsAndTakesTheNext)
{
    TBonds star;
    for (int atom = 2; atom <= 10; ++atom)
        star.push_back({1, atom, 1});
    const std::pair<std::string, std::string> cases[] = {
        {Record(std::vector<std::string>(300, "C")), "Too many atoms"},
        {Record(std::vector<std::string>(10, "C"), star), "Too many bonds"},
        {Record({"Xx"}), "Error in temporary file."},
        {Record({"C   x"}), "Error in temporary file."},
        {Record({"C"}, {{1, 7, 1}}), "Error in temporary file."},
        {Record({"C"}, {{1, 1, 1}}), "Error in temporary file."},
        {Record({"C"}, {}, "M  CHG  1 900   1\n"), "Error in temporary file."},
        {"cut short\n\n\n  2  1\n$$$$\n", "Error in temporary file."},
        {"atom lists\n\n\n  0  0  1\n$$$$\n", ""},
    };
    for (const auto& [molfile, error] : cases) {
        EXPECT_EQ(Written(molfile), "!" + error);
        EXPECT_EQ(Written(molfile + Record({"O"})), "O");
        EXPECT_EQ(Converter.LastError(), error);
    }
}

TEST_F(Strandel, FailsRatherThanCutASmiles)
{
    EXPECT_EQ(Written(Record({"C", "C"}), 4), "C.C");
    EXPECT_EQ(Written(Record({"C", "C"}), 3), "!The SMILES is too long");
}

TEST_F(Strandel, RefusesMalformedSmilesAndWritesNoFile)
{
    for (const std::string& text : std::vector<std::string>{
             "C(C", "C)", "[Xx]", "X", "f", "[C", "[", "C=", "C%1", "C1CC", "1CC1", "C11", "C12CC12", "[99999999999C]",
             Repeated("C", 257), "S" + Repeated("(F)", 9), "C" + Repeated("(", 257) + Repeated(")", 257)}) {
        TConverter converter;
        EXPECT_FALSE(converter.SmilesToMol(text, File, false)) << text;
        EXPECT_EQ(converter.LastError(), "Incorrect or unrecognized SMILES.");
    }
    EXPECT_FALSE(Converter.SmilesToMol("", File, false));
    EXPECT_FALSE(Converter.SmilesToMol("C", Folder / "missing/structure.mol", false));
    EXPECT_EQ(Converter.LastError(), "");
    EXPECT_FALSE(Converter.SmilesToMol(Repeated("[C@H](F)", 100), File, false));
    EXPECT_EQ(Converter.LastError(), "Too many atoms");
    EXPECT_FALSE(system::ReadWholeFile(File));
}

TEST_F(Strandel, WritesTheNameAndTheSchematicLayout)
{
    EXPECT_EQ(Molfile("CC[O-] an ion"), "an ion\r\n\r\n\r\n"
                                        "  3  2  0  0  0  0            999 V2000\r\n"
                                        "    0.0200    0.0200    0.0000 C   0  0  0  0  0  0\r\n"
                                        "    1.0300    0.0300    0.0000 C   0  0  0  0  0  0\r\n"
                                        "    2.0400    0.0400    0.0000 O   0  5  0  0  0  0\r\n"
                                        "  1  2  1  0  0  0  0\r\n"
                                        "  2  3  1  0  0  0  0\r\n"
                                        "M  CHG  1   3  -1\r\nM  END\r\n$$$$\r\n");
    const std::string biphenyl = Molfile("c1ccccc1c1ccccc1");
    EXPECT_THAT(biphenyl, HasSubstr("\n  5  6  4  0"));
    EXPECT_THAT(biphenyl, HasSubstr("\n  6  7  1  0"));

    ASSERT_TRUE(Converter.SmilesToMol("O water", File, true));
    EXPECT_THAT(*system::ReadWholeFile(File), testing::StartsWith(biphenyl + "water"));
}

TEST_F(Strandel, KeepsUnbondedAtomsApart)
{
    const auto salt = std::make_unique<TSmilesMolecule>();
    ASSERT_TRUE(ParseSmiles("[Na+].[Na+].[O-]CC[O-].O.O", *salt));
    LayoutSmilesMolecule(*salt);
    for (int a = 1; a <= salt->AtomCount; ++a)
        for (int b = 1; b < a; ++b) {
            const TVector gap = salt->Atoms[a].Position - salt->Atoms[b].Position;
            EXPECT_GT(gap.Dot(gap), 0.8) << a << ' ' << b;
        }
}

TEST_F(Strandel, TheSuitesReaderFindsTheHydrogensOfTheText)
{
    const std::pair<const char*, const char*> cases[] = {{"c1cc[nH]c1", "C4H5N1"}, {"c1ccsc1", "C4H4S1"},
                                                         {"[CH3]", "C1H3"},        {"[CH2]", "C1H2"},
                                                         {"[SnH4]", "H4SN1"},      {"[12CH3][2H]", "(12C)1D1H3"}};
    for (const auto& [smiles, formula] : cases) {
        const auto read = molecule::MolTextToSDFMolecule(Molfile(smiles), false, {.AllowUntypicalAtoms = true});
        ASSERT_TRUE(read) << smiles;
        EXPECT_EQ(read->FormulaText(true), formula);
    }
}

TEST_F(Strandel, IsLoadedUsedByOrdinalAndFreedAHundredTimes)
{
    const auto use = [&] {
        const system::TLibrary library(QOR_SUITE_DIR "/STRANDEL.DLL");
        ASSERT_TRUE(library);
        const auto lastError = system::GetProc<bool(char*, int)>(library.Handle(), 2);
        const auto write = system::GetProc<bool(const char*, char*, int)>(library.Handle(), 3);
        const auto read = system::GetProc<bool(const char*, const char*)>(library.Handle(), 4);
        char text[256];
        EXPECT_EQ(system::GetProc<int()>(library.Handle(), 1)(), 1);
        EXPECT_FALSE(read(nullptr, nullptr));
        EXPECT_FALSE(read("C(", File.c_str()));
        EXPECT_TRUE(lastError(text, 5));
        EXPECT_STREQ(text, "Incor");
        EXPECT_TRUE(read("C[C@H](N)/C=C/c1ccccc1", File.c_str()));
        EXPECT_FALSE(write(File.c_str(), nullptr, 256));
        EXPECT_TRUE(write(File.c_str(), text, sizeof text));
        EXPECT_STREQ(text, R"(C[C@H](N)\C=C\c1ccccc1)");
        EXPECT_FALSE(lastError(text, 255));
    };
    EXPECT_LT(test::HeapGrowthOverHundredRuns(use), 1000);
}

} // namespace
} // namespace qor::smiles
