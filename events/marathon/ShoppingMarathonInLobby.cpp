/*
 * Brings the marathon into the lobby: a button with a timer, and two activities that open the same
 * window, one to announce the marathon and one to show new progress. They keep nothing themselves
 * but ask the shared model each time. The installer at the end binds model, activities and button.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "events/marathon/ShoppingMarathonWindow.h"
#include "meta/schedule/LiveEventActivities.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

class ShoppingMarathonLobbyWidget : public LobbyButton {
public:
    void Describe(Fields& f) override {
        LobbyButton::Describe(f);
        f(FIELDS(timer));
    }

private:
    Task<> Answer() override {
        // Asked again at the tap, since the marathon may have ended while the button was still
        // there.
        if (marathon.IsRunning()) co_await windows.ShowWindowCoroutine<ShoppingMarathonWindow>("lobby");
    }
    bool HasPresent() override {
        // The timer is brought up to date whenever the button asks for presents.
        timer->Set(marathon.EventEndTimeSpan());
        return marathon.HasAvailableRewards();
    }

    Ref<PrettyTimer> timer;
    ShoppingMarathonModel& marathon = Inject();
    WindowManager& windows = Inject();
};

struct ShoppingMarathonLobbyWidgetPreloader : LiveEventWidgetPreloader<ShoppingMarathonModel, ShoppingMarathonLobbyWidget> {
    bool IsFeatureActive() const override { return event.IsRunning(); }
};

struct ShoppingMarathonStartActivity : ActivityOf<ShoppingMarathonModel, AnnounceWindowActivity, ShoppingMarathonWindow> {};

/// After a purchase the courier runs on before the player's eyes.
class ShoppingMarathonRewardActivity : public LiveEventActivity {
    LiveEvent& Event() const override { return *marathon; }
    // Stays due until the model's SetShown has noted the score as shown.
    bool IsDue() const override { return marathon->HasUnshownProgress(); }
    Task<> Show() override { return windows.ShowWindowCoroutine<ShoppingMarathonWindow>("lobby"); }
    Lazy<ShoppingMarathonModel> marathon = Inject();
};

const Installer shoppingMarathonInstaller("ShoppingMarathonInstaller", [](Container& c) {
    BindLiveEvent<ShoppingMarathonModel>(c);
    LobbySteps<ShoppingMarathonStartActivity, ShoppingMarathonRewardActivity>::Bind(c);
    ComponentTypes::Add<ShoppingMarathonLobbyWidget, ShoppingMarathonLobbyWidgetPreloader>();
    // The model listens for purchases from its constructor on, so it is made at the start and does
    // not wait for the button.
    AtStart<ShoppingMarathonModel>(c);
});
}

}
