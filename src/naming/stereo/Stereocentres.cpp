#include "naming/stereo/Stereocentres.h"

#include "molecule/Molecule.h"
#include "naming/state/Progress.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/StereoErrors.h"
#include "naming/stereo/Wedges.h"

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int LigandsOfCentre = 4;

void Report(int code)
{
    if (ReportStereoErrors)
        SetStereoError(code);
}

/// One of `StereoError`, or 0.
int CheckDrawing(const TAtom& atom)
{
    int up = 0;
    int down = 0;
    int plain = 0;
    for (const TNeighbourEntry& bond : atom.Bonds()) {
        if (BondOrderOfCode(bond.Bond) != 1)
            return StereoError::BadGeometry;
        ++(IsUpMark(bond.Bond) ? up : IsDownMark(bond.Bond) ? down : plain);
    }
    if (up + down + plain + atom.HCount != LigandsOfCentre || atom.HCount > 1)
        return StereoError::BadGeometry;
    if (atom.HCount == 0)
        return up == LigandsOfCentre || down == LigandsOfCentre ? StereoError::AmbiguousWedges : 0;
    if (up > 0 && down > 0)
        return plain == 1 && AcceptMixedWedges ? 0 : StereoError::AmbiguousWedges;
    return up + down > 0 ? 0 : StereoError::BadGeometry;
}

} // namespace

bool ValidateStereocentre(const TMolecule& molecule, int atom)
{
    const int error = CheckDrawing(molecule.GetAtom(atom));
    if (error != 0)
        Report(error);
    return error == 0;
}

bool IsPotentialStereocentre(const TMolecule& molecule, int atom)
{
    if (molecule.NeighbourCount(atom) + molecule.HydrogenCount(atom) != LigandsOfCentre)
        return false;
    TCodeElement root(molecule, atom);
    root.AddNeighbours();
    root.AddImplicitHydrogens();
    return root.Children().AllDistinct();
}

void AssignStereocentreDescriptor(TMolecule& molecule, int atom)
{
    if (!ValidateStereocentre(molecule, atom))
        return;
    TCodeElement root(molecule, atom);
    root.AddNeighbours();
    root.AddImplicitHydrogens();
    const bool ranked = root.Children().AllDistinct();
    if (ranked)
        root.ResolveTies();
    if (!WithinTimeLimit())
        return;
    if (!ranked) {
        const bool tooDeep = root.Depth() >= SphereLimit && root.UndecidableAtLimit();
        return Report(tooDeep ? StereoError::BeyondSphereLimit : StereoError::Achiral);
    }

    const TLigandsInfo positions(root);
    const int code = DescriptorOfSign(positions.ChiralitySign());
    molecule.SetAtomMark(atom, DescriptorMark, code);
    if (code == Descriptor::None)
        Report(StereoError::AmbiguousWedges);
}

std::vector<int> RankedLigands(const TMolecule& molecule, int atom)
{
    TCodeElement root(molecule, atom);
    root.AddNeighbours();
    root.AddImplicitHydrogens();
    if (root.Children().Count() != LigandsOfCentre || !root.Children().AllDistinct())
        return {};
    root.ResolveTies();
    std::vector<int> ligands;
    for (const auto& child : root.Children())
        ligands.push_back(child->Atom());
    return ligands;
}

int RerankedDescriptor(const TMolecule& molecule, int atom, bool& rankingSwitch)
{
    const int code = molecule.AtomMark(atom, DescriptorMark);
    if (!IsChiralityDescriptor(code))
        return Descriptor::None;
    std::vector<int> ligands = RankedLigands(molecule, atom);
    const TOptionScope otherRanking(rankingSwitch, true);
    const std::vector<int> reranked = RankedLigands(molecule, atom);
    if (ligands.empty() || reranked.empty())
        return Descriptor::None;

    bool inverted = false;
    for (int place = 0; place < LigandsOfCentre; ++place)
        if (ligands[place] != reranked[place]) {
            std::swap(ligands[place], *std::ranges::find(ligands, reranked[place]));
            inverted = !inverted;
        }
    return inverted == (code == Descriptor::R) ? Descriptor::S : Descriptor::R;
}

void AssignPlanarDescriptor(TMolecule& molecule, int atom)
{
    TCodeElement root(molecule, atom);
    root.AddNeighbours();
    if (root.Children().Count() < 3 || !root.Children().AllDistinct())
        return;
    root.ResolveTies();
    const TLigandsInfo at(root);
    const double turn = (at[0].X - at[1].X) * (at[1].Y - at[2].Y) - (at[0].Y - at[1].Y) * (at[1].X - at[2].X);
    if (turn != 0)
        molecule.SetAtomMark(atom, DescriptorMark, DescriptorOfSign(turn > 0 ? 1 : -1));
}

} // namespace qor::naming
