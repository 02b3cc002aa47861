/*
 * Counts purchases as steps on a road of marks and pays what they reach, also when a purchase
 * finishes outside the running event. The save holds one occurrence, named by LastEventId, with
 * the setting, tier and dates fixed when it began. Progress is saved twice: as a total with the
 * marks taken, which the code works with, and as milestone, rest and reward names. WriteMilestones
 * must follow each change of the first form. A purchase passes through two events: the first
 * leaves the time it was pressed, the second uses it up.
 */
#include "events/marathon/ShoppingMarathonModel.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/ShoppingMarathonData.h"
#include "shop/Audience.h"
#include "shop/purchases/PressedAt.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<ShoppingMarathonDataSet> tracks("ShoppingMarathonSettings");
static const SettingsEntry<ShoppingMarathonScheduleSet> schedule("ShoppingMarathonScheduleSettings");
static const OwedRewards owed("ShoppingMarathon", &OwedBy<ShoppingMarathonModel>);

ShoppingMarathonModel::ShoppingMarathonModel(ApplicationConfig<ShoppingMarathonDataSet>& tracks)
    : TrackEvent("ShoppingMarathon", LiveopsConfig<ShoppingMarathonScheduleSet>(), "", "ShoppingMarathon"), tracks(tracks.DataSet()) {
    Listen<&ShoppingMarathonModel::OnPurchaseSuccess>(purchases.OnPurchaseSuccess);
    Listen<PurchaseFinished, &ShoppingMarathonModel::OnPurchaseFinished>();
    Listen<&ShoppingMarathonModel::WriteMilestones>(OnScoreChanged);
}

// What is saved

ShoppingMarathonData& ShoppingMarathonModel::Saved() const {
    ShoppingMarathonData& saved = stateProvider.State().shoppingMarathon.OrNew();
    // WriteMilestones never makes MilestoneScores greater than Scores, so the max changes nothing
    // in a save that it has written.
    saved.Scores = std::max(saved.Scores, saved.MilestoneScores);   // in older saves these are of the whole road
    return saved;
}

EventSchedulerProfile ShoppingMarathonModel::SavedScheduler(state::PlayerState&) const {
    ShoppingMarathonData& saved = Saved();
    return {saved.EventId, saved.TimeOverNotified, saved.EventCanBeFinished};
}

std::optional<TrackRecord> ShoppingMarathonModel::SavedTrack(const std::string& eventId, bool orNew) const {
    ShoppingMarathonData& saved = Saved();
    // Before the first marathon LastEventId is empty, and an empty id would match it.
    if (!orNew && (eventId.empty() || saved.LastEventId != eventId)) return {};
    return TrackRecord{saved.Scores, saved.ReceivedMarks, &saved.IsFinished};
}

bool ShoppingMarathonModel::IsAnnounced(const std::string& eventId) const {
    return Saved().LastEventId == eventId && Saved().FirstWindowOpenComplete;
}
void ShoppingMarathonModel::SetAnnounced(const std::string&) { Saved().FirstWindowOpenComplete = true; }

int ShoppingMarathonModel::ShownScore() const { return Saved().LastScores; }
void ShoppingMarathonModel::SetShown() {
    Saved().LastScores = Score();
    // The window that shows progress is also the announcement, so seeing it settles both.
    if (IsActive()) HandleAnnounceShown();
}

void ShoppingMarathonModel::ForgetEvents() {
    ShoppingMarathonData kept;
    // Everything else falls back to its defaults; this names the occurrence for the scheduler.
    kept.EventId = Saved().EventId;
    Saved() = kept;
    TrackEvent::ForgetEvents();
}

// The road

int ShoppingMarathonModel::CurrentPlayerTier() const {
    // The first rule that fits wins, so their order matters. The result is the place in the list
    // and not the Tier field; when none fits it is 0.
    for (int tier = 0; tier < int(tracks.tierSettings.size()); ++tier)
        if (filters.Check(tracks.tierSettings[tier].Filter)) return tier;
    return 0;
}

/// Purchases that change what the player usually spends don't move him to another road.
std::vector<TrackMark> ShoppingMarathonModel::ChooseTrack(const LiveopsConfigData& event) {
    ShoppingMarathonData& saved = Saved();
    // Only an occurrence that is new to the save gets a tier. Later calls go straight to the marks
    // with what was saved then.
    if (saved.LastEventId != event.id) {
        // A save that knows milestones only is on this road already.
        const bool isBegun =
            saved.LastEventId.empty() && saved.EventId == event.id && (saved.EventMilestone > 0 || saved.MilestoneScores > 0);
        ShoppingMarathonData fresh;
        if (isBegun) fresh = saved;
        else fresh.StartedEventTier = CurrentPlayerTier();
        fresh.EventId = saved.EventId;
        fresh.LastEventId = event.id;
        fresh.SettingId = event.settingId;
        // The dates are saved too, so that OnPurchaseFinished can judge a purchase while no event
        // is loaded.
        fresh.StartTicks = StartDateTimeUtc().Ticks();
        fresh.EndTicks = EndDateTimeUtc().Ticks();
        saved = fresh;
        // It works on the save itself, so it comes after fresh was written there.
        if (isBegun) ReadMilestones();
        StateChangedEvent::Fire();
    }
    return tracks.Marks(saved.SettingId, saved.StartedEventTier);
}

void ShoppingMarathonModel::ReadMilestones() {
    ShoppingMarathonData& saved = Saved();
    const std::vector<TrackMark> marks = tracks.Marks(saved.SettingId, saved.StartedEventTier);
    const std::string last = tracks.FinalRewardId(saved.SettingId, saved.StartedEventTier);
    // With targets 2, 5 and 10, milestone 1 and 2 purchases in it, the total is 2 + 2 = 4.
    // Milestone 0 has no mark before it, and nothing is added.
    saved.Scores = saved.MilestoneScores;
    for (const TrackMark& mark : marks) {
        if (mark.milestone + 1 == saved.EventMilestone) saved.Scores += mark.target;
        // The last mark is known by the name of the final reward, the others by that of their own.
        if (saved.ReceivedRewards.Contains(&mark == &marks.back() ? last : mark.reward.CashId)) saved.ReceivedMarks.Add(mark.milestone);
    }
}

/// The same once more: the milestone in progress, what counts towards it, and the names of what was taken.
void ShoppingMarathonModel::WriteMilestones() {
    ShoppingMarathonData& saved = Saved();
    const std::vector<TrackMark> marks = tracks.Marks(saved.SettingId, saved.StartedEventTier);
    saved.EventMilestone = saved.MilestoneScores = 0;
    saved.ReceivedRewards.clear();
    const std::string last = tracks.FinalRewardId(saved.SettingId, saved.StartedEventTier);
    int before = 0;
    for (const TrackMark& mark : marks) {
        // With targets 2, 5 and 10 a total of 4 gives milestone 1 with 4 - 2 = 2. A total of 5
        // gives milestone 2 with 0. A total of 12 is cut at the last target: milestone 2 with 10 -
        // 5 = 5.
        if (saved.Scores >= before) {
            saved.EventMilestone = mark.milestone;
            saved.MilestoneScores = std::min(saved.Scores, mark.target) - before;
        }
        // Has to come before the continue, or the next milestone would count from the wrong
        // target.
        before = mark.target;
        if (!saved.ReceivedMarks.Contains(mark.milestone)) continue;
        if (!mark.reward.CashId.empty()) saved.ReceivedRewards.Add(mark.reward.CashId);
        if (&mark == &marks.back()) saved.ReceivedRewards.Add(last);
    }
}

void ShoppingMarathonModel::SetReceived(int mark) {
    // The base notes the mark first; the names are then written from the marks.
    TrackEvent::SetReceived(mark);
    WriteMilestones();
}

// Purchases

void ShoppingMarathonModel::OnPurchaseSuccess(const OfferPtr&, const PurchaseRequest&, const Payment& payment) {
    pressedAt = PressedAt(payment);
}

/// It may come before the game is ready for events, or after the end: what is saved tells whose it is.
void ShoppingMarathonModel::OnPurchaseFinished() {
    ShoppingMarathonData& saved = Saved();
    // Emptied as it is read, so one press counts for one finished purchase.
    const DateTime pressed = std::exchange(pressedAt, DateTime());
    // The moment of the press decides, not that of the payment: pressed just before the end and
    // finished after it still counts. The start belongs to the marathon, the end no longer does.
    if (saved.LastEventId.empty() || pressed < DateTime(saved.StartTicks) || pressed >= DateTime(saved.EndTicks)) return;
    if (EventId() == saved.LastEventId) return HandleScoreEarned(1, {"purchase"});
    // The event is not loaded, so the score goes straight into the save, and the second form has
    // to be written by hand.
    ++saved.Scores;
    WriteMilestones();
    StateChangedEvent::Fire();
    // When the scheduler still names this occurrence, it can still be loaded and pay in the usual
    // way. Otherwise this is the last chance.
    if (saved.EventId != saved.LastEventId) PayLate();
}

/// The marathon is over and nobody will look at it again.
void ShoppingMarathonModel::PayLate() {
    // The track is set up by hand from the save: first whose it is, then its marks, and only then
    // can the rewards be taken.
    trackId = Saved().LastEventId;
    SetMarks(tracks.Marks(Saved().SettingId, Saved().StartedEventTier));
    ReceiveAllAvailableRewards();
    // The base's version on purpose: the one of this class would also wipe the save, and with it
    // the marks just received.
    TrackEvent::ForgetEvents();
}

// The end

/// What he has reached waits for the lobby, which tells why it comes.
void ShoppingMarathonModel::TimeOver() {
    if (!HasAvailableRewards()) NotifyCanFinishEvent();
}

std::optional<OwedReward> ShoppingMarathonModel::Owed() {
    if (!IsActive() || !IsTimeOver() || !HasAvailableRewards()) return {};
    return OwedReward{
        BonusesWindowModel{.Items = AvailableRewards(), .Title = "ShoppingMarathon/Owed/Title", .Body = "ShoppingMarathon/Owed/Text"},
        [this, id = EventId()] {
            // The window may stay open while the event changes. The id kept from the asking makes
            // sure that no other marathon is paid out by it.
            if (EventId() == id) ReceiveAllAvailableRewards();
        }};
}

}
