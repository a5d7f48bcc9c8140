#include "fuzz/frame/Fuzzer.h"

#include "fuzz/Molfiles.h"
#include "molecule/molfile/RXNFile.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    return {"$RXN\nsample\n  Vardex\n\n  1  1\n$MOL\n" + SampleMolfile + "$MOL\n" + SampleMolfile};
}

void Read(std::string_view bytes)
{
    molecule::ReadRXNText(bytes);
}

} // namespace qor::fuzz
