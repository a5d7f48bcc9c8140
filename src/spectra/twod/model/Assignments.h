#pragma once

#include "spectra/twod/model/Collections.h"

// Which atoms explain a peak, and which peaks belong to an atom. A mark is the text by which labels name an atom.
namespace qor::spectra {

struct TD2NPeak2Atoms
{
    int Peak = 0;
    TD2SortedIntegerColl Atoms;

    int Key() const { return Peak; }
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

struct TD2NAtom2Peaks
{
    int Atom = 0;
    std::string Mark;
    TD2SortedIntegerColl Peaks;

    int Key() const { return Atom; }
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

struct TD2NPeak2NAtomNAtoms
{
    int Peak = 0;
    /// X is the first atom and Y the second.
    TD2SortedPointColl AtomPairs;

    int Key() const { return Peak; }
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

struct TD2NAtomNAtom2Peaks
{
    int Atom1 = 0;
    std::string Mark1;
    int Atom2 = 0;
    std::string Mark2;
    TD2SortedIntegerColl Peaks;

    std::pair<int, int> Key() const { return {Atom1, Atom2}; }
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

/// An assignment of single atoms, indexed both ways.
struct TD2AssignSet
{
    TD2SortedTable<TD2NPeak2Atoms> Peak2Atoms;
    TD2SortedTable<TD2NAtom2Peaks> Atom2Peaks;

    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

struct TD2AssignList
{
    /// Two independent assignments of the same peaks.
    TD2AssignSet Set1;
    TD2AssignSet Set2;
    TD2SortedTable<TD2NPeak2NAtomNAtoms> Peak2AtomPairs;
    TD2SortedTable<TD2NAtomNAtom2Peaks> AtomPair2Peaks;

    /// Older forms lack the pairs, or both them and the second set.
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

/// The marks of the second set, of the first and of each pair, as in "(2, 10) (H2) (H3, C3)".
std::string AssignmentText(const TD2AssignList& assignments, int peak);

} // namespace qor::spectra
