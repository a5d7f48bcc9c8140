#include "exchange/clipboard/Clipboard.h"
#include "exchange/clipboard/ClipboardFormats.h"
#include "exchange/clipboard/DataObject.h"

namespace qor::exchange {

using document::TPicture;

namespace {

struct TCopyFormat
{
    unsigned Format;
    unsigned Medium;
    std::function<std::optional<std::string>(TPicture&)> Render;
};

/// In the order in which they are rendered: those after the metafile see the picture moved.
std::vector<TCopyFormat> CopyFormats()
{
    return {
        {ClipboardFormats().Vardex, TYMED_HGLOBAL, RenderNativeData},
        {gui::CF_METAFILEPICT, TYMED_MFPICT, RenderMetafile},
        {gui::CF_TEXT, TYMED_HGLOBAL, RenderText},
    };
}

} // namespace

void CopyToClipboard(TPicture& picture)
{
    TDataObject snapshot;
    for (const auto& [format, medium, render] : CopyFormats()) {
        if (std::optional<std::string> bytes = render(picture))
            snapshot.SetData({.Format = format, .Media = medium}, {medium, std::move(*bytes)}, true);
    }
    OleSetClipboard(snapshot, {std::string(OwnObjectClass), ClipboardFormats().Vardex});
}

} // namespace qor::exchange
