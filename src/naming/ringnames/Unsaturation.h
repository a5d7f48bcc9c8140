#pragma once

#include "naming/assembly/NameItem.h"

// The multiple bonds of von Baeyer and spiro names. A bond is coded as its lower locant, followed by the higher one
// unless that is the next; `TIUPACItem::PairSeparator` stands between bonds.
namespace qor::naming {

struct TUnsaturationTexts
{
    std::string Doubles;
    std::string Triples;

    bool IsEmpty() const { return Doubles.empty() && Triples.empty(); }
};

TUnsaturationTexts UnsaturationLocants(const TMolecule& system, const TIUPACItem& item);
/// Stores them as the item's locant pairs, unless it is a fusion name.
void SetVonBaeyerUnsaturation(const TMolecule& system, TIUPACItem& item);

/// The item's name as "cyclohexa-1,3-diene".
std::string InsertUnsaturationEndings(const TIUPACItem& item, bool omitSingleLocant = false);
/// The item's name as "1,3-cyclohexadiene".
std::string PrefixUnsaturationLocants(const TIUPACItem& item, bool omitSingleLocant = false);

} // namespace qor::naming
