/*
 * Two lobby steps: one closes the running island and leads to the map, the other plays a lesson
 * that announces an island. The first reads skin, island and unclaimed reward before GoOn moves
 * the expedition on, then shows the end window, the award and the map in turn. Each of these is
 * awaited before the next begins.
 */
#include "expedition/map/ExpeditionMapActivities.h"
#include "core/SceneSingleton.h"
#include "expedition/Island.h"
#include "expedition/lobby/ExpeditionWindows.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "expedition/map/ExpeditionMapFacade.h"
#include "expedition/map/ExpeditionMapWindow.h"
#include "expedition/scripts/ExpeditionTutorialController.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/schedule/LiveEventActivities.h"
#include "ui/widgets/BalanceWidgetRetainedStorage.h"

namespace velmora {

Task<> ShowExpeditionMap::Activity() {
    // Readiness may have changed since the step was required.
    if (!map->IsNextLocationReady()) co_return;
    const std::string skin = main->SkinId();
    const Ref<Island> island = main->TheIsland();
    using enum ExpeditionEndWindowState;
    const ExpeditionEndWindowState state = island && island->story.Quests().empty() ? PlotFinished : EventFinished;
    const CashData reached = logbooks->main.CombinedUnclaimedReward();
    HeldBack later;
    // Held before GoOn and released after the end window, so the hold spans the payment.
    later.Hold(reached);
    main->GoOn();   // which pays it
    co_await windows.ShowWindowCoroutine<ExpeditionEndWindow>("map", skin, state);
    later.Release();
    if (!reached.IsEmpty()) co_await awards->GivingOutAwardAsync({.CashData = reached});
    co_await windows.ShowWindowCoroutine<ExpeditionMapWindow>("map");
}

namespace {

/// What people say of a new island, before one goes there.
class ExpeditionMapStartEventActivity : public LiveEventActivity {
    MainExpedition& Event() const override { return *expedition; }
    bool IsDue() const override { return expedition->HasMap() && expedition->NeedShowAnnounceWindow() && lesson; }
    Task<> Show() override {
        // Noted before the lesson plays, so it does not depend on the lesson reaching its end.
        expedition->HandleAnnounceShown();
        co_await lesson->Play();
    }
    Lazy<MainExpedition> expedition = Inject();
    SceneSingleton<ExpeditionMainLobbyTutorial> lesson;
};

const LobbySteps<ShowExpeditionMap, ExpeditionMapStartEventActivity> mapSteps;

}

}
