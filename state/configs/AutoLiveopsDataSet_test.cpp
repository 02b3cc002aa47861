/*
 * Tests the yearly plan twice: with a small set written here, whose dates can be worked out by
 * hand, and with the set in the assets folder. Both go through GetAllSchedules, so repetition,
 * looks and the sharing of places are tested together.
 */
#include "state/configs/AutoLiveopsDataSet.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/record/Json.h"
#include <gtest/gtest.h>
#include <set>

namespace velmora {

static AutoLiveopsDataSet ShippedYear() {
    AutoLiveopsDataSet year;
    FromJson(*ReadWhole(Folders::Assets() + "/Configs/AutoLiveopsDataSet.json"), year);
    return year;
}

/// The dates of 2027, without their end: "yearly-01.03 ".
static std::string In2027(const AutoLiveopsDataSet& data, std::string_view feature) {
    std::string dates;
    // 1970 is far outside the known years, yet those of 2027 must come out: the known years do not
    // depend on the clock.
    for (const LiveopsConfigData& each : data.GetAllSchedules(feature, 1970).schedules)
        if (each.id.ends_with(".27")) dates += each.settingId + each.skinId + each.StartDateTimeUtc().ToText("-dd.MM ");
    return dates;
}

TEST(TheYear, BringsEachGuestBackAndOneAtATime) {
    AutoLiveopsDataSet data;
    FromJson(R"({"features": [
        {"featureId": "Festival", "place": "WorldOfItsOwn", "schedules": [
            {"settingId": "fair", "startDateTimeUtcTicks": "2024-02-29 10:00", "endDateTimeUtcTicks": "2024-03-06 00:00", "enabled": true}]},
        {"featureId": "Merge", "place": "WorldOfItsOwn", "schedules": [
            {"settingId": "merge", "startDateTimeUtcTicks": "2026-01-01 00:00", "endDateTimeUtcTicks": 639040320000000000, "everyDays": 61,
             "skinIds": ["White", "Green"], "enabled": true}]},
        {"featureId": "Elsewhere", "schedules": [
            {"settingId": "other", "startDateTimeUtcTicks": "2026-03-01 00:00", "endDateTimeUtcTicks": "2026-03-02 00:00"},
            {"settingId": "eggs", "withEaster": true, "startDateTimeUtcTicks": "2026-04-03 00:00", "endDateTimeUtcTicks": "2026-04-07 00:00"}]}]})",
             data);
    // The row names 29 February, and 2027 has none.
    EXPECT_EQ(In2027(data, "Festival"), "fair-28.02 ");
    // Six rounds of 61 days are 366, so the first of 2027 starts on 2 January. The look turns
    // Green from June on.
    EXPECT_EQ(In2027(data, "Merge"), "mergeWhite-02.01 mergeWhite-04.05 mergeGreen-04.07 mergeGreen-03.09 mergeGreen-03.11 ")
        << "the one on the 4th of March meets the fair";
    // Easter falls on 5 April in 2026 and on 28 March in 2027, eight days earlier, so 3 April
    // becomes 26 March. Neither row is enabled, and both are listed all the same.
    EXPECT_EQ(In2027(data, "Elsewhere"), "other-01.03 eggs-26.03 ") << "Good Friday";
    EXPECT_EQ(data.GetAllSchedules("Elsewhere", 1970).schedules.front().StartDateTimeUtc().Year(), 2025) << "an empty battery begins none";
    EXPECT_THROW(FromJson(R"({"features": [{"schedules": [{"startDateTimeUtcTicks": "soon"}]}]})", data), std::runtime_error);
}

TEST(TheYear, HasRoomForAllThatIsInIt) {
    const AutoLiveopsDataSet year = ShippedYear();
    for (const AutoLiveopsFeatureConfig& feature : year.features) {
        std::set<std::string> seen;
        for (const LiveopsConfigData& each : year.GetAllSchedules(feature.featureId, 2027).schedules)
            if (each.StartDateTimeUtc().Year() == 2027) seen.insert(each.settingId);
        // An event whose every date in 2027 is taken by an earlier guest of its place fails here.
        for (const YearlyEvent& event : feature.schedules) EXPECT_TRUE(seen.contains(event.settingId)) << event.settingId;
    }
}

}
