// Reads the seeds, whole and cut short, and then the files named on the command line: the inputs that once broke
// the reader.

#include "fuzz/frame/Fuzzer.h"

#include <fstream>
#include <iostream>
#include <sstream>

int main(int argc, char** argv)
{
    constexpr std::size_t Cuts = 40;

    for (const std::string& seed : qor::fuzz::Seeds())
        for (std::size_t cut = 0; cut <= Cuts; ++cut)
            qor::fuzz::Read(seed.substr(0, seed.size() * cut / Cuts));

    for (int i = 1; i < argc; ++i) {
        std::cout << argv[i] << std::endl;
        std::ostringstream bytes;
        bytes << std::ifstream(argv[i], std::ios::binary).rdbuf();
        qor::fuzz::Read(bytes.str());
    }
}
