#pragma once

#include <cstdint>

namespace qor::molecule {
class TMolecule;
}

namespace qor::tautomers {

/// A hash of where the hydrogens sit on the skeleton, whatever the numbering of the atoms.
/// Equal structures have equal fingerprints; different ones nearly never do.
std::uint64_t HydrogenFingerprint(const molecule::TMolecule& structure);

} // namespace qor::tautomers
