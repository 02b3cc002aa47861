/*
 * Stores what the limits need to remember: when activities last showed, which had their turn in
 * this rotation, and how many wins have passed since the player was asked. Changes to these are
 * saved at once, while the list of refused ids stays in memory only. Resetting the rotation clears
 * that list as well.
 */
#include "ui/activities/ActivitiesPersistentData.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"

namespace velmora {

std::optional<DateTime> ActivitiesPersistentDataProvider::GetLastShowDate(std::string_view activityId) {
    const std::int64_t* ticks = Data().lastShowDates.Find(activityId);
    // An id without an entry gives nothing, not a date of zero ticks, so the cooldown can tell
    // that it never showed.
    return ticks ? std::optional(DateTime(*ticks)) : std::nullopt;
}

void ActivitiesPersistentDataProvider::SetLastShowDate(const std::string& activityId, DateTime date) {
    Data().lastShowDates[activityId] = date.Ticks();
    SaveData();
}

void ActivitiesPersistentDataProvider::RemoveLastShowDate(std::string_view activityId) {
    Data().lastShowDates.Remove(activityId);
    SaveData();
}

void ActivitiesPersistentDataProvider::ClearAllLastShowDates() {
    Data().lastShowDates.Clear();
    SaveData();
}

bool ActivitiesPersistentDataProvider::IsExistShowingActivityId(std::string_view activityId) {
    return Contains(Data().showingActivityIds, activityId);
}

void ActivitiesPersistentDataProvider::AddActivityIdToShowing(const std::string& activityId) {
    // Keeps each id in the list once and spares a needless save.
    if (IsExistShowingActivityId(activityId)) return;
    Log::Info("[Activity] Add activityId {0} to showing", activityId);
    Data().showingActivityIds.push_back(activityId);
    SaveData();
}

void ActivitiesPersistentDataProvider::RemoveRotationActivity(std::string_view activityId) {
    std::erase(Data().showingActivityIds, activityId);
    SaveData();
}

void ActivitiesPersistentDataProvider::ResetRotationActivities() {
    Data().showingActivityIds.clear();
    ClearLimitedActivities();
    SaveData();
}

bool ActivitiesPersistentDataProvider::BeginVisit(DateTime day, int newWins) {
    // Puts the new day in and takes the old one out in one step, since both are compared below.
    // The day must come without its time of day, or two visits on one date would differ.
    const std::int64_t last = std::exchange(Data().lastVisitDay, day.Ticks());
    // Adds one for a visit that brings wins, however many: after three wins this grows by 1 and
    // the next counter by 3.
    Data().winsSinceOffer += newWins > 0;
    Data().winsSinceAsked += newWins;
    if (last != day.Ticks() || newWins > 0) SaveData();
    // Zero means that no visit was stored yet, so the very first one gives false. The first visit
    // on a later day gives true, the second on that day false.
    return last != 0 && last != day.Ticks();
}

void ActivitiesPersistentDataProvider::OnAsked(bool isOffer) {
    Data().winsSinceAsked = 0;
    // An offer restarts both counters; anything else that was asked leaves the wins since the last
    // offer running.
    if (isOffer) Data().winsSinceOffer = 0;
    SaveData();
}

bool ActivitiesPersistentDataProvider::IsLimited(std::string_view activityId) const { return Contains(limitedActivityIds, activityId); }

void ActivitiesPersistentDataProvider::AddLimitedActivity(const std::string& activityId) {
    // Listeners hear of an id once, until it is removed or the list is cleared.
    if (IsLimited(activityId)) return;
    Log::Info("[Activity] Add limited activityId {0}", activityId);
    limitedActivityIds.push_back(activityId);
    // Called after the id is in the list, so a listener that asks IsLimited already gets true.
    OnAddLimitedActivity(activityId);
}

void ActivitiesPersistentDataProvider::RemoveLimitedActivity(std::string_view activityId) {
    Log::Info("[Activity] Remove limited activityId {0}", activityId);
    std::erase(limitedActivityIds, activityId);
}

void ActivitiesPersistentDataProvider::ClearLimitedActivities() {
    Log::Info("[Activity] Clear limited activities");
    limitedActivityIds.clear();
}

}
