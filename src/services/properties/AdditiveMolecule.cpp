#include "services/properties/AdditiveMolecule.h"

#include <cmath>

namespace qor::properties {

using namespace molecule;

namespace {

/// Counts over the bonds of an atom.
struct TSurroundings
{
    int Neighbours = 0;
    int AromaticBonds = 0;
    int AromaticNeighbours = 0;
    int RingBonds = 0;
    int RingNeighbours = 0;
    int ChainBonds = 0;
    int DoubleBonds = 0;
    int TripleBonds = 0;
    int OxoGroups = 0;
};

bool IsPlainRingBond(const TNeighbourEntry& bond)
{
    return BondKind(bond.Bond) >= RingSingle && BondKind(bond.Bond) <= RingTriple;
}

TSurroundings Survey(const TMolecule& molecule, const TAtom& atom)
{
    TSurroundings counts;
    for (const TNeighbourEntry& bond : atom.Bonds()) {
        const TAtom& neighbour = molecule.Atom(bond.Atom);
        const int kind = BondKind(bond.Bond);
        ++counts.Neighbours;
        counts.AromaticBonds += bond.Aromatic;
        counts.AromaticNeighbours += RecordHasAromaticBond(neighbour);
        counts.RingBonds += IsPlainRingBond(bond);
        counts.RingNeighbours += std::ranges::any_of(neighbour.Bonds(), IsPlainRingBond);
        counts.ChainBonds += kind >= ChainSingle && kind <= ChainTriple;
        counts.DoubleBonds += IsDoubleBondKind(kind);
        counts.TripleBonds += IsTripleBondKind(kind);
        counts.OxoGroups += kind == ChainDouble && neighbour.Element == "O";
    }
    return counts;
}

struct TLetterRule
{
    char Letter = 0;
    int Option = 0;
    bool Holds = false;
};

char FirstLetter(int options, char otherwise, std::initializer_list<TLetterRule> rules)
{
    for (const TLetterRule& rule : rules)
        if (rule.Holds && (options & rule.Option) != 0)
            return rule.Letter;
    return otherwise;
}

char BondLetter(const TSurroundings& atom, int options)
{
    using namespace BondOption;
    return FirstLetter(options, 'S',
                       {{'O', AllAromatic, atom.AromaticBonds > 0 && atom.AromaticBonds == atom.Neighbours},
                        {'A', Aromatic, atom.AromaticBonds > 0},
                        {'T', Triple, atom.TripleBonds > 0},
                        {'Q', ThreeDoubles, atom.DoubleBonds == 3},
                        {'W', TwoDoubles, atom.DoubleBonds == 2},
                        {'X', Oxo, atom.DoubleBonds == 1 && atom.OxoGroups > 0},
                        {'D', Double, atom.DoubleBonds == 1}});
}

char EnvironmentLetter(const TSurroundings& atom, int options)
{
    using namespace EnvironmentOption;
    return FirstLetter(options, '*',
                       {{'A', Aromatic, atom.AromaticBonds > 0},
                        {'S', Junction, atom.RingBonds > 0 && atom.ChainBonds > 0},
                        {'R', Ring, atom.RingBonds > 0},
                        {'L', Linker, atom.ChainBonds > 0 && atom.AromaticNeighbours == 2},
                        {'N', NextToAromatic, atom.AromaticNeighbours > 0},
                        {'M', NextToRing, atom.RingNeighbours > 0},
                        {'C', Chain, true}});
}

std::string LabelOf(const TAtom& atom)
{
    std::string label = atom.Element.Text();
    if (label.ends_with(' '))
        label.back() = atom.Charge > 0 ? '+' : atom.Charge < 0 ? '-' : '_';
    return label;
}

/// Nothing when the set lacks the code of an atom.
std::optional<double> SumIncrements(const TCodes& set, const TCodes& counts)
{
    double sum = set.Constant;
    for (const TCode* count : counts) {
        if (const TCode* code = set.Find(count->Code))
            sum += double{count->Increment} * code->Increment;
        else if (!count->Code.starts_with('_'))
            return std::nullopt;
    }
    return sum;
}

} // namespace

TAdditiveMolecule::TAdditiveMolecule(const TMolecule& structure) : TMolecule(structure)
{
    StripExplicitHydrogens();
    TMolecule::PerceiveStructure();
    NeutralizeChargedOxides();
}

std::vector<std::string> TAdditiveMolecule::ComputeAtomCodes(int environmentOptions, int bondOptions) const
{
    std::vector<std::string> codes;
    for (const TAtom& atom : Atoms()) {
        const TSurroundings around = Survey(*this, atom);
        codes.push_back(LabelOf(atom) + std::to_string(around.Neighbours) + BondLetter(around, bondOptions) +
                        EnvironmentLetter(around, environmentOptions));
    }
    return codes;
}

TCodes TAdditiveMolecule::CollectCodes(int environmentOptions, int bondOptions) const
{
    TCodes counts;
    for (const std::string& code : ComputeAtomCodes(environmentOptions, bondOptions))
        counts.Accumulate(code, 1);
    for (const TRing* ring : Rings)
        if (ring->IsAromatic)
            counts.Accumulate("_RINGSAROM", 1);
    counts.Accumulate("_SQRTNUM", std::sqrt(static_cast<float>(Count())));
    return counts;
}

std::optional<TEstimate> EvaluateModel(const TModel& model, const TAdditiveMolecule& molecule)
{
    for (const TAtom& atom : molecule.Atoms())
        if (atom.Charge != 0 || !model.HasElement(atom.Element.Trimmed()))
            return std::nullopt;
    for (const TCodes* set : model)
        if (const auto value = SumIncrements(*set, molecule.CollectCodes(set->EnvironmentOptions, set->BondOptions))) {
            const bool inRange = *value >= model.Minimum && *value <= model.Maximum;
            return inRange ? std::optional(TEstimate{*value, set->Error}) : std::nullopt;
        }
    return std::nullopt;
}

} // namespace qor::properties
