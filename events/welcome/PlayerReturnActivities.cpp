/*
 * Decides which window of the welcome the lobby shows: the start, the progress after a win, or the
 * finish. The conditions exclude each other, since they split by whether the welcome is in
 * progress and whether a present is due. The finish also hands out the main present and has the
 * controller confirm it.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/welcome/PlayerReturnWindows.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

namespace {

struct PlayerReturnActivity : LobbyStep {
    PlayerReturnController& playerReturn = Inject();
};

class ShowPlayeReturn : public PlayerReturnActivity {
    bool IsWanted() const override { return !playerReturn.InProgress() && playerReturn.IsRewardAvailable(); }
    Task<> Show() override { return windows.ShowWindowCoroutine<PlayerReturnStartWindow>("lobby"); }
};

/// After each won level. The welcome itself has told what it is about.
class ShowPlayerReturnProgress : public PlayerReturnActivity {
    // After the first win 1 > 0 holds and the window is due. With the third win the present is
    // available, so the finish takes its place.
    bool IsWanted() const override {
        return playerReturn.InProgress() && playerReturn.Wins() > playerReturn.ShownWins() && !playerReturn.IsRewardAvailable() &&
               !playerReturn.IsLocked();
    }
    Task<> Show() override { return windows.ShowWindowCoroutine<PlayerReturnProgressWindow>("lobby"); }
};

class ShowPlayerReturnFinish : public PlayerReturnActivity {
    bool IsWanted() const override { return playerReturn.InProgress() && playerReturn.IsRewardAvailable(); }
    Task<> Show() override {
        co_await windows.ShowWindowCoroutine<PlayerReturnFinishWindow>("lobby");
        // Passing true confirms the present of the progress phase.
        co_await awards.GivingOutAwardAsync({.CashData = playerReturn.GetReward(), .AnalyticsSource = "player_return"},
                                            [&player = playerReturn] { player.OnRewardConfirmed(true); });
    }
    GivingOutAwardsController& awards = Inject();
};

const LobbySteps<ShowPlayeReturn> welcome;
const LobbySteps<ShowPlayerReturnProgress> progress;
const LobbySteps<ShowPlayerReturnFinish> finish;

}

}
