#pragma once

#include "lib/core/StringColl.h"

#include <vector>

namespace qor::viewer3d {

/// What a command line asks of the viewer. File names are absolute.
struct TArguments
{
    enum class TAction
    {
        OpenAndOptimize,
        Open,
        Optimize,
        Rotate
    };

    struct TSwitch
    {
        TAction Action;
        std::string FileName;

        friend bool operator==(const TSwitch&, const TSwitch&) = default;
    };

    explicit TArguments(const core::TStringColl& arguments);

    /// Started for a container, which will bring the model.
    bool Embedding = false;
    std::string FileName;
    std::vector<TSwitch> Switches;
};

} // namespace qor::viewer3d
