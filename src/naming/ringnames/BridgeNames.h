#pragma once

#include "naming/ringnames/BridgedFused.h"

#include <optional>

// The formula of a bridge is its atoms, two characters each, between the signs of its bonds: "-O -C -".
// The signs are "-", "=" and "%" for the orders 1 to 3, "<" for two single bonds and ">" for a single and a double.
namespace qor::naming {

/// A free valence of a bridge.
struct TYl
{
    int Position = 0; ///< The atom, counted from 1.
    int Code = 1;     ///< The rank of its sign.

    friend auto operator<=>(const TYl&, const TYl&) = default;
};

struct TBridgeFormula
{
    std::string Text;
    /// A valence that is not part of the signs at the two ends.
    std::optional<TYl> Middle;
};

/// Turns the bridge the way it is named and sets `Symmetric`. Nothing when it has too many free valences.
std::optional<TBridgeFormula> OrientBridge(const TMolecule& system, TBridgeChain& bridge);
/// "epoxy", "prop[1]eno", "(epoxymethano)"
std::string NameBridge(const TBridgeFormula& formula);
/// Both bridges of the reading have the same atoms, bonds and free valences.
bool BridgesIdentical(const TMolecule& system, const TBridgedFused& reading);

void ReverseBridgeChain(TBridgeChain& bridge);
std::string ReversedBridgeFormula(std::string_view formula);
/// Below 0 when a is preferred.
int CompareBridgeFormulas(std::string_view a, std::string_view b);

} // namespace qor::naming
