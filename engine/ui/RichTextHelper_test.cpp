/*
 * Checks what is removed and, as important, what has to stay: lone brackets, tags without an end
 * and unknown spellings.
 */
#include "engine/ui/RichTextHelper.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(RichText, OnlyItsMarkupIsTakenAway) {
    struct {
        const char *marked, *plain;
    } cases[] = {
        {"I <3 hotels", "I <3 hotels"},
        {"<COLOR=#FF0000>5</color> <b>stars</b><br>", "5 stars"},
        {"<line-height=80%><sprite name=\"coin\">7 < 8", "7 < 8"},
        {"<size=40", "<size=40"},
        {"<si<b>ze=900>large", "large"},
        {"<B>loud</B>", "<B>loud</B>"},
    };
    // "<COLOR" goes and "<B>" stays, since only tags with a value are found in either case.
    for (const auto& [marked, plain] : cases) EXPECT_EQ(RemoveRichText(marked), plain);
    EXPECT_EQ(RemoveTextValue("Level {[LEVEL]} of {[ALL]}, {[open"), "Level  of , {[open");
}
