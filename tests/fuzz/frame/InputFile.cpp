#include "fuzz/frame/Fuzzer.h"
#include "support/ScratchFolder.h"

#include <fstream>

namespace qor::fuzz {

std::string AsFile(std::string_view bytes, std::string_view extension)
{
    static const tests::TScratchFolder folder;
    const std::string path = folder / ("input" + std::string(extension));
    std::ofstream(path, std::ios::binary) << bytes;
    return path;
}

} // namespace qor::fuzz
