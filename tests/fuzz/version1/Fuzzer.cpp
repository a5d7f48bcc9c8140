#include "fuzz/frame/Fuzzer.h"

#include "exchange/version1/MstFile.h"
#include "exchange/version1/RPTReader.h"
#include "support/SampleFiles.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    return {tests::SampleRptFile(), "???" + tests::SampleVersion1Structure()};
}

void Read(std::string_view bytes)
{
    exchange::TRPTReader().Load("old.rpt", bytes);
    core::TFixedMemStream stream(bytes);
    document::TPicture picture;
    exchange::ReadMstStructure(stream, picture);
}

} // namespace qor::fuzz
