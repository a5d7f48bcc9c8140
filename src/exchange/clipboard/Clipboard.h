#pragma once

#include "document/model/Picture.h"

// Pictures to and from the clipboard. `target` is the printable area of the page that a paste is for; what was not
// copied from a page of this program is moved to its top left corner.
namespace qor::exchange {

/// A set of the bits below.
using TPasteFormats = unsigned;

inline constexpr TPasteFormats pfOwn = 1, pfRichText = 2, pfText = 4, pfOleObject = 8, pfMetafile = 16, pfMdlsk = 32;

/// What the clipboard holds that can be pasted.
TPasteFormats ClipboardPasteFormats();

constexpr bool CanPasteStructures(TPasteFormats formats)
{
    return formats & (pfOwn | pfOleObject | pfMetafile | pfMdlsk);
}

/// The clipboard keeps data of its own. The picture is moved while it is rendered.
void CopyToClipboard(document::TPicture& picture);

/// From the best format that can be read; null when there is none.
std::unique_ptr<document::TPicture> PasteFromClipboard(const TRect& target);
/// From the format that the user chooses; null when that is none or cannot be read.
std::unique_ptr<document::TPicture> PasteSpecialFromClipboard(const TRect& target);
/// The structures alone. Empty rather than null.
std::unique_ptr<document::TPicture> PasteStructuresFromClipboard(const TRect& target);
/// The text as one table; null when there is none.
std::unique_ptr<document::TPicture> PasteTableFromClipboard(const TRect& target);

/// The Paste Special dialog. One bit, or 0 when the user cancels or nothing can be pasted.
TPasteFormats ChooseClipboardFormat();

} // namespace qor::exchange
