#pragma once

#include "molecule/MoleculesCollection.h"
#include "tautomers/engine/TautomerMolecule.h"

#include <functional>

namespace qor::tautomers {

/// How a rule judges the form that it started from and the one that it made.
struct TOutcome
{
    TStability Parent = TStability::Mixed;
    TStability Child = TStability::Mixed;
};

inline constexpr TOutcome NewFormFavoured{TStability::Unstable, TStability::Stable};
inline constexpr TOutcome EquallyFavoured{TStability::Mixed, TStability::Mixed};

/// The forms that a search has found, in the order of their molecule codes. They share one atom numbering.
class TTautomerCollection : public molecule::TMoleculesCollection
{
public:
    TTautomerMolecule& At(int index) const { return static_cast<TTautomerMolecule&>((*this)[index]); }
    /// For going through the forms while rules add to them.
    std::vector<TTautomerMolecule*> Snapshot() const;
    /// Empties the collection.
    TTautomerList TakeAll();
    /// The input form always stays.
    void RemoveDerivedIf(const std::function<bool(const TTautomerMolecule&)>& test);

    /// Judges the parent and adds the child, unless its moves failed.
    void Offer(TTautomerMolecule& parent, std::unique_ptr<TTautomerMolecule> child, TOutcome outcome);
    /// Adds a valid form that is not here yet. It stays on its parent's level when that was judged mixed.
    void AddIfNew(std::unique_ptr<TTautomerMolecule> form, TStability parentStability);
    /// Whether the form is here already; the one that is then learns where the candidate came from.
    bool FindDuplicate(TTautomerMolecule& candidate);

    bool MoleculesEqual(molecule::TMolecule& a, molecule::TMolecule& b) const override;

    int LevelCount = 0;       ///< The highest level so far.
    bool FullCompare = false; ///< Forms that differ only in their numbering are equal.

private:
    void AssignLevel(TTautomerMolecule& form, TStability parentStability);
};

} // namespace qor::tautomers
