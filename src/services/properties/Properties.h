#pragma once

#include "services/properties/AdditiveMolecule.h"

// Properties are numbered from 0: the listed models, then five that derive from models, then three masses.
namespace qor::properties {

struct TPropertyValue : TEstimate
{
    std::string Unit; ///< Markup.
};

/// "name/label;" for each property; empty when no model is listed.
std::string PropertyListText(const TModels& models);

/// Only the masses do, and only they take a structure of several fragments.
bool AcceptsGenericAtoms(const TModels& models, int index);

std::optional<TPropertyValue> CalculateIndexedProperty(const TModels& models, int index,
                                                       molecule::TMolecule& structure);

/// The value, to as many decimals as its error warrants, the error and the unit; in Windows-1252.
std::string FormatProperty(const TPropertyValue& property);

} // namespace qor::properties
