#pragma once

#include "document/model/Picture.h"
#include "platform/gui/Clipboard.h"

#include <optional>

// The formats that the program writes to the clipboard and reads from it.
namespace qor::exchange {

struct TClipboardFormats
{
    unsigned OwnClip = gui::RegisterClipboardFormat("Qor/Clip2.0");
    unsigned RichText = gui::RegisterClipboardFormat("Rich Text Format");
    unsigned OwnerLink = gui::RegisterClipboardFormat(gui::OwnerLinkFormatName);
    unsigned Native = gui::RegisterClipboardFormat(gui::NativeFormatName);
    unsigned Mdlsk = gui::RegisterClipboardFormat("MDLSK");
    unsigned EmbeddedObject = gui::RegisterClipboardFormat("Embedded Object");
    unsigned ObjectDescriptor = gui::RegisterClipboardFormat("Object Descriptor");
    unsigned Vardex = gui::RegisterClipboardFormat("Qor/Vardex");
};

/// Registered on first use.
const TClipboardFormats& ClipboardFormats();

/// The bytes of a `TGMStream` block that holds the picture.
std::string PictureToNativeBlock(const document::TPicture& picture);
/// Null for bytes that are no such block.
std::unique_ptr<document::TPicture> PictureFromNativeBlock(std::string_view block);

// Each renderer answers nothing when the picture has no such form.

/// A molfile of the structures, or else the characters of a lone text.
std::optional<std::string> RenderText(const document::TPicture& picture);
/// A placeable metafile. Moves the picture to (0, 0).
std::optional<std::string> RenderMetafile(document::TPicture& picture);
/// The records of an SKC file.
std::optional<std::string> RenderMdlsk(const document::TPicture& picture);
/// A lone text as RTF, with a zero byte behind it.
std::optional<std::string> RenderRichText(const document::TPicture& picture);
/// Knows `CF_TEXT` and `CF_METAFILEPICT`.
std::optional<std::string> RenderStandardFormat(unsigned format, document::TPicture& picture);

} // namespace qor::exchange
