#pragma once

#include "naming/assembly/ComponentNames.h"
#include "naming/assembly/NameItem.h"
#include "naming/detection/ChainDetectMolecule.h"

// Every chain and every numbering that the criteria leave is named with all its substituents; the names decide.
namespace qor::naming {

class TPolyCycleMolecule;

/// One chain or numbering with its substituents attached.
struct TCandidate
{
    /// Starts from the locants and markers that the name has so far.
    explicit TCandidate(const TJustIUPACItem& item) : Item(item) {}

    /// Fills the first three lists from `Tree`.
    void ExportNames() { Tree.ExportComponentNames(&Prefixes, &Suffixes, &Inner); }
    /// The first of the four lists that differs decides.
    bool IsPreferredTo(const TCandidate& other) const;
    bool SameNames(const TCandidate& other) const;
    /// Only the substituents of the suffixes stand elsewhere, so the numbering tells them apart.
    bool DiffersInsideSuffixes(const TCandidate& other) const;
    /// Makes the item this candidate's, with `Tree` as its combination.
    TCombineItem& MoveInto(TJustIUPACItem& item);

    /// Collects locants and markers; its combination is that of the substituent in hand.
    TJustIUPACItem Item;
    TCombineItem Tree;

    TComponentNames Suffixes;
    TComponentNames Prefixes;
    /// The substituents of the suffixes.
    TComponentNames Inner;
    TComponentNames Stereo;
};

/// The suffixes that one parent candidate expresses.
struct TSuffixUse
{
    TSuffixUse() = default;
    TSuffixUse(const TMolecule& molecule, const TGroupSet& groups, int code);

    /// Settles the locants of the suffixes' own substituents: N and N', or none for the esters of a symmetric acid.
    void SettleModifierLocants(TCombineItem& parent, bool keepModifierLocants) const;

    int Code = 0;
    int FormThreeCount = 0;
    /// Several suffixes of one nitrogen each.
    bool MultiSuffix = false;
    bool AmineLike = false;
    /// None has a hydrogen left that a prefix could replace.
    bool FullySubstituted = true;
};

/// Gives the suffixes of a code their "oic acid" words to the end of the scope.
class [[nodiscard]] TChainSuffixScope
{
public:
    TChainSuffixScope(TGroupDetectMolecule& molecule, int code, bool carbonInChain);
    ~TChainSuffixScope() { m_molecule.UseChainSuffixNames(m_code, false); }
    TChainSuffixScope(const TChainSuffixScope&) = delete;
    TChainSuffixScope& operator=(const TChainSuffixScope&) = delete;

private:
    TGroupDetectMolecule& m_molecule;
    int m_code = 0;
};

/// Puts back one scratch mark of all atoms at the end of the scope.
class [[nodiscard]] TMarkScope
{
public:
    TMarkScope(TMolecule& molecule, int mark)
        : m_molecule(molecule), m_mark(mark), m_saved(molecule.SaveAtomMarks(mark))
    {}
    ~TMarkScope() { m_molecule.RestoreAtomMarks(m_mark, m_saved); }
    TMarkScope(const TMarkScope&) = delete;
    TMarkScope& operator=(const TMarkScope&) = delete;

private:
    TMolecule& m_molecule;
    int m_mark = 0;
    TAtomMap m_saved;
};

/// Reports the step to the user; false when the user or the time limit ends the naming.
bool MayTryCandidate(int caption, int index, int count);
/// Whether two equally good parents would call for a multiplicative name.
bool CallsForMultiplicativeName(int code);

/// A class name of either kind, or an anhydride.
bool IsClassGroup(const TFunctionalGroup& group);
/// Those that the group's pattern spells out.
void AddGroupAtoms(TCombineItem& item, const TFunctionalGroup& group);
/// CAS: hangs the hydro prefixes of a ring name among the other prefixes.
void AddDetachableHydroPrefixes(const TPolyCycleMolecule& ring, TCombineItem& item, const TIUPACItem& variant);
/// Benzene or a cycloalkane, whose only substituent needs no locant.
bool IsPlainRing(const TMolecule& ring);

/// The name as it is cited: retained, unless the preferences forbid that.
std::string CitedParentName(std::string_view name);
std::string CitedPrefixName(std::string_view name);

} // namespace qor::naming
