/*
 * Compares the six ways of writing a length of time side by side. Each row of the table holds a
 * number of seconds and the text expected from each function, so a change to one form shows next
 * to the others.
 */
#include "core/time/TimeSpanExtensions.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(TimeSpanExtensions, ReadAsPlayersDo) {
    Container container;
    container.Single<Assets>();
    container.Single<Texts>();
    const Texts& texts = container.Get<Texts>();
    struct Case {
        double seconds;
        const char *clock, *withDays, *brief, *briefWithDays, *localized, *localizedSeconds;
    };
    // 97509 seconds are 1 day, 3 hours, 5 minutes and 9 seconds. 7230 have no full minute after
    // the hours, so the captioned forms stop at "2h". 45 and 0 show what is left when the larger
    // parts are zero.
    for (Case c : {Case{97509, "27:05:09", "1:03:05:09", "27h 06m", "1d 3h", "1d 3h", "1d 3h"},
                   {7230, "02:00:30", "0:02:00:30", "2h 01m", "2h 01m", "2h", "2h"},
                   {309, "00:05:09", "0:00:05:09", "0h 06m", "0h 06m", "5m", "5m 9s"},
                   {45, "00:00:45", "0:00:00:45", "0h 01m", "0h 01m", "0m", "45s"},
                   {0, "00:00:00", "0:00:00:00", "0h 01m", "0h 01m", "0m", "0s"}}) {
        TimeSpan span = TimeSpan::FromSeconds(c.seconds);
        EXPECT_EQ(ToPrettyString(span), c.clock);
        EXPECT_EQ(ToPrettyStringWithDays(span), c.withDays);
        EXPECT_EQ(ToPrettyShort(span), c.brief);
        EXPECT_EQ(ToPrettyShortWithDays(span), c.briefWithDays);
        EXPECT_EQ(ToPrettyLocalized(span, texts), c.localized);
        EXPECT_EQ(ToPrettyLocalizedSeconds(span, texts), c.localizedSeconds);
    }
}

}
