/*
 * Cuts each text at the measured length and compares the start with the expected picture, which is
 * empty where the text begins with another letter or with nothing.
 */
#include "engine/draw/Emoji.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(Emoji, AreOnePictureHoweverManyLettersTheyTake) {
    const struct {
        const char *text, *picture;
    } cases[] = {{"😀😀", "😀"},
                 {"👍🏽 fine", "👍🏽"},
                 {"👨‍👩‍👧x", "👨‍👩‍👧"},
                 {"🇩🇪🇫🇷", "🇩🇪"},
                 {"❤️⭐", "❤️"},
                 {"Hi 😀", ""},
                 {"… ü", ""},
                 {"", ""}};
    for (const auto& [text, picture] : cases) EXPECT_EQ(std::string(text).substr(0, LengthOfEmoji(text)), picture) << text;
}
