/*
 * Hears the end of a level, passes over losses and wins without a reward, and pays any other
 * reward into the wallet.
 */
#include "level/session/LevelWinRewardApplier.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Container.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"

namespace velmora {

static const Installer levelWinRewardApplierInstaller("LevelWinRewardApplier", [](Container& c) {
    c.Single<LevelWinRewardApplier>().As<IStateControllerInterface>();
});

void LevelWinRewardApplier::Init() { Listen<&LevelWinRewardApplier::OnLevelEnd>(); }

void LevelWinRewardApplier::OnLevelEnd(const Level_End& e) {
    if (!e.Win || !e.WinReward) return;
    const CashData reward = *e.WinReward;
    // The wallet is paid before the callbacks run, so listeners hear of the reward only after the
    // payment was made.
    wallet.Payroll(reward, {"win", "win"}, {progress.CurrentProgress().Id(), true});
    LevelWinReardApplied(reward);
}

}
