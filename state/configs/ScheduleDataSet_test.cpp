/*
 * Asks a schedule of four events in March 2024 what it offers to players at different levels and
 * on different days, and checks the form of a made id.
 */
#include "state/configs/ScheduleDataSet.h"
#include <gtest/gtest.h>

namespace velmora {

static std::string IdOf(const LiveopsConfigData* event) { return event ? event->id : "none"; }

TEST(Schedules, OfferWhatIsOpenAndOn) {
    auto event = [](std::string id, int from, int to, LevelId unlock, bool enabled = true) {
        return LiveopsConfigData{{id, "", DateTime(2024, 3, from).Ticks(), DateTime(2024, 3, to).Ticks(), unlock, enabled}};
    };
    struct SpringScheduleSet : ScheduleDataSet {
    } schedule;
    schedule.schedules = {event("off", 1, 30, {}, false), event("a", 5, 8, {0, 1, 0}), event("b", 7, 10, {0, 3, 0}),
                          event("c", 10, 12, {1, 0, 0})};

    // Events a and b open at 0-1-0 and 0-3-0, so both are offered; c needs 1-0-0.
    LevelId level(0, 3, 5);
    EXPECT_EQ(schedule.ConfigId(), "SpringScheduleSet");
    EXPECT_EQ(schedule.GetSchedules(level).size(), 2);
    EXPECT_EQ(IdOf(schedule.GetFirstEvent(level)), "a");
    EXPECT_EQ(IdOf(schedule.GetFirstEvent(LevelId::Start)), "none");

    // On day 7 both a and b run and the first in the list wins. On day 10 b has ended and c is
    // still locked.
    for (auto [day, id] : {std::pair(4, "none"), {5, "a"}, {7, "a"}, {8, "b"}, {10, "none"}})
        EXPECT_EQ(IdOf(schedule.FindConfigForDate(DateTime(2024, 3, day), level)), id) << day;
    // Disabled, locked and unknown events all give the same answer: none.
    for (auto [id, found] : {std::pair("b", "b"), {"off", "none"}, {"c", "none"}, {"d", "none"}})
        EXPECT_EQ(IdOf(schedule.FindConfigById(id, level)), found);
}

TEST(Schedules, NameAnEvent) {
    EXPECT_EQ(ScheduleDataSet::CreateEventId("spring", "skinA", DateTime(2024, 3, 5)), "spring-skinA-05.03.24");
}

}
