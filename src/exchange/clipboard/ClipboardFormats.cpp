#include "exchange/clipboard/ClipboardFormats.h"

#include "chemobjects/chemistry/MolFiles.h"
#include "exchange/metafile/MetafilePictures.h"
#include "exchange/ports/ExportPorts.h"
#include "exchange/rtf/RTFWriter.h"
#include "exchange/skc/SkcPictures.h"
#include "graphics/text/DrawText.h"
#include "lib/core/Exceptions.h"
#include "lib/core/GlobalStream.h"
#include "lib/core/MemStream.h"
#include "lib/window/ScopeExit.h"
#include "platform/gui/drawing/PlaceableMetafile.h"
#include "spectra/table/GraphTable.h"

namespace qor::exchange {

using core::TGMStream;
using document::TPicture;

const TClipboardFormats& ClipboardFormats()
{
    static const TClipboardFormats formats;
    return formats;
}

std::string PictureToNativeBlock(const TPicture& picture)
{
    constexpr int Growth = 10000;
    TGMStream stream(Growth, Growth);
    const window::TScopeExit freeBlock{[&] { stream.FreeHandle(); }};
    stream.RaiseOnError = true;
    picture.WriteTo(stream);
    return std::string(system::TGlobalLock(stream.Handle).Bytes().substr(0, TGMStream::HeaderSize + stream.GetSize()));
}

// The block has lost its spare room, so its header no longer fits it and a `TGMStream` would refuse it.
std::unique_ptr<TPicture> PictureFromNativeBlock(std::string_view block)
{
    constexpr std::string_view Signature = "\x02\xF1";
    if (block.size() < TGMStream::HeaderSize || !block.starts_with(Signature))
        return nullptr;
    core::TFixedMemStream stream(block.substr(TGMStream::HeaderSize));
    try {
        return std::make_unique<TPicture>(nullptr, stream);
    } catch (const core::EFail&) {
        return nullptr;
    }
}

std::optional<std::string> RenderText(const TPicture& picture)
{
    if (core::TMemStream molfile; chemobjects::WriteMolFileFromPicture(picture, molfile))
        return molfile.Bytes();
    const auto* box = dynamic_cast<const graphics::TDrawText*>(picture.ObjectAt(0));
    if (picture.Count() == 1 && box && !box->Text().IsEmpty())
        return box->Text().PlainText();
    if (const auto* table = dynamic_cast<const spectra::TGraphTable*>(picture.ObjectAt(0));
        table && picture.Count() == 1) {
        core::TMemStream text;
        table->WriteAsText(text);
        return text.Bytes();
    }
    return std::nullopt;
}

std::optional<std::string> RenderMetafile(TPicture& picture)
{
    constexpr int HundredthMillimetresPerInch = 2540;
    TMetafilePort port(graphics::LogicalResolution);
    RecordMetafile(picture, port);
    const std::optional<gui::METAFILEPICT> sized = port.MakeMetafilePict();
    if (!sized)
        return std::nullopt;
    return gui::MakePlaceableMetafile(sized->Metafile, {sized->XExt, sized->YExt}, HundredthMillimetresPerInch);
}

std::optional<std::string> RenderMdlsk(const TPicture& picture)
{
    core::TMemStream records;
    return WriteSkcPicture(records, picture, {}, false, true) ? std::optional(records.Bytes()) : std::nullopt;
}

std::optional<std::string> RenderRichText(const TPicture& picture)
{
    const auto* box = dynamic_cast<const graphics::TDrawText*>(picture.ObjectAt(0));
    if (picture.Count() != 1 || !box)
        return std::nullopt;
    core::TMemStream text;
    const TRTFStreamWriter writer(box->Text(), text);
    return text.Bytes() + '\0';
}

std::optional<std::string> RenderStandardFormat(unsigned format, TPicture& picture)
{
    if (format == gui::CF_TEXT)
        return RenderText(picture);
    return format == gui::CF_METAFILEPICT ? RenderMetafile(picture) : std::nullopt;
}

} // namespace qor::exchange
