#include "ui/widgets/PrettyTimer.h"
#include "engine/asset/Assets.h"
#include "engine/object/Container.h"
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
        {3599.9, "59:59", "59m 59s"},   {247, "04:07", "4m 7s"},        {0, "00:00", "0m 0s"},         {-5, "00:00", "0m 0s"},
    };
    for (const auto& [seconds, inDigits, inLetters] : cases) {
        digits.Set(TimeSpan::FromSeconds(seconds));
        letters.Set(TimeSpan::FromSeconds(seconds));
        EXPECT_EQ(digits.GetText(), inDigits);
        EXPECT_EQ(letters.GetText(), inLetters);
        digits.Set("Timer/D");
        EXPECT_EQ(digits.GetText(), "d") << "words, and then the same time again";
    }
}
