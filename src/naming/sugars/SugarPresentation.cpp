#include "naming/sugars/SugarPresentation.h"

#include "molecule/Molecule.h"
#include "naming/atoms/Valence.h"

namespace qor::naming {

using enum TChainAtomKind;

void TChainAtomPresentation::CountAnalogue(TElementCode element, int change)
{
    if (const auto found = std::ranges::find(OxygenAnalogues, element); found != OxygenAnalogues.end())
        AnalogueCounts[found - OxygenAnalogues.begin()] += change;
}

std::vector<int> TSugarParentPresentation::Atoms() const
{
    std::vector<int> atoms;
    for (int atom = 1; atom < std::ssize(SugarMask); ++atom)
        if (Has(atom))
            atoms.push_back(atom);
    return atoms;
}

const TChainAtomPresentation* TSugarParentPresentation::FindChainAtom(int atom) const
{
    const auto found = std::ranges::find(ChainAtoms, atom, &TChainAtomPresentation::Atom);
    return found == ChainAtoms.end() ? nullptr : &*found;
}

int TSugarParentPresentation::CountKind(TChainAtomKind kind) const
{
    return static_cast<int>(std::ranges::count(ChainAtoms, kind, &TChainAtomPresentation::Kind));
}

TMarkedLocant TSugarParentPresentation::LocantOf(int atom) const
{
    const TMarkedLocant* locant = Locants.LocantOfAtom(atom);
    return locant ? *locant : TMarkedLocant();
}

bool TSugarParentPresentation::IsPrimaryParentForm() const
{
    return std::ranges::any_of(ChainAtoms, &TChainAtomPresentation::IsGlycosyl) ||
           CountKind(Anhydro) + CountKind(Anomeric) == 0;
}

int TSugarParentPresentation::OxidationRank() const
{
    if (const int acids = First().Is(Carboxyl) + Last().Is(Carboxyl))
        return 100 * acids;
    if (const int aldehydes = First().IsCarbonylType() + Last().IsCarbonylType())
        return 10 * aldehydes;
    return static_cast<int>(CarbonylPositions().size());
}

std::vector<int> TSugarParentPresentation::CarbonylPositions() const
{
    std::vector<int> positions;
    for (const TChainAtomPresentation& carbon : ChainAtoms)
        if (!carbon.Terminal && carbon.IsCarbonylType())
            positions.push_back(carbon.Position);
    return positions;
}

int TSugarParentPresentation::HydroxyBalance() const
{
    return CountKind(Carbonyl) + CountKind(Hydroxy) - CountKind(Anhydro) - CountKind(GlycosylAmine) -
           CountKind(GlycosylHalide);
}

bool IsSugarHeteroAtom(const TMolecule& structure, int atom, bool wide)
{
    const TAtom& record = structure.Atom(atom);
    if (IsChalcogenAtom(record.Element))
        return ChargeCorrectedValence(record) == 2;
    return wide && (record.Element == "N" || IsHalogenAtom(record.Element));
}

} // namespace qor::naming
