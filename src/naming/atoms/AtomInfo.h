#pragma once

#include "naming/Types.h"

#include <initializer_list>
#include <span>
#include <string>
#include <vector>

namespace qor::naming {

/// Values of `TAtomInfo::Class`.
namespace AtomClass {
inline constexpr int None = 0;
inline constexpr int IndicatedHydrogen = 1;
inline constexpr int Hydro = 2;
inline constexpr int AddedHydrogen = 5;
} // namespace AtomClass

/// One position of a candidate numbering.
struct TAtomInfo
{
    int Locant = 0;
    char Letter = NoLocantLetter;
    int Primes = 0;
    TElementCode Element = "C";
    int Valence = 0; ///< The atom's `LambdaValence`.
    int Class = AtomClass::None;
    bool Onium = false;
    bool Flag = true;
};

using TAtomsInfo = std::vector<TAtomInfo>;
using TAtomClasses = std::initializer_list<int>;

inline bool IsHeteroPosition(const TAtomInfo& position)
{
    return position.Element != "C";
}

bool HasUnflaggedHetero(std::span<const TAtomInfo> positions);

/// Copies of positions in the order of locant, letter and primes. It can stand for a span of them.
class TSortAtomsInfo
{
public:
    /// With `lettersLast` all positions without a letter come first.
    explicit TSortAtomsInfo(std::span<const TAtomInfo> positions = {}, bool lettersLast = false);
    TSortAtomsInfo(const TSortAtomsInfo&) = default;
    TSortAtomsInfo(TSortAtomsInfo&&) = default;
    TSortAtomsInfo& operator=(const TSortAtomsInfo&) = default;
    TSortAtomsInfo& operator=(TSortAtomsInfo&&) = default;
    virtual ~TSortAtomsInfo() = default;

    int Count() const { return static_cast<int>(m_positions.size()); }
    bool IsEmpty() const { return m_positions.empty(); }
    const TAtomInfo& operator[](int index) const { return m_positions.at(index); }
    auto begin() const { return m_positions.begin(); }
    auto end() const { return m_positions.end(); }

    /// Goes in front of its equals.
    void Add(const TAtomInfo& position);
    /// -1, 0 or 1.
    virtual int Compare(const TAtomInfo& a, const TAtomInfo& b) const;

    /// The first difference decides; failing one, the longer list is the lower.
    bool IsLowerThan(const TSortAtomsInfo& other) const;
    bool IsEqualTo(const TSortAtomsInfo& other) const;

    /// One byte, its locant, for each heteroatom.
    std::string HeteroLocantCodes() const;
    /// The coded locants of the positions of those classes, with commas between.
    std::string CodedLocantsOfSet(TAtomClasses classes) const;
    bool HasPositionInSet(TAtomClasses classes) const;

private:
    TAtomsInfo m_positions;
    bool m_lettersLast = false;
};

} // namespace qor::naming
