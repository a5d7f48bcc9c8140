#pragma once

namespace qor::chemobjects {

/// Lets documents read structures, monomers and their styles. May be called more than once.
void RegisterChemObjects();

} // namespace qor::chemobjects
