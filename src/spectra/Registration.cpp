#include "spectra/Registration.h"

#include "document/model/ObjectRegistry.h"
#include "spectra/oned/GraphSpectrum.h"
#include "spectra/oned/lines/GrSpectrum.h"
#include "spectra/table/GraphTable.h"
#include "spectra/twod/GraphSpectrum.h"

namespace qor::spectra {

using namespace document;
using graphics::TObjectType;

namespace {

/// Tables once shared the code of the proton spectra; they are told by their three styles.
std::unique_ptr<TGraphObject> ReadOlderProtonSpectrumOrTable(core::TBaseStream& stream, TPicture* picture)
{
    constexpr int StyleCountOffset = 3, StylesOfTable = 3;
    const int start = stream.GetPosition();
    stream.SkipBytes(StyleCountOffset);
    const bool isTable = stream.ReadInt16() == StylesOfTable;
    stream.SeekTo(start);
    return isTable ? ReadObject<TGraphTable>(stream, picture) : ReadObject<THNMRSpectrum>(stream, picture);
}

} // namespace

void RegisterSpectrumObjects()
{
    RegisterObjectReader(TObjectType::Table, ReadObject<TGraphTable>);
    RegisterObjectReader(TObjectType::OldHNMRSpectrum, ReadOlderProtonSpectrumOrTable);
    RegisterObjectReader(TObjectType::OldCNMRSpectrum, ReadObject<TCNMRSpectrum>);
    RegisterObjectReader(TObjectType::NMRSpectrum, ReadObject<TGrSpectrum>);
    RegisterObjectReader(TObjectType::Spectrum, ReadObject<TGraphSpectrum>);
    RegisterObjectReader(TObjectType::SpectrumVariant, ReadObject<TGraphSpectrum>);
    RegisterObjectReader(TObjectType::Spectrum2D, ReadObject<TD2GraphSpectrum>);
}

} // namespace qor::spectra
