#pragma once

#include "molecule/Molecule.h"
#include "naming/Types.h"

#include <functional>

// The moves by which one tautomer of a structure becomes another.
namespace qor::naming {

/// Atom numbers.
using TShiftPath = std::vector<int>;

/// O, S, Se or Te with two bonds in use, or N with three.
bool IsTautomericAtom(const TAtom& atom);

/// The paths of a structure, in order, and a copy of it on which they can be applied.
class TChemCollection
{
public:
    static constexpr int MaxSelectablePaths = 16;

    virtual ~TChemCollection() = default;

    const TMolecule& Molecule() const { return m_molecule; }
    const std::vector<TShiftPath>& Paths() const { return m_paths; }
    int Count() const { return static_cast<int>(m_paths.size()); }
    void RemovePath(int index) { m_paths.erase(m_paths.begin() + index); }

    virtual void ApplyPath(int index, bool undo = false) = 0;
    virtual bool PathsCompatible(int a, int b) const = 0;

    /// Shows `Molecule` with each set of mutually compatible paths applied, the empty one included.
    void ForEachSelection(const std::function<void(const TMolecule&)>& visit);

protected:
    explicit TChemCollection(const TMolecule& molecule) : m_molecule(molecule) {}

    /// Keeps the bond a ring or chain bond. The configuration of a double bond at either end is forgotten.
    void SetBondOrder(int a, int b, int order);

    TMolecule m_molecule;
    std::vector<TShiftPath> m_paths;

private:
    void ExtendSelection(std::vector<int>& selected, const std::function<void(const TMolecule&)>& visit);
};

/// The six-membered rings whose other Kekulé form opens a way for a proton, as in pyridin-2-ol.
/// Each path starts with a double bond. The structure's rings must be perceived.
class TCASRingsCollection final : public TChemCollection
{
public:
    explicit TCASRingsCollection(const TMolecule& molecule);

    void ApplyPath(int index, bool undo = false) override;
    bool PathsCompatible(int a, int b) const override;
};

/// The paths X=Y-ZH along which a proton moves from Z to X: towards the later of O, S, Se, Te and N, or between two N.
class TCASChainCollection final : public TChemCollection
{
public:
    explicit TCASChainCollection(const TMolecule& molecule);

    void ApplyPath(int index, bool undo = false) override;
    bool PathsCompatible(int a, int b) const override;

    bool IsCompatibleWithAll(int index) const;
    bool NotNitrogenPair(int index) const;
    /// Higher for a proton that leaves an earlier element, and then for one that goes to a later one.
    int PathScore(int index) const;

private:
    void AddPathsFrom(const TAtom& acceptor, const TAtom& middle);
    bool AreEquivalent(const TShiftPath& a, const TShiftPath& b) const;
};

} // namespace qor::naming
