#pragma once

#include "platform/gui/Types.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace qor::gui {

inline constexpr unsigned CF_TEXT = 1;         ///< Windows-1252 with CR LF, without a closing zero
inline constexpr unsigned CF_METAFILEPICT = 3; ///< the bytes of a placeable metafile
inline constexpr unsigned CF_DIB = 8;          ///< a BMP file without its file header; others see it as any image
inline constexpr unsigned CF_ENHMETAFILE = 14; ///< the bytes of an enhanced metafile

/// A name such as "image/png" is a MIME type as it stands; "Rich Text Format" is text/rtf.
unsigned RegisterClipboardFormat(std::string_view name);
/// The MIME type of a format, which as a name gives the same format in any process.
std::string ClipboardFormatType(unsigned format);

struct TClipboardEntry
{
    unsigned Format = 0;
    std::string Bytes;
};

/// What makes the entries an object that other programs can embed.
struct TClipboardObject
{
    std::string ClassName;
    /// The entry that holds the object's data, behind their 32-bit length.
    unsigned NativeFormat = 0;
};

/// An object's class name with a closing zero, and its data without the length.
inline constexpr std::string_view OwnerLinkFormatName = "OwnerLink", NativeFormatName = "Native";

/// Replaces all that the clipboard holds. Other programs get a metafile as image/png too.
void SetClipboardData(const std::vector<TClipboardEntry>& entries);
/// Adds the two formats that describe the object.
void SetClipboardData(std::vector<TClipboardEntry> entries, const TClipboardObject& object);
std::optional<std::string> GetClipboardData(unsigned format);

/// Cheap: the formats are asked for once after each change.
bool IsClipboardFormatAvailable(unsigned format);

/// Whether this process put the contents there.
bool OwnsClipboard();

/// For the end of the program: lets a clipboard manager, where one runs, take over what this process put there.
void FlushClipboard();

/// Posts the window WM_DRAWCLIPBOARD now and after each change, as long as it lives.
void SetClipboardViewer(HWND window);

} // namespace qor::gui
