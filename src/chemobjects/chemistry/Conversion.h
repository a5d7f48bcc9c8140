#pragma once

#include "chemobjects/model/EdMol.h"
#include "lib/core/Exceptions.h"
#include "molecule/EdMolecule.h"

// From drawn structures to the molecules that chemistry works on. Atoms keep their order and their page coordinates;
// bend points are left out.
namespace qor::chemobjects {

enum class TConversionFailure
{
    Empty = 1,
    TooManyAtoms = 2,
    TooManyNeighbours = 3,
    UnexpandedLabels = 4,
    InvalidBentBonds = 5,
    UntypicalValence = 7,
    QueryFeatures = 8
};

class EConversion : public core::EFail
{
public:
    /// `what()` is the text for the user.
    explicit EConversion(TConversionFailure reason);

    TConversionFailure Reason;
};

struct TConversionOptions
{
    /// Label texts become R groups instead of being refused.
    bool LabelsAsGroups = false;
    /// Untypical valences and query features pass.
    bool Lenient = false;
    /// Each atom of the structure gets its number in the molecule, or 0, in tag 1.
    bool KeepAtomTags = false;
};

// These throw `EConversion`.

/// For calculations, which need real atoms of typical valence.
molecule::TEdMolecule CreateForCalculation(TEdMol& structure, TConversionOptions options = {});
/// For optimising in space: the same, and bent bonds are refused so that atom n is the structure's atom n - 1.
molecule::TEdMolecule CreateFromEdMol(TEdMol& structure);
/// For cleaning and numbering: every atom, whatever it is; bend points become carbons.
molecule::TEdMolecule CreateFromEdMolWhole(TEdMol& structure, bool keepAtomTags = false);
/// All the structures as one pattern to search with.
molecule::TQueryMolecule CreateQueryMolecule(std::span<TEdMol* const> structures);

} // namespace qor::chemobjects
