/*
 * Holds the local record of which sea, ticket changes and scores the cruise's views showed last,
 * so that they can tell news from what was seen. Views ask through the provider with the id of
 * their event, and its setters store the answer for next time.
 */
#pragma once
#include "core/files/PersistentDataProvider.h"
#include "meta/ranking/LastShown.h"

namespace velmora {

/// What the windows and widgets of the world cruise showed last, for one event.
struct WorldCruisePersistentData : PersistentDataBase {
    static constexpr std::string_view File = "WorldCruise";
    static constexpr int LocalVersion = 0;
    // One sea's entry; a sea without one counts as shown up to score 0.
    struct BlockInfo {
        int blockNumber = 0;
        int lastShownScore = 0;
        void Describe(Fields& f) { f(FIELDS(blockNumber, lastShownScore)); }
    };
    LastShown<int> LastShownBlockNumber;
    // Numbers of the seas whose ticket change was already animated.
    LastShown<std::vector<int>> ShownTicketsMainWindow;
    LastShown<std::vector<BlockInfo>> LastShownLobbyWidgetScore;
    void Describe(Fields& f) { f(FIELDS(LastShownBlockNumber, ShownTicketsMainWindow, LastShownLobbyWidgetScore)); }
};

class WorldCruisePersistentDataProvider : public PersistentDataProvider<WorldCruisePersistentData> {
public:
    int GetLastShownBlockNumber(std::string_view eventId) { return Data().LastShownBlockNumber.GetLastValue(eventId); }
    void SetLastShownBlockNumber(const std::string& eventId, int number);
    bool GetIsShownChangeStateTicketAnim(std::string_view eventId, int blockNumber);
    void SetShownChangeStateTicketAnim(const std::string& eventId, int blockNumber);
    // Not a pure read: it may add an entry for the sea, or drop those of another event, without
    // saving.
    int GetLastShownLobbyWidgetScoreAnim(const std::string& eventId, int blockNumber) { return Block(eventId, blockNumber).lastShownScore; }
    void SetLastShownLobbyWidgetScoreAnim(const std::string& eventId, int blockNumber, int score);
    void Reset() { ResetData(); }

private:
    WorldCruisePersistentData::BlockInfo& Block(const std::string& eventId, int blockNumber);
};

}
