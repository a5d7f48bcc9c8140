#include "controls/settings/ViewPrefSettings.h"

#include "document/editing/ViewPref.h"
#include "lib/core/AppSettings.h"
#include "lib/core/Numbers.h"
#include "platform/system/Folders.h"

namespace qor::controls {

using namespace core;
using document::TViewPref;
using graphics::TUnit;

namespace {

constexpr std::string_view GlobalSection = "GLOBAL";
constexpr std::string_view GridSizeKey = "GRIDSIZE";
constexpr std::string_view HighlightKey = "HLCOLOR";
constexpr std::string_view PrivateDirKey = "PrivateDir";
constexpr std::string_view DefaultDirKey = "DefaultDir";

/// Visits the fields that are kept as one small number.
void ForEachByte(TViewPref& pref, const auto& visit)
{
    visit("BORDER", pref.BorderFlags);
    visit("RULLER", pref.RulerShown);
    visit("PALETTE", pref.PaletteShown);
    visit("UNITS", pref.Units);
    visit("SHOWGRID", pref.GridShown);
    visit("SNAPGRID", pref.SnapToGrid);
    visit("GRIDMODE", pref.GridMode);
    visit("KEEPTOOLACTIVE", pref.KeepToolActive);
    visit("INFOCURSOR", pref.InfoCursor);
}

/// A part that is missing or no number leaves its step as it is.
void ParseGridStep(std::string_view text, TRPoint& step)
{
    for (float* value : {&step.X, &step.Y}) {
        const std::string_view part = text.substr(0, text.find(','));
        if (float number = 0; StrToSingleChecked(part, number))
            *value = number;
        text.remove_prefix(std::min(part.size() + 1, text.size()));
    }
}

std::string OrElse(const std::string& text, const std::string& fallback)
{
    return text.empty() ? fallback : text;
}

} // namespace

void LoadViewPref()
{
    TViewPref pref;
    ForEachByte(pref, []<typename Field>(std::string_view key, Field& field) {
        field = static_cast<Field>(static_cast<std::uint8_t>(ReadSettingInt(key, static_cast<int>(field))));
    });
    if (pref.Units < TUnit::Inch || pref.Units > TUnit::Point)
        pref.Units = TViewPref().Units;
    ParseGridStep(ReadSettingStringApp(GridSizeKey, ""), pref.GridStep);
    pref.HighlightColor = ReadSettingNumber(HighlightKey, static_cast<int>(pref.HighlightColor));
    pref.PrivateDir = OrElse(ReadSettingString(GlobalSection, PrivateDirKey, ""), system::DocumentsFolder());
    pref.DefaultDir = OrElse(ReadSettingStringApp(DefaultDirKey, ""), pref.PrivateDir);
    document::ViewPref() = pref;
}

void SaveViewPref()
{
    constexpr int Decimals = 4;
    TViewPref& pref = document::ViewPref();
    ForEachByte(pref, [](std::string_view key, auto field) { WriteSettingInt(key, static_cast<int>(field)); });
    WriteSettingStringApp(GridSizeKey, RealToStrFmt(0, Decimals, pref.GridStep.X) + "," +
                                           RealToStrFmt(0, Decimals, pref.GridStep.Y));
    WriteSettingNumber(HighlightKey, static_cast<int>(pref.HighlightColor));
    WriteSettingString(GlobalSection, PrivateDirKey, pref.PrivateDir);
    WriteSettingStringApp(DefaultDirKey, pref.DefaultDir);
}

} // namespace qor::controls
