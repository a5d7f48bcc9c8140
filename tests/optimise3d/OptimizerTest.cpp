#include "optimise3d/Optimizer.h"
#include "lib/core/AnswerBlock.h"
#include "molecule/CoordMolecule.h"
#include "molecule/Sketch.h"
#include "optimise3d/Geometry.h"

#include <gmock/gmock.h>

namespace qor::optimise3d {
namespace {

using molecule::TMolFile;
using molecule::test::SketchFile;

/// Optimises a structure as the editor does, and keeps what it is told.
struct TCall
{
    explicit TCall(const TMolFile& file, std::uint32_t seed = 1, int reply = 1)
    {
        const auto structure = molecule::T3DCoordMolecule::CreateFromSDF(molecule::TSDFMolecule(file));
        const auto block = core::WriteToNewBlock([&](core::TBaseStream& stream) { structure.WriteWithCoords(stream); });
        TOptimizer optimizer([&](TAnswer answer, const void* data) { return Receive(answer, data), reply; }, seed);
        Succeeded = optimizer.OptimizeBlock(block);
        Error = optimizer.LastErrorText();
        system::GlobalFree(block);
    }

    void Receive(TAnswer answer, const void* data)
    {
        Answers += std::to_string(static_cast<int>(answer)) + " ";
        if (answer == TAnswer::Progress)
            Progress = static_cast<const char*>(data);
        if (answer != TAnswer::FinalGeometry)
            return;
        core::TGMStream stream(static_cast<system::HGLOBAL>(const_cast<void*>(data)));
        EXPECT_EQ(stream.BeginLoad(), 0);
        for (int left = stream.ReadLongInt(); left > 0; --left) {
            const auto [x, y, z] = stream.ReadValue<molecule::TPosition>();
            At.push_back({x, y, z});
            FirstNeighbours.push_back(stream.ReadLongInt());
        }
    }

    double Twist(int a, int b, int c, int d) const { return std::abs(DihedralAngle(At[a], At[b], At[c], At[d])); }

    bool Succeeded = false;
    std::string Error;
    std::string Answers;
    std::string Progress;
    std::vector<TVector> At;
    std::vector<int> FirstNeighbours;
};

TMolFile Hexagon(const std::string& bonds)
{
    TMolFile file = SketchFile("C C C C C C", bonds);
    for (int i = 0; i < 6; ++i)
        file.Atoms[i].SetPagePosition(std::cos(60 * i * RadiansPerDegree), std::sin(60 * i * RadiansPerDegree));
    return file;
}

TEST(Optimizer, GivesRingsAndAlleneTheirShapes)
{
    for (std::uint32_t seed = 1; seed <= 10; ++seed) {
        const TCall cyclohexane(Hexagon("1-2-3-4-5-6-1"), seed);
        ASSERT_EQ(cyclohexane.At.size(), 18U);
        EXPECT_GT(std::max(cyclohexane.Twist(0, 1, 2, 3), cyclohexane.Twist(1, 2, 3, 4)), 25);

        const TCall benzene(Hexagon("1=2-3=4-5=6-1"), seed);
        ASSERT_EQ(benzene.At.size(), 12U);
        EXPECT_LT(benzene.Twist(0, 1, 2, 3) + benzene.Twist(6, 0, 1, 7), 2);
        EXPECT_NEAR(AtomDistance(benzene.At[0], benzene.At[1]), 1.39, 0.03);

        const TCall allene(SketchFile("C C C", "1=2=3"), seed);
        ASSERT_EQ(allene.At.size(), 7U);
        EXPECT_NEAR(allene.Twist(3, 0, 2, 5), 90, 2);
    }
}

TEST(Optimizer, AWedgeDecidesTheHandednessWhateverTheShake)
{
    for (std::uint32_t seed = 1; seed <= 20; ++seed)
        for (const auto& [wedge, depth] : {std::pair{"1^4", -1}, {"1_4", 1}}) {
            TMolFile file = SketchFile("C F Cl Br", std::string("2-1-3 ") + wedge);
            file.Atoms[1].SetPagePosition(1, 0);
            file.Atoms[2].SetPagePosition(-0.5, 0.87);
            file.Atoms[3].SetPagePosition(-0.5, -0.87);
            const std::vector<TVector> at = TCall(file, seed).At;
            EXPECT_GT(depth * Dot(Cross(at[1] - at[0], at[2] - at[0]), at[3] - at[0]), 1);
        }
}

TEST(Optimizer, AnswersInOrder)
{
    const TCall call(Hexagon("1-2-3-4-5-6-1"));
    EXPECT_TRUE(call.Succeeded);
    EXPECT_THAT(call.Answers, testing::MatchesRegex("1005 (1004 1003 ){4,}1006 "));
    EXPECT_THAT(call.Progress, testing::MatchesRegex("Grad: {7}0\\.0[0-9]{3}"));
}

TEST(Optimizer, AStoppedRunStillGetsItsHydrogens)
{
    const TCall call(SketchFile("C O", "1-2"), 1, 0);
    EXPECT_TRUE(call.Succeeded);
    EXPECT_EQ(call.Answers, "1005 1004 1003 1006 ");
    EXPECT_THAT(call.FirstNeighbours, testing::ElementsAre(2, 1, 1, 1, 1, 2));
}

TEST(Optimizer, RefusesPhosphorusAndSendsTheGeometryBack)
{
    const TCall call(SketchFile("C P", "1-2"));
    EXPECT_FALSE(call.Succeeded);
    EXPECT_THAT(call.Error, testing::StartsWith("Structure can only contain C (IV), H (I)"));
    EXPECT_EQ(call.Answers, "1005 1006 ");
    EXPECT_EQ(call.At.at(1).X, 1);
}

TEST(Optimizer, RefusesWhatIsTooLarge)
{
    for (const auto& [length, error] :
         {std::pair{100, "Too many implicit hydrogens."}, {251, "Structure should not contain more than 250 atoms."}}) {
        std::string atoms = "C", bonds = "1";
        for (int atom = 2; atom <= length; ++atom) {
            atoms += " C";
            bonds += "-" + std::to_string(atom);
        }
        EXPECT_EQ(TCall(SketchFile(atoms, bonds)).Error, error);
    }
}

TEST(Optimizer, SeparatesAtomsThatCoincide)
{
    TMolFile file = SketchFile("C C C O", "1-2-3-4");
    for (auto& atom : file.Atoms)
        atom.SetPagePosition(0, 0);
    const TCall call(file);
    EXPECT_TRUE(call.Succeeded);
    EXPECT_GT(AtomDistance(call.At[0], call.At[3]), 2.5);
}

TEST(Optimizer, UnbondedAtomsDoNotFlyApart)
{
    for (std::uint32_t seed = 1; seed <= 10; ++seed) {
        const TCall call(SketchFile("Cl- Br-", ""), seed);
        EXPECT_EQ(call.Error, "");
        EXPECT_NEAR(AtomDistance(call.At.at(0), call.At.at(1)), 6, 3);
    }
}

TEST(Optimizer, SendsNothingForABlockWithoutAStructure)
{
    const auto block = core::WriteToNewBlock([](core::TBaseStream& stream) { stream.WriteByte(1); });
    TOptimizer optimizer([](TAnswer, const void*) { return ADD_FAILURE(), 1; }, 1);
    EXPECT_FALSE(optimizer.OptimizeBlock(block));
    EXPECT_FALSE(optimizer.OptimizeBlock(nullptr));
    system::GlobalFree(block);
}

} // namespace
} // namespace qor::optimise3d
