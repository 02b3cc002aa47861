#include "core/Installer.h"
#include "engine/object/Container.h"
#include "hotels/incomes/IncomesController.h"
#include "meta/rewards/BonusesWindowController.h"
#include "ui/activities/ActivityBase.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

/// A day begins with what the hotels have earned meanwhile.
class WelcomeBackActivity : public ActivityBase {
    bool CanImmediateRun() override { return ActivityBase::CanImmediateRun() && visit.BeginsTheDay() && incomes.IsNotificationOn(); }
    Task<> RunActivity() override {
        co_await windows.ShowWindowCoroutine<BonusesWindowController>(
            "lobby", BonusesWindowModel{.Items = incomes.Waiting(),
                                        .Title = "Lobby/WelcomeBack/Title",
                                        .Body = "Lobby/WelcomeBack/Text",
                                        .Receipt = std::make_shared<RewardReceipt>([&incomes = incomes] { incomes.CollectAll(); })});
    }

    IncomesController& incomes = Inject();
    LobbyVisit& visit = Inject();
    WindowManager& windows = Inject();
};

const Installer installer("WelcomeBackActivity", [](Container& c) { c.Single<WelcomeBackActivity>().As<IActivity>(); });

}
}
