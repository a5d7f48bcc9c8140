#pragma once

// A bond code is ten times the stereo mark plus the kind. 0 is no bond and negative codes are query bonds.
namespace qor::molecule {

inline constexpr int NoBond = 0;

// Kinds.
inline constexpr int RingSingle = 1;
inline constexpr int RingDouble = 2;
inline constexpr int RingTriple = 3;
inline constexpr int AromaticBond = 4; ///< As drawn; classifying turns it into a single bond with the aromatic flag.
inline constexpr int ChainSingle = 5;
inline constexpr int ChainDouble = 6;
inline constexpr int ChainTriple = 7;
inline constexpr int RingCoordinating = 8;
inline constexpr int ChainCoordinating = 9;

// Stereo marks, as seen from the atom that holds the code.
inline constexpr int NoStereoMark = 0;
inline constexpr int DownAtNarrowEnd = 1;
inline constexpr int UpAtNarrowEnd = 2;
inline constexpr int DownAtWideEnd = 3;
inline constexpr int UpAtWideEnd = 4;
inline constexpr int UpAtBothEnds = 5;
inline constexpr int DownAtBothEnds = 6;
inline constexpr int CoordinatingSecondEnd = 9;

// Query bonds.
inline constexpr int QueryAnyBond = -1;
inline constexpr int QueryChainBond = -2;
inline constexpr int QueryRingBond = -3;
inline constexpr int QueryAromaticBond = -4; ///< Single or aromatic, double or aromatic.
inline constexpr int QuerySingleOrDouble = -5;

constexpr int MakeBondCode(int mark, int kind)
{
    return mark * 10 + kind;
}

/// Codes of 0 and below count as chain single bonds.
constexpr int BondKind(int code)
{
    return code > 0 ? code % 10 : ChainSingle;
}

constexpr int StereoMarkOf(int code)
{
    return code > 0 ? code / 10 : NoStereoMark;
}

constexpr bool IsQueryBondCode(int code)
{
    return code < 0;
}

constexpr bool HasStereoMark(int code)
{
    return StereoMarkOf(code) >= DownAtNarrowEnd && StereoMarkOf(code) <= DownAtBothEnds;
}

constexpr bool HasAnyStereoMark(int code)
{
    return StereoMarkOf(code) != NoStereoMark && StereoMarkOf(code) != CoordinatingSecondEnd;
}

constexpr bool IsUpStereoMark(int code)
{
    const int mark = StereoMarkOf(code);
    return mark == UpAtNarrowEnd || mark == UpAtWideEnd || mark == UpAtBothEnds;
}

constexpr bool IsDownStereoMark(int code)
{
    return HasStereoMark(code) && !IsUpStereoMark(code);
}

constexpr bool IsSingleBondKind(int code)
{
    return BondKind(code) == RingSingle || BondKind(code) == ChainSingle;
}

constexpr bool IsDoubleBondKind(int code)
{
    return BondKind(code) == RingDouble || BondKind(code) == ChainDouble;
}

constexpr bool IsTripleBondKind(int code)
{
    return BondKind(code) == RingTriple || BondKind(code) == ChainTriple;
}

constexpr bool IsCoordinatingBondKind(int code)
{
    return BondKind(code) == RingCoordinating || BondKind(code) == ChainCoordinating;
}

constexpr bool IsRingBondKind(int code)
{
    return (BondKind(code) >= RingSingle && BondKind(code) <= AromaticBond) || BondKind(code) == RingCoordinating;
}

/// 2 or 3 for double and triple bonds, 1 for all others.
constexpr int BondOrderOfCode(int code)
{
    return IsDoubleBondKind(code) ? 2 : IsTripleBondKind(code) ? 3 : 1;
}

/// What the bond takes of an atom's valence: its order, and nothing when it is coordinating.
constexpr int BondValence(int code)
{
    return IsCoordinatingBondKind(code) ? 0 : BondOrderOfCode(code);
}

/// The chain kind that corresponds to a ring kind; any other code comes back as it is.
constexpr int ChainFormOfBondKind(int code)
{
    if (!IsRingBondKind(code))
        return code;
    return IsCoordinatingBondKind(code) ? ChainCoordinating : ChainSingle - 1 + BondOrderOfCode(code);
}

/// The code as seen from the bond's other atom.
constexpr int ReverseBondCode(int code)
{
    constexpr int NarrowToWide = DownAtWideEnd - DownAtNarrowEnd;
    const int mark = StereoMarkOf(code);
    if (mark == DownAtNarrowEnd || mark == UpAtNarrowEnd)
        return MakeBondCode(mark + NarrowToWide, BondKind(code));
    if (mark == DownAtWideEnd || mark == UpAtWideEnd)
        return MakeBondCode(mark - NarrowToWide, BondKind(code));
    if (HasStereoMark(code) || !IsCoordinatingBondKind(code))
        return code;
    return MakeBondCode(mark == CoordinatingSecondEnd ? NoStereoMark : CoordinatingSecondEnd, BondKind(code));
}

} // namespace qor::molecule
