/*
 * Tries ReadOptions from both sides: first lines that it must accept, with their values and a
 * default, then a table of lines that it must refuse. The reasons are compared letter by letter,
 * so whoever rewords a message in the reader has to change it here too.
 */
#include "app/Options.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(Options, AreReadOrRefusedWithTheReason) {
    Options options = ReadOptions({"--headless", "--tap", "Play", "--tap", "Close", "--seconds", "1.5", "--data", "saves"});
    EXPECT_TRUE(options.isHeadless);
    EXPECT_EQ(options.taps, (std::vector<std::string>{"Play", "Close"}));
    // 1.5 has an exact binary form, so comparing for equality is sound.
    EXPECT_EQ(options.seconds, 1.5);
    EXPECT_EQ(ReadOptions({"--headless"}).seconds, 20);
    EXPECT_EQ(ReadOptions({"--size", "2400x1080"}).width, 2400);
    EXPECT_EQ(ReadOptions({"--size", "2400x1080"}).height, 1080);

    // In the row with "2400" the cross is missing, so the height is read from an empty text; that
    // is why its reason quotes nothing.
    struct {
        std::vector<std::string> arguments;
        const char* reason;
    } wrong[] = {
        {{"--fast"}, "There is no option \"--fast\"; --help tells them all"},
        {{"--headless", "--seconds"}, "--seconds needs a value"},
        {{"--headless", "--seconds", "2x"}, "--seconds takes a number up to 86400, not \"2x\""},
        {{"--headless", "--seconds", "nan"}, "--seconds takes a number up to 86400, not \"nan\""},
        {{"--size", "2400"}, "--size takes pixels up to 8192, not \"\""},
        {{"--level", "15"}, "--level takes region, hotel and level, as 0-0-015, not \"15\""},
        {{"--server", "https://example.org"}, "--server takes a host and its port, as localhost:8080, not \"https://example.org\""},
        {{"--serve", "70000"}, "--serve takes a port up to 65535, not \"70000\""},
        {{"--headless", "--date", "tomorrow"}, "--date takes a day, as 2027-01-11, not \"tomorrow\""},
        {{"--headless", "--levels", "3"}, "--levels goes with --headless and --bot"},
        {{"--tap", "Play"}, "--seconds, --date, --tap and --screenshot go with --headless"},
    };
    for (auto& [arguments, reason] : wrong) {
        try {
            ReadOptions(arguments);
            // Reached only if nothing was thrown; the remaining rows are still tried.
            ADD_FAILURE() << reason;
        } catch (const std::exception& error) { EXPECT_STREQ(error.what(), reason); }
    }
}
