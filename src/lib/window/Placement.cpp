#include "lib/window/Placement.h"

#include "lib/core/MemStream.h"
#include "lib/core/Settings.h"
#include "platform/gui/Screen.h"
#include "platform/gui/drawing/Fonts.h"

namespace qor::window {

using namespace gui;

namespace {

constexpr std::string_view PlacementKey = "Size";
constexpr int StoredSize = 44;

struct TStoredPlacement
{
    std::int32_t Length = StoredSize;
    std::int32_t Flags = 0;
    std::int32_t ShowCmd = SW_SHOWMAXIMIZED;
    TPoint MinPosition{10, 10};
    TPoint MaxPosition{-GetSystemMetrics(SM_CXFRAME), -GetSystemMetrics(SM_CYFRAME)};
    TRect NormalPosition{40, 40, 600, 440};
};
static_assert(sizeof(TStoredPlacement) == StoredSize);

} // namespace

bool ReadWindowPlacement(std::string_view name, WINDOWPLACEMENT& placement)
{
    TStoredPlacement stored;
    core::TMemStream stream;
    int size = 0;
    const bool found = core::RegReadToStream(PlacementKey, name, size, stream) && size == StoredSize;
    if (found) {
        stream.SeekTo(0);
        stream.ReadData(&stored, StoredSize);
    }
    placement = {stored.ShowCmd, stored.NormalPosition};
    return found;
}

void SaveWindowPlacement(std::string_view name, const WINDOWPLACEMENT& placement)
{
    const TStoredPlacement stored{.ShowCmd = placement.ShowCmd, .NormalPosition = placement.NormalPosition};
    core::TFixedMemStream stream(&stored, StoredSize);
    core::RegWriteFromStream(PlacementKey, name, stream, StoredSize);
}

void CenterWindowOnScreen(HWND window)
{
    if (!window)
        return;
    const TRect bounds = GetWindowRect(window);
    SetWindowPos(window, {}, (GetSystemMetrics(SM_CXSCREEN) - bounds.Width()) / 2,
                 (GetSystemMetrics(SM_CYSCREEN) - bounds.Height()) / 2, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
}

core::TStringColl ListTrueTypeFonts()
{
    core::TStringColl names;
    for (std::string& family : EnumFontFamilies())
        names.Add(std::move(family));
    return names;
}

} // namespace qor::window
