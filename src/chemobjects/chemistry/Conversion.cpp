#include "chemobjects/chemistry/Conversion.h"

#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/editing/Editing.h"
#include "chemobjects/labels/Shorthand.h"
#include "chemobjects/model/Structures.h"
#include "molecule/molfile/SDFMolecule.h"

#include <algorithm>

namespace qor::chemobjects {

using namespace molecule;
using enum TConversionFailure;

namespace {

constexpr int NumberTag = 1;

const char* TextOf(TConversionFailure reason)
{
    switch (reason) {
    case Empty:
        return "First draw a structure";
    case TooManyAtoms:
        return "Structure should not contain more than 255 atoms";
    case TooManyNeighbours:
        return "Structure should not contain atoms with more than 6 bonds";
    case UnexpandedLabels:
        return "Structure cannot contain non-expandable labels";
    case InvalidBentBonds:
        return "for structures containing invalid \"bent\" bond(s)";
    case UntypicalValence:
        return "Structure should not contain elements of non-typical valence";
    case QueryFeatures:
        return "Structure cannot contain query atom(s) and bond(s) for this operation";
    }
    return "Error";
}

void RefuseIf(bool condition, TConversionFailure reason)
{
    if (condition)
        throw EConversion(reason);
}

TEdMolecule Convert(const TEdMol& structure)
{
    RefuseIf(structure.IsEmpty(), Empty);
    RefuseIf(structure.AtomCount() > MaxAtoms, TooManyAtoms);
    const auto isCrowded = [](const auto& atom) { return std::ssize(atom->Bonds()) > MaxNeighbours; };
    RefuseIf(std::ranges::any_of(structure.Atoms(), isCrowded), TooManyNeighbours);

    TEdMolecule result = TEdMolecule::CreateFromSDF(TSDFMolecule(DescribeStructure(structure, 1)));
    for (const auto& atom : structure.Atoms()) {
        TAtom& record = result.Atom(atom->Index() + 1);
        record.HCount = atom->HCount;
        if (atom->HasLabelText() && !record.Element.IsGeneric())
            record.Element = "R";
    }
    result.CountBonds();
    result.NumberFragments();
    return result;
}

void NumberAtoms(TEdMol& structure, bool withBendPoints)
{
    for (int number = 0; const auto& atom : structure.Atoms())
        atom->Tag(NumberTag) = withBendPoints || !atom->IsBendPoint() ? ++number : 0;
}

} // namespace

EConversion::EConversion(TConversionFailure reason) : EFail(TextOf(reason)), Reason(reason) {}

TEdMolecule CreateForCalculation(TEdMol& structure, TConversionOptions options)
{
    RefuseIf(HasUnwritableAttachment(structure), InvalidBentBonds);
    TEdMol copy(structure, structure.Picture());
    RemoveBendPoints(copy);
    const auto isQuery = [](const auto& atom) { return IsQueryLabel(atom->LabelText); };
    if (!options.Lenient) {
        RefuseIf(HasQueryFeatures(copy) || std::ranges::any_of(copy.Atoms(), isQuery), QueryFeatures);
        RefuseIf(!copy.HasTypicalValences(), UntypicalValence);
    }
    RefuseIf(!options.LabelsAsGroups && copy.HasAbbreviations(), UnexpandedLabels);
    if (options.KeepAtomTags)
        NumberAtoms(structure, false);
    return Convert(copy);
}

TEdMolecule CreateFromEdMol(TEdMol& structure)
{
    RefuseIf(HasBendPoints(structure), InvalidBentBonds);
    return CreateForCalculation(structure);
}

TEdMolecule CreateFromEdMolWhole(TEdMol& structure, bool keepAtomTags)
{
    if (keepAtomTags)
        NumberAtoms(structure, true);
    return Convert(structure);
}

TQueryMolecule CreateQueryMolecule(std::span<TEdMol* const> structures)
{
    RefuseIf(structures.empty(), Empty);
    TEdMol combined(structures.front()->Picture());
    for (const TEdMol* structure : structures)
        AppendStructure(combined, *structure);
    ResolveMolAbbreviations(combined);
    return TQueryMolecule(CreateForCalculation(combined, {.LabelsAsGroups = true, .Lenient = true}));
}

} // namespace qor::chemobjects
