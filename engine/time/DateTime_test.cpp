/*
 * Pins down the arithmetic, text forms and stored numbers of DateTime and TimeSpan, then how Clock
 * keeps game time apart from calendar time. Values go out through one method and come back through
 * its counterpart, so a slip in either shows as a difference. The zone of the process and the
 * state of Clock outlive a test: the zone test puts TZ back, and the Clock tests measure from
 * values they set or read first.
 */
#include "engine/Loop.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include <cmath>
#include <gtest/gtest.h>

using namespace velmora;

TEST(DateTime, ShowsAndReadsEveryForm) {
    DateTime date = DateTime(2024, 5, 1, 12, 34, 56) + TimeSpan(1'234'567);
    struct {
        const char *pattern, *text;
    } cases[] = {
        {"O", "2024-05-01T12:34:56.1234567Z"},      {"yyyy-MM-ddTHH:mm:ssZ", "2024-05-01T12:34:56Z"}, {"dd/MM/yyyy", "01/05/2024"},
        {"dd-MM-yyyy-HH:mm", "01-05-2024-12:34"},   {"dd.MM.yy-HH:mm:ss", "01.05.24-12:34:56"},       {"d.M 'day'", "1.5 day"},
        {"yyyyMMddHHmmssfff", "20240501123456123"},
    };
    // After reading, the text is compared and not the date, since a pattern such as "dd/MM/yyyy"
    // drops the time of day. "O" keeps the tick and is held against the date itself below.
    for (auto& c : cases) {
        EXPECT_EQ(date.ToText(c.pattern), c.text);
        std::optional<DateTime> read = DateTime::Parse(c.text, c.pattern);
        ASSERT_TRUE(read) << c.text;
        EXPECT_EQ(read->ToText(c.pattern), c.text);
    }
    EXPECT_EQ(DateTime::Parse("2024-05-01T12:34:56.1234567Z"), date);
    for (const char* wrong : {"", "31/02/2024", "1/5/2024", "01/05/2024 ", "01/13/2024", "-1/05/2024", "aa/05/2024", "01/05/0000"})
        EXPECT_FALSE(DateTime::Parse(wrong, "dd/MM/yyyy")) << wrong;
}

TEST(DateTime, KeepsItsTickThroughEveryStoredNumber) {
    DateTime date(2024, 2, 29, 23, 59, 59, 999);
    EXPECT_EQ(DateTime::FromUnixMilliseconds(date.UnixMilliseconds()), date);
    EXPECT_EQ(DateTime::FromPacked(date.Packed()), date);
    EXPECT_EQ(date.UnixSeconds(), 1709251199);
    EXPECT_EQ(DateTime::Min.UnixMilliseconds(), -62135596800000);
    EXPECT_EQ(DateTime::FromUnixMilliseconds(-62135596800000), DateTime::Min);
    EXPECT_EQ(DateTime(2024, 5, 1).Packed(), 638501184000000000 + (1LL << 62));
    DateTime read;
    // The record holds whole Unix seconds, so 23:59:59.999 comes back as 23:59:59.
    FromJson(ToJson(date), read);
    EXPECT_EQ(read, DateTime(2024, 2, 29, 23, 59, 59));
    EXPECT_EQ(ToJson(DateTime(2024, 5, 1)), R"({"timestamp":1714521600})");
    EXPECT_EQ(ToJson(TimeSpan::FromMinutes(1)), R"({"ticks":600000000})");
    // January's 31 days plus 29 make 60, so days count from 1; the 4 is a Thursday, with Sunday as
    // 0.
    EXPECT_EQ(date.DayOfYear(), 60);
    EXPECT_EQ(date.DayOfWeek(), 4);
}

TEST(DateTime, SumsStopAtTheEnds) {
    EXPECT_EQ(DateTime(2024, 1, 1) + TimeSpan::Max, DateTime::Max);
    EXPECT_EQ(DateTime(2024, 1, 1) - TimeSpan::Max, DateTime::Min);
    EXPECT_EQ(DateTime::FromUnixSeconds(INT64_MAX), DateTime::Max);
    EXPECT_EQ(DateTime::Max.ToText(), "9999-12-31T23:59:59.9999999Z");
    EXPECT_EQ(TimeSpan::Max + TimeSpan(1), TimeSpan::Max);
    // 0 - INT64_MIN would be one past INT64_MAX, so the difference stops at Max.
    EXPECT_EQ(-TimeSpan::Min, TimeSpan::Max);
    EXPECT_EQ(TimeSpan::FromSeconds(INFINITY), TimeSpan::Max);
    EXPECT_EQ(TimeSpan::FromSeconds(NAN), TimeSpan());
}

TEST(TimeSpan, ShowsDaysAndFractionsOnlyWhereThereAreSome) {
    EXPECT_EQ(TimeSpan::FromSeconds(3723).ToText(), "01:02:03");
    EXPECT_EQ((-TimeSpan::FromDays(1.5)).ToText(), "-1.12:00:00");
    EXPECT_EQ(TimeSpan::FromMilliseconds(1500).ToText(), "00:00:01.5000000");
}

TEST(DateTime, GoesToTheZoneOfTheDeviceAndBack) {
    std::string before = getenv("TZ") ? getenv("TZ") : "";
    setenv("TZ", "Europe/Berlin", 1), tzset();
    for (DateTime date : {DateTime(2024, 7, 1, 12), DateTime(2024, 1, 1, 12)}) EXPECT_EQ(date.ToLocal().ToUtc(), date);
    // Berlin is two hours ahead in July, so 23:00 becomes 01:00 of the next day.
    EXPECT_EQ(DateTime(2024, 7, 1, 23).ToLocal(), DateTime(2024, 7, 2, 1));
    EXPECT_EQ(DateTime::Min.ToLocal(), DateTime::Min);
    before.empty() ? unsetenv("TZ") : setenv("TZ", before.c_str(), 1), tzset();
}

TEST(Clock, StandsStillForTheGameWhilePausedAndGoesOnForTheCalendar) {
    Clock::SetUtcNow(DateTime(2024, 5, 1));
    double game = Clock::Now(), real = Clock::RealNow();
    Clock::SetScale(0);
    Clock::Advance(2);
    Clock::SetScale(1);
    // Still 0 although the scale is back at 1: Delta was fixed by the Advance made while the scale
    // was 0.
    EXPECT_EQ(Clock::Delta(), 0);
    EXPECT_EQ(Clock::UnscaledDelta(), 2);
    EXPECT_EQ(Clock::Now(), game);
    EXPECT_DOUBLE_EQ(Clock::RealNow(), real + 2);
    EXPECT_EQ(Clock::UtcNow(), DateTime(2024, 5, 1, 0, 0, 2));
    Clock::Advance(0.5);
    EXPECT_FLOAT_EQ(Clock::Delta(), 0.5);
    EXPECT_EQ(Clock::Now(), game + 0.5);
}

TEST(Clock, GoesOnFromWhereItWasAfterTheMachineHasSlept) {
    Container container;
    const double game = Clock::Now();
    const DateTime date = Clock::UtcNow();
    Loop::Frame(3600);
    // The game takes less than one second of an hour-long frame, while the calendar takes in the
    // full 3600.
    EXPECT_LT(Clock::Now(), game + 1);
    EXPECT_LT(Clock::UnscaledDelta(), 1);
    EXPECT_NEAR((Clock::UtcNow() - date).TotalSeconds(), 3600, 0.001);
}
