#include "molecule/CoordMolecule.h"
#include "molecule/Sketch.h"
#include "optimise3d/Model.h"
#include "optimise3d/Stages.h"
#include "optimise3d/forcefield/Parameters.h"

#include <gmock/gmock.h>
#include <utility>

namespace qor::optimise3d {
namespace {

using enum TAtomType;
using testing::Each;
using testing::Field;

TWorkTables Loaded(const std::string& atoms, const std::string& bonds)
{
    auto structure =
        molecule::T3DCoordMolecule::CreateFromSDF(molecule::TSDFMolecule(molecule::test::SketchFile(atoms, bonds)));
    return T3DFrom3DCoordMolecule(structure).LoadWorkTables();
}

TWorkTables Prepared(const std::string& atoms, const std::string& bonds)
{
    TWorkTables tables = Loaded(atoms, bonds);
    EXPECT_EQ(SetUpModel(tables), TErrorCode::None) << atoms;
    return tables;
}

void ExpectGradientMatchesDifferences(TWorkTables tables, TTermSwitches terms)
{
    constexpr double Step = 1e-6;
    TEvaluation here, ahead, behind;
    TotalEnergyAndGradient(tables, terms, here);
    EXPECT_GT(here.GradientNorm, 0);
    for (int atom = 0; atom < tables.AtomCount(); ++atom)
        for (const TVector axis : {TVector{1, 0, 0}, TVector{0, 1, 0}, TVector{0, 0, 1}}) {
            tables.Coordinates[atom] += Step * axis;
            TotalEnergyAndGradient(tables, terms, ahead);
            tables.Coordinates[atom] -= 2 * Step * axis;
            TotalEnergyAndGradient(tables, terms, behind);
            tables.Coordinates[atom] += Step * axis;
            EXPECT_NEAR(Dot(here.Gradient[atom], axis), (ahead.Energy - behind.Energy) / (2 * Step),
                        1e-5 * here.GradientNorm);
        }
}

TEST(ForceField, GradientOfEveryTermMatchesFiniteDifferences)
{
    // Tetrahedral, pyramidal and planar centres, a cumulene, a nitrile and an octahedral sulfur.
    TWorkTables tables =
        Prepared("C C F Cl C O C C C C N S F F F F Br", "1-2-3 2^4 2-5-6 5-7=8=9-10#11 1-12-13 12-14 12-15 12-16 7-17");
    for (TVector& position : tables.Coordinates)
        position = 2 * position;
    TMinimiser(tables, {}, 1).ShakeCoordinates(3000);

    for (const auto term : {&TTermSwitches::UseStretch, &TTermSwitches::UseBend, &TTermSwitches::UseImproper,
                            &TTermSwitches::UseContacts, &TTermSwitches::UseTorsion}) {
        TTermSwitches terms;
        terms.*term = true;
        ExpectGradientMatchesDifferences(tables, terms);
    }
}

TEST(ForceField, TypesAtomsByTheirBonds)
{
    const std::tuple<const char*, const char*, TAtomType> firstAtoms[] = {
        {"N C C C C", "1-2=3-4=5-1", Nprl}, {"N C C C C C", "1=2-3=4-5=6-1", Npy},
        {"N C C", "1#2-3", Ntry},           {"N+ N N-", "2=1=3", Nazd},
        {"S O C C", "2=1-3 1-4", S34},      {"S O O C C", "2=1=3 4-1-5", S46},
        {"O C C C C", "1-2=3-4=5-1", Ofur}, {"C C C", "2=1=3", CC},
    };
    for (const auto& [atoms, bonds, type] : firstAtoms)
        EXPECT_EQ(Prepared(atoms, bonds).TypeOf(0), type) << atoms;
}

TEST(ForceField, RefusesUnknownAtoms)
{
    for (const auto& [atoms, bonds] :
         {std::pair{"C P", "1-2"}, {"C C C C C C", "2-1-3 4-1-5 1-6"}, {"C H C", "1-2-3"}, {"C- O+", "1#2"}}) {
        TWorkTables tables = Loaded(atoms, bonds);
        EXPECT_EQ(SetUpModel(tables), TErrorCode::UnknownAtom) << atoms;
    }
}

TEST(ForceField, ListsTheTermsOfEthaneAndAllene)
{
    const TWorkTables ethane = Prepared("C C H H H H H H", "1-2 3-1-4 1-5 6-2-7 2-8");
    EXPECT_EQ(ethane.AngleTable.size(), 12U);
    EXPECT_THAT(ethane.TorsionTable, testing::AllOf(testing::SizeIs(9), Each(Field(&TTorsionRecord::Divisor, 9))));
    EXPECT_EQ(std::ranges::count(ethane.ContactCodes, NoContact), 7 + 12);

    const TWorkTables allene = Prepared("C C C H H H H", "1=2=3 4-1-5 6-3-7");
    EXPECT_EQ(std::ranges::count(allene.TorsionTable, 5, &TTorsionRecord::TorsionClass), 4);
    EXPECT_EQ(std::ranges::count(allene.TorsionTable, 0, &TTorsionRecord::TorsionClass), 4);
}

TEST(ForceField, ChoosesParametersByTypesOrdersAndRings)
{
    // The length of the bond 1-2 and the angle at atom 1.
    const std::tuple<const char*, const char*, double, double> cases[] = {
        {"O H C", "2-1-3", 0.96, 104.5},    {"O C C", "2-1-3", 1.42, 109.47}, {"O C C O", "3-1-2=4", 1.36, 120},
        {"C O C", "2=1-3", 1.21, 119.98},   {"C N C", "2#1-3", 1.16, 180},    {"N C C", "1-2-3-1", 1.47, 60},
        {"S C C C", "1-2-3-4-1", 1.81, 90},
    };
    for (const auto& [atoms, bonds, length, degrees] : cases) {
        const TWorkTables tables = Prepared(atoms, bonds);
        const auto bond = std::ranges::find(tables.BondTable, 1, &TBondRecord::Second);
        EXPECT_EQ(bond->Stretch.Length, length) << atoms;
        EXPECT_NEAR(BendParameters(tables.AngleTable.front().BendClass).Angle * DegreesPerRadian, degrees, 0.01)
            << atoms;
    }
}

TEST(ForceField, UnbondedAtomsRestWhereTheyTouch)
{
    for (const auto& [atoms, distance, depth] : {std::tuple{"C C", 3.6, 0.0903}, {"O O", 3.2, 0.1591}}) {
        TWorkTables tables = Prepared(atoms, "");
        tables.Coordinates = {{}, {distance, 0, 0}};
        TEvaluation result;
        TotalEnergyAndGradient(tables, {.UseContacts = true}, result);
        EXPECT_NEAR(result.Energy, -depth, 1e-9);
        EXPECT_NEAR(result.GradientNorm, 0, 1e-9);
    }
}

TEST(Minimiser, RecoversFromAFailedLineSearch)
{
    TWorkTables tables = Prepared("C C", "1-2");
    tables.Coordinates = {{}, {1.6, 0, 0}};
    // Pulled aside once the direction is settled, the bond has no point on that line that is lower than the start.
    const auto pullAsideOnce = [&, first = true](double) mutable {
        if (std::exchange(first, false))
            tables.Coordinates[1].Y += 5;
        return true;
    };
    EXPECT_EQ(TMinimiser(tables, pullAsideOnce, 1).MinimizeEnergy({.UseStretch = true}, 0.1), TMinimisation::Finished);
    EXPECT_NEAR(AtomDistance(tables.Coordinates[0], tables.Coordinates[1]), 1.53, 0.01);
}

} // namespace
} // namespace qor::optimise3d
