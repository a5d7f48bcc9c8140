#pragma once

#include "services/smiles/Elements.h"

#include <array>
#include <cstdint>
#include <span>
#include <stdexcept>

namespace qor::smiles {

inline constexpr int MaxAtoms = 256;
inline constexpr int MaxBonds = 256;
inline constexpr int MaxNeighbours = 8;
/// Rings are numbered 0 to 99.
inline constexpr int RingNumberCount = 100;
inline constexpr int HydrogensNotGiven = -1;

/// A structure or a text that cannot be converted; `what` is the reason, and may be empty.
class ESmilesError : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

enum class TBondType : std::uint8_t
{
    Removed,
    Single,
    Double,
    Triple,
    Aromatic
};

enum class TBondStereo : std::uint8_t
{
    None,
    Up,
    Down,
    Either ///< A double bond without a configuration.
};

/// Numbered as in a molfile.
enum class TRadical : std::uint8_t
{
    None,
    Singlet,
    Doublet,
    Triplet
};

/// Both kinds of stereo refer to the order of the neighbour list, with an implicit hydrogen last.
enum class TAtomStereo : std::int8_t
{
    EndReversed = -2, ///< The end of a double bond; see `SideOfNeighbour`.
    End = -1,
    None = 0,
    Clockwise = 1, ///< Seen from the first neighbour: "@@".
    Anticlockwise = 2
};

struct TVector
{
    double X = 0;
    double Y = 0;
    double Z = 0;

    TVector operator+(TVector v) const { return {X + v.X, Y + v.Y, Z + v.Z}; }
    TVector operator-(TVector v) const { return {X - v.X, Y - v.Y, Z - v.Z}; }
    TVector operator*(double factor) const { return {X * factor, Y * factor, Z * factor}; }
    double Dot(TVector v) const { return X * v.X + Y * v.Y + Z * v.Z; }
    TVector Cross(TVector v) const { return {Y * v.Z - Z * v.Y, Z * v.X - X * v.Z, X * v.Y - Y * v.X}; }
};

struct TNeighbour
{
    std::uint16_t Atom = 0;
    std::uint16_t Bond = 0;
};

struct TSmilesAtom
{
    int Element = Element::None; ///< `None` marks a removed atom.
    int MassNumber = 0;          ///< 0 for the natural mixture.
    int Charge = 0;
    TRadical Radical = TRadical::None;
    TAtomStereo Stereo = TAtomStereo::None;
    int Hydrogens = HydrogensNotGiven;
    int Valence = 0; ///< The code of a molfile's valence field.
    int Degree = 0;
    std::array<TNeighbour, MaxNeighbours> List{}; ///< In the order in which the bonds were added.
    TVector Position;

    std::span<const TNeighbour> Neighbours() const { return {List.data(), static_cast<std::size_t>(Degree)}; }
    /// Places count from 0; `Degree` when the atom is no neighbour.
    int PlaceOf(int atom) const;
    bool HasParity() const { return Stereo > TAtomStereo::None; }
    bool IsDoubleBondEnd() const { return Stereo < TAtomStereo::None; }
};

struct TSmilesBond
{
    TBondType Type = TBondType::Removed;
    TBondStereo Stereo = TBondStereo::None;
    int First = 0; ///< The narrow end of a wedge.
    int Second = 0;

    bool IsWedge() const { return Stereo == TBondStereo::Up || Stereo == TBondStereo::Down; }
    /// 1 for an aromatic bond.
    int Order() const { return Type == TBondType::Aromatic ? 1 : static_cast<int>(Type); }
};

/// Something for each atom or bond, indexed by its number.
template <typename T>
using TPerAtom = std::array<T, MaxAtoms + 1>;
template <typename T>
using TPerBond = std::array<T, MaxBonds + 1>;

/// The structure between a molfile and a SMILES. Atoms and bonds are numbered from 1 and never move.
/// What does not fit is refused with `ESmilesError`.
struct TSmilesMolecule
{
    int AtomCount = 0;
    int BondCount = 0;
    int ChiralFlag = 0;
    TPerAtom<TSmilesAtom> Atoms{};
    TPerBond<TSmilesBond> Bonds{};

    std::span<TSmilesAtom> AllAtoms() { return std::span(Atoms).subspan(1, AtomCount); }
    std::span<const TSmilesAtom> AllAtoms() const { return std::span(Atoms).subspan(1, AtomCount); }
    std::span<TSmilesBond> AllBonds() { return std::span(Bonds).subspan(1, BondCount); }
    std::span<const TSmilesBond> AllBonds() const { return std::span(Bonds).subspan(1, BondCount); }

    int AddAtom(const TSmilesAtom& atom);
    /// Keeps the next place of an atom's list free for a bond that is added later.
    int ReservePlace(int atom);
    int AddBond(const TSmilesBond& bond) { return AddBond(bond, ReservePlace(bond.First)); }
    int AddBond(const TSmilesBond& bond, int placeAtFirst);
    /// Whether a bond between the two would be a new one between two different atoms.
    bool CanJoin(int a, int b) const;

    int CountBonds(const TSmilesAtom& atom, TBondType type) const;
    int BondOrderSum(const TSmilesAtom& atom) const;
    bool IsAromatic(const TSmilesAtom& atom) const { return CountBonds(atom, TBondType::Aromatic) > 0; }
    bool IsStereoDoubleBond(const TSmilesBond& bond) const;
    /// The number of atoms of the smallest ring through the bond, or 0.
    int SmallestRing(int bond, bool aromaticOnly) const;
};

/// What the atom's bonds, charge and unpaired electrons take of its normal valence.
int UsedValence(const TSmilesMolecule& molecule, const TSmilesAtom& atom);
/// Negative for an atom beyond its normal valence.
int ImplicitHydrogens(const TSmilesMolecule& molecule, const TSmilesAtom& atom);

/// What the stereo becomes when two neighbours change places.
TAtomStereo Inverted(TAtomStereo stereo);

/// The parity for the four neighbours taken in the order of their keys.
TAtomStereo ParityInOrder(TAtomStereo parity, const std::array<int, 4>& keys);
/// Translates between the parity of the neighbour list and that of a molfile, which goes by atom numbers.
TAtomStereo ParityByAtomNumbers(const TSmilesMolecule& molecule, const TSmilesAtom& atom);
/// Positive when the last three corners run clockwise as seen from the first.
double SignedVolume(const std::array<TVector, 4>& corners);
/// Where the implicit hydrogen of an atom with three neighbours lies.
TVector FourthCorner(TVector centre, const std::array<TVector, 4>& corners);

/// The side, -1 or +1, of a stereo double bond on which the neighbour at a place of `end` lies; 0 for `otherEnd`.
/// The sides of the two ends are counted in opposite senses: negate one to compare them.
int SideOfNeighbour(const TSmilesAtom& end, int otherEnd, int place);

} // namespace qor::smiles
