/*
 * Reads and writes the record of what the cruise's views have shown, saving after each setter.
 * Everything is kept under an event id, and scores also by sea.
 */
#include "events/cruise/WorldCruisePersistentData.h"
#include "core/utils/EnumerableExtensions.h"

namespace velmora {

void WorldCruisePersistentDataProvider::SetLastShownBlockNumber(const std::string& eventId, int number) {
    Data().LastShownBlockNumber.SetValue(eventId, number);
    SaveData();
}

bool WorldCruisePersistentDataProvider::GetIsShownChangeStateTicketAnim(std::string_view eventId, int blockNumber) {
    std::vector<int> shown = Data().ShownTicketsMainWindow.GetLastValue(eventId);
    return Contains(shown, blockNumber);
}

// The list is read, extended and stored whole. A sea that is noted twice appears twice, which the
// lookup above doesn't mind.
void WorldCruisePersistentDataProvider::SetShownChangeStateTicketAnim(const std::string& eventId, int blockNumber) {
    std::vector<int> shown = Data().ShownTicketsMainWindow.GetLastValue(eventId);
    shown.push_back(blockNumber);
    Data().ShownTicketsMainWindow.SetValue(eventId, std::move(shown));
    SaveData();
}

void WorldCruisePersistentDataProvider::SetLastShownLobbyWidgetScoreAnim(const std::string& eventId, int blockNumber, int score) {
    Block(eventId, blockNumber).lastShownScore = score;
    SaveData();
}

// Another event's scores are dropped first, so a new cruise starts from 0. The reference points
// into a vector: use it at once, as the next call may add an entry and move them all.
WorldCruisePersistentData::BlockInfo& WorldCruisePersistentDataProvider::Block(const std::string& eventId, int blockNumber) {
    auto& scores = Data().LastShownLobbyWidgetScore;
    if (scores.TournamentId != eventId) scores.SetValue(eventId, {});
    for (auto& block : scores.LastValue)
        if (block.blockNumber == blockNumber) return block;
    return scores.LastValue.emplace_back(blockNumber, 0);
}

}
