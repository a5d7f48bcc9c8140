#pragma once

#include <string>

namespace qor::molecule {
class TMolecule;
}

namespace qor::shell {

/// As a molfile. On failure an existing file stays as it was.
[[nodiscard]] bool SaveMoleculeFile(const molecule::TMolecule& source, const std::string& fileName);

} // namespace qor::shell
