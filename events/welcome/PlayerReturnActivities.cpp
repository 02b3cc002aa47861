#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/welcome/PlayerReturnWindows.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

class PlayerReturnActivity : public Object, public LegacyActivityBase {
public:
    FocusActivity TryGetActivity() override {
        if (!windows.IsFree() || !IsWanted()) return {};
        return [this] { return Activity(); };
    }

protected:
    virtual bool IsWanted() const = 0;
    virtual Task<> Activity() = 0;

    PlayerReturnController& playerReturn = Inject();
    WindowManager& windows = Inject();
};

class ShowPlayeReturn : public PlayerReturnActivity {
    bool IsWanted() const override { return !playerReturn.InProgress() && playerReturn.IsRewardAvailable(); }
    Task<> Activity() override { return windows.ShowWindowCoroutine<PlayerReturnStartWindow>("lobby"); }
};

/// After each won level. The welcome itself has told what it is about.
class ShowPlayerReturnProgress : public PlayerReturnActivity {
    bool IsWanted() const override {
        return playerReturn.InProgress() && playerReturn.Wins() > playerReturn.ShownWins() && !playerReturn.IsRewardAvailable() &&
               !playerReturn.IsLocked();
    }
    Task<> Activity() override { return windows.ShowWindowCoroutine<PlayerReturnProgressWindow>("lobby"); }
};

class ShowPlayerReturnFinish : public PlayerReturnActivity {
    bool IsWanted() const override { return playerReturn.InProgress() && playerReturn.IsRewardAvailable(); }
    Task<> Activity() override {
        co_await windows.ShowWindowCoroutine<PlayerReturnFinishWindow>("lobby");
        co_await awards.GivingOutAwardAsync({.CashData = playerReturn.GetReward(), .AnalyticsSource = "player_return"},
                                            [&player = playerReturn] { player.OnRewardConfirmed(true); });
    }
    GivingOutAwardsController& awards = Inject();
};

const LobbyGenerator welcome("ShowPlayeReturn", &LobbyGenerator::New<ShowPlayeReturn>);
const LobbyGenerator progress("ShowPlayerReturnProgress", &LobbyGenerator::New<ShowPlayerReturnProgress>);
const LobbyGenerator finish("ShowPlayerReturnFinish", &LobbyGenerator::New<ShowPlayerReturnFinish>);

}

}
