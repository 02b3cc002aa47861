/*
 * Subscribes to the hotel quest controller's signals on construction and passes them on as
 * analytics events.
 */
#pragma once
#include "events/hotelquests/HotelQuestController.h"

namespace velmora {

class AnalyticsController;

/// Tells how hotel quests are played.
class HotelQuestAnalyticController : public Object {
public:
    HotelQuestAnalyticController();

private:
    void SendEventStart(const std::string& hotel, const std::string& cohort);
    void SendEventEnd(const std::string& hotel);
    void SendEventMilestone(int mark);
    void SendSecondChance();
    void OnQuestAdded(const std::string& questId, bool isRestart);
    // Uses the same action text as a quest that ends with the reason Completed.
    void OnQuestCompleted(const std::string& questId) { SendTaskChange(questId, "Completed"); }
    void OnQuestFailed(const std::string& questId, QuestEndReason reason);
    void SendTaskChange(const std::string& questId, std::string_view action);
    int ClaimedMilestones() const;
    std::string Cohort() const;

    // Set before the constructor's body runs, which already subscribes to its signals.
    HotelQuestController& quests = Inject();
    HotelQuestPersistentDataProvider& seen = Inject();
    AnalyticsController& analytics = Inject();
};

}
