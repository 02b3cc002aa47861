#pragma once
#include "core/files/PersistentDataProvider.h"
#include "engine/time/DateTime.h"

namespace velmora {

/// What the lobby has shown already.
struct ActivitiesPersistentData : PersistentDataBase {
    static constexpr auto File = PersistentDataFileName::Activities;
    static constexpr int LocalVersion = 1;
    OrderedMap<std::string, std::int64_t> lastShowDates;   // ticks
    std::vector<std::string> showingActivityIds;           // in this rotation
    std::int64_t lastVisitDay = 0;                         // ticks
    int winsSinceOffer = 0, winsSinceAsked = 0;   // the first: those that led to the lobby
    void Describe(Fields& f) { f(FIELDS(lastShowDates, showingActivityIds, lastVisitDay, winsSinceOffer, winsSinceAsked)); }
};

/// The memory of the limits. Beside what is saved it keeps who was refused in this visit of the lobby.
class ActivitiesPersistentDataProvider : public PersistentDataProvider<ActivitiesPersistentData> {
public:
    /// Nothing for one that never showed.
    std::optional<DateTime> GetLastShowDate(std::string_view activityId);
    void SetLastShowDate(const std::string& activityId, DateTime date);
    const OrderedMap<std::string, std::int64_t>& LastShowDates() { return Data().lastShowDates; }
    void RemoveLastShowDate(std::string_view activityId);
    void ClearAllLastShowDates();

    bool IsExistShowingActivityId(std::string_view activityId);
    void AddActivityIdToShowing(const std::string& activityId);
    const std::vector<std::string>& ShowingActivityIds() { return Data().showingActivityIds; }
    void RemoveRotationActivity(std::string_view activityId);
    void ResetRotationActivities();

    /// Whether a new day begins with it, for who has been here before.
    bool BeginVisit(DateTime day, int newWins);
    int WinsSinceOffer() { return Data().winsSinceOffer; }
    int WinsSinceAsked() { return Data().winsSinceAsked; }
    /// The player was asked for something, perhaps to buy it.
    void OnAsked(bool isOffer);

    const std::vector<std::string>& LimitedActivityIds() const { return limitedActivityIds; }
    bool IsLimited(std::string_view activityId) const;
    void AddLimitedActivity(const std::string& activityId);
    void RemoveLimitedActivity(std::string_view activityId);
    void ClearLimitedActivities();
    CallbackList<std::string> OnAddLimitedActivity;

private:
    std::vector<std::string> limitedActivityIds;
};

}
