/*
 * Greets the player at the beginning of a day with a window of what the hotels have earned. The
 * amounts shown come from Waiting, and the receipt collects them through CollectAll, which also
 * starts the hotels' timers again.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/welcome/PlayerReturnController.h"
#include "hotels/incomes/IncomesController.h"
#include "meta/rewards/BonusesWindowController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

/// A day begins with what the hotels have earned meanwhile. After many days there is a warmer welcome, and it waits in the lobby.
class WelcomeBackActivity : public LobbyStep {
    bool IsWanted() const override {
        // An available reward for returning players goes first and holds this step back. With no
        // waiting coins there would be nothing to list.
        return visit.BeginsTheDay() && incomes.IsNotificationOn() && !playerReturn.IsRewardAvailable();
    }
    Task<> Show() override {
        // Items is summed once, here, whereas CollectAll looks for the waiting hotels anew when
        // the receipt runs.
        co_await windows.ShowWindowCoroutine<BonusesWindowController>(
            "lobby", BonusesWindowModel{.Items = incomes.Waiting(),
                                        .Title = "Lobby/WelcomeBack/Title",
                                        .Body = "Lobby/WelcomeBack/Text",
                                        .Receipt = std::make_shared<RewardReceipt>([&incomes = incomes] { incomes.CollectAll(); })});
    }

    IncomesController& incomes = Inject();
    LobbyVisit& visit = Inject();
    PlayerReturnController& playerReturn = Inject();
};

const Installer welcomeBackActivityInstaller("WelcomeBackActivity", [](Container& c) { c.Single<WelcomeBackActivity>().As<LobbyStep>(); });
}
}
