#include "lib/core/GlobalStream.h"
#include "molecule/Sketch.h"
#include "molecule/molfile/MolText.h"
#include "platform/system/Module.h"
#include "services/labels/LabelCodeMolecule.h"
#include "services/labels/NMRLabel.h"
#include "support/HeapGrowth.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <numeric>
#include <random>
#include <set>

namespace qor::labels {
namespace {

using namespace molecule;
using molecule::test::Sketch;
using molecule::test::SketchFile;

std::string Joined(const TAtomNMRLabels& labels)
{
    std::string text;
    for (const TAtomNMRLabel& label : labels)
        text += (text.empty() ? "" : " ") + label.Text;
    return text;
}

/// The labels in atom order as the library gives them, or "refused".
std::string FromLibrary(const char* text, int isFileName = 0)
{
    const system::TLibrary library("LABELS.DLL");
    const auto handle = system::GetProc<system::HGLOBAL(const char*, int)>(library.Handle(), 2)(text, isFileName);
    if (!handle)
        return "refused";
    core::TGMStream answer(handle);
    answer.BeginLoadAnyVersion();
    const TAtomNMRLabels labels = TAtomNMRLabels::CreateFromStream(answer);
    answer.FreeHandle();
    return Joined(labels);
}

std::string MolText(const std::string& atoms, const std::string& bonds)
{
    return SDFMoleculeToMolText(TSDFMolecule(SketchFile(atoms, bonds)));
}

TEST(LabelCode, DescribesTheSpheresAroundTheFirstAtom)
{
    const std::array<const char*, 3> cases[] = {
        {"C", "", "C //"},
        {"C C O", "1-2-3", "C /C/O//"},
        {"C H D Cl Sn", "2-1-3 4-1-5", "C /X'SN'D//"},
        {"N+ C C C C", "2-1-3 4-1-5", "+N /CCCC//"},
        {"C R C O-", "2-1-3-4", "C /CC/O-//"},
        {"C C N", "1-2#3", "C /C/%N//"},
        {"C C C", "1-2-3-1", "C /CC/&,&//"},
        {"C C C C C C", "1=2-3=4-5=6-1", "C /*C*C/*C,*C/*C,*&/*&//"},
        {"C C C C C C C C C C C C C C C C C C", "1-2-3-4-5-6-7-8-9-10-11-12-13-14-15-16-17-18",
         "C /C/C/C/C/C/C/C/C/C/C/C/C/C/C/C//"},
    };
    for (const auto& [atoms, bonds, code] : cases)
        EXPECT_EQ(TLabelCodeMolecule(Sketch(atoms, bonds)).LabelCode(1), code) << atoms;
}

TEST(LabelCode, IsTheSameForMirrorImagesButNotForCisAndTrans)
{
    for (int atom = 1; atom <= 4; ++atom)
        EXPECT_EQ(TLabelCodeMolecule(Sketch("C C O N", "1-2^3 2-4")).LabelCode(atom),
                  TLabelCodeMolecule(Sketch("C C O N", "1-2_3 2-4")).LabelCode(atom));

    const auto drawn = [](const char* atoms, const char* bonds, std::vector<std::pair<int, int>> places) {
        TMolecule structure = Sketch(atoms, bonds);
        for (TAtom& atom : structure.Atoms())
            std::tie(atom.X, atom.Y) = places.at(atom.Number - 1);
        return TLabelCodeMolecule(structure);
    };
    EXPECT_NE(drawn("C C C C", "1-2=3-4", {{0, 9}, {5, 0}, {15, 0}, {20, 9}}).LabelCode(1),
              drawn("C C C C", "1-2=3-4", {{0, 9}, {5, 0}, {15, 0}, {20, -9}}).LabelCode(1));

    TLabelCodeMolecule amide =
        drawn("C C N C O C", "1-3-2 3-4=5 4-6", {{0, 9}, {0, -9}, {5, 0}, {15, 0}, {20, 9}, {20, -9}});
    EXPECT_NE(amide.LabelCode(1), amide.LabelCode(2));
}

TEST(NMRLabels, FollowRingsFirstAndQueueBranches)
{
    const std::array<const char*, 3> cases[] = {
        {"C C O", "1-2-3", "3 2 1"},
        {"C C O H H H H H H", "1-2-3-4 5-2-6 7-1-8 1-9", "3 2 1 1a 2a 2b 3a 3b 3c"},
        {"C C C C C C", "1=2-3=4-5=6-1", "1 2 3 4 5 6"},
        {"O C C C C N C", "1-2-3-4-5-6-2 6-7", "7 2 3 4 5 1 6"},
        {"C N C O", "1-2 3-4", "4 3 2 1"},
        {"H H", "1-2", "1 1a"},
    };
    for (const auto& [atoms, bonds, labels] : cases)
        EXPECT_EQ(Joined(LabelAtoms(Sketch(atoms, bonds))), labels) << atoms;
}

TEST(NMRLabels, DoNotDependOnTheOrderOfTheAtoms)
{
    // Symmetric atoms may swap their labels, so what is compared is which labels are bonded.
    const auto labelledBonds = [](const TMolFile& file) {
        const TAtomNMRLabels labels = LabelAtoms(TSDFMolecule(file));
        const auto describe = [&](int atom) { return file.Atoms[atom - 1].Symbol + labels.Find(atom)->Text; };
        std::set<std::set<std::string>> bonds;
        for (const TMolFileBond& bond : file.Bonds)
            bonds.insert({describe(bond.First), describe(bond.Second)});
        return bonds;
    };
    const std::array<const char*, 2> structures[] = {
        {"C C C N C C C O N C C C C C C C", "1-2-3-4-5-6 5-7=8 7-9-10=11-12=13-14=15-10 15-16"},
        {"C C C C C C C C C C", "1-2-3-4-5-6-7-8-1 1-9-5 3-10-7"},
        {"C C C C C C C C", "1-2-3-4-1 5-6-7-8-5 1-5 2-6 3-7 4-8"},
        {"C C C C C C C C C C C C", "1=2-3=4-5=6-1 6-7=8-9=10-5 1-11-12-7"},
        {"C C C C C C O O", "1-2-3-4-5-6-1 1^7 3_8"},
    };
    std::mt19937 random(1);
    for (const auto& [atoms, bonds] : structures) {
        const TMolFile file = SketchFile(atoms, bonds);
        for (int round = 0; round < 20; ++round) {
            std::vector<int> numbers(file.Atoms.size());
            std::iota(numbers.begin(), numbers.end(), 1);
            std::ranges::shuffle(numbers, random);
            TMolFile shuffled = file;
            for (std::size_t i = 0; i < numbers.size(); ++i)
                shuffled.Atoms[numbers[i] - 1] = file.Atoms[i];
            for (TMolFileBond& bond : shuffled.Bonds)
                std::tie(bond.First, bond.Second) = std::pair(numbers[bond.First - 1], numbers[bond.Second - 1]);
            std::ranges::shuffle(shuffled.Bonds, random);
            ASSERT_EQ(labelledBonds(shuffled), labelledBonds(file)) << bonds;
        }
    }
}

TEST(LabelsLibrary, ExportsByNameAndOrdinal)
{
    const system::TLibrary library("LABELS.DLL");
    ASSERT_TRUE(library);
    for (int ordinal = 0; const char* name : {"GetVersion", "LabelsFromPChar"})
        EXPECT_EQ(system::GetProcAddress(library.Handle(), name), system::GetProcAddress(library.Handle(), ++ordinal));
    EXPECT_EQ(system::GetProc<int()>(library.Handle(), 1)(), 1);
}

TEST(LabelsLibrary, ReadsATextOrAFile)
{
    const std::string text = MolText("R C O", "1-2-3");
    EXPECT_EQ(FromLibrary(text.c_str()), "3 2 1");
    const std::string file = testing::TempDir() + "labelled.mol";
    std::ofstream(file) << text;
    EXPECT_EQ(FromLibrary(file.c_str(), 1), "3 2 1");
    std::filesystem::remove(file);
    EXPECT_EQ(FromLibrary(file.c_str(), 1), "refused");
}

TEST(LabelsLibrary, RefusesWhatIsNoSoundMolecule)
{
    std::string tooMany;
    for (int atom = 0; atom <= MaxAtoms; ++atom)
        tooMany += "C ";
    for (const std::string& text : {std::string(), std::string("no molfile"), MolText("", ""), MolText("Zz C", "1-2"),
                                    MolText("C F F F F F", "2-1-3 4-1-5 1-6"), MolText(tooMany, "")})
        EXPECT_EQ(FromLibrary(text.c_str()), "refused") << text;
    EXPECT_EQ(FromLibrary(nullptr), "refused");
}

TEST(LabelsLibrary, CanBeLoadedUsedAndFreedWithoutALeak)
{
    const std::string text = MolText("C C O", "1-2-3");
    EXPECT_LT(qor::test::HeapGrowthOverHundredRuns([&] { EXPECT_EQ(FromLibrary(text.c_str()), "3 2 1"); }), 1000);
}

} // namespace
} // namespace qor::labels
