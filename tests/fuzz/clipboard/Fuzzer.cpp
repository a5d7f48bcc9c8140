#include "fuzz/frame/Fuzzer.h"

#include "exchange/clipboard/ClipboardFormats.h"
#include "support/SampleShapes.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    document::TPicture picture;
    tests::AddSampleShapes(picture);
    return {exchange::PictureToNativeBlock(picture)};
}

void Read(std::string_view bytes)
{
    exchange::PictureFromNativeBlock(bytes);
}

} // namespace qor::fuzz
