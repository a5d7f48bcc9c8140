#pragma once

#include "molecule/ElementCode.h"

#include <span>
#include <string_view>
#include <vector>

namespace qor::molecule {

inline constexpr double UnknownDensity = -9999.999;

/// One record of the element table. Records are never copied, so their addresses can be compared.
struct TElement
{
    int Number = 0;          ///< D and T have 1.
    std::string_view Symbol; ///< "Cl"
    std::string_view Name;
    double Mass = 0;
    std::string_view Valences;        ///< "2,4,6"; the first is the standard one.
    std::string_view OxidationStates; ///< "+2,+3,+4,+6"
    std::string_view Configuration;   ///< Electrons by shell, "2-8-7".
    double Density = UnknownDensity;  ///< g/cm3, or g/L for a gas.
    int Group = 0;                    ///< Column in the periodic table.
    int Row = 0;                      ///< Row in the periodic table; the f-block lies in rows 8 and 9.

    /// "CL"
    constexpr TElementCode Code() const { return Symbol; }
    /// The mass number nearest to the atomic weight.
    constexpr int StandardMassNumber() const { return static_cast<int>(Mass + 0.5); }
    std::vector<int> ValenceList() const;
    std::vector<int> OxidationStateList() const;
};

/// The element of an atom whose label is no element symbol.
inline constexpr TElement UnknownElement{255, "?"};
/// The element of a bend point in a bond.
inline constexpr TElement BendPointElement{254, "$"};
/// Stands for an atom without element.
inline constexpr TElement EmptyElement{0, "", "Empty"};

/// The element table: 103 elements in the order of their atomic numbers, then D and T.
/// Stored molecules hold positions in it, so the order never changes.
class TElementCollection
{
public:
    static constexpr int Count = 105;
    static constexpr int HighestNumber = 103;

    static std::span<const TElement> All();
    /// Null outside 0 to `Count` - 1.
    static const TElement* At(int index);
    /// Null outside 1 to `HighestNumber`.
    static const TElement* ByNumber(int number);
    /// Ignores case and a padding blank; null when there is no such element.
    static const TElement* FindBySymbol(std::string_view symbol);
    static const TElement* FindByCode(TElementCode code);
    /// -1 for null and for the pseudo-elements.
    static int IndexOf(const TElement* element);

    static const TElement& Hydrogen() { return *ByNumber(1); }
    static const TElement& Carbon() { return *ByNumber(6); }
};

/// 0 for an unknown symbol.
int ElementNumberOfSymbol(TElementCode symbol);
/// The 0-based position in the table; -1 for an unknown symbol.
int ElementIndexOfSymbol(TElementCode symbol);
/// Whether some element symbol begins with the letter, in either case.
bool ElementSymbolStartsWith(char letter);

} // namespace qor::molecule
