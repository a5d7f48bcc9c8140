#include "spectra/Registration.h"

#include "document/model/ObjectRegistry.h"
#include "spectra/table/GraphTable.h"
#include "spectra/twod/GraphSpectrum.h"

namespace qor::spectra {

void RegisterSpectrumObjects()
{
    document::RegisterObjectReader(graphics::TObjectType::Table, document::ReadObject<TGraphTable>);
    document::RegisterObjectReader(graphics::TObjectType::Spectrum2D, document::ReadObject<TD2GraphSpectrum>);
}

} // namespace qor::spectra
