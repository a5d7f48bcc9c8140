#include "naming/natural/Residues.h"

#include "naming/assembly/Words.h"
#include "naming/atoms/ElementList.h"
#include "naming/atoms/Valence.h"
#include "naming/groups/AbstractGroup.h"
#include "naming/natural/ParentStereo.h"
#include "naming/natural/SteroidsTable.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/Stereocentres.h"
#include "naming/sugars/SugarNames.h"
#include "naming/text/NameText.h"

namespace qor::naming {

namespace {

namespace IndexRank {
constexpr int Acid = 24500;
constexpr int AcidHalide = 18999;
constexpr int Amide = 13999;
} // namespace IndexRank

enum class TEndForm
{
    Other,
    Acid,
    Ester,
    Anion,
    Amide,
    Halide,
    Attachment
};

struct TEnd
{
    TEndForm Form = TEndForm::Other;
    TElementCode Element;

    bool Is(TEndForm form) const { return Form == form; }
    /// One that gives the ending "ate".
    bool IsAte() const { return Is(TEndForm::Ester) || Is(TEndForm::Anion); }
    bool IsOxygen() const { return Is(TEndForm::Acid) || IsAte(); }
};

/// The only end of a residue is an X. Of two, R is next to the amino group.
struct TEnds
{
    TEnd R;
    TEnd X;
};

using enum TEndForm;

std::vector<int> EndAtoms(const TSteroidPosition& residue)
{
    std::vector<int> atoms = residue.Atoms();
    std::erase_if(atoms, [&](int atom) { return residue.Owns(atom); });
    return atoms;
}

TEndForm FormOf(const TAtom& atom)
{
    if (atom.Element == "O")
        return AtomRecordDegree(atom) > 1 ? Ester : atom.Charge == -1 ? Anion : Acid;
    return atom.Element == "N" ? Amide : IsHalogenAtom(atom.Element) ? Halide : Other;
}

TEnds EndsOf(const TMolecule& structure, const TSteroidPosition& residue, int attachAtom)
{
    TEnds ends;
    for (const int atom : EndAtoms(residue))
        (residue.Entry->AtomSymbol(residue.Map[atom]) == "R" ? ends.R : ends.X) = {
            atom == attachAtom ? Attachment : FormOf(structure.Atom(atom)), structure.AtomSymbol(atom)};
    return ends;
}

int RankOf(TEndForm form)
{
    const bool cas = IsCASMode();
    switch (form) {
    case Acid:
        return cas ? IndexRank::Acid : GroupCode::Acid;
    case Anion:
        return cas ? IndexRank::Acid : GroupCode::Carboxylate;
    case Ester:
        return cas ? IndexRank::Acid : GroupCode::Ester;
    case Amide:
        return cas ? IndexRank::Amide : GroupCode::Amide;
    case Halide:
        return cas ? IndexRank::AcidHalide : GroupCode::AcidHalide;
    default:
        return 0;
    }
}

bool IsSubstituted(const TMolecule& structure, const TSteroidPosition& residue, int atom)
{
    return structure.NeighbourCount(atom) > residue.Entry->NeighbourCount(residue.Map[atom]);
}

/// One that may not be substituted under the name of the entry.
bool MustStayBare(const TSteroidPosition& residue, int atom)
{
    const TSteroidTableMolecule& entry = *residue.Entry;
    const TAtom& tableAtom = entry.Atom(residue.Map[atom]);
    const auto hasNoLocant = [&](int other) {
        return entry.AtomSymbol(other) == "C" && entry.LocantOf(other) == 0 &&
               (entry.Numberings.IsEmpty() || !entry.Numberings[0].Markers.Find(other));
    };
    if (tableAtom.Element == "N")
        return entry.ParentName == "arginine" && AtomRecordDegree(tableAtom) == 1 &&
               hasNoLocant(tableAtom.Bonds().begin()->Atom);
    return tableAtom.Element == "C" &&
           (hasNoLocant(tableAtom.Number) || IsOneOf(entry.ParentName, {"glycine", "${b}-alanine"}) ||
            (IsCASMode() && IsOneOf(entry.ParentName, {"isoleucine", "isovaline"})));
}

bool HasBareMethyl(const TMolecule& structure, const TSteroidPosition& residue)
{
    return std::ranges::any_of(residue.Atoms(), [&](int atom) {
        return structure.AtomSymbol(atom) == "C" && structure.NeighbourCount(atom) == 1;
    });
}

bool IsPlainEster(const TMolecule& structure, int oxygen)
{
    return std::ranges::all_of(structure.Atom(oxygen).Bonds(), [&](const TNeighbourEntry& bond) {
        return structure.IsRingAtom(bond.Atom) || IsAnyOf(structure.AtomSymbol(bond.Atom), {"C", "Si"});
    });
}

std::string OneEndedName(const std::string& name, const TEnd& end)
{
    if (end.Is(Acid) || (IsCASMode() && end.IsOxygen()))
        return name;
    const bool acyl = end.Is(Attachment) || end.Is(Halide);
    std::string stem = name;
    if (name.ends_with("ine"))
        stem.resize(name.size() - (acyl && !name.ends_with("cysteine") ? 3 : 1));
    else if (name == "tryptophan" && acyl)
        stem = "tryptoph";
    if (acyl)
        return stem + (end.Is(Halide) ? "yl " + HalideWord(end.Element) : "yl");
    return stem + (end.Is(Amide) ? "amide" : "ate");
}

std::string TwoEndedName(const std::string& name, const TEnds& ends)
{
    const auto& [r, x] = ends;
    if (IsCASMode() ? r.IsOxygen() && x.IsOxygen() : r.Is(Acid) && x.Is(Acid))
        return name;
    const bool aspartic = name == "aspartic acid";
    const bool halfAmide = r.Is(Amide) != x.Is(Amide);
    const std::string stem = name == "cystine"       ? "cystin"
                             : aspartic && halfAmide ? "asparag"
                                                     : ReplaceAll(name, "ic acid", "");
    const auto acylEnding = [](const TEnd& end) { return end.Is(Halide) ? "yl " + HalideWord(end.Element) : "yl"; };
    if (halfAmide) {
        const TEnd& other = r.Is(Amide) ? x : r;
        const std::string ending = !other.IsOxygen() ? acylEnding(other) : other.IsAte() && !IsCASMode() ? "ate" : "e";
        return (r.Is(Amide) ? "${a}-" : "") + stem + "in" + ending;
    }
    if (r.Is(Amide))
        return stem + "amide";
    if (r.Is(Halide) && x.Is(Halide))
        return (name == "cystine" ? "cystyl" : stem + "oyl") + " di" + HalideWord(r.Element);
    if (r.IsOxygen() && x.IsOxygen())
        return stem + "ate";
    return x.IsOxygen() ? "${a}-" + stem + acylEnding(r) : (aspartic ? "${b}-" : "${g}-") + stem + acylEnding(x);
}

/// That of the neighbour which has a number.
TMarkedLocant BearerLocant(const TMolecule& structure, const TJustIUPACItem& numbering, int atom)
{
    for (const TNeighbourEntry& bond : structure.Atom(atom).Bonds())
        if (const TMarkedLocant locant = numbering.MarkedLocantOfAtom(bond.Atom); locant.Number > 0)
            return locant;
    return {};
}

} // namespace

bool IsAcceptableResidue(const TMolecule& structure, const TSteroidPosition& residue)
{
    for (const int atom : residue.Atoms()) {
        if (IsResidueOxygen(structure, residue, atom) && !IsPlainEster(structure, atom))
            return false;
        // No form of the name tells of a charge anywhere but on a carboxylate.
        if (structure.AtomCharge(atom) != 0 && !IsResidueOxygen(structure, residue, atom))
            return false;
        if (IsSubstituted(structure, residue, atom) && MustStayBare(residue, atom))
            return false;
    }
    return !IsCASMode() || !IsOneOf(residue.Entry->ParentName, {"leucine", "valine"}) ||
           HasBareMethyl(structure, residue);
}

bool IsGenericAtomOf(const TSteroidPosition& residue, int atom)
{
    return residue.Maps(atom) && !residue.Owns(atom);
}

bool IsResidueOxygen(const TMolecule& structure, const TSteroidPosition& residue, int atom)
{
    return structure.AtomSymbol(atom) == "O" && IsGenericAtomOf(residue, atom);
}

bool ResidueLinkedTo(const TSteroidPosition& amine, const TSteroidPosition& acyl)
{
    return std::ranges::any_of(EndAtoms(acyl),
                               [&](int atom) { return amine.Entry->AtomSymbol(amine.Map[atom]) == "N"; });
}

bool ResidueEndsAreHetero(const TMolecule& structure, const TSteroidPosition& residue, bool oxygenOnly)
{
    return std::ranges::all_of(EndAtoms(residue), [&](int atom) {
        return !structure.IsRingAtom(atom) &&
               (oxygenOnly ? structure.AtomSymbol(atom) == "O" : FormOf(structure.Atom(atom)) != Other);
    });
}

TEndRanks ResidueEndRanks(const TMolecule& structure, const TSteroidPosition& residue)
{
    const TEnds ends = EndsOf(structure, residue, 0);
    const int r = RankOf(ends.R.Form);
    const int x = RankOf(ends.X.Form);
    return {std::max(r, x), std::min(r, x)};
}

bool ResiduePrecedesParent(const TEndRanks& ranks, int seniorCode, int groups)
{
    return std::pair(seniorCode, groups) < std::pair(ranks.Highest, ranks.Count());
}

bool ResiduePrecedesSkeleton(const TSteroidPosition& residue, const TEndRanks& ranks, int seniorCode, int groups,
                             int atomCount)
{
    if (ResiduePrecedesParent(ranks, seniorCode, groups))
        return true;
    const bool outranked = groups > (ranks.Highest < seniorCode ? 0 : ranks.Count());
    return !outranked && residue.TableCarbonCount() >= atomCount;
}

bool IsValidResidueForm(const TMolecule& structure, const TSteroidPosition& residue, int attachAtom, bool single)
{
    if (!residue.HasTwoGenericAtoms())
        return true;
    const auto [r, x] = EndsOf(structure, residue, attachAtom);
    const bool cystine = residue.Entry->ParentName == "cystine";
    if (attachAtom != 0) {
        const TEnd& other = r.Is(Attachment) ? x : r;
        return !cystine && (other.Is(Acid) || other.Is(Amide));
    }
    if (r.Is(Halide) && x.Is(Halide) && r.Element != x.Element)
        return false;
    if (cystine && (!single || r.Is(Amide) != x.Is(Amide) || r.Is(Halide) != x.Is(Halide)))
        return false;
    if (IsCASMode())
        return !(single && x.Is(Acid) && r.Is(Amide));
    // "Aspartyl chloride" has no room for an ester or an anion at its other end.
    if ((r.Is(Halide) && x.IsAte()) || (x.Is(Halide) && r.IsAte()))
        return false;
    return !r.IsOxygen() || !x.IsOxygen() || r.Form == x.Form;
}

std::string ResidueName(const TMolecule& structure, const TSteroidPosition& residue, int attachAtom)
{
    const TEnds ends = EndsOf(structure, residue, attachAtom);
    const std::string& name = residue.Entry->ParentName;
    return residue.HasTwoGenericAtoms() ? TwoEndedName(name, ends) : OneEndedName(name, ends.X);
}

std::string ResidueConfigurationPrefix(TMolecule& structure, const TSteroidPosition& residue)
{
    const TAtomMap savedRanks = structure.SaveAtomMarks(RankingMark);
    MarkParentNumbering(structure, residue);
    std::string series;
    int reference = Descriptor::None;
    int secondCentre = Descriptor::None;
    bool expressible = true;
    for (const TParentStereo::TCentre& centre : residue.Entry->Stereo.Implied) {
        const int code = RerankedDescriptor(structure, residue.StructureAtomOf(centre.Atom), PreferMarkedAtoms);
        // One letter cannot tell of an open centre, nor of the unlike halves of meso-cystine.
        expressible = expressible && code != Descriptor::None &&
                      (centre.Series == 0 || reference == Descriptor::None || reference == code);
        (centre.Series == 0 ? secondCentre : reference) = code;
        if (centre.Series != 0)
            series = (code == centre.Descriptor) == (centre.Series == 'l') ? "L-" : "D-";
    }
    structure.RestoreAtomMarks(RankingMark, savedRanks);
    if (!expressible || series.empty())
        return {};
    const bool alloWhenAlike = !IsCASMode() || residue.Entry->ParentName != "isoleucine";
    return series + (secondCentre != Descriptor::None && (secondCentre == reference) == alloWhenAlike ? "allo" : "");
}

void ClearImpliedResidueDescriptors(TMolecule& structure, const TSteroidPosition& residue)
{
    for (const TParentStereo::TCentre& centre : residue.Entry->Stereo.Implied)
        structure.SetAtomMark(residue.StructureAtomOf(centre.Atom), DescriptorMark, Descriptor::None);
}

TMarkedLocants ResidueLocants(const TMolecule& structure, const TSteroidPositions& residues,
                              const TSteroidPosition& residue, const TJustIUPACItem& numbering, int attachAtom)
{
    std::vector<int> atoms = residue.Atoms();
    std::erase(atoms, attachAtom);
    const auto isNitrogen = [&](int atom) { return structure.AtomSymbol(atom) == "N"; };
    const auto isEndOxygen = [&](int atom) { return IsResidueOxygen(structure, residue, atom); };
    const bool severalNitrogens = std::ranges::count_if(atoms, isNitrogen) > 1;
    const bool severalOxygens = std::ranges::count_if(atoms, isEndOxygen) > 1;
    const std::string& name = residue.Entry->ParentName;

    TMarkedLocants locants;
    for (const int atom : atoms) {
        TMarkedLocant locant = numbering.MarkedLocantOfAtom(atom);
        const TMarkedLocant bearer = BearerLocant(structure, numbering, atom);
        if (!locant.IsEmpty()) {
            if (name == "proline" && isNitrogen(atom) && AtomInOtherResidue(residues, residue, atom))
                locant = {.Mark = LocantMark::Nitrogen, .Atom = atom};
        } else if (isNitrogen(atom) && name == "cystine" && residue.Owns(atom)) {
            locant.SetMark(LocantMark::Nitrogen - bearer.Primes);
        } else if (isNitrogen(atom)) {
            const bool besideAmide =
                residue.Owns(atom) && bearer.IsEmpty() && EndsOf(structure, residue, attachAtom).X.Is(Amide);
            locant.SetMark(besideAmide ? LocantMark::AlphaNitrogen : LocantMark::Nitrogen);
            locant.SetPosition(severalNitrogens ? bearer : TMarkedLocant());
        } else if (residue.Owns(atom)) {
            locant.SetMark(ElementLocantMark(structure.AtomSymbol(atom).Text()));
        } else if (severalOxygens) {
            locant.SetPosition(bearer);
        }
        locants.Add(locant);
    }
    return locants;
}

int CountFreeAminoNitrogens(const TMolecule& structure, const TSteroidPosition& residue)
{
    if (IsOneOf(residue.Entry->ParentName, {"tryptophan", "histidine"}))
        return 1;
    return static_cast<int>(std::ranges::count_if(
        residue.Atoms(), [&](int atom) { return residue.Owns(atom) && structure.AtomSymbol(atom) == "N"; }));
}

bool AtomInOtherResidue(const TSteroidPositions& residues, const TSteroidPosition& residue, int atom)
{
    return std::ranges::any_of(residues, [&](const auto& other) { return &other != &residue && other.Maps(atom); });
}

} // namespace qor::naming
