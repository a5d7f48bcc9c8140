#pragma once

#include "molecule/StoreMolecule.h"
#include "naming/Types.h"

namespace qor::naming {

/// The base of the molecules on which the naming stages work.
class TIUResearchMolecule : public molecule::TStoreMoleculeWithXY
{
public:
    using TStoreMoleculeWithXY::TStoreMoleculeWithXY;
};

} // namespace qor::naming
