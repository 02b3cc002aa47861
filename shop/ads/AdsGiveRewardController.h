#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "messages/AdTypes.h"

namespace velmora {

class AdsController;
class AnalyticsController;
class LivesController;
class ProgressControllerFacade;
class WalletController;

/// Shows the ads that no feature of its own pays for, and pays them.
class AdsGiveRewardController : public Object {
public:
    Task<> RestoreLive();                   // a life
    Task<> DoublePoints(int earnedCoins);   // what a level has earned, once more
    Task<> Televisor();                     // a crystal, in the old television
    Task<> BankAds();                       // a crystal

private:
    Task<bool> WatchByButton(AdTypes type);

    AdsController& ads = Inject();
    ProgressControllerFacade& progress = Inject();
    LivesController& lives = Inject();
    WalletController& wallet = Inject();
    AnalyticsController& analytics = Inject();
};

}
