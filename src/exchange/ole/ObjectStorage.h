#pragma once

// What the storage of an embedded object holds, and the other forms in which an object travels.

#include "platform/com/Embedding.h"

namespace qor::exchange {

/// The object's native data behind their 32-bit length.
inline constexpr const char* NativeStreamName = "\1Ole10Native";

/// The names of an object's class.
struct TObjectNames
{
    std::string UserType;
    std::string NativeFormat;
    std::string ProgId;
};

void WriteObjectNames(com::IStorage& storage, const TObjectNames& names);
/// Those that are missing are empty.
TObjectNames ReadObjectNames(const com::TStorageTree& storage);

/// The picture that stands for an object while its server does not run.
struct TPresentation
{
    com::TExtent Extent;
    /// Without a placeable header.
    std::string Metafile;
};

std::optional<TPresentation> ReadPresentation(const com::TStorageTree& storage);
void WritePresentation(com::TStorageTree& storage, const TPresentation& presentation);
// To and from the bytes of `CF_METAFILEPICT`.
std::optional<TPresentation> PresentationFromPlaceable(std::string_view bytes);
std::optional<std::string> PresentationToPlaceable(const TPresentation& presentation);

/// An object from the parts that OLE 1 knows. The native data come without their length.
com::TStorageTree MakeObjectStorage(const std::string& progId, std::string_view nativeData);
/// The reverse. An object without a native stream travels as its whole storage.
std::string Ole1NativeData(const com::TStorageTree& storage);

struct TOle1Object
{
    /// Of a link, no more than the class and the picture.
    com::TStorageTree Storage;
    bool IsLink = false;
};

/// Nothing for a stream that is damaged.
std::optional<TOle1Object> ReadOle1Stream(std::string_view bytes);
std::string WriteOle1Stream(const com::TStorageTree& storage);

/// The bytes of the clipboard format "Object Descriptor".
std::string MakeObjectDescriptor(const com::GUID& classId, std::string_view userType);
/// Empty for a damaged descriptor.
std::string UserTypeOfDescriptor(std::string_view descriptor);

/// The registry's name of the object's class, else the one in the storage.
std::string ProgIdOf(const com::TStorageTree& storage);

} // namespace qor::exchange
