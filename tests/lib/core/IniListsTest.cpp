#include "lib/core/IniLists.h"

#include "lib/core/Settings.h"

#include <gtest/gtest.h>

#include <array>

namespace qor::core {
namespace {

TEST(IniLists, KeepTheValuesOfItemsThatCannotBeRead)
{
    using TValues = std::array<int, 3>;
    const std::tuple<const char*, int, TValues> cases[] = {
        {"5,x,7", 3, {5, -1, 7}}, {"5,,7", 2, {5, 7, -1}}, {"5, ,7", 3, {5, -1, -1}}, {"1, 2,3,4", 3, {1, 2, 3}}};
    for (const auto& [list, count, expected] : cases) {
        ProfileWriteString("Lists", "Key", list);
        TValues values{-1, -1, -1};
        EXPECT_EQ(ReadIniIntList("Lists", "Key", values), count) << list;
        EXPECT_EQ(values, expected) << list;
    }
}

} // namespace
} // namespace qor::core
