#include "fuzz/frame/Fuzzer.h"

#include "exchange/chm/ChmPictures.h"
#include "support/SampleFiles.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    document::TPicture picture;
    tests::AddSampleStructure(picture);
    core::TMemStream written;
    exchange::WriteChmPicture(picture, written);
    return {tests::SampleChmFile(), written.Bytes()};
}

void Read(std::string_view bytes)
{
    exchange::ReadChmPicture(bytes);
}

} // namespace qor::fuzz
