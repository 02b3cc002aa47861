#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/welcome/PlayerReturnController.h"
#include "hotels/incomes/IncomesController.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"

namespace velmora {
namespace {

/// A day begins with what the hotels have earned meanwhile: it flies to the purse. After many days there is a welcome, and it waits in
/// the lobby.
class WelcomeBackActivity : public LobbyStep {
    bool IsWanted() const override { return visit.BeginsTheDay() && incomes.IsNotificationOn() && !playerReturn.IsRewardAvailable(); }
    Task<> Show() override {
        return awards.GivingOutAwardAsync({.CashData = incomes.Waiting(), .ComesByItself = true, .AnalyticsSource = "hotel_passive"},
                                          [&incomes = incomes] { incomes.CollectAll(); });
    }

    GivingOutAwardsController& awards = Inject();
    IncomesController& incomes = Inject();
    LobbyVisit& visit = Inject();
    PlayerReturnController& playerReturn = Inject();
};

const Installer welcomeBackActivityInstaller("WelcomeBackActivity", [](Container& c) { c.Single<WelcomeBackActivity>().As<LobbyStep>(); });
}
}
