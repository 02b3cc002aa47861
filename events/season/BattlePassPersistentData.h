/*
 * Remembers on the device what the season's windows and widgets have already shown or reacted to.
 * The provider writes single fields through Set and announces changes of the start window flag.
 */
#pragma once
#include "core/files/PersistentDataProvider.h"
#include "engine/time/DateTime.h"

namespace velmora {

/// Where the last change of the battle pass score came from.
enum class WidgetScoreSource { None, Default, FlyingAd };

struct BattlePassPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "BattlePassLogic";
    static constexpr int LocalVersion = 1;
    bool isStartWindowShowed = false;
    std::int64_t timeLastVictory = 0;   // ticks, when the lobby widget last reacted
    std::int64_t timeLastLoss = 0;
    int lobbyWidgetLastScore = 0;
    int loseWidgetsLastScore = 0;
    WidgetScoreSource newWidgetScoreSource = WidgetScoreSource::None;
    void Describe(Fields& f) {
        f(FIELDS(isStartWindowShowed, timeLastVictory, timeLastLoss, lobbyWidgetLastScore, loseWidgetsLastScore, newWidgetScoreSource));
    }
};

class BattlePassPersistentDataProvider : public PersistentDataProvider<BattlePassPersistentData> {
public:
    CallbackList<bool> OnStartWindowShowedChanged;

    bool IsStartWindowShowed() { return Data().isStartWindowShowed; }
    void SetIsStartWindowShowed(bool isShowed) {
        // Setting the same value again neither writes nor notifies, so listeners hear of real
        // changes only.
        if (IsStartWindowShowed() == isShowed) return;
        Set(&BattlePassPersistentData::isStartWindowShowed, isShowed);
        // Called after the write, so a listener that reads the flag gets the new value.
        OnStartWindowShowedChanged(isShowed);
    }
    // Until a victory has been stored this is the time of zero ticks, not the present.
    DateTime TimeLastVictory() { return DateTime(Data().timeLastVictory); }
    void SetTimeLastVictory(DateTime time) { Set(&BattlePassPersistentData::timeLastVictory, time.Ticks()); }
    void SetTimeLastLoss(DateTime time) { Set(&BattlePassPersistentData::timeLastLoss, time.Ticks()); }
};

}
