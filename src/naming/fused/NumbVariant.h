#pragma once

#include "naming/fused/Numbering.h"

#include <string>
#include <string_view>
#include <vector>

namespace qor::naming {

/// The letter of a peripheral bond, in the direction of lettering.
struct TLocant
{
    int FromAtom = 0;
    char Letter = 'a';
    int ToAtom = 0;

    static TLocant CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

using TLocants = std::vector<TLocant>;

/// One permitted numbering of a component. `Numbers` and `Letters` are indexed by its atom numbers.
struct TNumbVariant
{
    explicit TNumbVariant(int atomCount = 0) : Numbers(atomCount + 1), Letters(atomCount + 1) {}

    static TNumbVariant CreateFromNumbering(const TMolecule& component, std::span<const TAtomInfo> numbering);
    static TNumbVariant CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int AtomCount() const { return static_cast<int>(Numbers.size()) - 1; }
    /// Letters the outline from the bond 1-2 onwards; leaves none when that is no peripheral bond.
    void AssignBondLetters(const TMolecule& component);

    std::vector<int> Numbers;
    std::vector<char> Letters; ///< 0 for none.
    TLocants Locants;
};

using TNumbVariants = std::vector<TNumbVariant>;

TNumbVariants BuildVariantsFromNumberings(const TMolecule& component, const TNumerings& numberings);
/// From every atom, forwards and backwards.
TNumbVariants BuildMonocycleVariants(const TMolecule& component);

} // namespace qor::naming
