#include "exchange/ole/ObjectStorage.h"

#include "exchange/ole/EmbeddingClasses.h"
#include "lib/core/MemStream.h"
#include "platform/gui/Clipboard.h"
#include "platform/gui/drawing/PlaceableMetafile.h"

#include <algorithm>

namespace qor::exchange {

using namespace com;
using namespace core;
using namespace std::literals;

namespace {

constexpr const char* NamesStreamName = "\1CompObj";
constexpr const char* PresentationStreamName = "\2OlePres000";

/// Byte order, versions, and room for a class id that readers ignore.
constexpr std::string_view NamesHeader = "\x01\x00\xFE\xFF\x03\x0A\x00\x00\xFF\xFF\xFF\xFF"sv;
/// In place of the length of a format's name: a number follows.
constexpr std::int32_t StandardFormatMarker = -1;
constexpr std::int32_t AllPages = -1;
constexpr int LengthSize = sizeof(std::int32_t);
constexpr int Largest16Bit = 32767;

constexpr std::uint32_t Ole1Version = 0x0501;
constexpr std::string_view MetafileClass = "METAFILEPICT";
/// Mapping mode, width, height and a handle, of 16 bits each.
constexpr int Ole1MetafileHeaderSize = 8;

enum class TOle1Format : std::uint32_t
{
    None = 0,
    Link = 1,
    Embedded = 2,
    Static = 3,
    Presentation = 5
};

constexpr int DescriptorSize = 52, DescriptorNameField = 44;

/// A length, and the text with its closing zero; an empty text has neither characters nor zero.
void WriteText(TBaseStream& stream, std::string_view text)
{
    stream.WriteLongString(text.empty() ? std::string() : std::string(text) + '\0');
}

std::string ReadText(TBaseStream& stream)
{
    return stream.ReadLongString().c_str();
}

void WriteOle1Header(TBaseStream& stream, TOle1Format format)
{
    stream.WriteCardinal(Ole1Version);
    stream.WriteValue(format);
}

TOle1Format ReadOle1Header(TBaseStream& stream)
{
    stream.ReadCardinal();
    return stream.ReadValue<TOle1Format>();
}

/// OLE 1 counts heights upwards.
std::int32_t Magnitude(std::int32_t length)
{
    return static_cast<std::int32_t>(std::min<std::int64_t>(std::abs(std::int64_t{length}), INT32_MAX));
}

/// From the class name on. A picture that is no metafile is left out.
void ReadOle1Picture(TBaseStream& stream, TStorageTree& storage)
{
    if (ReadText(stream) != MetafileClass)
        return;
    const TExtent extent{Magnitude(stream.ReadLongInt()), Magnitude(stream.ReadLongInt())};
    if (const std::string data = stream.ReadLongString(); data.size() > Ole1MetafileHeaderSize)
        WritePresentation(storage, {extent, data.substr(Ole1MetafileHeaderSize)});
}

void WriteOle1Picture(TBaseStream& stream, const TPresentation& picture)
{
    WriteText(stream, MetafileClass);
    stream.WriteLongInt(picture.Extent.Width);
    stream.WriteLongInt(-picture.Extent.Height);
    stream.WriteLongInt(Ole1MetafileHeaderSize + static_cast<int>(picture.Metafile.size()));
    for (const int word : {int{gui::MM_ANISOTROPIC}, picture.Extent.Width, picture.Extent.Height, 0})
        stream.WriteInt16(std::min(word, Largest16Bit));
    stream.WriteBytes(picture.Metafile);
}

} // namespace

void WriteObjectNames(IStorage& storage, const TObjectNames& names)
{
    TMemStream stream;
    stream.WriteBytes(NamesHeader);
    stream.WriteValue(GUID{});
    for (const std::string& name : {names.UserType, names.NativeFormat, names.ProgId})
        WriteText(stream, name);
    storage.WriteStream(NamesStreamName, {stream.Bytes()});
}

TObjectNames ReadObjectNames(const TStorageTree& storage)
{
    const std::string* bytes = storage.FindStream(NamesStreamName);
    if (!bytes)
        return {};
    TFixedMemStream stream(*bytes);
    stream.ReadBytes(NamesHeader.size() + sizeof(GUID));
    TObjectNames names;
    names.UserType = ReadText(stream);
    if (const std::int32_t length = stream.ReadLongInt(); length < 0)
        stream.ReadCardinal();
    else
        names.NativeFormat = stream.ReadBytes(length).c_str();
    names.ProgId = ReadText(stream);
    return names;
}

std::string ProgIdOf(const TStorageTree& storage)
{
    const std::string registered = ProgIdFromClassId(GuidToString(storage.ClassId));
    return registered.empty() ? ReadObjectNames(storage).ProgId : registered;
}

std::optional<TPresentation> ReadPresentation(const TStorageTree& storage)
{
    const std::string* bytes = storage.FindStream(PresentationStreamName);
    if (!bytes)
        return std::nullopt;
    TFixedMemStream stream(*bytes);
    if (stream.ReadLongInt() >= 0 || stream.ReadCardinal() != gui::CF_METAFILEPICT)
        return std::nullopt;
    stream.ReadBytes(std::max(stream.ReadLongInt(), LengthSize) - LengthSize); // The target device.
    stream.ReadValue<std::array<std::int32_t, 4>>();                           // Aspect, page, advice flags, reserve.
    TPresentation picture{{Magnitude(stream.ReadLongInt()), Magnitude(stream.ReadLongInt())}, stream.ReadLongString()};
    return stream.IsOk() ? std::optional(std::move(picture)) : std::nullopt;
}

void WritePresentation(TStorageTree& storage, const TPresentation& presentation)
{
    TMemStream stream;
    for (const int field : {StandardFormatMarker, int{gui::CF_METAFILEPICT}, LengthSize, int{DVASPECT_CONTENT},
                            AllPages, 0, 0, presentation.Extent.Width, presentation.Extent.Height})
        stream.WriteLongInt(field);
    stream.WriteLongString(presentation.Metafile);
    storage.Streams[PresentationStreamName] = stream.Bytes();
}

std::optional<TPresentation> PresentationFromPlaceable(std::string_view bytes)
{
    const auto picture = gui::ReadPlaceableMetafile(bytes);
    if (!picture || picture->UnitsPerInch <= 0 || picture->Size.Width <= 0 || picture->Size.Height <= 0)
        return std::nullopt;
    const auto himetric = [&](int length) { return length * HimetricPerInch / picture->UnitsPerInch; };
    const std::vector<std::uint8_t> bits = gui::GetMetaFileBits(picture->Metafile.Get());
    return TPresentation{{himetric(picture->Size.Width), himetric(picture->Size.Height)}, {bits.begin(), bits.end()}};
}

std::optional<std::string> PresentationToPlaceable(const TPresentation& presentation)
{
    const gui::TOwned metafile = gui::ReadPlainMetafile(presentation.Metafile);
    // The header has 16 bits for a side, so a large picture is measured in coarser units.
    const auto [width, height] = presentation.Extent;
    const int unitsPerInch = HimetricPerInch / (std::max(width, height) / Largest16Bit + 1);
    if (!metafile.Get() || unitsPerInch == 0)
        return std::nullopt;
    const auto units = [&](std::int64_t length) { return static_cast<int>(length * unitsPerInch / HimetricPerInch); };
    return gui::MakePlaceableMetafile(metafile.Get(), {units(width), units(height)}, unitsPerInch);
}

TStorageTree MakeObjectStorage(const std::string& progId, std::string_view nativeData)
{
    std::optional<TStorageTree> whole = ReadCompoundFile(nativeData);
    TStorage storage(whole.value_or(TStorageTree()));
    if (!whole) {
        TMemStream native;
        native.WriteLongString(nativeData);
        storage.WriteStream(NativeStreamName, {native.Bytes()});
    }
    if (storage.Tree.ClassId == GUID())
        StringToGuid(ClassIdFromProgId(progId), storage.Tree.ClassId);
    if (!storage.Tree.FindStream(NamesStreamName))
        WriteObjectNames(storage, {ReadClassesRootValue(progId).value_or(progId), {}, progId});
    return std::move(storage.Tree);
}

std::string Ole1NativeData(const TStorageTree& storage)
{
    const std::string* native = storage.FindStream(NativeStreamName);
    return native ? native->substr(std::min<std::size_t>(LengthSize, native->size())) : WriteCompoundFile(storage);
}

std::optional<TOle1Object> ReadOle1Stream(std::string_view bytes)
{
    TFixedMemStream stream(bytes);
    const TOle1Format format = ReadOle1Header(stream);
    TOle1Object object{{}, format == TOle1Format::Link};
    if (format == TOle1Format::Static) {
        ReadOle1Picture(stream, object.Storage);
        return stream.IsOk() ? std::optional(std::move(object)) : std::nullopt;
    }
    if (format != TOle1Format::Embedded && !object.IsLink)
        return std::nullopt;

    const std::string progId = ReadText(stream);
    ReadText(stream); // The names of a document, and of an item in it.
    ReadText(stream);
    const std::string data = stream.ReadLongString(); // Of a link, the network name.
    if (object.IsLink)
        stream.ReadInt64(); // A reserve, and how it is updated.
    if (!stream.IsOk())
        return std::nullopt;

    object.Storage = MakeObjectStorage(progId, object.IsLink ? std::string_view() : data);
    if (ReadOle1Header(stream) == TOle1Format::Presentation)
        ReadOle1Picture(stream, object.Storage);
    return object;
}

std::string WriteOle1Stream(const TStorageTree& storage)
{
    TMemStream stream;
    WriteOle1Header(stream, TOle1Format::Embedded);
    for (const std::string& name : {ProgIdOf(storage), std::string(), std::string()})
        WriteText(stream, name);
    stream.WriteLongString(Ole1NativeData(storage));

    const std::optional<TPresentation> picture = ReadPresentation(storage);
    WriteOle1Header(stream, picture ? TOle1Format::Presentation : TOle1Format::None);
    if (picture)
        WriteOle1Picture(stream, *picture);
    return stream.Bytes();
}

std::string MakeObjectDescriptor(const GUID& classId, std::string_view userType)
{
    const std::u16string name = system::ToUtf16(userType) + u'\0';
    const int nameSize = static_cast<int>(name.size() * sizeof(char16_t));
    TMemStream stream;
    stream.WriteLongInt(DescriptorSize + 2 * nameSize);
    stream.WriteValue(classId);
    stream.WriteCardinal(DVASPECT_CONTENT);
    stream.WriteValue(std::array<std::int32_t, 5>{}); // Size, point and status.
    // The name stands for the type, and again for the source of the copy.
    stream.WriteLongInt(DescriptorSize);
    stream.WriteLongInt(DescriptorSize + nameSize);
    stream.WriteData(name.data(), nameSize);
    stream.WriteData(name.data(), nameSize);
    return stream.Bytes();
}

std::string UserTypeOfDescriptor(std::string_view descriptor)
{
    TFixedMemStream stream(descriptor);
    stream.ReadBytes(DescriptorNameField);
    const std::uint32_t offset = stream.ReadCardinal();
    if (offset < DescriptorSize || offset >= descriptor.size())
        return {};
    TFixedMemStream text(descriptor.substr(offset));
    std::u16string name;
    while (const char16_t character = text.ReadWord())
        name += character;
    return system::FromUtf16(name);
}

} // namespace qor::exchange
