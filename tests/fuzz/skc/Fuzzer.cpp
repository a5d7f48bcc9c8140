#include "fuzz/frame/Fuzzer.h"

#include "exchange/skc/SkcPictures.h"
#include "support/SampleFiles.h"
#include "support/SampleShapes.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    std::vector<std::string> seeds;
    document::TPicture picture;
    const auto addSeed = [&] {
        core::TMemStream written;
        exchange::WriteSkcPicture(written, picture, {}, false, false);
        seeds.push_back(written.Bytes());
        picture.Clear();
    };
    tests::AddSampleStructure(picture);
    addSeed();
    tests::AddSampleShapes(picture);
    addSeed();
    return seeds;
}

void Read(std::string_view bytes)
{
    core::TFixedMemStream stream(bytes);
    exchange::TMDLProcessor().Read(stream);
}

} // namespace qor::fuzz
