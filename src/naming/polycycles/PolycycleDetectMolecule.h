#pragma once

#include "naming/natural/AminoAcidDetectMolecule.h"

namespace qor::naming {

class TPolyCycleMolecule;

/// The stage that gives every ring part its candidate names.
class TPolycycleDetectMolecule : public TAminoAcidDetectMolecule
{
public:
    using TAminoAcidDetectMolecule::TAminoAcidDetectMolecule;

    /// Fills `RingParts`. False leaves a message, unless the search was stopped.
    bool DetectPolycyclicParts();
    /// Whether one suffix group has an R atom in each of the two parts.
    bool PrincipalGroupLinksParts(int partA, int partB, int code) const;

    int LastPart() const { return ChainPartCount + static_cast<int>(RingParts.size()); }
    /// By part number. Throws for a part that is no ring system.
    TPolyCycleMolecule& RingPart(int part) const;
    /// 0 for a system that is none of `RingParts`.
    int PartNumberOf(const TPolyCycleMolecule& system) const;

private:
    bool LiesInNaturalProduct(int part) const;
};

} // namespace qor::naming
