#pragma once

#include "molecule/BondCode.h"
#include "molecule/ElementCode.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <vector>

namespace qor::molecule {

inline constexpr int MaxNeighbours = 6;
inline constexpr int AtomMarkCount = 6;
/// The most atoms that stored molecules, naming and the calculations take. `TMolecule` itself holds any number.
inline constexpr int MaxAtoms = 255;
/// The value of `TAtom::Charge` that marks a radical.
inline constexpr int RadicalCharge = 255;

/// A number for each atom, indexed by atom number; entry 0 is unused. See `TMolecule::NewAtomMap`.
using TAtomMap = std::vector<int>;
/// A yes or no for each atom, indexed by atom number.
using TAtomSet = std::vector<std::uint8_t>;
/// Atom numbers in order.
using TAtomPath = std::vector<int>;

struct TNeighbourEntry
{
    int Atom = 0;      ///< 0 or less for an empty entry.
    int Bond = NoBond; ///< As seen from the atom that holds the entry.
    bool Aromatic = false;

    constexpr bool IsOccupied() const { return Atom > 0; }
    friend constexpr bool operator==(const TNeighbourEntry&, const TNeighbourEntry&) = default;
};

/// Walks the occupied entries of a neighbour list.
template <typename Entry>
class TBondIterator
{
public:
    using value_type = TNeighbourEntry;
    using difference_type = std::ptrdiff_t;

    constexpr TBondIterator() = default;
    constexpr TBondIterator(Entry* entry, Entry* end) : m_entry(entry), m_end(end) { SkipEmpty(); }

    constexpr Entry& operator*() const { return *m_entry; }
    constexpr Entry* operator->() const { return m_entry; }
    constexpr TBondIterator& operator++() { return *this = TBondIterator(m_entry + 1, m_end); }
    constexpr TBondIterator operator++(int)
    {
        const TBondIterator before = *this;
        ++*this;
        return before;
    }
    friend constexpr bool operator==(const TBondIterator&, const TBondIterator&) = default;

private:
    constexpr void SkipEmpty()
    {
        while (m_entry != m_end && !m_entry->IsOccupied())
            ++m_entry;
    }

    Entry* m_entry = nullptr;
    Entry* m_end = nullptr;
};

template <typename Entry>
struct TBondRange
{
    Entry* Entries = nullptr;

    constexpr TBondIterator<Entry> begin() const { return {Entries, Entries + MaxNeighbours}; }
    constexpr TBondIterator<Entry> end() const { return {Entries + MaxNeighbours, Entries + MaxNeighbours}; }
};

struct TAtom
{
    int Number = 0;   ///< The 1-based position in the molecule; 0 asks `PackAtoms` to remove the atom.
    int Charge = 0;   ///< Or `RadicalCharge`.
    int Fragment = 0; ///< Set by `NumberFragments`.
    int X = 0;
    int Y = 0;          ///< Points down.
    int RingSystem = 0; ///< 0 for none.
    int HCount = 0;     ///< Implicit hydrogens.
    TElementCode Element;
    std::array<TNeighbourEntry, MaxNeighbours> Neighbours{}; ///< Empty entries may lie between occupied ones.
    std::array<int, AtomMarkCount> Marks{};                  ///< Scratch space for callers: mark k is `Marks[k - 1]`.
    int Isotope = 0;                                         ///< 0 for the natural mixture.

    /// The occupied entries, in order: `for (const TNeighbourEntry& bond : atom.Bonds())`.
    constexpr TBondRange<const TNeighbourEntry> Bonds() const { return {Neighbours.data()}; }
    constexpr TBondRange<TNeighbourEntry> Bonds() { return {Neighbours.data()}; }

    /// The entry for a neighbour; null when the atom is none.
    const TNeighbourEntry* FindBond(int neighbour) const;
    TNeighbourEntry* FindBond(int neighbour);

    constexpr bool IsRadical() const { return Charge == RadicalCharge; }
    /// The charge, and 0 for a radical.
    constexpr int FormalCharge() const { return IsRadical() ? 0 : Charge; }
};

/// The valence in use: bonds and hydrogens, corrected for a charge or an unpaired electron.
int AtomValence(const TAtom& atom);
/// The sum of `BondValence` over the atom's bonds.
int BondOrderSum(const TAtom& atom);
/// The number of occupied entries.
int AtomRecordDegree(const TAtom& atom);
/// The number of entries with a bond code.
int AtomRecordBondCount(const TAtom& atom);

/// Moves the occupied entries to the front and answers their number.
int CompactNeighbours(TAtom& atom);
/// Removes one side of a bond and closes up the list.
void RemoveNeighbourEntry(TAtom& atom, int neighbour);
/// Renumbers the neighbours and cuts the bonds to those that map to 0, as `BrokenBondsToHydrogens` says.
void MapRecordIntoFragment(TAtom& atom, const TAtomMap& newNumbers);

bool RecordHasNeighbour(const TAtom& atom, int neighbour);
int RecordBondCodeTo(const TAtom& atom, const TAtom& other);
bool RecordAromaticFlagTo(const TAtom& atom, const TAtom& other);
/// The 1-based position of a neighbour in the list; 0 when it is none.
int NeighbourSlot(const TAtom& atom, int neighbour);
/// The 1-based position of the first empty entry; 0 when the list is full.
int FirstFreeNeighbourSlot(const TAtom& atom);

// In these an unclassified `AromaticBond` is not a ring bond.
bool RecordHasAromaticBond(const TAtom& atom);
bool RecordHasRingBond(const TAtom& atom);
/// False for an atom without bonds.
bool RecordAllBondsCyclic(const TAtom& atom);
bool RecordIsAcyclic(const TAtom& atom);
/// More than two ring bonds.
bool RecordIsRingBranch(const TAtom& atom);
bool RecordIsAromaticBranch(const TAtom& atom);
bool RecordAllBondsAromatic(const TAtom& atom);
bool RecordIsSaturatedCarbon(const TAtom& atom);
/// A ring atom with a single or double chain bond.
bool RecordIsSubstitutedRingAtom(const TAtom& atom);
bool RecordIsCarbon(const TAtom& atom);

} // namespace qor::molecule
