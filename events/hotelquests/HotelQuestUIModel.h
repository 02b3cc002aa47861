#pragma once
#include "events/hotelquests/HotelQuestController.h"

namespace velmora {

/// What the window and the lobby's button share: which changes the player has not seen yet.
class HotelQuestUIModel : public Object {
public:
    HotelQuestUIModel();

    /// Quests came, were done, or are gone.
    CallbackList<> OnQuestsCompositionChanged;

    int GetCompletedQuest() { return seen.GetOrCreateHotel(quests.CurrentHotel()).completedQuestsCount; }
    bool HasNewTasks() { return seen.GetOrCreateHotel(quests.CurrentHotel()).sideQuestPoolUpdates; }   // for the day
    void ResetCompletedQuestAndUpdateSideQuestPool();
    /// Every milestone has an equal share of the bar, whatever its score.
    int ConvertRealScoreToVisualScore(int points) const;

private:
    void OnQuestAdded(const std::string& questId, bool isRestart);
    void OnQuestCompleted();

    HotelQuestController& quests = Inject();
    HotelQuestPersistentDataProvider& seen = Inject();
};

}
