#pragma once

#include <string>
#include <vector>

namespace qor::exchange {

struct TPasteChoice
{
    unsigned Bit = 0;
    std::string Name;
};

/// The bit of the chosen entry; 0 when the user cancels.
unsigned RunPasteSpecialDialog(const std::vector<TPasteChoice>& choices);

} // namespace qor::exchange
