/*
 * Decides what the luna park shows by itself in the lobby, and when. Four activities work on
 * LunaParkModel: the announcement, the end window, the start animations inside the park and the
 * way out of it. Event names the live event, IsDue tells whether there is something to show, and
 * Show plays it.
 */
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "engine/object/Container.h"
#include "events/lunapark/LunaParkLobbyWindow.h"
#include "events/lunapark/LunaParkModel.h"
#include "events/lunapark/LunaParkStartingTutorial.h"
#include "events/lunapark/LunaParkWindows.h"
#include "events/room/LeaveEventLobbyActivity.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

namespace {

struct LunaParkAnnouncementWindowActivityGenerator : ActivityOf<LunaParkModel, AnnounceWindowActivity, LunaParkAnnouncementWindow> {};

/// Tells how it ended, once the player has all that it owed him. Then the park makes room for the next one.
class LunaParkEndWindowActivityGenerator : public LiveEventActivity {
    LiveEvent& Event() const override { return *park; }
    bool IsDue() const override { return park->IsEndDue(); }
    Task<> Show() override {
        if (park->IsMainRewardReceived()) co_await windows.ShowWindowCoroutine<LunaParkEndWinWindow>("lobby");
        else co_await windows.ShowWindowCoroutine<LunaParkEndLoseWindow>("lobby");
        // The event's state may have changed while the window was awaited, so the end is handled
        // only if it is still due.
        if (park->IsEndDue()) park->HandleEndShown();
    }
    Lazy<LunaParkModel> park = Inject();
};

/// In the park: shows what has happened since the player was there.
class LunaParkStartLobbyActivityGenerator : public LiveEventActivity {
    LiveEvent& Event() const override { return *park; }
    // The order matters: lobby is tested before HasNews is called on it, as the window may not be
    // in the scene.
    bool IsDue() const override { return park->IsUIActive() && lobby && lobby->HasNews(); }
    Task<> Show() override { return lobby->PlayStartAnimations(); }

    SceneSingleton<LunaParkLobbyWindow> lobby;
    Lazy<LunaParkModel> park = Inject();
};

class LunaParkExitToCoreActivityGenerator : public LeaveEventLobbyActivity {
    LiveEvent& Event() const override { return *park; }
    Lazy<LunaParkModel> park = Inject();
};

const Installer lunaParkActivitiesInstaller("LunaParkActivitiesInstaller", [](Container& c) {
    c.Single<LunaParkStartingTutorial>();
    LobbySteps<LunaParkAnnouncementWindowActivityGenerator, LunaParkEndWindowActivityGenerator, LunaParkStartLobbyActivityGenerator,
               LunaParkExitToCoreActivityGenerator>::Bind(c);
});
}

}
