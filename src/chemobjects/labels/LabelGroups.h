#pragma once

#include "chemobjects/labels/Shorthand.h"

// The grammar of label texts.
namespace qor::chemobjects {

/// An element, an abbreviation, a bond sign or a bracket with groups of its own; then a count and a charge.
struct TLabelGroup
{
    std::string_view Symbol; ///< The opening character for a bracket.
    std::string_view Suffix; ///< Count and charge as written.
    const molecule::TElement* Element = nullptr;
    const TShorthandFragment* Abbreviation = nullptr;
    int BondOrder = 0;
    std::vector<TLabelGroup> Inner;
    int Count = 1;
    int Charge = 0;

    bool IsBracket() const { return !Inner.empty(); }
    bool Is(std::string_view element) const { return Element && Symbol == element; }
    bool IsAttachable() const { return !IsBracket() && BondOrder == 0 && !Is("H"); }
};

/// Empty when the text is no formula. R, X and names such as TBS give groups without element.
/// The groups refer to the text.
std::vector<TLabelGroup> ParseLabelGroups(std::string_view text);

/// Null for an unknown name. The hydrogens of the atoms are those that they have once the group is attached.
const TShorthandFragment* FindAbbreviation(std::string_view name);

/// Reverses with each element's hydrogens kept behind it: "CH3CH2" gives "CH2CH3".
std::string ReverseLabelUnits(std::string_view text);

} // namespace qor::chemobjects
