#include "naming/natural/SteroidsTable.h"

#include <gtest/gtest.h>

using namespace qor::naming;

namespace {

std::string Word(char carbons, char nitrogens = 0)
{
    return {carbons, nitrogens, 0, 0, 0};
}

} // namespace

TEST(Composition, NeedsEveryRingSystemEvenWhenACountLooksLikeAComma)
{
    const std::string steroid = Word(19) + ',' + Word(17);
    EXPECT_TRUE(CompositionMayContain(Word(',') + ',' + Word(6) + ',' + Word(17), steroid));
    EXPECT_FALSE(CompositionMayContain(Word(',') + ',' + Word(16, 1), steroid));
    EXPECT_FALSE(CompositionMayContain(Word(18) + ',' + Word(17), steroid));
    EXPECT_TRUE(CompositionMayContain(Word(','), Word(',')));
    EXPECT_TRUE(CompositionMayContain(Word(2), ""));
}
