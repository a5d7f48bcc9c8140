#pragma once

namespace qor::spectra {

/// Makes the objects of this folder known to the document reader.
void RegisterSpectrumObjects();

} // namespace qor::spectra
