#pragma once

#include "platform/system/Process.h"

#include "support/ChildProcess.h"
#include "support/ScratchFolder.h"

#include <clocale>
#include <cstdlib>
#include <locale>

namespace qor::tests {

/// Runs a check in a copy of this process in which the C and the C++ library write numbers as "1.234,5".
/// Few machines have that locale installed, so it is compiled into the folder; without it the check fails.
template <typename Check>
bool PassesInGerman(const TScratchFolder& folder, Check check)
{
    constexpr const char* Name = "de_DE.ISO-8859-1";
    system::TProcess({"localedef", "--inputfile=de_DE", "--charmap=ISO-8859-1", folder / Name}).Wait();
    const auto inGerman = [&] {
        setenv("LOCPATH", (folder / "").c_str(), true);
        if (!std::setlocale(LC_ALL, Name))
            return false;
        std::locale::global(std::locale(Name));
        return std::to_string(0.5).starts_with("0,5") && check();
    };
    return TChildProcess(inGerman).Passed();
}

} // namespace qor::tests
