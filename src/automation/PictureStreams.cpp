#include "automation/PictureStreams.h"

#include "chemobjects/model/Structures.h"
#include "exchange/filters/PictureFilters.h"
#include "graphics/bitmaps/Dib.h"
#include "hostlink/TypedValues.h"
#include "lib/core/FileStream.h"
#include "lib/core/MemStream.h"

namespace qor::automation {

using document::TPicture;

com::TBytes PictureToStream(const TPicture& picture)
{
    core::TMemStream stream;
    stream.BeginStore(0);
    picture.WriteTo(stream);
    stream.EndStore();
    return hostlink::StreamToAutomationStream(stream, true);
}

std::unique_ptr<TPicture> ReadPictureStream(const com::TBytes& stream)
{
    const auto contents = hostlink::AutomationStreamToStream(stream, true);
    if (!contents)
        return nullptr;
    contents->BeginLoadAnyVersion();
    auto picture = core::TryCreate<TPicture>(nullptr, *contents);
    contents->EndLoad();
    if (!picture || !contents->IsOk())
        return nullptr;
    chemobjects::SplitPictureMolecules(*picture);
    return picture;
}

QorAutoResult PictureToBitmapFile(const std::string& fileName, const TPicture& picture, QorVardexFileType type,
                                  gui::COLORREF background)
{
    constexpr int Margin = 12;
    if (type != qft_BMP && type != qft_GIF)
        return qar_NotSupported;
    try {
        const graphics::TDib bitmap = exchange::RenderBitmap(picture, background, Margin);
        const auto write = [&](core::TBaseStream& file) {
            if (type == qft_BMP)
                bitmap.WriteBmp(file);
            else
                bitmap.WriteGif(file);
        };
        return core::SaveStreamToFile(fileName, write) ? qar_Ok : qar_IOError;
    } catch (const core::EFail&) {
        return qar_IOError;
    }
}

} // namespace qor::automation
