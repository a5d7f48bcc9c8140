#include "host/SharedMenu.h"

namespace qor::host {
namespace {

using enum TSharedMenuItem::TKind;

/// C and N belong to the two commands.
constexpr std::string_view Prefixes = "123456789ABDEFGHIJKLMOPQRSTUVWXYZ";

void ActivateNextLoaded(const TQorPackage& package, TProgramId caller)
{
    const TProgramRef program = package.FindProgram(caller);
    const TProgramRef master = program ? package.ResolveCloseTarget(program) : nullptr;
    package.ActivateNext(master ? master->ProgID() : caller, false);
}

} // namespace

std::vector<TSharedMenuItem> SharedMenuItems(const TQorPackage& package, bool withNextLoaded)
{
    std::vector<TSharedMenuItem> items;
    for (const TProgramRef& program : package.Programs()) {
        const std::string prefix(Prefixes.substr(std::min(items.size(), Prefixes.size()), 1));
        items.push_back({Program, prefix + "  " + program->Name() + (program->IsConnected() ? "\t(Loaded)" : ""),
                         program->ProgID()});
    }
    items.emplace_back();
    if (withNextLoaded) {
        items.push_back({NextLoaded, "&Next Loaded\tShift+Esc"});
        items.emplace_back();
    }
    items.push_back({CloseAll, "&Close All"});
    return items;
}

std::optional<TSharedMenuItem> SharedMenuItem(const TQorPackage& package, int index, bool withNextLoaded)
{
    const std::vector<TSharedMenuItem> items = SharedMenuItems(package, withNextLoaded);
    return index >= 0 && index < std::ssize(items) ? std::optional(items[index]) : std::nullopt;
}

void ExecuteSharedMenuItem(const TQorPackage& package, TProgramId caller, int index, bool withNextLoaded,
                           const std::function<void()>& startCloseAll)
{
    const TSharedMenuItem item = SharedMenuItem(package, index, withNextLoaded).value_or(TSharedMenuItem());
    if (const TProgramRef program = package.FindProgram(item.Program))
        LaunchProgram(*program);
    else if (item.Kind == NextLoaded)
        ActivateNextLoaded(package, caller);
    else if (item.Kind == CloseAll)
        startCloseAll();
}

} // namespace qor::host
