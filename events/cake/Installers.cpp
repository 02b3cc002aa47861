/*
 * Shows the win streak cake in places outside its main window and reports its points. The facade
 * is the shared source: the lobby tile, the map notificator, the stake widgets and the reports
 * take it by injection and read the score, skin and tiers from it. Two tables say which number
 * appears at which place around a level. The installer at the end binds the facade, registers the
 * widgets under the interfaces they serve and adds the components. The reports run apart from the
 * screens, driven by the facade's score changes.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/Of.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "events/cake/CakeView.h"
#include "events/cake/WinStreakCakeWindows.h"
#include "meta/schedule/EventReports.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "meta/track/StakeWidgets.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

// The lobby

class WinStreakCakeLobbyWidget : public LobbyButton {
public:
    void Describe(Fields& f) override {
        LobbyButton::Describe(f);
        f(FIELDS(view, timer));
    }

private:
    Task<> Answer() override { return windows.ShowWindowCoroutine<WinStreakCakeMainWindow>("lobby"); }
    // Besides answering, this refreshes the timer, the skin and the height, so the tile looks as
    // fresh as the last time it was asked. The refresh runs whether or not a present waits.
    bool HasPresent() override {
        timer->Set(cake.EventEndTimeSpan());
        view->SetSkin(cake.SkinId(), int(cake.Marks().size()));
        view->SetHeight(cake.Height());
        return cake.HasAvailableRewards();
    }

    Ref<CakeView> view;
    Ref<PrettyTimer> timer;
    WinStreakCakeFacade& cake = Inject();
    WindowManager& windows = Inject();
};

struct WinStreakCakeLobbyWidgetController : LiveEventWidgetPreloader<WinStreakCakeFacade, WinStreakCakeLobbyWidget> {
    bool IsFeatureActive() const override { return event.IsOpen(); }
};

/// On the map: there the levels count.
class WinStreakCakeHotelMapNotificatorController : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(notificator)); }

private:
    // The state is read at the moment of enabling; nothing here listens for the cake opening or
    // closing while the node stays enabled.
    void OnEnable() override { notificator->SetActive(cake.IsOpen()); }
    Ref<Node> notificator;
    WinStreakCakeFacade& cake = Inject();
};

// Around a level

const std::vector<StakeRow> height{{WidgetPlace::PlayWindow, StakeNumber::Worth, "cake/PlayWidget"},
                                   {WidgetPlace::WinWindow, StakeNumber::Gain, "cake/WinWidget"},
                                   {WidgetPlace::LevelExitWindow, StakeNumber::Loss, "cake/StakeWidget"},
                                   {WidgetPlace::RetryLevelWindow, StakeNumber::Loss, "cake/LostWidget"},
                                   {WidgetPlace::SuperHardLevelDeclineWindow, StakeNumber::Loss, "cake/DeclineWidget"}};
// A place may stand in both tables: the level exit window gets the height at stake from the other
// one and the points from this one. The second chance window has a row here alone.
const std::vector<StakeRow> points{{WidgetPlace::SecondChanceWindow, StakeNumber::Worth, "cake/PointsBadge"},
                                   {WidgetPlace::LevelExitWindow, StakeNumber::Worth, "cake/PointsBadge"},
                                   {WidgetPlace::RetryLevelWindow, StakeNumber::Worth, "cake/PointsBadge"},
                                   {WidgetPlace::SuperHardLevelDeclineWindow, StakeNumber::Worth, "cake/DeclinedPointsBadge"}};

struct WinStreakCakePointsWidget : StakeWidget {
    explicit WinStreakCakePointsWidget(WinStreakCakeFacade& cake = Inject()) : StakeWidget(cake, "WinStreakCakePoints", points) {}
};
struct WinStreakCakeMilestoneWidget : StakeWidget {
    explicit WinStreakCakeMilestoneWidget(WinStreakCakeFacade& cake = Inject()) : StakeWidget(cake, "WinStreakCakeMilestone", height) {}
};
struct WinStreakCakeSecondChanceTooltipProvider : StakeTooltipProvider {
    explicit WinStreakCakeSecondChanceTooltipProvider(WinStreakCakeFacade& cake = Inject())
        : StakeTooltipProvider(cake, "WinStreakCake", "widgets/cake/SecondChanceTooltip") {}
};

/// With the cake beside the number, which grows or loses what the level has brought or cost.
class WinStreakCakeStakeView : public Of<WinStreakCakeFacade, StakeView> {
public:
    void Describe(Fields& f) override {
        StakeView::Describe(f);
        f(FIELDS(view));
    }
    Task<> PlayShowAnim() override {
        // The cake moves from the height that OnEnable set, for the stake before, to the height
        // for the stake now. Its task is made before the base animation and awaited after it, so
        // the show ends when both are done.
        Task<> moving = view->PlayHeight(cake.Height(float(Stake().now)));
        co_await StakeView::PlayShowAnim();
        co_await moving;
    }

private:
    void OnEnable() override {
        StakeView::OnEnable();
        view->SetSkin(cake.SkinId(), int(cake.Marks().size()));
        view->SetHeight(cake.Height(float(Stake().before)));
    }
    Ref<CakeView> view;
    WinStreakCakeFacade& cake = Inject();
};

// The reports

class WinStreakCakeAnalyticsController : public EventReports {
public:
    explicit WinStreakCakeAnalyticsController(WinStreakCakeFacade& cake = Inject()) : EventReports(cake, "winstreak_cake"), cake(cake) {
        Listen<&WinStreakCakeAnalyticsController::SendPointsCurrencyFlow>(cake.OnScoreChanged);
    }

private:
    // The index counts from 0 and the reported milestone from 1, so index 1 is sent as
    // milestone_2.
    Result Ended() const override { return {cake.Score(), Format("milestone_{0}", cake.CompletedMilestoneIndex() + 1)}; }
    /// A tier is reported when it is whole, and when the cake falls back to it.
    void SendPointsCurrencyFlow(const ItemCountDiff& change) {
        analytics.SendEvent("currency_flow", {{"amount", change.diff},
                                              {"source", change.flowMessage.subSource},
                                              {"balance", change.newCount},
                                              {"type", "winstreak_cake_points"}});
        const int tier = cake.CompletedMilestoneIndex() + 1;
        // The old balance is the new one less the change. With a tier at 10, going from 8 to 13
        // gives 10 > 8 and is reported; going on from 13 to 15 gives 10 > 13 and is not. A loss is
        // reported whatever the tier, even tier 0. The test tier > 0 must come first, as it guards
        // the index tier - 1.
        if (change.diff < 0 || (tier > 0 && cake.Marks()[tier - 1].target > change.newCount - change.diff))
            analytics.SendEvent("event_milestone",
                                {{"type", change.diff < 0 ? "winstreak_cake_reset" : "winstreak_cake_win"}, {"milestone_id", tier}});
    }

    WinStreakCakeFacade& cake;
};

const Installer winStreakCakeInstaller("WinStreakCakeInstaller", [](Container& c) {
    BindLiveEvent<WinStreakCakeFacade>(c);
    c.Single<WinStreakCakePersistentDataProvider>();
    c.Single<WinStreakCakePointsWidget>().As<IExternalWidget>();
    c.Single<WinStreakCakeMilestoneWidget>().As<IExternalWidget>();
    c.Single<WinStreakCakeSecondChanceTooltipProvider>().As<ISecondChanceCloseTooltipProvider>();
    c.Single<WinStreakCakeAnalyticsController>();
    ComponentTypes::Add<WinStreakCakeLobbyWidget, WinStreakCakeLobbyWidgetController, WinStreakCakeHotelMapNotificatorController,
                        WinStreakCakeStakeView>();
    // The reports begin to listen in their constructor, so changes of score made before the
    // controller exists would go unreported.
    AtStart<WinStreakCakeAnalyticsController>(c);
});
}

}
