#pragma once

#include "molecule/Elements.h"

#include <optional>
#include <string>
#include <vector>

// Label texts that stand for several atoms, such as "CO2Et", "N(CH3)2" or "Boc", and those that stand for a choice.
namespace qor::chemobjects {

/// The atoms that a label text stands for. Bonds from outside end at the first.
struct TShorthandFragment
{
    struct TAtom
    {
        const molecule::TElement* Element = nullptr;
        int Charge = 0;
        int HCount = 0;
    };

    struct TBond
    {
        int First = 0;
        int Second = 0;
        int Order = 1;
    };

    std::vector<TAtom> Atoms;
    std::vector<TBond> Bonds;
    /// Not 0 when the text is a stretch of chain, as "(CH2)3": the last bond from outside then ends at this atom.
    int Tail = 0;
    /// The text as it reads from the bond outwards: "OMe" when "MeO" was given.
    std::string Text;
};

/// `bondOrders` are those of the bonds that end at the label. Nothing when the text is no formula that fits them.
std::optional<TShorthandFragment> BuildShorthand(std::string_view text, std::span<const int> bondOrders,
                                                 int attachGroup = 0);

/// The groups that a bond can end at: elements other than hydrogen, and abbreviations. None for a text that is no
/// formula.
std::vector<std::string_view> AttachableGroups(std::string_view text);

/// "COOH" gives "HOOC", and "N(CH3)2" gives "(H3C)2N". A text that is no formula stays as it is.
std::string ReverseLabel(std::string_view text);

/// "A", "Q", "[N,O]", "not[N,O]" or "NOT [N,O]".
bool IsQueryLabel(std::string_view text);
/// "R", alone or with one digit.
bool IsRGroupLabel(std::string_view text);
/// "[N,O]", or "not[N,O]" for an excluded list.
std::string AtomListLabel(std::span<const std::string> symbols, bool excluded);

} // namespace qor::chemobjects
