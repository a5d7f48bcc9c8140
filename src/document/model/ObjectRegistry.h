#pragma once

#include "document/model/Picture.h"

namespace qor::document {

/// While an older file is read: it has no page colours, page options, hyperlinks or bitmaps, whatever its flags say.
inline bool DocumentLacksExtensions = false;
/// While an older file is read: its bitmaps are in the document's list only.
inline bool DocumentLacksPictureBitmaps = false;
/// Cleared whenever an object is left out because it cannot be read. Whoever opens a file sets it first.
inline bool AllObjectsRead = true;

/// Gets a stream that holds nothing but the object's payload. Answers null or throws `EFail` when that is damaged.
using TObjectReader = std::unique_ptr<TGraphObject> (*)(core::TBaseStream& stream, TPicture* picture);

/// The shapes, text, bitmaps and groups are known from the start. A later reader replaces an earlier one.
/// The object read is given the type code, except by the two old spectrum codes, whose readers choose a current one.
void RegisterObjectReader(TObjectType typeCode, TObjectReader reader);

/// A `TObjectReader` for a class that has a constructor from a stream and a picture.
template <std::derived_from<TGraphObject> Object>
std::unique_ptr<TGraphObject> ReadObject(core::TBaseStream& stream, TPicture* picture)
{
    auto object = std::make_unique<Object>(stream, picture);
    if constexpr (requires { object->ReadPayloads(stream); })
        object->ReadPayloads(stream);
    return object;
}

/// Type code, payload length and payload.
void WriteGraphObject(core::TBaseStream& stream, const TGraphObject& object);
/// Goes on behind the payload whatever it held. Null for an object whose reader failed; a code without a reader gives
/// an invisible object that writes its payload back unchanged. The caller revalidates.
std::unique_ptr<TGraphObject> ReadGraphObject(core::TBaseStream& stream, TPicture* picture);

} // namespace qor::document
