#pragma once

#include "molecule/Atom.h"

#include <memory>
#include <optional>
#include <utility>
#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::molecule {

class TMolecule;

class TRing
{
public:
    /// A ring with that many free places.
    explicit TRing(int size = 0) : Atoms(size), Cycle(size) {}
    TRing(const TRing&) = default;
    TRing(TRing&&) = default;
    TRing& operator=(const TRing&) = default;
    TRing& operator=(TRing&&) = default;
    virtual ~TRing() = default;

    /// The ring of the given atoms, zeros left out; its `Cycle` is still to be ordered.
    static TRing CreatePacked(TAtomPath atoms);
    /// Nothing when there are fewer than three atoms or they cannot be ordered around a cycle.
    static std::optional<TRing> CreateFromPath(const TMolecule& molecule, TAtomPath path);
    /// A ring with the atoms of `ring` whose cycle starts b, a.
    static TRing CreateCycleFrom(const TMolecule& molecule, int a, int b, const TRing& ring);
    /// The ring that encloses two fused or bridged rings; nothing when their outline is no closed cycle.
    static std::optional<TRing> CreateEnvelope(const TRing& ring, const TMolecule& molecule, const TRing& other);
    /// Throws `EFail` when the stream holds no ring.
    static TRing CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Size() const { return static_cast<int>(Atoms.size()); }
    /// Adds free places up to the given size.
    void Grow(int size);
    /// Positions are 1-based; one beyond the size grows the ring.
    void SetAtom(int position, int atom);
    /// 0 outside 1 to `Size()`.
    int AtomAt(int position) const { return position >= 1 && position <= Size() ? Atoms[position - 1] : 0; }
    /// Fills a free place; in a full ring the highest atom falls off.
    void InsertSorted(int atom);
    /// The 1-based position in `Atoms`, or -1.
    int PositionOf(int atom) const;
    bool Contains(int atom) const { return PositionOf(atom) > 0; }

    /// 0 for an atom outside the ring.
    int NextInCycle(int atom) const { return StepInCycle(atom, 1); }
    int PreviousInCycle(int atom) const { return StepInCycle(atom, Size() - 1); }
    /// The atoms of bond 1 to `Size()` of the cycle; zeros for any other.
    std::pair<int, int> CycleBond(int position) const;
    bool HasCycleBond(int a, int b) const;

    bool SharesBondWith(const TMolecule& molecule, const TRing& other) const;
    bool SharesOneAtomWith(const TRing& other) const;
    bool SharesTwoBondsWith(const TRing& other) const;

    /// Smaller rings come first, then those with the lower atom numbers: -1, 0 or 1.
    virtual int CompareWith(const TRing& other) const;
    /// Fills `Cycle` from the bonds; false when some atom finds no place.
    virtual bool OrderAroundCycle(const TMolecule& molecule);

    TAtomPath Atoms; ///< Ascending; 0 is a free place.
    TAtomPath Cycle; ///< The same atoms around the ring, the lowest first.
    int SystemNumber = 0;
    bool IsAromatic = false;
    bool SharesBondPath = false; ///< Set by `MarkRingsSharingBonds`.

private:
    int StepInCycle(int atom, int steps) const;
};

/// Rings in the order of `CompareWith`, no two of them equal. A ring keeps its address while it is in the set.
/// A molecule's set owns its rings; a ring system borrows them from that set.
class TRings
{
public:
    TRings() = default;
    /// Owned rings are copied, as plain `TRing`s; borrowed ones stay borrowed.
    TRings(const TRings& other);
    TRings(TRings&&) = default;
    TRings& operator=(const TRings& other) { return *this = TRings(other); }
    TRings& operator=(TRings&&) = default;

    /// Throws `EFail` when the stream holds no ring set.
    static TRings CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(m_rings.size()); }
    bool IsEmpty() const { return m_rings.empty(); }
    /// The index is 0-based.
    TRing& operator[](int index) const { return *m_rings.at(index); }
    /// `for (TRing* ring : rings)`
    auto begin() const { return m_rings.begin(); }
    auto end() const { return m_rings.end(); }

    /// The index of an equal ring, or -1.
    int IndexOf(const TRing& ring) const;
    bool Contains(const TRing& ring) const { return IndexOf(ring) >= 0; }

    /// These answer the ring in the set, or null when an equal one was there already.
    TRing* Add(TRing ring) { return Add(std::make_unique<TRing>(std::move(ring))); }
    TRing* Add(std::unique_ptr<TRing> ring);
    TRing* AddBorrowed(TRing& ring);

    void RemoveAt(int index);
    void Clear();

    int SystemNumber = 0; ///< When the set is one ring system.

private:
    std::vector<TRing*>::const_iterator PlaceOf(const TRing& ring) const;
    bool Owns(const TRing* ring) const;

    std::vector<TRing*> m_rings;
    std::vector<std::unique_ptr<TRing>> m_owned;
};

/// System n is at index n - 1.
using TRingSystems = std::vector<TRings>;

} // namespace qor::molecule
