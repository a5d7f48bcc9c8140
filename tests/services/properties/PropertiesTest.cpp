#include "TestPaths.h"
#include "molecule/molfile/MolText.h"
#include "platform/system/File.h"
#include "platform/system/Module.h"
#include "services/properties/Calculator.h"
#include "services/properties/Masses.h"
#include "services/smiles/MolfileWriter.h"
#include "services/smiles/SmilesParser.h"
#include "support/HeapGrowth.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

namespace qor::properties {
namespace {

std::string Molfile(std::string_view text)
{
    const auto record = std::make_unique<smiles::TSmilesMolecule>();
    EXPECT_TRUE(ParseSmiles(text, *record)) << text;
    SpellOutHydrogens(*record);
    return WriteMolfile(*record, "name");
}

TAdditiveMolecule Additive(std::string_view smiles)
{
    return TAdditiveMolecule(*molecule::MolTextToSDFMolecule(Molfile(smiles), false));
}

TEST(FragmentCodes, TakeTheFirstLetterThatTheOptionsAllow)
{
    const std::tuple<const char*, int, int, int, const char*> cases[] = {
        {"c1ccccc1", 0, 0x01, 0x01, "C_2OA"},     {"c1ccccc1C", 5, 0x06, 0x03, "C_3AS"},
        {"c1ccccc1", 0, 0x04, 0x40, "C_2DR"},     {"ClC", 0, 0x00, 0x00, "CL1S*"},
        {"N#CC", 0, 0x7F, 0x7F, "N_1TC"},         {"C(=O)C", 0, 0x00, 0x7F, "C_2X*"},
        {"C(=O)C", 0, 0x00, 0x40, "C_2D*"},       {"[N+](=O)([O-])C", 0, 0x00, 0x7F, "N_3W*"},
        {"S(=O)(=O)=O", 0, 0x00, 0x7F, "S_3Q*"},  {"C(c1ccccc1)c1ccccc1", 0, 0x7F, 0x00, "C_2SL"},
        {"Cc1ccccc1", 0, 0x7F, 0x00, "C_1SN"},    {"CC1CC1", 0, 0x7F, 0x00, "C_1SM"},
        {"C([H])([2H])O", 0, 0x00, 0x00, "C_1S*"}};
    for (const auto& [smiles, atom, environment, bonds, code] : cases)
        EXPECT_EQ(Additive(smiles).ComputeAtomCodes(environment, bonds).at(atom), code) << smiles;
}

TEST(Models, UseTheFirstSetThatKnowsEveryAtomAndSurviveTheirFile)
{
    TModels models;
    auto model = std::make_unique<TModel>();
    model->ShortName = "T";
    model->Maximum = 100;
    const auto addSet = [&](float constant, std::initializer_list<TCode> codes) {
        TCodes* set = model->Emplace();
        set->Constant = set->Error = constant;
        for (const TCode& code : codes)
            set->Emplace(code);
    };
    addSet(1, {{"C_1S*", 10}, {"C_2S*", 20}, {"_SQRTNUM", 3}});
    addSet(2, {{"C_1S*", 5}, {"C_2S*", 7}, {"CL1S*", 30}, {"_RINGSAROM", 4}});
    models.Add(std::move(model));

    const tests::TScratchFolder folder;
    const std::string file = folder / "models";
    ASSERT_TRUE(SavePropertyModels(file, models));
    const auto loaded = LoadPropertyModels(file);
    ASSERT_TRUE(loaded);
    const auto evaluate = [&](const char* smiles) {
        const auto estimate = EvaluateModel(*loaded->FindByShortName("t"), Additive(smiles));
        return estimate ? std::pair(estimate->Value, estimate->Error) : std::pair(0.0, 0.0);
    };
    EXPECT_EQ(evaluate("CCCC"), std::pair(67.0, 1.0));
    EXPECT_EQ(evaluate("CCCl"), std::pair(44.0, 2.0));
    for (const char* refused : {"CCCCCCCC", "CO", "CC(C)C", "C[CH2-]"})
        EXPECT_EQ(evaluate(refused), std::pair(0.0, 0.0)) << refused;
    EXPECT_EQ(PropertyListText(*loaded), "");

    const std::string bytes = *system::ReadWholeFile(file);
    EXPECT_THAT(bytes, testing::StartsWith("\x0CQor/PROP 1.0\x01"));
    for (const std::string& damaged : {bytes.substr(0, bytes.size() - 1), bytes.substr(0, 40), "?" + bytes}) {
        ASSERT_TRUE(system::WriteWholeFile(file, damaged));
        EXPECT_FALSE(LoadPropertyModels(file));
    }
}

TEST(Models, AreLookedForAgainAfterAFailure)
{
    const tests::TScratchFolder folder;
    TCalculator calculator(folder / "models");
    EXPECT_EQ(calculator.PropertyList(), "");
    EXPECT_FALSE(calculator.Calculate(0, Molfile("CC"), false));
    ASSERT_TRUE(system::WriteWholeFile(folder / "models", *system::ReadWholeFile(QOR_SUITE_DIR "/MEASURA.CLC")));
    EXPECT_TRUE(calculator.Calculate(0, Molfile("CC"), false));
}

TEST(FormatProperty, ShowsAsManyDecimalsAsTheErrorWarrants)
{
    const std::pair<TEstimate, std::string> cases[] = {{{1.23456, 0.0347}, "1.23~0.03"},
                                                       {{1.23956, 0.0351}, "1.23~0.04"},
                                                       {{1.26, 0}, "1.2~0.0"},
                                                       {{1.5, 0.096}, "1.50~0.09"},
                                                       {{88.97, 3}, "88.9~3.0"},
                                                       {{78.046950, -1}, "78.04695"},
                                                       {{100, -1}, "100"}};
    for (auto [estimate, text] : cases) {
        std::ranges::replace(text, '~', '\xB1');
        EXPECT_EQ(FormatProperty({estimate, "u"}), text + " u");
    }
}

TEST(Formula, IsSummedInHillOrder)
{
    const std::pair<const char*, const char*> cases[] = {
        {"OH2", "H2 O1 "}, {"C2H5OH", "C2 H6 O1 "}, {"BrCH2(13C)Cl0", "C1 H2 (13C)1 Br1 Cl1 "}};
    for (const auto& [formula, expected] : cases) {
        std::string entries;
        for (const TTranslateItem* item : TFormulaTranslator(formula))
            entries += item->Text + std::to_string(item->Count) + ' ';
        EXPECT_EQ(entries, expected);
    }
    for (const char* text : {"C-1", "cH4", "C H", "(13C", "(C)", "(13)", "C99999999999", "C2000000000C2000000000"})
        EXPECT_FALSE(TFormulaTranslator(text).IsValid()) << text;
    EXPECT_EQ(NormalizeFormulaCase("(37CL)1c2BR1"), "(37Cl)1C2Br1");
}

TEST(Formula, IsWeighedAgainstTheTable)
{
    TIsotopeTable table;
    TIsotopeElement* bromine = table.Emplace(TIsotopeElement{35, "Br"});
    bromine->Isotopes.Emplace(TIsotopeItem{50, 80.9});
    bromine->Isotopes.Emplace(TIsotopeItem{50, 78.9});

    TMassSpCalculator calculator(&table);
    ASSERT_TRUE(calculator.SetFormula("Br10(81Br)(99Br)"));
    EXPECT_DOUBLE_EQ(calculator.MonoisotopicMass(), 789 + 80.9 + 99);
    EXPECT_DOUBLE_EQ(calculator.AverageMass(), 799 + 80.9 + 99);
    EXPECT_EQ(calculator.NominalMass(), 790 + 81 + 99);
    for (const char* text : {" ", "Xx", "(1Xx)"})
        EXPECT_FALSE(calculator.SetFormula(text)) << text;
}

constexpr int Refractivity = 0, Density = 5, Monoisotopic = 8, Nominal = 9, Average = 10;

/// The library as the programs bind it.
struct TMeasura
{
    system::TLibrary Library{QOR_SUITE_DIR "/MEASURA.DLL"};
    int (*Info)(char*, int) = system::GetProc<int(char*, int)>(Library.Handle(), 1);
    bool (*Calculate)(int, const char*, int,
                      char*) = system::GetProc<bool(int, const char*, int, char*)>(Library.Handle(), 2);
    bool (*LastError)(char*) = system::GetProc<bool(char*)>(Library.Handle(), 3);

    std::string Text(int index, const std::string& molfile) const
    {
        char text[256];
        return Calculate(index, molfile.c_str(), false, text) ? text : "none";
    }
};

TEST(Measura, GivesOnlyMassesToIonsMixturesAndGenericAtoms)
{
    const TMeasura measura;
    std::string generic = Molfile("CF");
    generic[generic.find('F')] = 'R';
    for (const std::string& molfile : {Molfile("CC.CC"), Molfile("C[NH3+]"), generic}) {
        EXPECT_EQ(measura.Text(Refractivity, molfile), "none");
        EXPECT_EQ(measura.Text(Density, molfile), "none");
        EXPECT_NE(measura.Text(Average, molfile), "none");
    }
    EXPECT_EQ(measura.Text(Nominal, generic), "15 Da");
    EXPECT_EQ(measura.Text(Monoisotopic, Molfile("[13CH4]")), "17.034655 Da");
    EXPECT_EQ(measura.Text(Monoisotopic, Molfile(std::string(256, 'C'))), "none");
    for (const int index : {-1, Average + 1})
        EXPECT_EQ(measura.Text(index, Molfile("CC")), "none");
}

TEST(Measura, KeepsItsFirstError)
{
    TCalculator calculator(QOR_SUITE_DIR "/MEASURA.CLC");
    EXPECT_FALSE(calculator.Calculate(-1, Molfile("CC"), false));
    EXPECT_EQ(calculator.LastError(), "");
    EXPECT_FALSE(calculator.Calculate(0, "", false));
    EXPECT_FALSE(calculator.Calculate(0, "missing.mol", true));
    EXPECT_EQ(calculator.LastError(), "Cannot read molecule from empty mol-file");
}

TEST(Measura, IsLoadedUsedByOrdinalAndFreedAHundredTimes)
{
    const std::string benzene = Molfile("c1ccccc1");
    const auto use = [&] {
        const TMeasura measura;
        std::string list(measura.Info(nullptr, 0), '?');
        measura.Info(list.data(), static_cast<int>(list.size()));
        EXPECT_THAT(list, testing::StartsWith("Molar Refractivity/R_{m};Molar Volume/V_{m};Parachor/P_{r};Index of"));
        EXPECT_THAT(list, testing::EndsWith(";Average Mass/M_{av};"));
        EXPECT_EQ(measura.Text(Monoisotopic, benzene), "78.04695 Da");
        EXPECT_THAT(measura.Text(Average, benzene), testing::StartsWith("78.11"));
        EXPECT_THAT(measura.Text(Density, benzene), testing::EndsWith(" g/cm^{3}"));
        char error[256];
        EXPECT_FALSE(measura.Calculate(Density, benzene.c_str(), false, nullptr));
        EXPECT_TRUE(measura.LastError(error));
        EXPECT_FALSE(measura.LastError(nullptr));
    };
    EXPECT_LT(test::HeapGrowthOverHundredRuns(use), 1000);
}

} // namespace
} // namespace qor::properties
