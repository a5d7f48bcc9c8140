#include "document/editing/ViewPref.h"
#include "controls/settings/ViewPrefSettings.h"
#include "lib/core/AppSettings.h"
#include "platform/system/Folders.h"

#include <gtest/gtest.h>

namespace qor::controls {
namespace {

using document::ViewPref;

TEST(ViewPrefSettings, FillsGapsWithDefaultsAndKeepsWhatIsSaved)
{
    core::WriteSettingStringApp("GRIDSIZE", "3");
    core::WriteSettingInt("UNITS", 77);
    LoadViewPref();
    EXPECT_EQ(ViewPref().GridStep, TRPoint(3, 2));
    EXPECT_EQ(ViewPref().Units, graphics::TUnit::Millimetre);
    EXPECT_EQ(ViewPref().DefaultDir, system::DocumentsFolder());

    ViewPref().RulerShown = false;
    ViewPref().HighlightColor = 0x123456;
    ViewPref().PrivateDir = "/srv/structures";
    SaveViewPref();
    EXPECT_EQ(core::ReadSettingStringApp("GRIDSIZE", ""), "3.0000,2.0000");
    ViewPref() = {};
    LoadViewPref();
    EXPECT_FALSE(ViewPref().RulerShown);
    EXPECT_EQ(ViewPref().HighlightColor, 0x123456U);
    EXPECT_EQ(ViewPref().PrivateDir, "/srv/structures");
    ViewPref() = {};
}

} // namespace
} // namespace qor::controls
