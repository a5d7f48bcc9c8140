#include "document/model/Hyperlinks.h"

#include "document/shapes/DrawBitmap.h"
#include "graphics/streams/Sections.h"
#include "lib/core/Settings.h"
#include "lib/core/Stream.h"

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

constexpr const char* SettingsSection = "VARDEX";
constexpr const char* ColorFromKey = "LinkClrFrom";
constexpr const char* ColorToKey = "LinkClrTo";
constexpr const char* DelayKey = "LinkDelay";
constexpr const char* EffectKey = "LinkPicEffect";

template <typename Number>
void LoadSetting(const char* key, Number& value)
{
    value = static_cast<Number>(ProfileGetInt(SettingsSection, key, static_cast<int>(value)));
}

void SaveSetting(const char* key, std::int64_t value)
{
    ProfileWriteString(SettingsSection, key, std::to_string(value));
}

/// A code beyond the last gives the first.
template <typename Enum>
Enum ReadCode(TBaseStream& stream, Enum last)
{
    const auto code = stream.ReadValue<Enum>();
    return code <= last ? code : Enum{};
}

void WriteOptionalLink(TBaseStream& stream, const std::optional<THTLink>& link)
{
    stream.WriteBoolean(link.has_value());
    if (link)
        link->WriteTo(stream);
}

std::optional<THTLink> ReadOptionalLink(TBaseStream& stream)
{
    return stream.ReadBoolean() ? std::optional(THTLink(stream)) : std::nullopt;
}

std::unique_ptr<TDrawBitmap> CopyBitmap(const TGraphObject* object, TPicture& picture)
{
    const auto* bitmap = dynamic_cast<const TDrawBitmap*>(object);
    return bitmap ? std::make_unique<TDrawBitmap>(*bitmap, &picture) : nullptr;
}

} // namespace

THTLink::THTLink(bool spatial, const THTPageOptions* options) : Spatial(spatial)
{
    if (options) {
        ColorFrom = options->ColorFrom;
        ColorTo = options->ColorTo;
    }
}

THTLink::THTLink(TBaseStream& stream)
{
    const TSection section = ReadWordSection(stream);
    Spatial = stream.ReadBoolean();
    Kind = ReadCode(stream, TLinkKind::WebPage);
    Target = stream.ReadString();
    Page = stream.ReadInt16();
    SoundFile = stream.ReadString();
    PlaySound = stream.ReadBoolean();
    ColorFrom = stream.ReadCardinal();
    ColorTo = stream.ReadCardinal();
    SkipWordSection(stream, section);
}

void THTLink::WriteTo(TBaseStream& stream) const
{
    const int start = BeginWordSection(stream);
    stream.WriteBoolean(Spatial);
    stream.WriteValue(Kind);
    stream.WriteString(Target);
    stream.WriteInt16(Page);
    stream.WriteString(SoundFile);
    stream.WriteBoolean(PlaySound);
    stream.WriteCardinal(ColorFrom);
    stream.WriteCardinal(ColorTo);
    EndWordSection(stream, start);
}

THTDialogOptions::THTDialogOptions(bool spatial, int pageIndex, const THTPageOptions* options) : Link(spatial, options)
{
    const int pageNumber = pageIndex + 1;
    Link.Page = pageNumber + 1;
}

THTPageOptions::THTPageOptions(TGraphDocument* document) : Picture(document)
{
    LoadSetting(ColorFromKey, ColorFrom);
    LoadSetting(ColorToKey, ColorTo);
    LoadSetting(DelayKey, Delay);
    LoadSetting(EffectKey, Effect);
}

THTPageOptions::THTPageOptions(TGraphDocument* document, const THTPageOptions& source) : Picture(document)
{
    Assign(source);
}

THTPageOptions::THTPageOptions(TGraphDocument* document, TBaseStream& stream) : Picture(document)
{
    TutorialMode = stream.ReadBoolean();
    PresentationEnabled = stream.ReadBoolean();
    Zoom = stream.ReadInt16();
    Delay = stream.ReadInt16();
    NextLink = ReadOptionalLink(stream);
    NextExecLink = ReadOptionalLink(stream);
    SoundKind = ReadCode(stream, TSoundKind::Midi);
    SoundFile = stream.ReadString();
    ColorFrom = stream.ReadCardinal();
    ColorTo = stream.ReadCardinal();
    Effect = stream.ReadInt16();

    const int fromIndex = stream.ReadShortInt();
    const int toIndex = stream.ReadShortInt();
    const TPicture bitmaps(document, stream);
    BitmapFrom = CopyBitmap(bitmaps.ObjectAt(fromIndex), Picture);
    BitmapTo = CopyBitmap(bitmaps.ObjectAt(toIndex), Picture);
}

THTPageOptions::~THTPageOptions() = default;

void THTPageOptions::Assign(const THTPageOptions& source)
{
    THTPageSettings::operator=(source);
    BitmapFrom = CopyBitmap(source.BitmapFrom.get(), Picture);
    BitmapTo = CopyBitmap(source.BitmapTo.get(), Picture);
}

void THTPageOptions::Commit() const
{
    SaveSetting(ColorFromKey, ColorFrom);
    SaveSetting(ColorToKey, ColorTo);
    SaveSetting(DelayKey, Delay);
    SaveSetting(EffectKey, Effect);
}

void THTPageOptions::WriteTo(TBaseStream& stream) const
{
    stream.WriteBoolean(TutorialMode);
    stream.WriteBoolean(PresentationEnabled);
    stream.WriteInt16(Zoom);
    stream.WriteInt16(Delay);
    WriteOptionalLink(stream, NextLink);
    WriteOptionalLink(stream, NextExecLink);
    stream.WriteValue(SoundKind);
    stream.WriteString(SoundFile);
    stream.WriteCardinal(ColorFrom);
    stream.WriteCardinal(ColorTo);
    stream.WriteInt16(Effect);

    TPicture bitmaps;
    for (const TDrawBitmap* bitmap : {BitmapFrom.get(), BitmapTo.get()}) {
        const int index = bitmaps.IndexOf(bitmaps.AddObject(CopyBitmap(bitmap, bitmaps)));
        stream.WriteShortInt(static_cast<std::int8_t>(index));
    }
    bitmaps.WriteTo(stream);
}

} // namespace qor::document
