/*
 * Turns quest signals into saved marks of what the player has not seen, passes them on to
 * listeners, and maps points to places on the milestone bar.
 */
#include "events/hotelquests/HotelQuestUIModel.h"
#include <algorithm>
#include <cmath>

namespace velmora {

HotelQuestUIModel::HotelQuestUIModel() {
    Listen<&HotelQuestUIModel::OnQuestAdded>(quests.QuestFacade.QuestAddedSignal);
    Listen<&HotelQuestUIModel::OnQuestCompleted>(quests.QuestFacade.QuestCompletedSignal);
    Listen<&HotelQuestUIModel::OnQuestsCompositionChanged>(quests.QuestFacade.QuestFailedSignal);
}

void HotelQuestUIModel::OnQuestAdded(const std::string& questId, bool isRestart) {
    if (isRestart) return;
    // The old traces go before the signal, so listeners don't meet the progress of an earlier
    // quest with this id.
    seen.ForgetQuest(quests.CurrentHotel(), questId);
    OnQuestsCompositionChanged();
}

void HotelQuestUIModel::OnQuestCompleted() {
    ++seen.GetOrCreateHotel(quests.CurrentHotel()).completedQuestsCount;
    seen.SaveData();
    OnQuestsCompositionChanged();
}

void HotelQuestUIModel::ResetCompletedQuestAndUpdateSideQuestPool() {
    auto& shown = seen.GetOrCreateHotel(quests.CurrentHotel());
    shown.completedQuestsCount = 0;
    shown.sideQuestPoolUpdates = false;
    seen.SaveData();
}

int HotelQuestUIModel::ConvertRealScoreToVisualScore(int points) const {
    const std::vector<TrackMark>& marks = quests.Marks();
    if (marks.empty()) return 0;
    const float count = float(marks.size()), max = float(marks.back().target);
    auto share = [&](int from, int to) { return std::clamp(float(points - from) / float(to - from), 0.f, 1.f); };
    // With marks at 10 and 30 each share is 15. Five points give (15 - 1) * 0.5 = 7, and 10 points
    // give 14, one short of the share's end.
    if (points <= marks[0].target) return int(std::nearbyint((max / count - 1) * share(0, marks[0].target)));
    // With the same marks 15 points are a quarter of the way from 10 to 30: 15 * (1 + 0.25) =
    // 18.75, rounded to 19.
    for (std::size_t mark = 0; mark + 1 < marks.size(); ++mark)
        if (points <= marks[mark + 1].target)
            return int(std::nearbyint(max / count * (float(mark + 1) + share(marks[mark].target, marks[mark + 1].target))));
    return int(max);
}

}
