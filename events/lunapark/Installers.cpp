/*
 * Connects the luna park model with the game around it: a wallet for the car bonus, a lobby
 * button, stake widgets, notifications and analytics. These classes keep no event state of their
 * own but read it from LunaParkModel, and the wallet also switches its bonus. The model's score
 * and reward signals lead to the analytics controller, while the lobby button reads fresh values
 * when HasPresent is asked. The installer at the end binds the services and registers the
 * component types.
 */
#include "core/Installer.h"
#include "core/Of.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "events/lunapark/LunaParkModel.h"
#include "events/lunapark/LunaParkPersistentData.h"
#include "meta/schedule/EventNotificationScheduler.h"
#include "meta/schedule/EventReports.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "meta/track/StakeWidgets.h"
#include "state/wallet/OneItemWallet.h"
#include "ui/lobby/EventLobby.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

namespace {

// The better car

class LunaParkWallet : public OneItemWallet {
public:
    LunaParkWallet() : OneItemWallet(std::string(ItemIds::LunaParkBonusItemId)) {}
    // The bool turns into 0 or 1, so the wallet holds one bonus at most.
    int Count() const override { return park->IsBonusActivated(); }

private:
    // Nothing is stored here, as Count reads the model. From 0, a count of 1 activates the bonus;
    // from 1, a count of 0 takes it away, for the current event id.
    void Save(int count) override {
        if (count > Count()) park->ActivateBonus({"luna_park", "bonus"});
        else park->bonus.DeactivateBonus(park->EventId());
    }
    Lazy<LunaParkModel> park = Inject();
};

// The lobby

class LunaParkLobbyWidget : public LobbyButton {
public:
    void Describe(Fields& f) override {
        LobbyButton::Describe(f);
        f(FIELDS(counterText, timer));
    }

private:
    Task<> Answer() override {
        eventLobby.Enter(MainMenuType::LunaPark);
        co_return;
    }
    // The question also refreshes the timer and the counter, from the same number that decides the
    // answer: with 3 rewards waiting the text is "3" and the result true.
    bool HasPresent() override {
        const int waiting = park.AvailableToReceiveRewardsCount();
        timer->Set(park.EventEndTimeSpan());
        counterText->SetText(Format("{0}", waiting));
        return waiting > 0;
    }

    Ref<Text> counterText;
    Ref<PrettyTimer> timer;
    LunaParkModel& park = Inject();
    EventLobby& eventLobby = Inject();
};

struct LunaParkWidgetPreloader : LiveEventWidgetPreloader<LunaParkModel, LunaParkLobbyWidget> {
    bool IsFeatureActive() const override { return event.IsUIActive(); }
};

// Around a level

const std::vector<StakeRow> losses{{WidgetPlace::SecondChanceWindow, StakeNumber::Loss, "lunapark/StakeBadge"},
                                   {WidgetPlace::RetryLevelWindow, StakeNumber::Loss, "lunapark/LostWidget"}};

struct LunaParkStakeWidget : StakeWidget {
    // The default argument lets it be built without arguments and still hands the model to the
    // base class, which is constructed before any member here could be.
    explicit LunaParkStakeWidget(LunaParkModel& park = Inject()) : StakeWidget(park, "LunaPark", losses) {}
};
struct LunaParkStakeView : Of<LunaParkModel, StakeView> {};

// Reminders and reports

struct LunaParkNotificationScheduler : EventNotificationScheduler {
    explicit LunaParkNotificationScheduler(LunaParkModel& park = Inject())
        : EventNotificationScheduler(
              park,
              {.startPushId = "VedaDedoStart", .dailyPushId = "VedaDedoDaily", .endPushId = "VedaDedoEnd", .beforeEndOffsetInHours = 24}) {}
};

class LunaParkAnalyticsController : public EventReports {
public:
    explicit LunaParkAnalyticsController(LunaParkModel& park = Inject()) : EventReports(park, "veda_dedo"), park(park) {
        Listen<&LunaParkAnalyticsController::SendEventPin>(park.OnScoreChanged);
        Listen<&LunaParkAnalyticsController::SendMilestoneEvent>(park.OnRewardStatusChanged);
    }

private:
    /// Who has come to the last gate has won.
    Result Ended() const override {
        const int pin = park.CurrentPin();
        // A negative pin is ruled out before it is used as an index, and counts as lost. The last
        // milestone is read one mark before RoadEnd, because the road's end carries a milestone
        // number of its own.
        const bool isWon = pin >= 0 && park.Marks()[pin].milestone == park.Marks()[park.RoadEnd() - 1].milestone;
        return {0, isWon ? "win" : "lose"};
    }
    /// Pins are counted from their gate, so a new gate is "down".
    void SendEventPin(const ItemCountDiff& change) {
        // The earlier score is worked out from the change: newCount 7 with diff 2 gives 5. A
        // change that stays within one pin sends nothing.
        const int before = park.PinAt(change.newCount - change.diff), now = park.PinAt(change.newCount);
        if (before == now) return;
        const int pin = park.PinInMilestone(now);
        analytics.SendEvent("event_pin",
                            {{"type", type}, {"milestone_id", pin}, {"status", pin > park.PinInMilestone(before) ? "up" : "down"}});
    }
    void SendMilestoneEvent(int mark) {
        // The road's end holds the main reward and closes no milestone, so it isn't reported as
        // one.
        if (mark == park.RoadEnd()) return;
        analytics.SendEvent("event_milestone", {{"type", type}, {"milestone_id", std::to_string(park.Marks()[mark].milestone)}});
    }

    LunaParkModel& park;
};

const Installer lunaParkInstaller("LunaParkInstaller", [](Container& c) {
    BindLiveEvent<LunaParkModel>(c);
    c.Single<LunaParkPersistentDataProvider>();
    c.Single<LunaParkWallet>();
    c.Single<LunaParkStakeWidget>().As<IExternalWidget>();
    c.Single<LunaParkNotificationScheduler>().As<IExternalNotificationScheduler>();
    c.Single<LunaParkAnalyticsController>();
    ComponentTypes::Add<LunaParkLobbyWidget, LunaParkWidgetPreloader, LunaParkStakeView>();
});
}

}
