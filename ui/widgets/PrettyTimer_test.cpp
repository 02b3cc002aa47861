/*
 * Checks how times are written by PrettyTimer and by the two label functions, with tables of
 * seconds and expected texts. Assets and Texts go into a container first.
 */
#include "ui/widgets/PrettyTimer.h"
#include "engine/asset/Assets.h"
#include "engine/object/Container.h"
#include "ui/widgets/TimeLabels.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(PrettyTimer, ShowsTheTimeInDigitsOrWithLetters) {
    Container container;
    container.Single<Assets>();
    container.Single<Texts>();
    Node node;
    auto &digits = node.AddChild().Add<PrettyTimer>(), &letters = node.AddChild().Add<PrettyTimer>();
    letters.withLetters = true;
    struct {
        double seconds;
        const char *inDigits, *inLetters;
    } cases[] = {
        {93784, "1:02:03:04", "1d 2h"}, {86400, "1:00:00:00", "1d 0h"}, {83109, "23:05:09", "23h 5m"}, {3600, "01:00:00", "1h 0m"},
        {3599.9, "59:59", "59m 59s"},   {247, "04:07", "4m 7s"},        {0, "00:00", "Over!"},         {-5, "00:00", "Over!"},
    };
    // The same two timers go through all rows. For -5 the letters stay as they are, because it
    // clamps to the 0 of the row before.
    for (const auto& [seconds, inDigits, inLetters] : cases) {
        digits.Set(TimeSpan::FromSeconds(seconds));
        letters.Set(TimeSpan::FromSeconds(seconds));
        EXPECT_EQ(digits.GetText(), inDigits);
        EXPECT_EQ(letters.GetText(), inLetters);
        // Words reset the stored second. Without that, the row for -5 would count as already shown
        // and the label would keep its "d".
        digits.Set("Timer/D");
        EXPECT_EQ(digits.GetText(), "d") << "words, and then the same time again";
    }
}

TEST(TimeLabels, HaveTwoDigitsForEachUnit) {
    Container container;
    container.Single<Assets>();
    container.Single<Texts>();
    const Texts& texts = container.Get<Texts>();
    struct {
        double seconds;
        const char *both, *largest;
    } cases[] = {
        {0, "00m 00s", "00s"},    {59, "00m 59s", "59s"},     {60, "01m 00s", "01m"},
        {5400, "01h 30m", "01h"}, {172740, "01d 23h", "01d"}, {8640000, "100d 00h", "100d"},
    };
    for (const auto& [seconds, both, largest] : cases) {
        // Smaller units are cut, not rounded: 172740 s is 1 day, 23 hours and 59 minutes, and
        // gives "01d 23h".
        EXPECT_EQ(GetPrettyTimeLabel(TimeSpan::FromSeconds(seconds), texts), both);
        EXPECT_EQ(GetPrettyHighestValueTimeLabel(TimeSpan::FromSeconds(seconds), texts), largest);
    }
}
