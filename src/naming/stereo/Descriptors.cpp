#include "naming/stereo/Descriptors.h"

#include <algorithm>
#include <array>

namespace qor::naming {
namespace {

constexpr std::array<std::string_view, 9> Words{"",      "SAtom", "RAtom", "b_Bond", "a_Bond",
                                                "alpha", "betta", "cis",   "trans"};

} // namespace

std::string DescriptorWord(int code)
{
    return std::string(code > 0 && code < std::ssize(Words) ? Words[code] : "");
}

int DescriptorCode(std::string_view word)
{
    const auto found = std::ranges::find(Words, word);
    return found == Words.end() ? Descriptor::None : static_cast<int>(found - Words.begin());
}

} // namespace qor::naming
