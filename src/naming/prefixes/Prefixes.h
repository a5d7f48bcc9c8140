#pragma once

#include "naming/assembly/NameItem.h"
#include "naming/groups/FunctionalGroup.h"

// Turning parents into prefixes, and hanging prefixes and suffixes into the tree of a name.
// Every `Attach` routine takes the combination of `item`, and does nothing when there is none.
namespace qor::naming {

struct TRadicalOptions
{
    bool WithAddedHydrogen = false; ///< pyridin-1(2H)-yl
    bool LocantInside = false;      ///< `LocantsBeforeName` may move the locant: 2-thienyl.
    bool WithLocants = true;
    bool KeepAne = false; ///< oxan-2-yl
};

/// The name with "yl", "ylidene" or "ylidyne" for a valence of 1 to 3; otherwise empty.
std::string SubstituentRadicalName(const TIUPACItem& item, const TMarkedLocant& locant, int valence,
                                   const TRadicalOptions& options);

/// Whether a prefix on a two-atom chain that ends in this suffix needs no locant: chloroacetic acid.
bool IsLocantFreeSuffixCode(int code);

struct TPrincipalOptions
{
    bool Single = false; ///< The atom takes one suffix only.
    bool MayDrop = false;
    bool AsSuffix = false;
    bool DropIfSuffix = false;
    int Code = 0;
};

/// `taken` tells that the atom has its single suffix.
void AttachPrincipalPrefix(TJustIUPACItem& item, const TPrincipalOptions& options, bool& taken, TCombineItem& parent,
                           TMarkedLocant locant);
/// In IUPAC mode "oxo" and the like at locant 1 become the ending of an acyl group.
void AttachChainEndPrefix(TJustIUPACItem& item, int locantNumber, TCombineItem& parent, int atom, bool noAcylForm);

struct TGroupPrefixOptions
{
    bool WithMark = true;
    bool KeepKind = false;
    int MarkOffset = 0; ///< The primes of the nitrogen.
};

/// Attaches the substituent on a generic atom of the group; pattern atom 0 gives it no locant.
void AttachGroupPrefix(TJustIUPACItem& item, const TFunctionalGroup& group, int patternAtom, TCombineItem& parent,
                       const TGroupPrefixOptions& options = {});
void AttachLocatedPrefix(TMarkedLocant locant, TJustIUPACItem& item, TCombineItem& parent, bool keepNumber = true);

struct TAtomPrefixOptions
{
    bool AsSuffix = false;
    bool DropIfSuffix = false;
    bool ForceLocant = false;
    int Code = 0;
};

void AttachAtomPrefix(const TJustIUPACItem& numbering, TJustIUPACItem& item, int atom,
                      const TAtomPrefixOptions& options, TCombineItem& parent);
/// One acid of an anhydride; chalcogen 1 is oxygen.
void AttachAcidSuffix(TJustIUPACItem& item, TCombineItem& parent, int chalcogen, bool carbonInChain);
void AttachItem(TJustIUPACItem& item, TCombineItem& parent);
/// A prefix of an amino acid with `aminoCount` free amino groups; `asEster` makes it the word of an ester.
void AttachNitrogenLocantPrefix(int aminoCount, TMarkedLocant locant, bool asEster, TCombineItem& parent,
                                TJustIUPACItem& item);

// Questions about the suffix occurrences of a code.

int CountFormThreeEntries(std::span<TFunctionalGroup* const> groups, int code);
bool HasSingleNitrogenEntry(std::span<TFunctionalGroup* const> groups, int code);
/// An amine, or a group whose nitrogen takes prefixes.
bool HasAmineEntry(std::span<TFunctionalGroup* const> groups, int code);

} // namespace qor::naming
