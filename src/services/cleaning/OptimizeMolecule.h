#pragma once

#include "molecule/CoordMolecule.h"
#include "platform/system/Points.h"
#include "services/cleaning/Geometry.h"

namespace qor::cleaning {

using molecule::TAtomMap;
using molecule::TAtomPath;
using molecule::TAtomSet;
using molecule::TNeighbourEntry;
using molecule::TRing;

/// The length of every bond in a cleaned drawing.
inline constexpr double BondLength = 10;

/// Atoms that span the main ring of a bridged system, with the bridgeheads that they hang on.
struct TBridge
{
    bool Contains(int atom) const;

    TAtomPath Atoms;
    TRing MainRing;
};

/// A molecule that lays itself out: rings as regular polygons, chains as zigzags.
///
/// The real coordinates are the working ones, which are being built. The atoms' integer `X` and `Y` are the drawn
/// ones, which only steer choices: the order of substituents and the sides of a bond.
class TOptimizeMolecule : public molecule::T3DCoordMolecule
{
public:
    /// Throws `EFail` for more than `MaxAtoms` atoms.
    explicit TOptimizeMolecule(molecule::T3DCoordMolecule source);

    /// Lays out every fragment and sets them side by side.
    void Clean();

    TPlanePoint At(int atom) const { return {Position(atom).X, Position(atom).Y}; }

private:
    /// Indexes into `m_rings`.
    using TRingGroup = std::vector<std::size_t>;

    /// The directions in which an atom's new neighbours go.
    struct TFan
    {
        double First = 0;
        double Step = 0;
    };

    /// An atom's neighbours when the growth reaches it.
    struct TNeighbours
    {
        TAtomPath Kept;
        TAtomPath New;
    };

    /// The two sides of a chain bond, each beginning with its end of the bond.
    struct THinge
    {
        TAtomPath Moving;
        TAtomPath Fixed;
        /// The moving side can be mirrored in the bond without becoming another compound.
        bool Flips = false;
    };

    auto BondsOf(int atom) const { return Atom(atom).Bonds(); }
    TPlanePoint Drawn(int atom) const;
    void MoveTo(int atom, TPlanePoint point) { Position(atom) = {point.X, point.Y, 0}; }
    /// Gives the atom its final position, unless it has one.
    void Place(int atom, TPlanePoint point);
    /// `start` and all that can be reached from it without passing `barrier`.
    TAtomPath Branch(int barrier, int start) const;

    // The driver.
    void CleanFragment();
    void LoadDrawnCoordinates();
    TRect FragmentBounds(int fragment) const;
    void ShiftFragment(int fragment, int dx, int dy);

    // Bridged systems.
    void PrepareBridgedSystems();
    void RemoveEnvelopeRings();
    void AddEnvelopeRing(TRingGroup& system);
    void BuildBridges(const TRingGroup& system);
    std::size_t ChooseMainRing(const TRingGroup& system) const;
    double MainRingScore(const TRingGroup& system, const TRing& ring) const;
    TAtomSet BridgeSet(const TRingGroup& system, const TRing& mainRing) const;
    void PackRings();

    // Rings.
    int LayOutRingAssemblies();
    void GrowFusedRings(std::vector<int>& ringAssemblies, int assembly);
    bool AddSpiroRing(std::vector<int>& ringAssemblies, int assembly);
    int CompareRingsForLayout(const TRing& a, const TRing& b) const;
    TPlanePoint RingCentroid(const TRing& ring) const;
    void PlaceRing(const TRing& ring, TPlanePoint reference);
    void PlaceFirstRing(const TRing& ring, TPlanePoint centre);
    void PlaceFusedRing(const TRing& ring, int first, TPlanePoint reference);
    void PlaceSpiroRing(const TRing& ring, int shared, TPlanePoint reference);
    void PlaceAround(const TRing& ring, int start, TPlanePoint centre, double radius, double angle, int sense);
    void ExtendPlacedTriples(const TRing& ring);
    void CloseRing(const TRing& ring);
    TAtomPath PlacedCorners(const TRing& ring) const;
    double OpenCornerAngle(const TRing& ring, const TAtomPath& corners) const;
    void PlaceAtCorner(int atom, int corner, int before, double length, double angle,
                       std::optional<TPlanePoint> inside);

    // Bridges.
    void PlaceBridges();
    void PlaceBridge(const TBridge& bridge);
    void PlaceSimpleBridge(const TAtomPath& path);
    void PlaceBridgeArm(const TBridge& bridge, const TAtomPath& path, int bridgehead, TPlanePoint middle);
    TAtomPath BridgePath(const TBridge& bridge, int from, int to) const;
    double BridgeSpread(const TBridge& bridge, int atom, TPlanePoint candidate) const;

    // Cages that polygons and bridges cannot draw.
    void RepairRingSystems();
    TAtomPath RingSystemOf(int atom) const;
    bool IsSoundlyDrawn(const TAtomPath& system) const;

    // LargeRings.cpp
    void KeepRingDoubleBondIsomers();
    bool RingIsomerChanged(const TRing& ring, int first) const;
    void DentRing(const TRing& ring, int first);

    // Chains.
    void LayOutChains(int assemblyCount);
    int LargestAssembly(int assemblyCount) const;
    int ChooseStartAtom() const;
    int MostConnectedAtom() const;
    int Eccentricity(int atom) const;
    void PlaceAssembly(int assembly, int anchor, TPlanePoint target);
    TAtomPath GrowthOrder(const TAtomPath& atoms) const;
    void MoveAssembly(const TAtomPath& atoms, int anchor, TPlanePoint target);
    void GrowFrom(int start);
    void KeepDoubleBondIsomers();
    bool IsomerChanged(int a, int b) const;

    // Branches that collide.
    void UntangleBranches();
    bool HasAtomsWithin(double distance) const;
    bool HasDoubledBond() const;
    std::vector<THinge> Hinges() const;
    void RestoreBondLength(const THinge& hinge);
    bool FlipBestBranch(const std::vector<THinge>& hinges);

    // The neighbours of one atom.
    int PlaceNeighbours(int atom, int previous);
    TNeighbours SplitNeighbours(int atom, int previous) const;
    bool IsLinear(int atom) const;
    TFan ChooseFan(int atom, int previous, int reference, const TNeighbours& neighbours) const;
    double ZigzagDirection(int atom, int previous, int reference, int next) const;
    double ExoDirection(int atom) const;
    std::vector<TPlanePoint> FanPositions(int atom, TFan fan, std::size_t count) const;
    TPlanePoint AvoidPlacedAtoms(TPlanePoint from, TPlanePoint candidate) const;
    float Clearance(TPlanePoint point) const;
    TMeanPoint PlacedNeighbourCentre(int atom) const;
    TMeanPoint RingsCentre(int atom) const;
    TAtomPath OrderNeighboursByDrawing(int atom, int reference, TAtomPath neighbours) const;
    std::vector<TPlanePoint> OrderPositionsByAngle(int atom, int reference, std::vector<TPlanePoint> points) const;

    /// The rings to draw: the perceived ones, with each bridged system reduced to its main ring.
    std::vector<TRing> m_rings;
    std::vector<TBridge> m_bridges;
    TAtomSet m_placed;
    /// Corners of large rings that point inwards.
    TAtomSet m_dented;
    /// 0 for an atom in no ring; negative once the assembly has been positioned.
    TAtomMap m_assemblies;
};

} // namespace qor::cleaning
