#include "Drawing.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/Perception.h"
#include "naming/stereo/StereoErrors.h"
#include "naming/stereo/Stereocentres.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

using molecule::test::Sketch;
using test::TDrawing;

/// The neighbours of atom 1, the highest first; empty when two are equal.
std::vector<int> Ranking(const TMolecule& molecule)
{
    TCodeElement root(molecule, 1);
    root.AddNeighbours();
    std::vector<int> atoms;
    if (root.Children().AllDistinct())
        for (const auto& child : root.Children())
            atoms.push_back(child->Atom());
    return atoms;
}

/// "1R 2E 3E"
std::string Descriptors(TMolecule molecule)
{
    ErrorInfo.Clear();
    if (!PerceiveStereo(molecule))
        return "refused";
    std::string text;
    for (int atom = 1; atom <= molecule.Count(); ++atom)
        if (const int code = molecule.AtomMark(atom, DescriptorMark))
            text += (text.empty() ? "" : " ") + std::to_string(atom) + " SREZ"[code];
    return text;
}

int ErrorAtFirstAtom(TMolecule molecule)
{
    ClearStereoError();
    ReportStereoErrors = true;
    AssignStereocentreDescriptor(molecule, 1);
    ReportStereoErrors = false;
    return LastStereoError;
}

/// Bromine above, chlorine at the lower right and fluorine at the lower left: clockwise.
TDrawing Halomethane(std::string_view bonds, double turn = 0)
{
    TDrawing drawing;
    drawing.Add(1, bonds[0], "Br", 90 + turn);
    drawing.Add(1, bonds[1], "Cl", -30 + turn);
    drawing.Add(1, bonds[2], "F", 210 + turn);
    return drawing;
}

TEST(LigandRanking, FollowsTheSequenceRules)
{
    const struct
    {
        const char* Why;
        const char* Atoms;
        const char* Bonds;
        std::vector<int> Order;
    } cases[] = {
        {"atomic numbers", "C O Cl H F", "1-2 1-3 1-4 1-5", {3, 5, 2, 4}},
        {"tritium is hydrogen", "C T D C H", "1-2 1-3 1-4 1-5", {4, 2, 3, 5}},
        {"equal branches", "C C C O", "1-2 1-3 1-4", {}},
        {"duplicates", "C C C O O", "1-2-4 1-3=5", {3, 2}},
        {"isopropyl below vinyl", "C C C C C C", "1-2-4 2-5 1-3=6", {3, 2}},
        {"mass only after all spheres", "C C C D C C O", "1-2-4 2-5 1-3-6-7", {3, 2}},
        {"a near difference in a low branch beats a far one in a high branch",
         "C C C O C C C Cl C O C O C C C C O C C",
         "1-2-4-5-6-7-8 2-9-10-11 1-3-12-13-14-15 3-16-17-18-19",
         {3, 2}},
        {"equal rings", "C C C C C C C", "1-2-4-5-2 1-3-6-7-3", {}},
        {"2-pyridyl in two Kekule forms", "C C C N C C C C N C C C C", "1-2=4-5=6-7=8-2 1-3-9=10-11=12-13=3", {}},
    };
    for (const auto& [why, atoms, bonds, order] : cases)
        EXPECT_EQ(Ranking(Sketch(atoms, bonds)), order) << why;
}

TEST(LigandRanking, SwitchesReplaceTheElementOrder)
{
    TMolecule molecule = Sketch("C Cl C O D", "1-2 1-3 1-4 1-5");
    molecule.SetAtomMark(3, RankingMark, 1);
    molecule.SetAtomMark(4, RankingMark, 2);
    const std::pair<bool*, std::vector<int>> cases[] = {
        {&IsotopeOrderMode, {4, 3, 2, 5}}, {&PreferMarkedAtoms, {4, 3, 2, 5}}, {&CompareMarkValues, {3, 4, 2, 5}}};
    for (const auto& [option, order] : cases) {
        *option = true;
        EXPECT_EQ(Ranking(molecule), order);
        *option = false;
    }
}

TEST(LigandRanking, SeesTenSpheres)
{
    for (const int sphere : {10, 11}) {
        TDrawing drawing;
        drawing.Add(1, '^', "O", 90);
        for (const auto& [direction, tip] : {std::pair(-30, "F"), std::pair(210, "Cl")})
            for (int atom = 1, i = 1; i <= sphere; ++i)
                atom = drawing.Add(atom, '-', i == sphere ? tip : "C", direction);
        EXPECT_EQ(ErrorAtFirstAtom(drawing.Molecule()), sphere == 10 ? 0 : StereoError::BeyondSphereLimit);
    }
}

TEST(Stereocentres, ReadWedgesHoweverTheDrawingIsTurned)
{
    const std::pair<const char*, const char*> cases[] = {{"^--", "1R"}, {"-_-", "1S"}, {"^^-", "1R"}, {"___", "1S"},
                                                         {"^^_", ""},   {"^_-", ""},   {"---", ""}};
    for (int turn = 0; turn < 360; turn += 37) {
        for (const auto& [bonds, expected] : cases)
            EXPECT_EQ(Descriptors(Halomethane(bonds, turn).Molecule()), expected) << bonds << turn;

        TDrawing tee;
        tee.Add(1, '^', "Br", 90 + turn);
        tee.Add(1, '-', "Cl", turn);
        tee.Add(1, '-', "F", 180 + turn, 0.7);
        EXPECT_EQ(Descriptors(tee.Molecule()), "") << turn;
    }
    EXPECT_EQ(ErrorAtFirstAtom(Halomethane("^^_").Molecule()), StereoError::AmbiguousWedges);
    EXPECT_EQ(ErrorAtFirstAtom(Halomethane("---").Molecule()), StereoError::BadGeometry);
    EXPECT_EQ(ErrorAtFirstAtom(Sketch("C O C C", "1^2 1-3 1-4")), StereoError::Achiral);
}

TEST(Stereocentres, DoNotDependOnBondLengths)
{
    for (const double length : {0.3, 1.0, 3.0}) {
        TDrawing drawing;
        drawing.Add(1, '-', "Br", 150);
        drawing.Add(1, '-', "Cl", 90, length);
        drawing.Add(1, '-', "F", 30);
        drawing.Add(1, '_', "C", 270);
        EXPECT_EQ(Descriptors(drawing.Molecule()), "1R") << length;
    }
}

TEST(Stereocentres, RankZAboveE)
{
    TDrawing drawing;
    drawing.Add(drawing.Add(drawing.Add(1, '-', "C", -30), '=', "C", 30), '-', "C", 90);
    drawing.Add(drawing.Add(drawing.Add(1, '-', "C", 210), '=', "C", 150), '-', "C", 210);
    const int acid = drawing.Add(1, '^', "C", 90);
    drawing.Add(acid, '=', "O", 30);
    drawing.Add(acid, '-', "O", 150);
    EXPECT_EQ(Descriptors(drawing.Molecule()), "1R 2Z 3Z 5E 6E");
}

TEST(Stereocentres, HavePlanarDescriptors)
{
    TMolecule flat = Halomethane("---").Molecule();
    EXPECT_TRUE(IsPotentialStereocentre(flat, 1));
    AssignPlanarDescriptor(flat, 1);
    EXPECT_EQ(flat.AtomMark(1, DescriptorMark), Descriptor::S);
}

TEST(StereoPerception, ReadsDoubleBondsAndCumulenes)
{
    const struct
    {
        int DoubleBonds;
        char LastBond;
        int Direction;
        const char* Expected;
    } cases[] = {{1, '-', 60, "1Z 3Z"}, {1, '-', -60, "1E 3E"}, {1, '-', 5, ""},        {1, '-', 120, ""},
                 {3, '-', 60, "1Z 5Z"}, {2, '-', 60, ""},       {2, '^', -60, "1S 4S"}, {2, '_', -60, "1R 4R"}};
    for (const auto& [doubleBonds, lastBond, direction, expected] : cases) {
        TDrawing drawing;
        drawing.Add(1, '-', "C", 120);
        int end = 1;
        for (int i = 0; i < doubleBonds; ++i)
            end = drawing.Add(end, '=', "C", 0);
        drawing.Add(end, lastBond, "C", direction);
        EXPECT_EQ(Descriptors(drawing.Molecule()), expected) << doubleBonds << lastBond << direction;
    }
    EXPECT_EQ(Descriptors(Sketch("C C C C C C C C", "1-2=3-4-5-6-7-8-1")), "");
}

TEST(StereoPerception, RefusesAWedgeBetweenTwoCentres)
{
    TDrawing drawing;
    drawing.Add(1, '-', "O", 120);
    drawing.Add(1, '-', "C", 240);
    const int other = drawing.Add(1, '^', "C", 0);
    drawing.Add(other, '-', "C", 60);
    EXPECT_EQ(Descriptors(drawing.Molecule()), "1R");

    drawing.Add(other, '-', "O", -60);
    TMolecule molecule = drawing.Molecule();
    EXPECT_FALSE(PerceiveStereo(molecule));
    EXPECT_EQ(ErrorInfo.MessageId(), Msg::MisplacedStereoBond);
    EXPECT_EQ(molecule.AtomMark(1, DescriptorMark), Descriptor::None);

    const TPreferenceScope scope;
    Preferences().WedgeAtBothEnds = true;
    EXPECT_EQ(Descriptors(molecule), "1R 4S");
}

TEST(StereoPerception, GivesAHaworthEdgeBackRaisedAtBothEnds)
{
    const TPreferenceScope scope;
    Preferences().WedgeAtBothEnds = true;
    TMolecule ring = Sketch("C C C C O", "1^2^3 4^3 4-5-1");
    ring.ClassifyRingBonds();
    EXPECT_TRUE(PerceiveStereo(ring));
    EXPECT_EQ(ring.NeighbourBond(3, 2), molecule::MakeBondCode(molecule::UpAtBothEnds, molecule::RingSingle));
}

TEST(StereoPerception, TakesAnyNumberOfElementsButNotAnyTime)
{
    TDrawing drawing = Halomethane("^--");
    for (int i = 0, atom = 4; i < 260; ++i)
        atom = drawing.Add(atom, '^', "O", 180 + 30 * (i / 9));
    EXPECT_EQ(Descriptors(drawing.Molecule()), "1R");

    const TTimeLimitScope limit(std::chrono::milliseconds(-1));
    EXPECT_EQ(Descriptors(drawing.Molecule()), "refused");
    EXPECT_TRUE(ErrorInfo.IsClear());
}

} // namespace
} // namespace qor::naming
