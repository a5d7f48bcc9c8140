#pragma once

#include "naming/assembly/NameItem.h"
#include "naming/sugars/SugarPresentation.h"

#include <span>

// Hanging prefixes and words into the name of a monosaccharide unit.
// Every `Attach` routine takes the combination of `item`, and does nothing when there is none.
namespace qor::naming {

struct TGlycosylOptions
{
    /// The anomeric position of a glycosyl group that is cited with an arrow; else 0.
    int LinkPosition = 0;
    /// The unit is the parent, so that an ester can be cited as one.
    bool OnParent = false;
    bool EsterOxygen = false;
    /// The substituent is the aglycone of a glycoside.
    bool Aglycone = false;
};

/// Attaches the substituent on one atom of the unit.
void AttachGlycosylPrefix(int atom, const TSugarParentPresentation& unit, const TGlycosylOptions& options,
                          TCombineItem& parent, TJustIUPACItem& item);
/// Attaches one substituent that bridges these oxygens.
void AttachSugarLocants(std::span<const int> oxygens, TCombineItem& parent, TJustIUPACItem& item,
                        const TSugarParentPresentation& unit);
/// Adds "deoxy", "anhydro", "thio", "seleno" and "telluro".
void AddSugarModifications(const TSugarParentPresentation& unit, TCombineItem& parent);
/// CAS: an ester on all the free hydroxy groups needs no locants.
void ClearSugarGroupLocants(const TSugarParentPresentation& unit, TCombineItem& parent);

} // namespace qor::naming
