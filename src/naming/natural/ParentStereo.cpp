#include "naming/natural/ParentStereo.h"

#include "naming/natural/SteroidsTable.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/DoubleBonds.h"
#include "naming/stereo/Stereocentres.h"

namespace qor::naming {

namespace {

/// Ranks the atoms without a locant behind all others of the parent.
constexpr int UnnumberedRank = 117;

constexpr std::string_view DescriptorMarkup[] = {"",     "%{S}", "%{R}",   "%{E}",    "%{Z}",
                                                 "${a}", "${b}", "%{cis}", "%{trans}"};

bool TakesAlphaBeta(const TSteroidPosition& position, int atom)
{
    const int tableAtom = position.Map[atom];
    return position.Entry->IsRingAtom(tableAtom) &&
           std::ranges::count(position.Entry->Stereo.RankedRingAtoms, tableAtom) == 0;
}

int SideOfLetter(char letter)
{
    return letter == 'a' ? Descriptor::Alpha : letter == 'b' ? Descriptor::Beta : Descriptor::None;
}

int CitedDescriptor(const TMolecule& structure, const TSteroidPosition& position, int atom)
{
    const TParentStereo& stereo = position.Entry->Stereo;
    const int byNumbering = RerankedDescriptor(structure, atom, PreferMarkedAtoms);
    if (const auto* cited = TParentStereo::Find(stereo.Cited, position.Map[atom])) {
        if (cited->Descriptor != byNumbering)
            return Descriptor::None;
        return SideOfLetter(cited->Series) != Descriptor::None ? SideOfLetter(cited->Series)
                                                               : structure.AtomMark(atom, DescriptorMark);
    }
    const auto* implied = TParentStereo::Find(stereo.Implied, position.Map[atom]);
    if (const int side = SideOfSubstituent(structure, position, atom))
        return implied && SideOfLetter(implied->Series) == side ? Descriptor::None : side;
    return implied && implied->Descriptor == byNumbering ? Descriptor::None : structure.AtomMark(atom, DescriptorMark);
}

void PerceiveDoubleBonds(TMolecule& structure, const TSteroidPosition& position)
{
    const molecule::TOptionScope byNumbering(PreferMarkedAtoms, true);
    for (const auto& [first, second, cis] : position.Entry->Stereo.DoubleBonds) {
        const int a = position.StructureAtomOf(first);
        const int b = position.StructureAtomOf(second);
        if (!IsDoubleBondDescriptor(structure.AtomMark(a, DescriptorMark)) ||
            !IsDoubleBondStereoCandidate(structure, a, b))
            continue;
        const int drawn = DoubleBondDescriptor(structure, a, b);
        const bool differs = drawn == (cis ? Descriptor::E : Descriptor::Z);
        for (const int atom : {a, b})
            structure.SetAtomMark(atom, DescriptorMark,
                                  differs ? (cis ? Descriptor::Trans : Descriptor::Cis) : Descriptor::None);
    }
}

} // namespace

void MarkParentNumbering(TMolecule& structure, const TSteroidPosition& position)
{
    structure.ClearAtomMarks(RankingMark);
    for (const int atom : position.Atoms()) {
        const int locant = position.Entry->LocantOf(position.Map[atom]);
        structure.SetAtomMark(atom, RankingMark, locant > 0 ? locant : UnnumberedRank);
    }
}

int SideOfSubstituent(const TMolecule& structure, const TSteroidPosition& position, int atom)
{
    const int descriptor = RerankedDescriptor(structure, atom, PreferMarkedAtoms);
    if (descriptor == Descriptor::None || !TakesAlphaBeta(position, atom))
        return Descriptor::None;

    // The centre is built with its senior substituent above the drawing, and compared with the real one.
    const molecule::TOptionScope byNumbering(PreferMarkedAtoms, true);
    const TLigandInfo centre = PositionOfAtom(*position.Entry, position.Map[atom]);
    std::vector<TLigandInfo> model;
    std::vector<int> substituents;
    for (const int ligand : RankedLigands(structure, atom)) {
        if (TakesAlphaBeta(position, ligand)) {
            model.push_back(PositionOfAtom(*position.Entry, position.Map[ligand]));
        } else {
            model.push_back({centre.X, centre.Y, substituents.empty() ? 1.0 : -1.0});
            substituents.push_back(ligand);
        }
    }
    const bool ambiguous = substituents.size() == 2 && substituents[1] != 0 && !position.Maps(substituents[0]);
    const double volume = OrientationDeterminant(model[0], model[1], model[2], model[3]);
    if (ambiguous || volume == 0)
        return Descriptor::None;
    return DescriptorOfSign(volume > 0 ? 1 : -1) == descriptor ? Descriptor::Beta : Descriptor::Alpha;
}

void PerceiveParentStereo(TMolecule& structure, const TSteroidPosition& position)
{
    const TAtomMap savedRanks = structure.SaveAtomMarks(RankingMark);
    MarkParentNumbering(structure, position);
    for (const int atom : position.Atoms())
        if (IsChiralityDescriptor(structure.AtomMark(atom, DescriptorMark)))
            structure.SetAtomMark(atom, DescriptorMark, CitedDescriptor(structure, position, atom));
    PerceiveDoubleBonds(structure, position);
    structure.RestoreAtomMarks(RankingMark, savedRanks);
}

void AddParentStereoNames(const TMolecule& structure, const TSteroidPosition& position, const TJustIUPACItem& numbering,
                          TComponentNames& names)
{
    for (const int atom : position.Atoms()) {
        const int code = structure.AtomMark(atom, DescriptorMark);
        if (code == Descriptor::None || !position.Owns(atom))
            continue;
        const TMarkedLocant locant = numbering.MarkedLocantOfAtom(atom);
        const bool isCentre = IsChiralityDescriptor(code) || code == Descriptor::Alpha || code == Descriptor::Beta;
        // A double bond is cited once, at its lower locant or at the end that belongs to the parent.
        if (isCentre || std::ranges::any_of(structure.Atom(atom).Bonds(), [&](const TNeighbourEntry& bond) {
                return molecule::BondKind(bond.Bond) == molecule::ChainDouble &&
                       (!position.Maps(bond.Atom) || locant.IsLower(numbering.MarkedLocantOfAtom(bond.Atom)));
            }))
            names.Add(DescriptorWord(code), locant);
    }
}

std::string DescriptorPrefixText(const TComponentNames& descriptors, const std::string& name)
{
    if (descriptors.IsEmpty() || Preferences().IgnoreStereo)
        return name;
    std::vector<std::pair<TMarkedLocant, int>> cited;
    for (int index = 0; index < descriptors.Count(); ++index)
        for (const TMarkedLocant& locant : descriptors[index].Locants)
            cited.emplace_back(locant, DescriptorCode(descriptors[index].Name));
    std::ranges::stable_sort(cited, [](const auto& a, const auto& b) { return a.first.IsLower(b.first, false); });

    std::string text;
    for (const auto& [locant, code] : cited)
        text.append(text.empty() ? "" : ",").append(locant.Text()).append(DescriptorMarkup[code]);
    return "<(" + text + ")>" + name;
}

} // namespace qor::naming
