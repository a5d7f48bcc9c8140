#include "viewer3d/window/Arguments.h"

#include "lib/core/CommandLine.h"
#include "lib/core/Paths.h"
#include "platform/system/FileSystem.h"
#include "viewer3d/model/ViewerFiles.h"

#include <cctype>
#include <optional>

namespace qor::viewer3d {

namespace {

using enum TArguments::TAction;

std::optional<TArguments::TSwitch> ParseSwitch(const std::string& argument)
{
    const std::string rest = argument.substr(2);
    const int letter = std::toupper(static_cast<unsigned char>(argument[1]));
    if ((letter == 'C' || letter == 'L') && !rest.empty())
        return {{letter == 'C' ? OpenAndOptimize : Open, system::GetFullPathName(rest)}};
    if (letter == 'O' || letter == 'R')
        return {{letter == 'O' ? Optimize : Rotate, {}}};
    return std::nullopt;
}

/// A "/" begins both switches and absolute paths. "/rotate" is a switch and "/opt/x.mol" is none.
bool IsPath(const std::string& argument)
{
    if (argument.starts_with('/'))
        return argument.find('/', 1) != std::string::npos || core::FileCanBeOpenedQuiet(argument);
    return !argument.empty() && !argument.starts_with('-');
}

} // namespace

TArguments::TArguments(const core::TStringColl& arguments)
    : Embedding(core::HasSwitch(core::Switch::Embedding, arguments))
{
    for (const std::string& argument : arguments) {
        if (IsPath(argument))
            FileName = system::GetFullPathName(argument);
        else if (const auto found = argument.size() >= 2 ? ParseSwitch(argument) : std::nullopt)
            Switches.push_back(*found);
    }
    if (!FileName.empty() && core::ExtractExtNoDot(FileName).empty())
        FileName = core::ForceExtension(FileName, DocumentExtension);
}

} // namespace qor::viewer3d
