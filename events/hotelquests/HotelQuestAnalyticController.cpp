/*
 * Turns the signals of the hotel quest controller into analytics events. The constructor
 * subscribes to them, and each handler adds what the signal doesn't carry, such as the cohort, the
 * claimed milestones or the data of the quest. These are read from the controller while the signal
 * is handled, so it has to raise them while the hotel and its marks are still the ones concerned.
 */
#include "events/hotelquests/HotelQuestAnalyticController.h"
#include "core/analytics/AnalyticsController.h"
#include "messages/HotelQuestData.h"

namespace velmora {

static std::string GetHotelQuestType(const std::string& hotel) { return "hotel_quest_" + hotel; }

HotelQuestAnalyticController::HotelQuestAnalyticController() {
    Listen<&HotelQuestAnalyticController::SendEventStart>(quests.OnHotelLaunch);
    Listen<&HotelQuestAnalyticController::SendEventEnd>(quests.OnHotelEnd);
    Listen<&HotelQuestAnalyticController::SendEventMilestone>(quests.OnRewardStatusChanged);
    Listen<&HotelQuestAnalyticController::SendSecondChance>(quests.OnBuySecondChange);
    Listen<&HotelQuestAnalyticController::OnQuestAdded>(quests.QuestFacade.QuestAddedSignal);
    Listen<&HotelQuestAnalyticController::OnQuestCompleted>(quests.QuestFacade.QuestCompletedSignal);
    Listen<&HotelQuestAnalyticController::OnQuestFailed>(quests.QuestFacade.QuestFailedSignal);
}

int HotelQuestAnalyticController::ClaimedMilestones() const {
    int claimed = 0;
    // IsReceived counts as 0 or 1, so the sum is the number of marks whose reward was taken, not
    // of those whose score was reached.
    for (int mark = 0; mark < int(quests.Marks().size()); ++mark) claimed += quests.IsReceived(mark);
    return claimed;
}

std::string HotelQuestAnalyticController::Cohort() const {
    // Empty when the hotel has no quest data or the average of wins fits no cohort; the event is
    // sent all the same.
    const HotelQuestMainData* data = quests.GetCurrentHotelData();
    return data ? quests.CohortId(*data).value_or("") : "";
}

void HotelQuestAnalyticController::SendEventStart(const std::string& hotel, const std::string& cohort) {
    analytics.SendEvent("event_start", {{"type", GetHotelQuestType(hotel)}, {"activity_cohort", cohort}});
}

void HotelQuestAnalyticController::SendEventEnd(const std::string& hotel) {
    const int claimed = ClaimedMilestones();
    // With five marks, two claimed give "milestone_2", five give "win" and none "lose". Zero is
    // tested first, so a track without marks is a "lose" and not a "win".
    const std::string result = claimed == 0                             ? "lose"
                               : claimed == int(quests.Marks().size()) ? "win"
                                                                        : "milestone_" + std::to_string(claimed);
    analytics.SendEvent("event_end", {{"type", GetHotelQuestType(hotel)}, {"result", result}, {"activity_cohort", Cohort()}});
}

void HotelQuestAnalyticController::SendEventMilestone(int mark) {
    // The signal brings a position in Marks(), while the event reports the milestone number
    // configured for it.
    analytics.SendEvent("event_milestone",
                        {{"milestone_id", quests.Marks().at(mark).milestone}, {"type", GetHotelQuestType(quests.CurrentHotel())}});
}

void HotelQuestAnalyticController::SendSecondChance() {
    // Goes by score, not by claimed rewards. With targets 10, 20 and 30 and a score of 25 the
    // second mark's milestone is left; 0 means that none was reached.
    int reached = 0;
    for (const TrackMark& mark : quests.Marks())
        if (quests.Score() >= mark.target) reached = mark.milestone;
    // The saved entry is there, since the purchase has just raised its counter. The offer demands
    // a counter of 0, so the amount is 1 here.
    analytics.SendEvent("hotel_quest_second_chance", {{"type", GetHotelQuestType(quests.CurrentHotel())},
                                                      {"milestone_id", reached},
                                                      {"amount", quests.FindSaved(quests.CurrentHotel())->secondChanceCount},
                                                      {"activity_cohort", Cohort()}});
}

void HotelQuestAnalyticController::OnQuestAdded(const std::string& questId, bool isRestart) {
    // A restart isn't a new launch; counting it would report the same task twice.
    if (!isRestart) SendTaskChange(questId, "Launched");
}

void HotelQuestAnalyticController::OnQuestFailed(const std::string& questId, QuestEndReason reason) {
    switch (reason) {
    // Quests ended by the debug tools stay out of the statistics.
    case QuestEndReason::Debug: return;
    case QuestEndReason::UserCanceled: return SendTaskChange(questId, "CancelledByPlayer");
    case QuestEndReason::Completed: return SendTaskChange(questId, "Completed");
    case QuestEndReason::ResetPool: return SendTaskChange(questId, "PoolUpdated");
    case QuestEndReason::TimeOver: return SendTaskChange(questId, "TimedOut");
    }
}

void HotelQuestAnalyticController::SendTaskChange(const std::string& questId, std::string_view action) {
    QuestRuntime* quest = quests.QuestFacade.TryGetQuest(questId);
    // The theme and the reward come from the running quest, so nothing is sent for one that the
    // facade no longer knows. A signal must therefore come before its quest is removed.
    if (!quest) return;
    const QuestData& data = quest->SourceData();
    analytics.SendEvent("hotel_quest_task_change",
                        {{"room_id", GetHotelQuestType(quests.CurrentHotel())},
                         {"node_id", questId},
                         {"action", std::string(action)},
                         {"type", data.theme + ":" + std::string(ToText(data.poolType))},
                         {"sub_source", data.poolType == QuestPoolType::Free ? "long-term" : "daily"},
                         {"count", seen.GetOrCreateHotel(quests.CurrentHotel()).dailyLimitDropAmount},
                         {"public_points", std::to_string(data.reward.GetItemAmount(ItemIds::HotelQuestPoints))},
                         {"activity_cohort", Cohort()}});
}

}
