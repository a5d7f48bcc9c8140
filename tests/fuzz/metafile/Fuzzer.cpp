#include "fuzz/frame/Fuzzer.h"

#include "exchange/clipboard/ClipboardFormats.h"
#include "exchange/metafile/MetafilePictures.h"
#include "support/SampleShapes.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    constexpr std::size_t PlaceableHeaderSize = 22;
    document::TPicture picture;
    tests::AddSampleShapes(picture);
    const std::string placeable = exchange::RenderMetafile(picture).value();
    return {placeable, placeable.substr(PlaceableHeaderSize)};
}

void Read(std::string_view bytes)
{
    exchange::ReadMetafile(bytes, {2480, 3508});
}

} // namespace qor::fuzz
