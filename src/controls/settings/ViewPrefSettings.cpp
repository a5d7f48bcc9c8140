#include "controls/settings/ViewPrefSettings.h"

#include "document/editing/ViewPref.h"
#include "lib/core/AppSettings.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "platform/system/Folders.h"
#include "platform/system/Registry.h"

namespace qor::controls {

using namespace core;
using document::TGridMode;
using document::TViewPref;
using graphics::TUnit;

namespace {

constexpr std::string_view BorderKey = "BORDER", UnitsKey = "UNITS", GridModeKey = "GRIDMODE", GridSizeKey = "GRIDSIZE",
                           HighlightKey = "HLCOLOR", DefaultDirKey = "DefaultDir";
constexpr std::string_view GlobalSection = "GLOBAL", PrivateDirKey = "PrivateDir";
constexpr int GridStepDecimals = 4;

constexpr struct
{
    std::string_view Key;
    bool TViewPref::*Field;
} Switches[] = {
    {"RULLER", &TViewPref::RulerShown},
    {"PALETTE", &TViewPref::PaletteShown},
    {"SHOWGRID", &TViewPref::GridShown},
    {"SNAPGRID", &TViewPref::SnapToGrid},
    {"KEEPTOOLACTIVE", &TViewPref::KeepToolActive},
    {"INFOCURSOR", &TViewPref::InfoCursor},
};

template <typename Choice>
void ReadChoice(std::string_view key, Choice first, Choice last, Choice& choice)
{
    const int stored = ReadSettingInt(key, static_cast<int>(choice));
    if (stored >= static_cast<int>(first) && stored <= static_cast<int>(last))
        choice = static_cast<Choice>(stored);
}

void ReadGridStep(TRPoint& step)
{
    const std::string text = ReadSettingStringApp(GridSizeKey, {});
    if (float x = 0; StrToSingleChecked(ExtractWordN(1, text, ","), x) && x > 0)
        step.X = x;
    if (float y = 0; StrToSingleChecked(ExtractWordN(2, text, ","), y) && y > 0)
        step.Y = y;
}

} // namespace

void LoadViewPref()
{
    TViewPref pref;
    pref.BorderFlags = static_cast<std::uint8_t>(ReadSettingInt(BorderKey, pref.BorderFlags));
    for (const auto& [key, field] : Switches)
        pref.*field = ReadSettingInt(key, pref.*field) != 0;
    ReadChoice(UnitsKey, TUnit::Inch, TUnit::Point, pref.Units);
    ReadChoice(GridModeKey, TGridMode::TriangularColumns, TGridMode::Rectangular, pref.GridMode);
    ReadGridStep(pref.GridStep);
    pref.HighlightColor = ReadSettingNumber(HighlightKey, static_cast<int>(pref.HighlightColor));

    pref.PrivateDir = ReadSettingString(GlobalSection, PrivateDirKey, {});
    if (pref.PrivateDir.empty())
        pref.PrivateDir = system::DocumentsFolder();
    pref.DefaultDir = ReadSettingStringApp(DefaultDirKey, {});
    if (pref.DefaultDir.empty())
        pref.DefaultDir = pref.PrivateDir;
    document::ViewPref() = pref;
}

void SaveViewPref()
{
    const TViewPref& pref = document::ViewPref();
    const system::TRegistryBatch batch;
    WriteSettingInt(BorderKey, pref.BorderFlags);
    for (const auto& [key, field] : Switches)
        WriteSettingInt(key, pref.*field);
    WriteSettingInt(UnitsKey, static_cast<int>(pref.Units));
    WriteSettingInt(GridModeKey, static_cast<int>(pref.GridMode));
    WriteSettingStringApp(GridSizeKey, RealToStrFmt(-1, GridStepDecimals, pref.GridStep.X) + ',' +
                                           RealToStrFmt(-1, GridStepDecimals, pref.GridStep.Y));
    WriteSettingNumber(HighlightKey, static_cast<int>(pref.HighlightColor));
    WriteSettingString(GlobalSection, PrivateDirKey, pref.PrivateDir);
    WriteSettingStringApp(DefaultDirKey, pref.DefaultDir);
}

} // namespace qor::controls
