/*
 * Pays a configured reward when the player wins the first level, and remembers in his saved state
 * that it was paid. The end of a level triggers the check; the flag in the state keeps later wins
 * from paying again.
 */
#include "messages/NewPlayerAdditionalStartingReward.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/StateController.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/objectives/LevelInfo.h"
#include "state/wallet/WalletController.h"

namespace velmora {

struct NewPlayerAdditionalStartingRewardDataSet : ConfigDataSet {
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(reward));
    }
    CashData reward;
};

static const SettingsEntry<NewPlayerAdditionalStartingRewardDataSet> settings("NewPlayerAdditionalStartingRewardSettings");

/// Pays once for the very first level.
class NewPlayerAdditionalStartingRewardResolver : public StateControllerBase {
public:
    void Init() override { Listen<&NewPlayerAdditionalStartingRewardResolver::OnLevelEnd>(); }

private:
    void OnLevelEnd(const Level_End& e) {
        // A level end may come without level info, so that is tested before its id is read.
        if (e.Win && e.LevelInfo && LevelId::TryLoadFromString(e.LevelInfo->LevelId) == LevelId(0, 0, 0)) TryReceiveReward();
    }

    void TryReceiveReward() {
        // A reference into the state, so that setting it below changes what is saved. OrNew makes
        // the record for a player who has none yet.
        bool& isRewardReceived = stateProvider.State().newPlayerAdditionalStartingReward.OrNew().isRewardReceived;
        const CashData& reward = config.DataSet().reward;
        // An empty reward leaves the flag alone: if one is configured later, winning the level
        // again still pays it.
        if (isRewardReceived || reward.IsEmpty()) return;
        if (!wallet.Payroll(reward, {"new_player_additional_starting_reward", "rewarding"}))
            return Log::Error("The reward for the first level could not be paid");
        // Set only after the wallet has accepted the reward, so a failed payment can be tried
        // again at the next win. The event follows last, when the state is complete.
        isRewardReceived = true;
        StateChangedEvent::Fire();
    }

    IStateProvider& stateProvider = Inject();
    ApplicationConfig<NewPlayerAdditionalStartingRewardDataSet>& config = Inject();
    WalletController& wallet = Inject();
};

static const Installer newPlayerAdditionalStartingRewardInstaller("NewPlayerAdditionalStartingRewardInstaller", [](Container& c) {
    c.Single<NewPlayerAdditionalStartingRewardResolver>().As<IStateControllerInterface>();
});
}
