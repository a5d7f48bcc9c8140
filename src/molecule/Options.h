#pragma once

#include <utility>

// Switches of the molecule model. Each program and library has its own set; change them with a `TOptionScope`.
namespace qor::molecule {

/// `CreateFragment` turns a cut bond into implicit hydrogens instead of making its atom a radical.
inline bool BrokenBondsToHydrogens = false;
/// Two rings that share exactly one atom belong to one ring system.
inline bool SpiroJoinsRingSystems = false;
/// Bond matching compares stereo marks, and molecule codes record them.
inline bool StereoMatching = true;
/// `SameStructure` first compares the `CodeText` of the two molecules.
inline bool FormulaPrecheck = true;
/// `MatchPattern` answers at once for a pair of which either atom is already mapped.
inline bool MappedPairShortcut = false;

/// Sets a switch until the end of the scope.
class [[nodiscard]] TOptionScope
{
public:
    TOptionScope(bool& option, bool value) : m_option(option), m_saved(std::exchange(option, value)) {}
    ~TOptionScope() { m_option = m_saved; }
    TOptionScope(const TOptionScope&) = delete;
    TOptionScope& operator=(const TOptionScope&) = delete;

private:
    bool& m_option;
    bool m_saved = false;
};

} // namespace qor::molecule
