#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

/// What the player has seen of his hotel quests, for each hotel: the next look goes on from there.
struct HotelQuestPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "HotelQuest";
    static constexpr int LocalVersion = 0;

    struct HotelQuestOldProgressData {
        std::string questId;
        int oldProgress = 0;
        void Describe(Fields& f) { f(FIELDS(questId, oldProgress)); }
    };
    struct HotelData {
        std::string hotelId;
        std::vector<HotelQuestOldProgressData> questOldProgress;
        std::vector<std::string> showCompletedQuestsId;
        int lastShowMilestoneProgress = 0;   // points
        int completedQuestsCount = 0;        // since the last look
        bool sideQuestPoolUpdates = false;   // the same
        int dailyLimitDropAmount = 0;
        void Describe(Fields& f);
    };
    std::vector<HotelData> hotels;
    void Describe(Fields& f) { f(FIELDS(hotels)); }
};

class HotelQuestPersistentDataProvider : public PersistentDataProvider<HotelQuestPersistentData> {
public:
    HotelQuestPersistentData::HotelData& GetOrCreateHotel(std::string_view hotel);

    int GetOldQuestProgress(std::string_view hotel, std::string_view questId);
    void SetQuestProgress(std::string_view hotel, std::string_view questId, int progress);
    bool IsQuestShowCompleted(std::string_view hotel, std::string_view questId);
    void SetShowCompleted(std::string_view hotel, std::string_view questId);
    /// It begins anew: nothing of it has been seen.
    void ForgetQuest(std::string_view hotel, std::string_view questId);
};

}
