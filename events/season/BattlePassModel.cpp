/*
 * Keeps the season: its road of marks, the player's points, tickets and presents, from one season
 * to the next. Saved() is the stored part, while marks is built from the config by ShowRoad when
 * the road changes. Refreshed notices a new event id and calls Begin, which settles the old season
 * and starts the new one, or takes up an archived one with the same id. Points come in through
 * Credit or HandleScoreEarned, and NoteReached then lists the presents of the marks they have
 * passed.
 */
#include "events/season/BattlePassModel.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/debug/TesterSetting.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Log.h"
#include "events/season/BattlePassPersistentData.h"
#include "messages/BattlePassProfileData.h"
#include "messages/PlayerState.h"
#include "shop/ads/AdsController.h"
#include "shop/purchases/PurchasesController.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/stats/PlayerCommonStatsProvider.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<BattlePassScheduleSet> schedule("BattlePassScheduleSettings");
static constexpr std::string_view RandomRewardHolderId = "BattlePassModel";
static const TimeSpan longestWaitForTicket = TimeSpan::FromDays(3);
static constexpr std::size_t mostEndedSeasons = 3;
static constexpr int MostScore = 1'000'000;   // a damaged save has no endless road
static const TesterSetting<bool> isForceEnabledBonusRewards("IsForceEnabledBonusRewards", false);

BattlePassModel::BattlePassModel(ApplicationConfig<BattlePassDataSet>& data)
    : LiveEvent("BattlePass", LiveopsConfig<BattlePassScheduleSet>(), SwitchState::On, "BattlePass"), data(data.DataSet()) {
    freeRewardWithAds.Ask();
    bonusRewards.Ask();
    // The callback may be called when the model is gone, so it holds a Ref and checks it first.
    lives.RaiseUsualLives([season = Ref(this)] { return season ? season->MoreLives() : 0; });
    Listen<&BattlePassModel::OnReady>(OnModelInitialized);
    Listen<Game_MainMenuControllerEnabled, &BattlePassModel::TakeFirstPaidReward>();
}

/// What the player wins from now on is news when he looks at the road.
void BattlePassModel::OnReady() {
    canShowUI = !IsTimeOver();
    SetShown(Shown());
}

// What is saved

BattlePassProfileData& BattlePassModel::ProfileOf(state::PlayerState& state) { return state.battlePass.OrNew(); }
BattlePassProfileData& BattlePassModel::Profile() const { return ProfileOf(stateProvider.State()); }
// OrNew creates what is missing, so callers need no null check, and even a read may add empty
// entries to the state.
BattlePassEventProfileData& BattlePassModel::Saved() const { return Profile().modelProfile.OrNew().currentEventProfile.OrNew(); }

EventSchedulerProfile BattlePassModel::SavedScheduler(state::PlayerState& state) const {
    auto& saved = ProfileOf(state).modelProfile.OrNew().currentEventProfile.OrNew();
    return {saved.eventId, saved.timeOverNotified, saved.canBeFinished};
}

bool BattlePassModel::IsAnnounced(const std::string&) const { return shownData.IsStartWindowShowed(); }
void BattlePassModel::SetAnnounced(const std::string&) { shownData.SetIsStartWindowShowed(true); }
bool BattlePassModel::MayStart(const LiveopsConfigData&) const { return conditions.AreAllConditionsMet(data.launchConditions); }

// From season to season

/// One that was left without an end rests: what the player has reached is there when it comes back, and paid when another begins.
void BattlePassModel::Refreshed() {
    const std::string id = Scheduler().EventId();
    // Without an event id the saved road stays as it is. ShowRoad is needed even if no season
    // begins, since after a load marks is still empty. Waiting points come last, as Credit needs
    // the marks to count them.
    if (!id.empty() && id != Saved().roadId) Begin(id);
    ShowRoad(Saved().roadId);
    TakeWaitingScore();
}

void BattlePassModel::Begin(const std::string& eventId) {
    // Settle must come first: it pays out the old road and clears Saved but for the tickets.
    // roadId must be set before GoOn, which searches by it. If GoOn finds the season, it restores
    // that season's lists of presents; NoteReached(0) would then make taken ones wait again.
    Settle();
    Saved().roadId = eventId;
    Saved().payingPlayer = stats.IsPayingUser();
    canShowUI = true;
    ShowRoad(eventId);
    if (!GoOn()) NoteReached(0);
    if (Profile().waitingTickets > 0) {
        // One waiting ticket is used per season. Should the season have its ticket already,
        // HandleTicketPurchased puts this one back.
        --Profile().waitingTickets;
        HandleTicketPurchased({"battle_pass_model", "waiting_ticket"});
    }
    StateChangedEvent::Fire();
}

void BattlePassModel::Settle() {
    ShowRoad(Saved().roadId);
    if (!Saved().roadId.empty()) ClaimAll();
    End();
}

/// All that could be taken has been.
void BattlePassModel::End() {
    auto& ended = Profile().endedSeasons;
    // wasAnnounced goes in before the clone is made, so that GoOn can restore it. Reset empties
    // Saved and so must come after the clone. A fourth archived season pushes out the oldest.
    Saved().wasAnnounced = shownData.IsStartWindowShowed();
    if (!Saved().roadId.empty()) ended.Add(Saved().Clone());
    if (ended.size() > mostEndedSeasons) ended.RemoveAt(0);
    Reset();
}

/// Whether the clock was wrong, and has ended this season before: the player has his points again, and what he has taken stays taken.
bool BattlePassModel::GoOn() {
    auto& ended = Profile().endedSeasons;
    BattlePassEventProfileData& saved = Saved();
    const auto before = ended.Find([&](const BattlePassEventProfileData& each) { return each.roadId == saved.roadId; });
    if (!before) return false;
    // It leaves the archive, or End would later add the same season a second time. Tickets need no
    // copying, as Reset does not remove them.
    ended.Remove(*before);
    saved.totalScore = before->totalScore;
    saved.payingPlayer = before->payingPlayer;
    saved.cycledMilestoneIteration = before->cycledMilestoneIteration;
    saved.pendingMilestoneRewardsFree = before->pendingMilestoneRewardsFree;
    saved.pendingMilestoneRewardsPaid = before->pendingMilestoneRewardsPaid;
    saved.receivedMilestoneBonusRewardsFree = before->receivedMilestoneBonusRewardsFree;
    shownData.SetIsStartWindowShowed(before->wasAnnounced);
    SetShown(Now());
    OnPassChanged();
    return true;
}

void BattlePassModel::ForgetEvents() {
    Reset();
    Profile().endedSeasons.clear();
}

/// Tickets stay: each names its season.
void BattlePassModel::Reset() {
    BattlePassEventProfileData& saved = Saved();
    saved.roadId.clear();
    saved.totalScore = 0;
    saved.payingPlayer = false;
    ForgetPresents();
    ShowRoad("");
    SetShown({});
    shownData.SetIsStartWindowShowed(false);
    // From 0 on, the lobby tile counts the points of the next season as new.
    shownData.Set(&BattlePassPersistentData::lobbyWidgetLastScore, 0);
    // Otherwise a new season with the same random config would find the old draws under the same
    // keys.
    randomRewards.ResetAllSavedRewards(std::string(RandomRewardHolderId));
    if (buffs.IsBuffActive(BuffName::BattlePassMaxLivesIncrease)) buffs.RemoveBuff(BuffName::BattlePassMaxLivesIncrease);
    StateChangedEvent::Fire();
}

/// Which wait, and which were taken.
void BattlePassModel::ForgetPresents() {
    BattlePassEventProfileData& saved = Saved();
    saved.cycledMilestoneIteration = 0;
    for (auto* list : {&saved.pendingMilestoneRewardsFree, &saved.pendingMilestoneRewardsPaid, &saved.receivedMilestoneBonusRewardsFree})
        list->clear();
}

bool BattlePassModel::CanFinish() const {
    if (!IsActive() || !IsTimeOver()) return false;
    // While a ticket purchase is open the end is put off, so that its presents can still be paid,
    // but for three days at most: a season that ended on the 1st at noon may finish after the 4th
    // at noon.
    return !purchases->IsPurchaseOpen(data.goldenTicketOrderId) || time.DateTimeNowUtc() > EndDateTimeUtc() + longestWaitForTicket;
}

CashData BattlePassModel::Finish() {
    CashData came = ClaimAll();
    came.SetBuff(BuffName::BattlePassMaxLivesIncrease, 0);   // which ends with the season
    NotifyCanFinishEvent();
    // If there is an event id by now, archiving is left to Begin, through Settle; End here would
    // close whatever Saved holds at that point.
    if (Scheduler().EventId().empty()) End();
    return came;
}

// The road

const BattlePassEventInfo* BattlePassModel::EventInfo() const {
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(roadId, LevelId::MaxValue);
    return event ? data.FindEventInfo(event->settingId) : nullptr;
}

void BattlePassModel::ShowRoad(const std::string& eventId) {
    // A road that could not be built has no marks, so the same id is tried again.
    if (eventId == roadId && (eventId.empty() || !marks.empty())) return;
    roadId = eventId;
    marks.clear();
    presentsOfLives.clear();
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(roadId, LevelId::MaxValue);
    if (!event) return OnPassChanged();
    const BattlePassEventInfo* info = data.FindEventInfo(event->settingId);
    if (!info) return Log::Error("eventInfo not found: {0}; {1};", event->id, event->settingId);
    // The avatar is drawn once and saved, so a rebuilt road shows the same one. It joins the paid
    // present of the first mark.
    CashData avatar;
    if (const RandomRewardConfig* config = data.GetRandomRewardConfig(event->skinId))
        avatar = randomRewards.LoadOrAddSavedReward(std::string(RandomRewardHolderId), "avatar_reward_" + config->id, *config);
    else Log::Error("avatar randomRewardConfig not found: {0};", event->skinId);

    int from = 0;
    // Each mark begins where the one before it ends: targets 50 and 120 give the stretches 0 to 50
    // and 50 to 120.
    for (const BattlePassMilestoneConfig& config : info->milestones) {
        const int index = MarksCount();
        marks.push_back({.from = from,
                         .target = config.targetScore,
                         .free = MakeReward(config.freeReward, index, false),
                         .paid = MakeReward(config.paidReward, index, true, index == 0 ? avatar : CashData()),
                         .bonus = MakeReward(config.freeBonusReward, index, false)});
        marks.back().bonus.byAd = true;
        from = config.targetScore;
    }
    if (!marks.back().free.reward.IsEmpty()) Log::Error("Free reward for a cycled milestone is not empty but it will be ignored!");
    // The last mark is the one that repeats, and it keeps only its paid present.
    marks.back().free = marks.back().bonus = {};
    for (int index = 0; index < MarksCount() - 1; ++index)
        for (PassLine line : {PassLine::Free, PassLine::Paid})
            if (marks[index][line].reward.GetBuff(BuffName::BattlePassMaxLivesIncrease) > 0) presentsOfLives.emplace_back(index, line);
    OnPassChanged();
}

/// What chance adds was drawn once and is kept for the season.
PassReward BattlePassModel::MakeReward(const BattlePassRewardConfig& config, int mark, bool isPaid, const CashData& more) const {
    PassReward made{config.reward + more, config.rewardType, config.availableByShowAds};
    made.reward.CashId = config.reward.CashId;
    if (config.randomRewardId.empty()) return made;
    const RandomRewardConfig* random = data.GetRandomRewardConfig(config.randomRewardId);
    if (!random) return Log::Error("GetMilestoneRandomReward failed: {0};", config.randomRewardId), made;
    // A config "box" at mark 2 gives "box2True" for the paid line. Saved draws are found by this
    // key, so in another format they would be drawn anew.
    const std::string key = Format("{0}{1}{2}", random->id, mark, isPaid ? "True" : "False");
    made.reward = randomRewards.UniversalReward(made.reward, std::string(RandomRewardHolderId), key, *random);
    return made;
}

PassMark BattlePassModel::Mark(int index) const {
    // Indexes past the last mark repeat its width. With three marks and the last from 100 to 150,
    // index 2 is that mark itself, and index 4 is round 2, from 200 to 250. A width of 0 or less
    // gives an empty mark, as repeating it would never move on.
    const int last = MarksCount() - 1, round = std::max(index - last, 0);
    if (index < 0 || last < 0) return {};
    PassMark mark = marks[std::min(index, last)];
    const int width = mark.target - mark.from;
    if (round > 0 && width <= 0) return {};
    mark.from += width * round;
    mark.target += width * round;
    // Nobody is asked for an ad where there are none, nor for what he still gets at the end.
    mark.free.byAd = mark.free.byAd && freeRewardWithAds.State() == SwitchState::On && IsRunning() && roadId == EventId() && !ads.AreOff();
    return mark;
}

int BattlePassModel::Score() const { return std::clamp(Saved().totalScore, 0, MostScore); }
bool BattlePassModel::HasTicket() const { return !Saved().roadId.empty() && Saved().purchasedTickets.Contains(Saved().roadId); }

/// The presents that wait are saved, and of the one that comes again, how often it was taken.
bool BattlePassModel::IsTaken(int index, PassLine line) const {
    const BattlePassEventProfileData& saved = Saved();
    if (line == PassLine::Bonus) return saved.receivedMilestoneBonusRewardsFree.Contains(index);
    // For the repeated present a counter is enough: with three marks and a count of 2, indexes 2
    // and 3 are taken and 4 is not.
    if (IsRepeated(index)) return index - (MarksCount() - 1) < saved.cycledMilestoneIteration;
    const auto& waiting = line == PassLine::Free ? saved.pendingMilestoneRewardsFree : saved.pendingMilestoneRewardsPaid;
    // An ordinary present counts as taken once its mark is reached and it is not on the waiting
    // list. So an empty one counts as taken too, since NoteReached does not list it.
    return marks.at(index).target <= Score() && !waiting.Contains(index);
}

void BattlePassModel::SetTaken(int index, PassLine line) {
    BattlePassEventProfileData& saved = Saved();
    if (line == PassLine::Bonus) saved.receivedMilestoneBonusRewardsFree.Add(index);
    else if (IsRepeated(index)) ++saved.cycledMilestoneIteration;
    else (line == PassLine::Free ? saved.pendingMilestoneRewardsFree : saved.pendingMilestoneRewardsPaid).Remove(index);
    // marks has no entry for rounds past the last mark, hence the check before the access. A
    // present that raises the number of lives also fills them up.
    if (!IsRepeated(index) && marks[index][line].reward.GetBuff(BuffName::BattlePassMaxLivesIncrease) > 0) lives.RestoreAllLives();
}

/// A bonus follows the free present, not in the last minute, and not for ticket holders.
bool BattlePassModel::IsOffered(int index, PassLine line) const {
    return line != PassLine::Bonus ||
           (IsActiveBonusRewardFree() && !HasTicket() && EventEndTimeSpan() > TimeSpan::FromMinutes(1) && IsTaken(index, PassLine::Free));
}

bool BattlePassModel::IsActiveBonusRewardFree() const {
    if (isForceEnabledBonusRewards.Get()) return true;
    // payingPlayer was noted when the season began, so a first purchase in between does not change
    // this answer.
    if (bonusRewards.State() != SwitchState::On || freeRewardWithAds.State() == SwitchState::On || ads.AreOff() || Saved().payingPlayer)
        return false;
    const DateTime installed = ToDateTime(stateProvider.State().installDate);
    return time.DateTimeNowUtc() > installed + TimeSpan::FromDays(data.daysAfterInstallToActivateBonusReward);
}

bool BattlePassModel::NeedShowAdPopupForFreeReward() const {
    struct Settings {
        bool isShowAdsPopup = false;
        void Describe(Fields& f) { f(FIELDS(isShowAdsPopup)); }
    } settings;
    return freeRewardWithAds.Read(settings) && settings.isShowAdsPopup;
}

WalletFlowMessage BattlePassModel::RewardSource(int index, PassLine line) const {
    return {line == PassLine::Bonus ? "battlepass_bonus_ads_id" : "battlepass_milestone", Mark(index)[line].reward.CashId};
}

/// It brings the season's face, so nobody needs to look for it.
void BattlePassModel::TakeFirstPaidReward() {
    if (IsActive() && State(0, PassLine::Paid) == PassState::Ready) Claim(0, PassLine::Paid);
}

/// One of its presents lets more lives come back by themselves, until the season ends.
int BattlePassModel::MoreLives() const {
    // Several such presents give the increase once, not once for each.
    const bool isTaken = std::ranges::any_of(presentsOfLives, [this](const auto& at) { return IsTaken(at.first, at.second); });
    return isTaken ? data.battlePassMaxLivesIncreaseValue : 0;
}

// Points

bool BattlePassModel::HandleScoreEarned(int count, const WalletFlowMessage& message) {
    if (count == 0) return false;
    if (Scheduler().EventId().empty() || marks.empty())
        return Log::Error("Failed to apply score because the event is not active now!"), false;
    if (count < 0) return Log::Error("Failed to apply score because negative values are not supported!"), false;
    if (IsTimeOver())
        return Log::Error("Failed to apply score because event time is over and last chance to apply score is not active!"), false;
    // Taken before the points are added, so that NoteReached handles just the marks passed now.
    const int reached = ReachedMarks();
    if (shownData.Data().lobbyWidgetLastScore > Score())   // another player's
        shownData.Set(&BattlePassPersistentData::lobbyWidgetLastScore, Score());
    // Capping count first keeps the sum from overflowing: 999,999 plus at most 1,000,000 fits an
    // int, and the result is then cut to 1,000,000.
    Saved().totalScore = std::min(Score() + std::min(count, MostScore), MostScore);
    const bool isFlown = message.source == "ads" && message.subSource == "flying_ad";
    shownData.Set(&BattlePassPersistentData::newWidgetScoreSource, isFlown ? WidgetScoreSource::FlyingAd : WidgetScoreSource::Default);
    NoteReached(reached);
    StateChangedEvent::Fire();
    OnScoreEarned(ItemCountDiff{std::string(ItemIds::BattlePassScorePoints), Score(), count, message});
    OnFeatureScoreChanged();
    OnPassChanged();
    return true;
}

void BattlePassModel::NoteReached(int from) {
    // From 1 with three marks reached, it handles 1 and 2. Repeated marks are not listed, as
    // cycledMilestoneIteration keeps track of those, but they are reported as completed too.
    for (int index = from, reached = ReachedMarks(); index < reached; ++index) {
        if (!IsRepeated(index)) {
            if (!marks[index].free.reward.IsEmpty()) Saved().pendingMilestoneRewardsFree.Add(index);
            if (!marks[index].paid.reward.IsEmpty()) Saved().pendingMilestoneRewardsPaid.Add(index);
        }
        OnMilestoneCompleted(index);
    }
}

// While the season runs, points count as points, so there is nothing to exchange.
CashData BattlePassModel::ExchangeOf(int points) const { return IsRunning() ? CashData() : data.Exchange(points); }

void BattlePassModel::Credit(int points, const WalletFlowMessage& message) {
    // Until the scheduler is ready and not paused, points are only stored, and TakeWaitingScore
    // hands them in later. After that they go to the running season; outside one the player gets
    // what data.Exchange makes of them, if anything.
    if (!Scheduler().IsInitialized() || Scheduler().IsFeaturePaused()) {
        Profile().waitingScore += points;
        return StateChangedEvent::Fire();
    }
    if (IsRunning() && !marks.empty()) HandleScoreEarned(points, message);
    else if (const CashData instead = data.Exchange(points); !instead.IsEmpty()) wallet.Payroll(instead, message);
}

void BattlePassModel::TakeWaitingScore() {
    if (Scheduler().IsFeaturePaused()) return;
    // Emptied before the call, as Credit may put the points back there; clearing it afterwards
    // would lose them.
    if (const int points = std::exchange(Profile().waitingScore, 0); points > 0) Credit(points, {"battle_pass_model", "waiting_score"});
}

// The ticket

void BattlePassModel::HandleTicketPurchased(const WalletFlowMessage& message) {
    const std::string& season = Saved().roadId;
    // A ticket without a season, or a second one for the same season, waits until Begin uses it.
    if (season.empty() || HasTicket()) {
        ++Profile().waitingTickets;
        return StateChangedEvent::Fire();
    }
    Saved().purchasedTickets.Add(season);
    StateChangedEvent::Fire();
    OnTicketActivated(ItemCountDiff{std::string(ItemIds::BattlePassTicket), 1, 1, message});
    OnPassChanged();
}

void BattlePassModel::ClearTickets() {
    // waitingTickets is left alone, so the next season may still begin with a ticket.
    Saved().purchasedTickets.clear();
    StateChangedEvent::Fire();
    OnPassChanged();
}

void BattlePassModel::UndoReceiveAllRewards() {
    ForgetPresents();
    // The score stays, so the presents of each reached mark are listed again, and
    // OnMilestoneCompleted is sent for it once more.
    NoteReached(0);
    StateChangedEvent::Fire();
    OnPassChanged();
}

// Hotels

bool BattlePassModel::HasHotelDoubleScoreBonus(const std::string& hotel) const { return Profile().doubleScoreHotels.Contains(hotel); }

void BattlePassModel::SetHotelDoubleScoreBonus(const std::string& hotel, bool has) {
    if (HasHotelDoubleScoreBonus(hotel) == has) return;
    if (has) Profile().doubleScoreHotels.Add(hotel);
    else Profile().doubleScoreHotels.Remove(hotel);
    StateChangedEvent::Fire();
}

CashData BattlePassModel::Prizes(const LiveopsConfigData& event) const {
    CashData prizes;
    // Adds up the configured rewards of both lines; bonuses, random draws and the avatar are not
    // in it. An event without info gives an empty sum.
    if (const BattlePassEventInfo* season = data.FindEventInfo(event.settingId))
        for (const BattlePassMilestoneConfig& mark : season->milestones)
            for (const BattlePassRewardConfig* present : {&mark.freeReward, &mark.paidReward}) prizes.Add(present->reward);
    return prizes;
}
}
