#pragma once

#include "host/Package.h"

#include <functional>

namespace qor::host {

struct TSharedMenuItem
{
    enum class TKind
    {
        Separator,
        Program,
        NextLoaded,
        CloseAll
    };

    TKind Kind = TKind::Separator;
    std::string Text = "-";
    TProgramId Program = 0;
};

/// The programs of the package, then the commands. The tray's form of the menu goes without "Next Loaded".
std::vector<TSharedMenuItem> SharedMenuItems(const TQorPackage& package, bool withNextLoaded);
std::optional<TSharedMenuItem> SharedMenuItem(const TQorPackage& package, int index, bool withNextLoaded);

/// `caller` is the program whose menu was used.
void ExecuteSharedMenuItem(const TQorPackage& package, TProgramId caller, int index, bool withNextLoaded,
                           const std::function<void()>& startCloseAll);

} // namespace qor::host
