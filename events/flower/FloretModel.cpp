/*
 * Ties the flower to the shared track event: it supplies the saved records, the track to climb and
 * the prizes, and binds the widgets, windows and notifications that show them. State is reached
 * through Saved(), with one record per event id that holds the score, the rewards taken, the
 * notification marks and the wins the track was chosen by. ChooseTrack fixes those wins once they
 * reach 1, and UserGroup later finds the same group from them. Rewards left from a disabled event
 * are kept apart from the records and go through SettleDisabledEvent, Owed and
 * ApplyDisabledEventRewards.
 */
#include "events/flower/FloretModel.h"
#include "core/AtStart.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/Of.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "messages/EventSchedulerData.h"
#include "messages/FloretData.h"
#include "messages/PlayerState.h"
#include "meta/schedule/EventNotificationScheduler.h"
#include "meta/schedule/LiveEventActivities.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "meta/track/EventRecords.h"
#include "meta/track/RedirectToPlayWindow.h"
#include "meta/track/TrackEventAnalytics.h"
#include "meta/track/TrackEventExternalWidget.h"
#include "meta/track/TrackWidget.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/stats/PlayerCommonStatsProvider.h"
#include "state/wallet/SavedRewards.h"
#include "state/wallet/WalletController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include <cmath>

namespace velmora {

static const SettingsEntry<FloretDataSet> tracks("FloretSettings");
static const SettingsEntry<FloretScheduleSet> schedule("FloretScheduleSettings");
static const OwedRewards owed("Floret", &OwedBy<FloretModel>);

// The parameter hides the static entry of the same name above. The model keeps a reference to the
// data set, not a copy, so the configuration has to outlive it.
FloretModel::FloretModel(ApplicationConfig<FloretDataSet>& tracks)
    : TrackEvent("Floret", LiveopsConfig<FloretScheduleSet>()), tracks(tracks.DataSet()) {}

// What is saved

FloretData& FloretModel::Saved() const { return stateProvider.State().floret.OrNew(); }

EventSchedulerProfile FloretModel::SavedScheduler(state::PlayerState&) const {
    auto& saved = Saved().modelData.OrNew().schedulerData.OrNew();
    return {saved.EventId, saved.timeOverNotified, saved.eventCanBeFinished};
}

// Gives a changeable record even from a const model, because Saved() is const but hands out a
// mutable reference. What is written here goes straight into the player's state.
static FloretEventModelData& Record(const FloretModel& flower, const std::string& eventId) {
    return EventRecord(flower.Saved().modelData.OrNew().eventsData, eventId);
}

EventMarks FloretModel::SavedMarks(const std::string& eventId) const {
    FloretEventModelData& record = Record(*this, eventId);
    return {record.startNotified, record.timeOverNotified};
}

std::optional<TrackRecord> FloretModel::SavedTrack(const std::string& eventId, bool orNew) const {
    // Has to come before Record, which always hands back a record: a caller that only asks must be
    // able to learn that there is none.
    if (!orNew && !FindEventRecord(Saved().modelData.OrNew().eventsData, eventId)) return {};
    FloretEventModelData& record = Record(*this, eventId);
    return TrackRecord{record.score, record.rewards, &record.isFinished};
}

bool FloretModel::IsAnnounced(const std::string& eventId) const { return Saved().windows.OrNew().announceLastEventId == eventId; }
void FloretModel::SetAnnounced(const std::string& eventId) { Saved().windows.OrNew().announceLastEventId = eventId; }

// The flower's own records go first, then the base class forgets its part.
void FloretModel::ForgetEvents() {
    Saved().modelData.OrNew().eventsData.clear();
    TrackEvent::ForgetEvents();
}

// The track

/// Who has not won anything yet gets the middle one.
std::vector<TrackMark> FloretModel::ChooseTrack(const LiveopsConfigData& event) {
    const GroupsPack* pack = tracks.FindGroupsConfig(event.settingId);
    // Without a pack there is no track, and the record is left untouched, so the choice is still
    // open once the settings are there.
    if (!pack) return {};
    FloretEventModelData& record = Record(*this, event.id);
    // The choice is saved so that the track does not change under the player while his average
    // moves. Anything below 1 counts as not chosen: an average of 0.4 rounds to 0 and is worked
    // out again at the next call.
    if (record.averageWinsGroup < 1) {
        const float wins = stats.AverageWinsPerDay();
        // An average of exactly 0 takes the requirement of the middle group, the lower one if
        // their number is even: of four groups that is index 1, of three also index 1. Other
        // averages are rounded to the nearest whole number, so 6.7 wins are saved as 7.
        record.averageWinsGroup = wins != 0 ? int(std::nearbyint(wins)) : pack->groups[(pack->groups.size() - 1) / 2].winsRequirement;
        StateChangedEvent::Fire();
    }
    return pack->FindMilestoneGroup(record.averageWinsGroup).Marks();
}

// Adds up the marks of all groups in the pack, not just those of the player's own track. An
// unknown setting id gives an empty sum.
CashData FloretModel::Prizes(const LiveopsConfigData& event) const {
    CashData prizes;
    if (const GroupsPack* pack = tracks.FindGroupsConfig(event.settingId))
        for (const MilestonesGroupConfig& group : pack->groups)
            for (const TrackMark& mark : group.Marks()) prizes.Add(mark.reward);
    return prizes;
}

int FloretModel::UserGroup() const {
    const LiveopsConfigData* event = CurrentEventConfig();
    const GroupsPack* pack = event ? tracks.FindGroupsConfig(event->settingId) : nullptr;
    // Returns the requirement of the group, not the saved average: with groups at 5 and 10 and a
    // saved 7 the answer is 5.
    return pack ? pack->FindMilestoneGroup(Record(*this, event->id).averageWinsGroup).winsRequirement : -1;
}

// Switched off

void FloretModel::SwitchedOff() {
    TrackEvent::SwitchedOff();
    // Looked at after the base class has done its work. While records remain, the last announced
    // id stays, so an event that comes back with the same id still counts as announced.
    if (Saved().modelData.OrNew().eventsData.empty()) SetAnnounced("");
}

void FloretModel::SettleDisabledEvent(const CashData& owed) {
    // Starts from what is already owed, so that a second disabled event adds to an unclaimed
    // reward and does not overwrite it.
    CashData all = DisabledEventRewards();
    all.Add(owed);
    Saved().modelData.OrNew().disabledEventsReward = ConvertToRewardDataState(all);
}

CashData FloretModel::DisabledEventRewards() const {
    const auto& owed = Saved().modelData.OrNew().disabledEventsReward;
    CashData reward = owed ? ConvertToRewardData(*owed) : CashData();
    // Set on an empty reward as well, so callers have to ask IsEmpty and not look at the id. The
    // same id goes to the wallet as the source of the payment.
    reward.CashId = "floret_disabled_rewards";
    return reward;
}

void FloretModel::ApplyDisabledEventRewards() {
    const CashData owed = DisabledEventRewards();
    if (owed.IsEmpty()) return Log::Error("There aren't available disabled event rewards!");
    // If the wallet does not pay, the debt stays saved and can be claimed later. It is cleared
    // only after a payment, so it cannot be claimed twice.
    if (!wallet.Payroll(owed, {"floret", owed.CashId})) return;
    // modelData is sure to exist here, since DisabledEventRewards above has just made it if it was
    // missing.
    Saved().modelData->disabledEventsReward = nullptr;
    StateChangedEvent::Fire();
}

std::optional<OwedReward> FloretModel::Owed() {
    const CashData disabled = DisabledEventRewards();
    // The debt of a disabled event goes first; what the base class owes gets its turn once that is
    // paid. The callback reads the debt anew when it runs, not the copy made here.
    if (disabled.IsEmpty()) return TrackEvent::Owed();
    return OwedPresent(disabled, [this] { ApplyDisabledEventRewards(); });
}

// Its parts

namespace {

struct FloretAnalyticsController : Of<FloretModel, TrackEventAnalytics> {
    // Is -1 while no event runs or its pack is unknown.
    int Group() const override { return flower.UserGroup(); }
    TrackEventReport Told() const override {
        auto& told = flower.Saved().analytics.OrNew();
        return {told.eventId, told.completedMilestones, told.milestones, told.group};
    }
    FloretModel& flower = Inject();
};
struct FloretExternalWidget : Of<FloretModel, TrackEventExternalWidget> {};
struct FloretWidget : Of<FloretModel, TrackWidget> {};
struct FloretWinWindowWidget : Of<FloretModel, TrackWinWidget> {
    LastShownTrack LastShown() const override {
        auto& last = flower.Saved().winWindowWidgetData.OrNew();
        return {last.eventId, last.lastMilestoneIdx, last.lastScore};
    }
    FloretModel& flower = Inject();
};
struct FloretAnnounceWindow : Of<FloretModel, TrackEventWindow> {};
struct FloretSoonEndWindow : Of<FloretModel, TrackEventWindow> {};
struct FloretAnnounceWindowActivity : ActivityOf<FloretModel, AnnounceWindowActivity, FloretAnnounceWindow> {};
struct FloretSoonEndWindowActivity : ActivityOf<FloretModel, SoonEndWindowActivity, FloretSoonEndWindow> {
    SoonEndReminder Reminder() const override {
        auto& last = Event().Saved().windows.OrNew();
        return {Event().Tracks().soonEndActivityConfig, last.soonEndLastEventId, last.soonEndLastShowTicks};
    }
};
/// Tells when the next flower comes.
struct FloretNotificationsScheduler : EventNotificationScheduler {
    explicit FloretNotificationsScheduler(FloretModel& event = Inject())
        : EventNotificationScheduler(event, {.startPushId = "FloretStart", .isOnlyNextStart = true}) {}
};
/// Its tile opens the window that tells of it: there it stands as far as it has grown.
class FloretLobbyButton : public LobbyButton {
public:
    void Describe(Fields& f) override {
        LobbyButton::Describe(f);
        f(FIELDS(timer));
    }

private:
    Task<> Answer() override { return windows.ShowWindowCoroutine<FloretAnnounceWindow>("lobby"); }
    // Besides answering, this is where the button hands its timer the time left; without the call
    // the timer would not be set.
    bool HasPresent() override {
        timer->Set(flower.EventEndTimeSpan());
        return false;   // its chests open after a level
    }
    Ref<PrettyTimer> timer;
    FloretModel& flower = Inject();
    WindowManager& windows = Inject();
};
struct FloretLobbyPlace : LiveEventWidgetPreloader<FloretModel, FloretLobbyButton> {
    // Both are asked, because an event may still be open when its time is already over.
    bool IsFeatureActive() const override { return event.IsOpen() && !event.IsTimeOver(); }
};
const WindowClass<FloretAnnounceWindow> announceWindow;
const WindowClass<FloretSoonEndWindow> soonEndWindow;

const Installer floretInstaller("FloretInstaller", [](Container& c) {
    BindLiveEvent<FloretModel>(c);
    c.Single<FloretExternalWidget>().As<IExternalWidget>();
    // Bound under no interface, unlike its neighbours, and named again in AtStart below.
    c.Single<FloretAnalyticsController>();
    c.Single<FloretNotificationsScheduler>().As<IExternalNotificationScheduler>();
    LobbySteps<FloretAnnounceWindowActivity, FloretSoonEndWindowActivity>::Bind(c);
    ComponentTypes::Add<FloretWidget, FloretWinWindowWidget, FloretLobbyButton, FloretLobbyPlace>();
    AtStart<FloretAnalyticsController>(c);
});
}

}
