/*
 * Declares the controller that listens for the end of a level from Init on and pays the reward of
 * a win.
 */
#pragma once
#include "core/StateController.h"
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"

namespace velmora {

class CashData;
class ProgressControllerFacade;
class WalletController;
struct Level_End;

/// Pays what a won level gives besides its coins.
class LevelWinRewardApplier : public StateControllerBase {
public:
    // Called with the reward after it was paid, and not for a loss or a win without one.
    CallbackList<CashData> LevelWinReardApplied;
    void Init() override;

private:
    void OnLevelEnd(const Level_End& e);

    WalletController& wallet = Inject();
    ProgressControllerFacade& progress = Inject();
};

}
