#include "fuzz/frame/Fuzzer.h"

#include "exchange/cdx/CDXReader.h"
#include "support/SampleFiles.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    return {tests::SampleCdxFile()};
}

void Read(std::string_view bytes)
{
    core::TFixedMemStream stream(bytes);
    exchange::ReadCdxPicture(stream, {}, false);
}

} // namespace qor::fuzz
