/*
 * Keeps, for each hotel, what the player has already been shown of its quests. The lookups go
 * through GetOrCreateHotel, so even a read can add an entry for a new hotel, and the setters save
 * after a change.
 */
#include "events/hotelquests/HotelQuestPersistentData.h"
#include "core/utils/EnumerableExtensions.h"

namespace velmora {

void HotelQuestPersistentData::HotelData::Describe(Fields& f) {
    f(FIELDS(hotelId, questOldProgress, showCompletedQuestsId, lastShowMilestoneProgress, completedQuestsCount, sideQuestPoolUpdates,
             dailyLimitDropAmount));
}

// The reference points into a vector, so a later call that adds another hotel can invalidate it. A
// new entry is not saved here.
HotelQuestPersistentData::HotelData& HotelQuestPersistentDataProvider::GetOrCreateHotel(std::string_view hotel) {
    auto& hotels = Data().hotels;
    if (auto* known = FindBy(hotels, hotel, &HotelQuestPersistentData::HotelData::hotelId)) return *known;
    hotels.emplace_back().hotelId = hotel;
    return hotels.back();
}

int HotelQuestPersistentDataProvider::GetOldQuestProgress(std::string_view hotel, std::string_view questId) {
    for (const auto& quest : GetOrCreateHotel(hotel).questOldProgress)
        if (quest.questId == questId) return quest.oldProgress;
    // A quest without an entry counts as 0, the state ForgetQuest brings it back to.
    return 0;
}

void HotelQuestPersistentDataProvider::SetQuestProgress(std::string_view hotel, std::string_view questId, int progress) {
    auto& quests = GetOrCreateHotel(hotel).questOldProgress;
    // The old entry goes first, so a quest has one at most: 3 followed by 5 leaves just 5.
    std::erase_if(quests, [&](const auto& quest) { return quest.questId == questId; });
    quests.push_back({std::string(questId), progress});
    SaveData();
}

bool HotelQuestPersistentDataProvider::IsQuestShowCompleted(std::string_view hotel, std::string_view questId) {
    return std::ranges::count(GetOrCreateHotel(hotel).showCompletedQuestsId, questId) > 0;
}

void HotelQuestPersistentDataProvider::SetShowCompleted(std::string_view hotel, std::string_view questId) {
    // Keeps the list free of duplicates and spares a save.
    if (IsQuestShowCompleted(hotel, questId)) return;
    GetOrCreateHotel(hotel).showCompletedQuestsId.emplace_back(questId);
    SaveData();
}

void HotelQuestPersistentDataProvider::ForgetQuest(std::string_view hotel, std::string_view questId) {
    auto& seen = GetOrCreateHotel(hotel);
    std::erase(seen.showCompletedQuestsId, questId);
    std::erase_if(seen.questOldProgress, [&](const auto& quest) { return quest.questId == questId; });
    SaveData();
}

}
