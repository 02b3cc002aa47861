/*
 * Holds the rules of the July 4 event: how the road of presents is built from the settings, what
 * is saved, and when the event may end. A won level pays its fireworks to the wallet, and
 * July4WalletController keeps them as the event's score. The score reaches marks, whose rewards
 * wait until they are received. Once the time is over, the event finishes when no level of its
 * line runs and nothing waits. Event and lives share one saved record, July4Data, which Saved()
 * fetches or creates.
 */
#include "events/fireworks/July4Event.h"
#include "core/AtStart.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "messages/EventSchedulerData.h"
#include "messages/July4GameEventState.h"
#include "messages/July4PersonalRewards.h"
#include "messages/July4ProfileData.h"
#include "messages/LivesState.h"
#include "messages/PlayerState.h"
#include "meta/rewards/KnownFaces.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<July4DataSet> settings("July4Settings");
static const SettingsEntry<July4ScheduleSet> schedule("July4ScheduleSettings");
static const OwedRewards owed("July4", &OwedBy<July4Event>);

void July4DataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(personalRewardPacks, mainReward, livesConfig));
}

// Thresholds must rise through all packs, beginning above zero: packs {10, 20} and {20, 30} are
// refused, as 20 follows 20. ShownPack and the lobby's bar rely on this order, and on no pack
// being empty.
void July4DataSet::Check() const {
    int last = 0;
    for (const FireworksPack& pack : personalRewardPacks) {
        if (pack.thresholds.empty() || pack.thresholds.size() != pack.rewardIds.size())
            throw std::runtime_error("a pack needs a present for each of its thresholds");
        for (int threshold : pack.thresholds)
            if (std::exchange(last, threshold) >= threshold)
                throw std::runtime_error(Format("the threshold {0} comes too late", threshold));
    }
    // A negative number becomes a huge one as size_t, so the comparison below refuses it together
    // with one that is too large.
    const auto pack = std::size_t(mainReward.packId);
    if (!personalRewardPacks.empty() &&
        (pack >= personalRewardPacks.size() || std::size_t(mainReward.milestone) >= personalRewardPacks[pack].thresholds.size()))
        throw std::runtime_error("there is no main reward");
    if (livesConfig.liveRechargeInterval < 0) throw std::runtime_error("a life can't come back before it was lost");
}

July4Event::July4Event(ApplicationConfig<July4DataSet>& config)
    : TrackEvent("July4", LiveopsConfig<July4ScheduleSet>(), "July4"), config(config.DataSet()) {}

// What is saved

July4Data& July4Event::Saved() const { return stateProvider.State().july4.OrNew(); }
// Makes the record when there is none, so it suits writing. IsAnnounced uses Find instead and
// leaves no record of an event that was merely asked about.
July4GameEventState& July4Event::SavedMoments(const std::string& eventId) const { return Saved().gameEventStates.OrNew(eventId); }

EventSchedulerProfile July4Event::SavedScheduler(state::PlayerState&) const {
    auto& saved = Saved().schedulerData.OrNew();
    return {saved.EventId, saved.timeOverNotified, saved.eventCanBeFinished};
}

/// There is one record. A new event begins it anew; before that the player has got all of the last one.
std::optional<TrackRecord> July4Event::SavedTrack(const std::string& eventId, bool orNew) const {
    // With orNew false, a record of another event is left untouched and nothing is returned.
    // Otherwise the id changes together with score, presents and tutors, so nothing of the old
    // road counts on the new one. Lives and announcements are kept, the latter by event id.
    July4Data& saved = Saved();
    if (saved.lastIntroducedGameEventId != eventId) {
        if (!orNew) return {};
        saved.lastIntroducedGameEventId = eventId;
        saved.fireworks = 0;
        saved.personalRewards = nullptr;
        saved.tutors = nullptr;
    }
    return TrackRecord{saved.fireworks, saved.personalRewards.OrNew().rewards};
}

bool July4Event::IsAnnounced(const std::string& eventId) const {
    const July4GameEventState* moments = Saved().gameEventStates.Find(eventId);
    return moments && moments->wasEventAnnounced;
}
void July4Event::SetAnnounced(const std::string& eventId) { SavedMoments(eventId).wasEventAnnounced = true; }

// The road of presents

std::vector<TrackMark> July4Event::ChooseTrack(const LiveopsConfigData&) {
    // Marks are numbered on across the packs: after a first pack of five, the second pack's third
    // present is mark 7. The size is read before the push, so the first mark is 0.
    std::vector<TrackMark> marks;
    for (const FireworksPack& pack : config.personalRewardPacks)
        for (std::size_t i = 0; i < pack.thresholds.size(); ++i)
            marks.push_back({pack.thresholds[i], pack.rewardIds[i], int(marks.size())});
    return marks;
}

CashData July4Event::RewardOf(int mark) const { return WithoutKnownFaces(TrackEvent::RewardOf(mark)); }

WalletFlowMessage July4Event::RewardSource(int mark) const { return {"july_fourth", std::to_string(mark)}; }

int July4Event::MainReward() const {
    // Turns pack and place into such a running number: packId 1 and milestone 4 after a pack of
    // five give 4 + 5 = 9. It relies on Check having refused a pack that does not exist.
    int mark = config.mainReward.milestone;
    for (int pack = 0; pack < config.mainReward.packId; ++pack) mark += int(config.personalRewardPacks[pack].thresholds.size());
    return mark;
}

July4Event::Stretch July4Event::ShownPack() const {
    Stretch shown;
    for (const FireworksPack& pack : config.personalRewardPacks) {
        if (shown.lastMark > 0) shown.firstMark = shown.lastMark + 1, shown.from = shown.to;
        shown.lastMark = shown.firstMark + int(pack.thresholds.size()) - 1;
        // Check refuses an empty pack, so back() has a value. The next bar starts from here: a
        // pack that ends at 120 is followed by one from 120.
        shown.to = pack.thresholds.back();
        // A single present not yet received keeps its pack in view, even when the score has long
        // passed it.
        for (int mark = shown.firstMark; mark <= shown.lastMark; ++mark)
            if (!IsReceived(mark)) return shown;
    }
    return shown;
}

// Levels and the end

/// What a won level has earned counts also when the event has ended meanwhile.
void July4Event::LevelEnded(bool isWon) {
    // An event whose time is over is still active until it is finished, so its last level gets
    // past this line.
    if (played.Line() != Line || !IsActive()) return;
    const int earned = played.Earned(ObjectiveType::Fireworks);
    // Paid before the end is looked at: these fireworks may reach a present, and then IsFinished
    // must say no.
    if (isWon && earned > 0) wallet.Payroll({{ItemIds::Fireworks, earned}}, {"level", "level_win"});
    if (IsTimeOver()) TimeOver();
}

/// The house stands to its last day, also when all presents are taken.
bool July4Event::IsFinished(const std::string& eventId) const {
    // Without an id or marks there is nothing to finish, and a present still waiting holds the end
    // back.
    return !eventId.empty() && eventId == EventId() && IsTimeOver() && !IsLevelRunning() && !Marks().empty() && !HasAvailableRewards();
}

/// What is left the lobby hands out.
void July4Event::TimeOver() {
    if (IsFinished(EventId())) NotifyCanFinishEvent();
}

std::optional<OwedReward> July4Event::Owed() {
    // The running level may still reach more presents, so nothing is owed until it ends.
    if (!IsTimeOver() || IsLevelRunning()) return {};
    std::optional<OwedReward> waiting = TrackEvent::Owed();
    if (waiting)
        waiting->window = BonusesWindowModel{.Items = AvailableRewards(), .Title = "EventHotel/Owed/Title", .Body = "EventHotel/Owed/Text"};
    return waiting;
}

// Fireworks and lives

July4WalletController::July4WalletController() : OneItemWallet(std::string(ItemIds::Fireworks)) {}

// The hotel's constructor takes a July4Event, so the cast back from the base's event holds.
bool July4Hotel::HasPresents() const { return static_cast<July4Event&>(event).HasAvailableRewards(); }

void July4Hotel::BeginAnew() {
    EventHotel::BeginAnew();
    static_cast<July4Event&>(event).Introduce();
}

static LivesModelConfig LivesOf(const July4LivesConfig& lives) {
    return {{lives.liveRechargeInterval}, lives.maxLives, 0, lives.liveRestorePrice, 1};
}

static July4Event& TheEvent() { return Inject(); }
static July4Hotel& TheHotel() { return Inject(); }
static July4LivesWallet& TheirWallet() { return Inject(); }

// Start() is called here because Saved() needs the member event, which is set only after the base
// is built. For the same reason the base's arguments come from the static functions above and not
// from a member.
July4Lives::July4Lives() : EventHotelLives(TheHotel(), TheirWallet(), LivesOf(TheEvent().Config().livesConfig)) { Start(); }

LivesProfile July4Lives::Saved() const {
    auto& saved = event.Saved().eventLives.OrNew();
    return {saved.freeLivesCount, saved.restoreStartUnixSeconds, saved.lastEventId};
}

static const Installer installer("July4Installer", [](Container& c) {
    BindLiveEvent<July4Event>(c);
    BindEventHotel<July4Hotel>(c);
    c.Single<July4WalletController>();
    c.Single<July4LivesWallet>();
    // LivesModel and IOwnLives lead to the same object, so both see one count of lives.
    c.Single<July4Lives>().As<LivesModel, IOwnLives>();
});

}
