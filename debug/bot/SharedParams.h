#pragma once
#include "engine/record/Enum.h"
#include "messages/BoosterName.h"
#include <algorithm>
#include <set>
#include <string>

namespace velmora {

ENUM(JournalUpgradesMode, Casual, Hardcore);   // buys whenever he can, or only after a lost level

/// How the automated player spreads his levels over the days.
struct SessionsSchedule {
    int SessionsPerDay = 3, WinsPerSession = 10, HoursBetweenSessions = 4, SleepHours = 8;
    std::string ToText() const;
};

/// What he shall do in the lobby before the next level.
struct MenuActions {
    bool OpenJournal = false;
    bool DoUpgradeAtAnyCost = false;     // he gets what it costs
    std::set<BoosterName> UseBoosters;   // he gets one if he has none
};

/// How he does, and what comes next. It begins anew whenever he is switched on.
struct BotProgress {
    MenuActions RequiredMenuAction;
    bool JournalAdsUnavailable = false;   // until the next level no film hurries a delivery

    int WinCount = 0, LoseCount = 0;
    int WinStreak = 0, LoseStreak = 0;
    int SessionNum = 0, SessionWins = 0, SessionLosses = 0;
    int SkippedHours = 0;
    void AddWin() { ++WinCount, ++WinStreak, ++SessionWins, LoseStreak = 0, JournalAdsUnavailable = false; }
    void AddLose() { ++LoseCount, ++LoseStreak, ++SessionLosses, WinStreak = 0, JournalAdsUnavailable = false; }
};

/// What the parts of the automated player share: that, and how a tester wants him to play.
class SharedParams : public BotProgress {
public:
    void BeginAnew() { static_cast<BotProgress&>(*this) = {}; }

    float TargetTimeScale() const { return targetTimeScale; }
    void SetTargetTimeScale(float scale) { targetTimeScale = std::clamp(scale, 0.01f, 15.f); }

    velmora::JournalUpgradesMode JournalUpgradesMode{};
    bool FullUpgradeJournalEnabled = false;   // buys everything, not only what is advised
    int LossesForBooster = 0;                 // in a row, from which on he takes those below
    int LossesForForcedUpgrade = 0;           // in a row, from which on he needs no money for an upgrade
    std::set<BoosterName> UsedBoosters;

    bool WatchesAds = true;
    bool WaitsForDeliveries = false;   // what he has bought comes when it comes, not at once
    bool SessionEmulationEnabled = false;
    velmora::SessionsSchedule SessionsSchedule;

private:
    float targetTimeScale = 3;
};

}
