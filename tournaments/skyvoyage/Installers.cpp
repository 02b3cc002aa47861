/*
 * Puts the sky voyage together from the shared stake classes. Of binds each of them to
 * SkyVoyageActiveTournamentModel, and the classes here override only what differs: windows, fuel
 * widgets, the moment at which the board opens by itself. The installer at the end binds the model
 * once, so widgets, lobby steps, reports and the testers' page work on the same state. A new class
 * has to be added there in the group that fits its kind.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/Of.h"
#include "engine/object/Container.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "tournaments/skyvoyage/SkyVoyageWindows.h"
#include "tournaments/stake/StakeLobby.h"
#include "tournaments/stake/StakeLobbyWidget.h"
#include "tournaments/stake/StakeReports.h"
#include "tournaments/stake/StakeViews.h"

namespace velmora {

namespace {

using Voyage = SkyVoyageActiveTournamentModel;

// Around a level

struct SkyVoyageMultiplierWidget : Of<Voyage, StakeLadder> {};
/// Before a level it follows the boosters that are switched on.
class SkyVoyageFuelWidget : public Of<Voyage, StakeCard> {
    void OnEnable() override {
        // The base still has to do its own enabling; the listener comes on top of it.
        StakeCard::OnEnable();
        Listen<&SkyVoyageFuelWidget::OnBonusFuelChanged>(voyage.BonusFuelChanged);
    }
    void OnBonusFuelChanged(int by) {
        // Any change redraws the card, but only a gain makes it jump; switching a booster off just
        // lowers the number.
        Refresh();
        if (by > 0) Tween::Punch(node, 0.06f, 0.4f).Play();
    }
    Voyage& voyage = Inject();
};

/// Fuel is doubled also on the way to the board.
class SkyVoyageTournamentsPreloaderX2SuperHardRewardTooltip : public Of<Voyage, StakeSuperHardReward> {
    bool IsDoubled() const override { return voyage.IsEarning(); }
    Voyage& voyage = Inject();
};

struct SkyVoyageLevelWidget : StakeLevelWidget {
    // The model comes in as a parameter because the base is constructed before any member, so a
    // voyage field could not be handed to it yet. The default lets the container build the widget
    // without arguments.
    explicit SkyVoyageLevelWidget(Voyage& voyage = Inject()) : StakeLevelWidget(voyage, "SkyVoyageFuel", "skyvoyage") {}
};

/// Before he has qualified there is nothing to lose: only what the level brings.
struct SkyVoyageFirstLevelWidget : LevelWidget {
    // The lambda captures what the parameter refers to, the model itself, so it stays valid after
    // the constructor as long as the model lives.
    explicit SkyVoyageFirstLevelWidget(Voyage& voyage = Inject())
        : LevelWidget("SkyVoyageLevelFuel", {{WidgetPlace::PlayWindow, "skyvoyage/FirstWidget", [&voyage] {
                                                  // Worked out at each call, so the number drops to 0
                                                  // as soon as he qualifies or stops earning.
                                                  return voyage.IsEarning() && !voyage.IsQualified() ? voyage.NextLevelCount() : 0;
                                              }}}) {}
};

// The lobby

class SkyVoyageLobbyWidget : public Of<Voyage, StakeLobbyWidget> {
    // The shared tile does not know the windows of this tournament; these two overrides supply
    // them.
    Task<> ShowBoard() override { return windows.ShowWindowCoroutine<SkyVoyageLeaderboardWindow>("lobby"); }
    Task<> ShowQualification() override { return windows.ShowWindowCoroutine<SkyVoyageQualificationWindow>("lobby"); }
    WindowManager& windows = Inject();
};

class SkyVoyageLobbyWidgetController : public Of<Voyage, StakeWidgetController> {
    Node& CreateInstance() override { return *Templates::MakeView<SkyVoyageLobbyWidget>(*node).node; }
};

struct SkyVoyageShowStartCutSceneActivityGenerator : ShowStakeStart<Voyage, SkyVoyageStartCutsceneWindow> {};
struct SkyVoyageShowQualificationActivityGenerator
    : ShowStakeQualification<Voyage, SkyVoyageStartCutsceneWindow, SkyVoyageQualificationWindow, SkyVoyageLeaderboardWindow> {};
struct SkyVoyageEndLogicActivityGenerator
    : ShowStakeEnd<Voyage, SkyVoyageEndCutsceneWindow, SkyVoyageLeaderboardWindow, SkyVoyageChangeLeagueWindow> {
    std::string_view Door() const override { return "balloons"; }
};

/// After a level, when sending would lift him or something is still to be explained.
class SkyVoyageAutoShowLeaderboardActivityGenerator : public ShowStakeBoard<Voyage, SkyVoyageLeaderboardWindow> {
public:
    // Listens from its construction on. The flag starts as false and is not saved, so after a
    // restart the board waits for the first finished level.
    SkyVoyageAutoShowLeaderboardActivityGenerator() { Listen<Level_End, &SkyVoyageAutoShowLeaderboardActivityGenerator::OnLevelEnd>(); }

private:
    bool IsDue() const override {
        // Needs all three: a level ended since the board was last seen, the board's scene already
        // shown, and something to send or explain.
        return isLevelEndCondition && IsShown(StakeScene::Leaderboard) && (stake.CanSend() || stake.HasLesson());
    }
    // Without this the board would be due again right after closing, as long as something could
    // still be sent.
    void BoardSeen() override { isLevelEndCondition = false; }
    void OnLevelEnd() { isLevelEndCondition = true; }
    bool isLevelEndCondition = false;
};

// Reports, and the testers' page

struct SkyVoyageAnalyticsController : Of<Voyage, StakeAnalytics> {};
class DebugSkyVoyagePanel : public Of<Voyage, StakeDebugPage> {
    void List(DebugRows& rows) override {
        // The shared stake rows come first, the voyage's own below them.
        StakeDebugPage::List(rows);
        rows.Ask<StakeAmount>("Fuel of the level", [this](const StakeAmount& asked) { voyage.DebugSetLevelCount(asked.amount); });
    }
    Voyage& voyage = Inject();
};
const DebugPageEntry skyVoyagePage("Sky voyage", TypeOf<DebugSkyVoyagePanel>());
}

static const Installer skyVoyageInstaller("SkyVoyageInstaller", [](Container& c) {
    // Single makes one object of each type, and As also offers it under the interface through
    // which the rest of the game finds it.
    c.Single<SkyVoyagePersistentDataProvider>();
    c.Single<Voyage>().As<IStateControllerInterface>();
    c.Single<SkyVoyageLevelWidget>().As<IExternalWidget>();
    c.Single<SkyVoyageFirstLevelWidget>().As<IExternalWidget>();
    c.Single<SkyVoyageAnalyticsController>().As<ILevelScore>();
    LobbySteps<SkyVoyageShowStartCutSceneActivityGenerator, SkyVoyageShowQualificationActivityGenerator,
               SkyVoyageAutoShowLeaderboardActivityGenerator, SkyVoyageEndLogicActivityGenerator>::Bind(c);
    // These are components that sit on nodes, so they are made known by type here and not bound as
    // single objects.
    ComponentTypes::Add<SkyVoyageMultiplierWidget, SkyVoyageFuelWidget, SkyVoyageTournamentsPreloaderX2SuperHardRewardTooltip,
                        SkyVoyageLobbyWidget, SkyVoyageLobbyWidgetController>();
    // None of the classes here injects the analytics, so it is named for the start as well as
    // bound above.
    AtStart<SkyVoyageAnalyticsController>(c);
});
}
