#pragma once

#include "molecule/Line.h"
#include "molecule/StoreMolecule.h"
#include "services/labels/Substituents.h"

namespace qor::labels {

/// Describes each atom by its surroundings, sphere after sphere: the methyl carbon of ethanol is "C /C/O//".
/// Cis and trans surroundings get different codes, mirror images the same.
class TLabelCodeMolecule : public molecule::TStoreMoleculeWithXY
{
public:
    /// Unknown elements become carbon and query bonds single; the bonds beside double bonds get stereo marks.
    explicit TLabelCodeMolecule(molecule::TMolecule source);

    /// The smaller of the atom's code and that of its mirror image.
    std::string LabelCode(int atom);

    /// Only six-membered rings count.
    bool IsAromaticRing(const molecule::TRing& ring) const override;
    std::string AtomCodeSymbol(int atom) const;
    /// Deuterium counts as heavy.
    int HeavyDegree(int atom) const;

    // For sorting substituents; the answers depend on how far the current code has got.

    /// The steps that go on from an atom which was reached from `parent` at that depth.
    TSubstCollection Substituents(int parent, int atom, int depth);
    /// Whether two bare atoms of one ring see the same on their ways to each of its unvisited branch points.
    bool RingPositionsSymmetric(int a, int b) const;
    TSubstCash& Cache() { return m_cache; }

private:
    enum class TReading
    {
        Normal,
        Mirrored,
        WithoutStereo
    };

    /// A place in the code: a step, or the punctuation that stands there instead.
    struct TCodePosition
    {
        TSubstItem Step;
        char Punctuation = 0;
    };

    std::string BuildCode(int root, TReading reading);
    void NumberSpheres(int root);
    std::vector<TCodePosition> CollectPositions(int root);
    TSubstCollection SubstituentsCached(int parent, int atom, int depth);
    /// Also decides whether the step is a closure.
    std::string BondAndAtomText(TSubstItem& step) const;
    std::string_view BondSymbol(const molecule::TNeighbourEntry& bond, int depth) const;

    void PerceiveDoubleBondStereo();
    void MarkDoubleBondsFrom(int start);
    void AssignDoubleBondMarks(int a, int b);
    /// The side of the bond, 1 or -1, whose substituents point up; nothing when marks contradict each other.
    std::optional<int> DecideDoubleBondSides(int a, int b, const molecule::TLine& line);
    int SideOfCarbonylOxygen(int atom, const molecule::TLine& line) const;
    int SideOfSmallestNeighbour(int a, int b, const molecule::TLine& line);

    molecule::TAtomMap m_spheres; ///< 1 for the root, 0 for atoms of other fragments.
    molecule::TAtomSet m_visited;
    TSubstCash m_cache;
    TReading m_reading = TReading::Normal;
    int m_nesting = 0; ///< The calls of `Substituents` in progress.
};

} // namespace qor::labels
