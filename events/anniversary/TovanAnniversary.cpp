/*
 * Pays one present for each scheduled event and remembers for which event it was paid. The current
 * event names a settingId, and under it the data set holds the reward and the texts. The lobby
 * activity asks HasReward, then shows the window with the model from Reward; the receipt in that
 * model leads to ReceiveReward, which pays the wallet and saves the event's id. That saved id
 * makes IsFinished true and so refuses a second payment.
 */
#include "events/anniversary/TovanAnniversary.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/TovanFifthAnniversary.h"
#include "meta/schedule/LiveEventActivities.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

struct EventSettings {
    velmora::CashData CashData;
    std::string TitleLocKey, TextLocKey;
    void Describe(Fields& f) { f(FIELDS(CashData, TitleLocKey, TextLocKey)); }
};

struct TovanAnniversaryEventConfig {
    OrderedMap<std::string, EventSettings> eventRewards;   // as the schedule names them
    void Describe(Fields& f) { f(FIELDS(eventRewards)); }
};

struct TovanAnniversaryDataSet : ConfigDataSet {
    TovanAnniversaryEventConfig eventConfig;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(eventConfig));
    }
};

// Adds nothing, but as a type of its own it tells this event's schedule apart from other schedule
// sets.
struct TovanAnniversaryScheduleSet : ScheduleDataSet {};

static const SettingsEntry<TovanAnniversaryDataSet> settings("TovanAnniversarySettings");
static const SettingsEntry<TovanAnniversaryScheduleSet> schedule("TovanAnniversaryScheduleSettings");
static const WindowClass<TovanAnniversaryRewardWindow> rewardWindow;

TovanAnniversaryFeatureController::TovanAnniversaryFeatureController()
    : LiveEvent("TovanAnniversary", LiveopsConfig<TovanAnniversaryScheduleSet>(), SwitchState::Asleep, "", "TovanAnniversaryData"),
      data([]() -> const TovanAnniversaryDataSet& {
          ApplicationConfig<TovanAnniversaryDataSet>& config = Inject();
          return config.DataSet();
      }()) {}

// Asked of the provider on each call instead of being kept, so it belongs to whatever state the
// provider holds now.
TovanFifthAnniversary& TovanAnniversaryFeatureController::Saved() const { return stateProvider.State().tovanFifthAnniversary.OrNew(); }

EventSchedulerProfile TovanAnniversaryFeatureController::SavedScheduler(state::PlayerState&) const {
    return {Saved().eventId, Saved().timeOverNotified, Saved().eventCanBeFinished};
}

/// Nobody has his birthday twice, also when the clock was set back.
bool TovanAnniversaryFeatureController::IsFinished(const std::string& eventId) const { return Saved().rewardedEventId == eventId; }
// Without the saved id the same event counts as not yet rewarded and can pay again.
void TovanAnniversaryFeatureController::ForgetEvents() { Saved().rewardedEventId.clear(); }

// Null when no event is current or when its settingId has no entry in eventRewards.
const EventSettings* TovanAnniversaryFeatureController::Settings() const {
    const LiveopsConfigData* event = CurrentEventConfig();
    return event ? data.eventConfig.eventRewards.Find(event->settingId) : nullptr;
}

/// It is his from the press on, also when the day ends while he looks at it.
BonusesWindowModel TovanAnniversaryFeatureController::Reward() {
    // Needs HasReward to have been true just before, since Settings may be null otherwise.
    const EventSettings& settings = *Settings();
    // The receipt holds its own copies of the id and the reward, so a late press still pays for
    // the event that was shown, whatever is current by then.
    return {.Items = settings.CashData,
            .Title = settings.TitleLocKey,
            .Body = settings.TextLocKey,
            .Receipt = std::make_shared<RewardReceipt>([this, id = EventId(), reward = settings.CashData] { ReceiveReward(id, reward); })};
}

bool TovanAnniversaryFeatureController::ReceiveReward(const std::string& eventId, const CashData& reward) {
    if (IsFinished(eventId)) return false;
    // A failed payment returns before the id is saved, so the present stays open for another try.
    if (!wallet.Payroll(reward, {"tovan_anniversary", "rewarding"}))
        return Log::Error("[TovanAnniversary] Failed to payroll reward!"), false;
    // Saved before the change is announced, so that listeners already see the event as finished.
    Saved().rewardedEventId = eventId;
    StateChangedEvent::Fire();
    // After a late press another event may be current, and that one must not be ended by this
    // payment.
    if (EventId() == eventId) NotifyCanFinishEvent();
    return true;
}

void TovanAnniversaryRewardWindow::Describe(Fields& f) {
    BonusesWindowController::Describe(f);
    f(FIELDS(specialEffect, delayBeforeTriggerSpecialEffect));
}

Task<> TovanAnniversaryRewardWindow::LaunchSpecialEffect() {
    // The effect was switched off when the window began to show; it comes on this many seconds
    // after the window is fully there.
    co_await RealSeconds(delayBeforeTriggerSpecialEffect);
    specialEffect->SetActive(true);
}

namespace {

struct TovanAnniversaryShowRewardWindowActivity : LiveEventActivity {
    LiveEvent& Event() const override { return *anniversary; }
    bool IsDue() const override { return anniversary->HasReward(); }
    Task<> Show() override { return windows.ShowWindowCoroutine<TovanAnniversaryRewardWindow>("lobby", anniversary->Reward()); }
    Lazy<TovanAnniversaryFeatureController> anniversary = Inject();
};

const LobbySteps<TovanAnniversaryShowRewardWindowActivity> step;
const Installer tovanAnniversaryInstaller("TovanAnniversaryInstaller",
                                          [](Container& c) { BindLiveEvent<TovanAnniversaryFeatureController>(c); });
}

}
