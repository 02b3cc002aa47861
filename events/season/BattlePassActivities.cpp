/*
 * Gives the lobby three steps for a season: announcing it, counting up new points on the tile, and
 * closing it when its time is over. They share the BattlePassModel, which they ask whether they
 * are due. The closing step also listens for closed windows, so that it knows whether the player
 * has already seen the road after the end.
 */
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/WindowEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "events/season/BattlePassLobbyWidget.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassPersistentData.h"
#include "events/season/BattlePassRoad.h"
#include "events/season/BattlePassTutorials.h"
#include "events/season/BattlePassWindow.h"
#include "events/season/BattlePassWindows.h"
#include "meta/rewards/BonusesWindowController.h"
#include "meta/schedule/LiveEventActivities.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

Task<> ShowBattlePassRoad(std::string source) {
    WindowManager& windows = Inject();
    return windows.ShowWindowCoroutine<BattlePassWindow>(std::move(source));
}

namespace {

/// A new player sees the road at once, where somebody explains it.
class ShowBattlePassStartWindowActivityGenerator : public ActivityOf<BattlePassModel, AnnounceWindowActivity, BattlePassStartWindow> {
    // Only the choice of window is made here; whether to announce at all stays with
    // AnnounceWindowActivity.
    Task<> ShowWindow() override { return explanation->IsForNewPlayer() ? ShowBattlePassRoad("start") : ActivityOf::ShowWindow(); }
    Lazy<BattlePassFirstShowMainWindowTutorial> explanation = Inject();
};

/// Lets the tile count up what was won since it last did.
class ShowBattlePassCurrencyAnimation : public LiveEventActivity {
    BattlePassModel& Event() const override { return *season; }
    bool IsDue() const override {
        // A last shown score of 40 and a present one of 70 make this due, equal scores do not. The
        // step itself never writes lobbyWidgetLastScore, so it relies on that value being raised
        // elsewhere.
        return season->IsActive() && season->Score() > seen.Data().lobbyWidgetLastScore && tile &&
               seen.Data().newWidgetScoreSource != WidgetScoreSource::FlyingAd;
    }
    Task<> Show() override { return tile->AnimateScore(); }

    Lazy<BattlePassModel> season = Inject();
    BattlePassPersistentDataProvider& seen = Inject();
    SceneSingleton<BattlePassLobbyWidget> tile;
};

/// Ends a season whose time is over: shows the road once more, if its end came while the player was there, pays what he has not taken,
/// and tells him.
class BattlePassEndLogicActivity : public LiveEventActivity {
public:
    BattlePassEndLogicActivity() { Listen<&BattlePassEndLogicActivity::OnDisappear>(); }

private:
    void OnDisappear(const Window_Disappear& event) {
        // Keeps the id rather than a flag, so that a season seen to its end does not count for the
        // next one.
        if (event.Window->Is<BattlePassWindow>() && season->IsTimeOver()) seenOver = season->EventId();
    }
    BattlePassModel& Event() const override { return *season; }
    bool IsDue() const override { return season->CanFinish(); }
    Task<> Show() override {
        // The road is opened here unless the player closed it after the time was over.
        if (season->IsBattlePassUIActive() && seenOver != season->EventId()) co_await ShowBattlePassRoad("auto");
        // The road may have been open for long, so the season is asked again before anything is
        // paid.
        if (!season->CanFinish()) co_return;
        // Read before Finish, which may change the answer. Presents are paid either way; this only
        // decides whether the player is told.
        const bool isKnown = season->IsOpen();
        const CashData came = season->Finish();
        if (isKnown && !came.IsEmpty()) co_await ShowWindow(came);
    }
    Task<> ShowWindow(CashData came) {
        return windows.ShowWindowCoroutine<BonusesWindowController>("lobby",
                                                                    BonusesWindowModel{.Items = std::move(came),
                                                                                       .Title = "BattlePass/BattlePassAutoRewards/Title",
                                                                                       .Body = "BattlePass/BattlePassAutoRewards/Body"});
    }

    Lazy<BattlePassModel> season = Inject();
    std::string seenOver;   // the season that ended while its road was open
};

const LobbySteps<ShowBattlePassStartWindowActivityGenerator, ShowBattlePassCurrencyAnimation, BattlePassEndLogicActivity> steps;

}

}
