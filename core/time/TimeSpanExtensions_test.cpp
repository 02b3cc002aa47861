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
        const char *clock, *withDays, *localized, *localizedSeconds;
    };
    for (Case c : {Case{97509, "27:05:09", "1:03:05:09", "1d 3h", "1d 3h"},
                   {7230, "02:00:30", "0:02:00:30", "2h", "2h"},
                   {309, "00:05:09", "0:00:05:09", "5m", "5m 9s"},
                   {45, "00:00:45", "0:00:00:45", "0m", "45s"},
                   {0, "00:00:00", "0:00:00:00", "0m", "0s"}}) {
        TimeSpan span = TimeSpan::FromSeconds(c.seconds);
        EXPECT_EQ(ToPrettyString(span), c.clock);
        EXPECT_EQ(ToPrettyStringWithDays(span), c.withDays);
        EXPECT_EQ(ToPrettyLocalized(span, texts), c.localized);
        EXPECT_EQ(ToPrettyLocalizedSeconds(span, texts), c.localizedSeconds);
    }
}

}
