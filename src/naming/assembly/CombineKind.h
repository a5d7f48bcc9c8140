#pragma once

#include <bitset>
#include <cstdint>
#include <initializer_list>
#include <string_view>

namespace qor::naming {

/// What a part of a name is. The values are stored, and they order the children of an item.
enum class TCombineKind : std::uint8_t
{
    AnionWord = 'Z',           ///< CAS: "chloride" behind the name of a cation.
    FunctionalClassName = 'a', ///< Its children are the words in front of the class word.
    ConjunctiveChain = 'b',    ///< The chain of a conjunctive name; its locants are the places on the ring.
    Conjunctive = 'c',         ///< CAS: a ring with one `ConjunctiveChain` child.
    SeparateWord = 'e',        ///< The methyl of methyl acetate.
    Ester = 'f',
    SpecialEster = 'g',
    Hydrazide = 'h',
    Hydrazone = 'i',
    Oxime = 'j',
    LeadingPrefix = 'k', ///< Cited before all other prefixes.
    PendingPrefix = 'l', ///< Not written; it is yet to become a `Prefix` or a `LeadingPrefix`.
    WholeParent = 'm',   ///< A parent named by one whole word.
    Prefix = 'n',        ///< A substituent prefix, and also an ordinary parent.
    LinkPrefix = 'o',    ///< A glycosyl link.
    ClassParent = 'r',   ///< The class word of a functional parent, such as "sulfate".
    Components = 's',    ///< A salt or an adduct; its children have roles.
    ModifierWord = 't',
    Oxide = 'x',
    CationWord = 'z',
    AcidAdduct = 130, ///< "hydrochloride"
    Solvate = 140     ///< "hydrate"
};

/// The place of a component in a multi-component name.
enum class TComponentRole : std::uint8_t
{
    None = 'd',
    Cation = 'c',
    Anion = 'i',
    Main = 'm',
    Neutral = 'n',
    Addend = 't'
};

template <class Enum>
class TByteSet
{
public:
    TByteSet() = default;
    TByteSet(std::initializer_list<Enum> members)
    {
        for (const Enum member : members)
            Add(member);
    }

    void Add(Enum member) { m_members.set(static_cast<std::uint8_t>(member)); }
    bool Has(Enum member) const { return m_members.test(static_cast<std::uint8_t>(member)); }
    bool HasAny(const TByteSet& other) const { return (m_members & other.m_members).any(); }

private:
    std::bitset<256> m_members;
};

using TKindSet = TByteSet<TCombineKind>;
using TRoleSet = TByteSet<TComponentRole>;

/// Hydrazones, oximes and modifier words; in CAS mode also esters and hydrazides.
bool IsModifierKind(TCombineKind kind);
TCombineKind ModifierKindOfWord(std::string_view word);

} // namespace qor::naming
