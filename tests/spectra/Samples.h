#pragma once

#include "../../tools/samples/Sample1D.h"
#include "../../tools/samples/Sample2D.h"
#include "document/model/ObjectRegistry.h"
#include "lib/core/MemStream.h"
#include "spectra/Registration.h"

namespace qor::spectra {

inline std::string StoredForm(const graphics::TGraphObject& object)
{
    core::TMemStream stream;
    document::WriteGraphObject(stream, object);
    return stream.Bytes();
}

/// The picture must have the styles that the bytes refer to. Null when they are refused.
inline std::unique_ptr<graphics::TGraphObject> Loaded(std::string_view bytes, document::TPicture& picture)
{
    RegisterSpectrumObjects();
    core::TFixedMemStream stream(bytes);
    return document::ReadGraphObject(stream, &picture);
}

} // namespace qor::spectra
