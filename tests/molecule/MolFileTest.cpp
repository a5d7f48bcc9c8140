#include "Sketch.h"
#include "molecule/EdMolecule.h"
#include "molecule/molfile/MolText.h"
#include "molecule/molfile/RXNFile.h"
#include "molecule/molfile/VodaMolecule.h"

#include "support/GermanLocale.h"

#include <gmock/gmock.h>

namespace qor::molecule::test {
namespace {

using core::EFail;
using testing::ElementsAre;
using testing::HasSubstr;

const std::string Query = R"(


  6  5  0  0  1  0  0  0  0  0999 V2000
    0.0000    0.0000    0.0000 C   1  3  0  0  0  0  0  0  0  7  0  0
    1.0000    2.0000    0.5000 N   0  0  0  0  0  0
    2.0000    0.0000    0.0000 L   0  0
    3.0000    0.0000    0.0000 R#  0  0
    4.0000    0.0000    0.0000 C   0  0
    5.0000    0.0000    0.0000 O   0  0
  1  2  1  4
  2  3  8  0  0  1
  3  4  5  0
  1  5  1  6
  6  1 99  0
A    5
OMe
M  STY  1   1 SUP
M  ALS   3  2 T Cl  Br  
M  RGP  1   4   2
M  CHG  1   2  -1
M  RAD  1   6   3
M  ISO  1   2  15
M  END
> <MP> (1)
12
 5

>  <MP>
99

> <BP>
80
$$$$
)";

std::string Replaced(std::string text, std::string_view from, std::string_view to)
{
    return text.replace(text.find(from), from.size(), to);
}

TVodaMolecule ReadVoda(const std::string& text)
{
    TLineReader reader(text);
    return TVodaMolecule(reader);
}

void ExpectQuery(const TSDFMolecule& molecule)
{
    const std::vector<TMolFileAtom>& lines = molecule.MolFile.Atoms;
    EXPECT_EQ(molecule.AtomCharge(1), 0) << "a charge line supersedes all charges of the atom block";
    EXPECT_EQ(molecule.AtomCharge(2), -1);
    EXPECT_EQ(molecule.AtomCharge(6), RadicalCharge);
    EXPECT_EQ(lines[5].Radical, TRadicalKind::Triplet);
    EXPECT_EQ(molecule.AtomIsotope(1), 13);
    EXPECT_EQ(molecule.AtomIsotope(2), 15);
    EXPECT_EQ(lines[2].Label(), "not[Cl,Br]");
    EXPECT_EQ(lines[3].Label(), "R2");
    EXPECT_EQ(lines[4].Label(), "OMe");
    EXPECT_EQ(lines[1].PagePosition(), (TPosition{1, -2, 0.5}));
    EXPECT_EQ(molecule.BondCode(2, 3), QueryRingBond);
    EXPECT_EQ(molecule.BondCode(3, 4), QuerySingleOrDouble);
    EXPECT_EQ(molecule.BondCode(1, 5), 15);
    EXPECT_EQ(molecule.BondCode(6, 1), 99);
}

TEST(MolFile, KeepsEverythingWhenReadAndWritten)
{
    const auto first = MolTextToMolecule(Query);
    ASSERT_TRUE(first);
    const auto second = MolTextToMolecule(SDFMoleculeToMolText(*first));
    ASSERT_TRUE(second);
    for (const TSDFMolecule* molecule : {first.get(), second.get()}) {
        ExpectQuery(*molecule);
        EXPECT_EQ(molecule->MolFile.Atoms[0].Mapping, 7);
        EXPECT_EQ(molecule->MolFile.Bonds[0].Stereo, TMolBondStereo::Either);
        EXPECT_THAT(molecule->DataItems,
                    ElementsAre(TSDDataItem{"MP", "12\n 5"}, TSDDataItem{"MP", "99"}, TSDDataItem{"BP", "80"}));
    }
}

TEST(MolFile, IsTheSameInAGermanLocale)
{
    const tests::TScratchFolder folder;
    const std::string text = TMolFile::CreateFromText(Query).Text();
    EXPECT_TRUE(tests::PassesInGerman(folder, [&] { return TMolFile::CreateFromText(Query).Text() == text; }));
}

TEST(MolFile, QueryFeaturesSurviveAQueryMolecule)
{
    const auto query = TQueryMolecule::CreateFromSDF(*MolTextToMolecule(Query));
    const std::string text = TSDFMolecule::CreateFrom3DCoords(query).MolFile.Text();
    EXPECT_THAT(text, HasSubstr("M  ALS   3  2 T Cl  Br"));
    ExpectQuery(*MolTextToMolecule(text));
}

TEST(MolFile, RecordsFollowEachOther)
{
    const std::string text = Query + MoleculeToMolText(Benzene());
    TLineReader reader(text);
    TSDFMolecule::CreateFromTextFile(reader);
    EXPECT_EQ(TSDFMolecule::CreateFromTextFile(reader).FormulaText(true), "C6H6");
    EXPECT_TRUE(reader.AtEnd());
}

TEST(MolFile, RefusesMalformedText)
{
    const std::pair<const char*, const char*> faults[] = {
        {"V2000", "V3000"},         {"  6  5  0", "  7  5  0"}, {"    2.0000    0.5", "       nan    0.5"},
        {"  3  4  5", "  3  7  5"}, {"  3  4  5", "  3  3  5"}, {"  3  4  5", "  3  2  5"},
        {"  3  4  5", "  3  4 10"}, {"A    5", "A    9"},       {"CHG  1   2", "CHG  1   9"},
        {"CHG  1", "CHG  2"},       {"  2  -1", "  2 255"},     {"ALS   3  2", "ALS   3  3"},
    };
    for (const auto& [from, to] : faults)
        EXPECT_FALSE(MolTextToMolecule(Replaced(Query, from, to))) << to;
    for (std::size_t size = 0; size < Query.find("M  END") + 6; ++size)
        EXPECT_FALSE(MolTextToMolecule(Query.substr(0, size))) << size;
}

TEST(MolFile, WhatIsReadFromDamagedTextCanBeUsed)
{
    const std::string plain = Replaced(Replaced(Query, "  2  3  8", "  2  3  1"), "  3  4  5", "  3  1  4");
    for (std::size_t i = 0; i < plain.size(); ++i)
        for (const char value : {'9', '-', 'e', '\n', '\xFF'}) {
            std::string text = plain;
            text[i] = value;
            if (const auto molecule = MolTextToMolecule(text)) {
                molecule->PerceiveStructure();
                const std::string written = SDFMoleculeToMolText(*molecule);
                EXPECT_TRUE(written.empty() || MolTextToMolecule(written)) << text;
            }
            TLineReader reader(text);
            if (const auto molecule = core::TryCreate<TVodaMolecule>(reader))
                molecule->HasUnknownAlias();
        }
}

TEST(MolFile, RefusesToWriteWhatDoesNotFitItsColumns)
{
    TMolFile far = SketchFile("C", "");
    far.Atoms[0].X = 1e6;
    EXPECT_THROW(far.Text(), EFail);
    TMolFile large;
    large.Atoms.resize(TMolFile::MaxCount + 1);
    EXPECT_THROW(large.Text(), EFail);
}

TEST(MolText, SaysWhyAMoleculeIsRefused)
{
    const auto text = [](const char* atoms, const char* bonds) { return SketchFile(atoms, bonds).Text(); };
    const std::pair<std::string, const char*> cases[] = {
        {" \n", "Cannot read molecule from empty mol-file"},
        {"benzene", "Cannot read molecule: mol-file is invalid"},
        {text("", ""), "Mol-file does not contain atoms"},
        {text("C C C", "1:2:3:1"), "Bad aromaticity bonds in the mol-file"},
        {text("F C C", "2-1-3"), "The mol-file contains atom(s) in nontypical state."},
        {text("R C", "1-2"), "The mol-file contains atom(s) in nontypical state."},
        {text("Ser C", "1-2"), "The mol-file contains atom symbol that Qor/Vaze does not recognize"},
    };
    for (const auto& [input, reason] : cases) {
        EXPECT_FALSE(MolTextToSDFMolecule(input, false));
        EXPECT_EQ(TakeReaderError(), reason);
    }
    EXPECT_FALSE(MolTextToSDFMolecule("/no/such.mol", true));
    EXPECT_EQ(TakeReaderError(), "Cannot open mol-file /no/such.mol");
    EXPECT_EQ(TakeReaderError(), "");
    EXPECT_TRUE(MolTextToSDFMolecule(text("R C", "1-2"), false, {.AllowGenericAtoms = true}));
}

TEST(RXNFile, KeepsBothSidesAndRefusesTruncation)
{
    TRXNFile reaction;
    reaction.AddReactant(SketchFile("C O", "1-2"));
    reaction.AddReactant(TMolFile::CreateFromText(Query));
    reaction.AddProduct(SketchFile("C O", "1=2"));
    std::string text;
    reaction.Write(text);

    const auto read = ReadRXNText(text + '\x1A');
    ASSERT_TRUE(read);
    ASSERT_EQ(read->Reactants.size(), 2U);
    EXPECT_EQ(read->Reactants[1].Atoms[0].Mapping, 7);
    EXPECT_EQ(read->Products.at(0).Bonds[0].Type, TMolBondType::Double);
    EXPECT_FALSE(ReadRXNText(text.substr(0, text.rfind("$MOL"))));
    EXPECT_FALSE(ReadRXNText(Query));
}

TEST(VodaMolecule, ReadsChargesIsotopesAndDataItems)
{
    EXPECT_THROW(ReadVoda(Query), EFail) << "query bonds";
    const std::string plain = Replaced(Replaced(Query, "  2  3  8", "  2  3  1"), "  3  4  5", "  3  4  2");
    const TVodaMolecule molecule = ReadVoda("one\nmore header\n" + plain + plain);
    EXPECT_EQ(molecule.AtomCharge(2), -1);
    EXPECT_EQ(molecule.Atom(2).Isotope, 15);
    EXPECT_EQ(molecule.BondCode(1, 5), 15);
    EXPECT_EQ(std::pair(molecule.Atom(6).X, molecule.Atom(6).Y), std::pair(1000, 400));
    EXPECT_THAT(std::span(molecule.DataItems), ElementsAre(OneDes{"BP", "80"}, OneDes{"MP", "125"}));
}

TEST(VodaMolecule, TakesLooseLinesButNoMoreThan255Atoms)
{
    const TVodaMolecule lone = ReadVoda("  1  0  0\n0 0 0 Cl 0 4\n");
    EXPECT_EQ(lone.AtomSymbol(1).Text(), "CL");
    EXPECT_EQ(lone.AtomCharge(1), RadicalCharge);
    EXPECT_EQ(lone.Atom(1).Y, 100);

    TMolFile large;
    large.Atoms.resize(MaxAtoms + 1);
    const TVodaMolecule empty = ReadVoda(large.Text() + "> <ID>\n7\n\n");
    EXPECT_EQ(empty.Count(), 0);
    EXPECT_EQ(empty.DataItems.Count(), 1);
}

TEST(VodaMolecule, KnowsAliasesThatOnlySpellTheirAtom)
{
    for (const auto& [alias, unknown] : {std::pair{"CH3", false}, {"h3c", false}, {"CH2", true}, {"OMe", true}}) {
        TMolFile file = SketchFile("H O C", "1-2-3");
        file.Atoms[2].Alias = alias;
        TVodaMolecule molecule = ReadVoda(file.Text());
        molecule.RemoveExplicitHydrogens();
        EXPECT_EQ(molecule.HasUnknownAlias(), unknown) << alias;
        EXPECT_EQ(TVodaAromaMolecule::CreateFromMolecule(TSDFMolecule(file)).HasUnknownAlias(), unknown) << alias;
    }
}

} // namespace
} // namespace qor::molecule::test
