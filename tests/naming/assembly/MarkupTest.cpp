#include "naming/assembly/Markup.h"

#include <gtest/gtest.h>

using namespace qor::naming;

TEST(Markup, RendersPlainAndRawText)
{
    const struct
    {
        const char *Markup, *Plain, *Raw;
    } cases[] = {
        {"${b}-alanine", "beta-alanine", "$b-alanine"},
        {"(2%{R},3%{R})", "(2R,3R)", "(2%{R},3%{R})"},
        {"1${l}^{5} %{d}_{3}", "1lambda~5~ d_3_", "1$l^{5} %{d}_{3}"},
        {"(1${\xAE}4)${v}", "(1->4)",
         "(1$\xAE"
         "4)$v"},
        {"{[x]}", "{[x]}", "{[x]}"},
        {"a^{2", "a~2", "a^{2"},
        {"a$", "a", "a$"},
    };
    for (const auto& [markup, plain, raw] : cases) {
        EXPECT_EQ(MarkupToPlainText(markup), plain);
        EXPECT_EQ(MarkupToRawText(markup), raw);
    }
    EXPECT_EQ(MarkupToPlainText("%{N}", false, true), "N\r\n");
}

TEST(Markup, RendersRichText)
{
    EXPECT_EQ(MarkupToPlainText("{%{N}${a}}", true, true),
              R"(\{}{\b\i\f5\fs24 N}{\b\f5\fs24 }{\b\f1\fs24 a}{\b\f5\fs24 \}})");
}
