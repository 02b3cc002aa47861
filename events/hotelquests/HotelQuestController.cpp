/*
 * Runs a timed quest event in the hotel the player is in. Entering the lobby shows that hotel's
 * milestones and tries to begin; from then on activeData points to the configuration, and it is
 * null whenever nothing runs. The tick renews the side quests and notices the end, after which a
 * second chance can be bought once. Points and claims live in the save and outlast the event. An
 * event is closed by ResetExpiredHotelQuests and then Deactivate, in this order. Switched off
 * remotely, it merely looks for second chances to refund.
 */
#include "events/hotelquests/HotelQuestController.h"
#include "content/bundles/BundlesController.h"
#include "core/EventManager.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeLeft.h"
#include "engine/Log.h"
#include "engine/record/Json.h"
#include "messages/HotelQuestData.h"
#include "messages/PlayerState.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

static constexpr int DaysUntilReset = 30;

// Empty or unreadable text becomes DateTime::Min, which the time checks below take as "not set".
static DateTime ParseDateString(const std::string& text) { return DateTime::Parse(text).value_or(DateTime::Min); }

QuestCoreData* HotelQuestFacade::Saved() const {
    // The facade sees saved quests only while the event is active. OrNew is needed because a reset
    // leaves questData null.
    state::hotel_quest::HotelData* saved = owner.IsCurrentHotelQuestActive() ? owner.FindSaved(owner.CurrentHotel()) : nullptr;
    return saved ? &saved->questData.OrNew() : nullptr;
}

bool HotelQuestFacade::IsResting() const { return !owner.IsCurrentQuestActiveByTime(); }

WalletFlowMessage HotelQuestFacade::GetRewardFlowMessage(const CashData& reward) {
    return {"hotel_quest_" + owner.CurrentHotel(), reward.CashId};
}

HotelQuestController::HotelQuestController() {
    Listen<Game_MainMenuControllerEnabled, &HotelQuestController::OnLobbyOpened>();
    Listen<UnloadingHotelBegin, &HotelQuestController::OnHotelLeft>();
    Listen<State_Loaded, &HotelQuestController::OnStateLoaded>();
    Listen<&HotelQuestController::OnOneSecondTick>(ticker.OnOneSecondTickUnscaled);
    Listen<&HotelQuestController::OnRefresh>(content.OnContentLoaded);
    // Init may still be waiting when the first signals arrive. Until TryBegin succeeds activeData
    // is null, and the tick does nothing.
    Init();
}

Task<> HotelQuestController::Init() {
    co_await time.WaitPersistedDataLoaded();
    const SwitchState answer = co_await remote.Ask();
    if (answer == SwitchState::Off) {
        Log::Info("[HotelQuestController] Feature disabled by remote settings.");
        // Quests don't start here, but a second chance that was paid for and can't be played out
        // has to be given back.
        co_return FindHotelsToCompensate();
    }
    if (!IsInitialized()) co_return;
    const std::string named = co_await remoteSettings.GetStringAsync("AvailableQuestHotels");
    // An empty setting is read as an empty list, so no hotel takes part.
    const JsonDocument hotels(named.empty() ? "[]" : named);
    for (Json name : hotels.Root()) availableQuestHotelIds.emplace(name.GetText());
    content.LoadContent();
    // The lobby may have opened before the list arrived. That attempt found no available hotel, so
    // it is repeated here.
    TryBegin();
}

bool HotelQuestController::IsFeatureReady() const {
    return IsInitialized() && content.IsContentReady() && activeData && bundles.IsBundlesAlreadyDownloaded(activeData->skinId);
}

const HotelQuestMainData* HotelQuestController::GetHotelData(const std::string& ofHotel) const {
    if (ofHotel.empty()) return nullptr;
    // activeData and other callers hold pointers into this cache, so an entry must stay in place
    // while they are in use.
    if (auto known = questDataCache.find(ofHotel); known != questDataCache.end()) return &known->second;
    for (HotelLocationInfosProvider& branch : locations.AllProviders()) {
        LocationInfoRef location = branch.GetLocationInfo(ofHotel);
        if (!location || location->Balance().HotelQuestMainData.text == "null") continue;
        // Text that can't be read is logged and the next branch is tried. Failures aren't cached,
        // so a later call looks again.
        try {
            HotelQuestMainData data;
            FromJson(location->Balance().HotelQuestMainData.text, data);
            return &(questDataCache[ofHotel] = std::move(data));
        } catch (const std::exception& error) { Log::Error("The quests of {0} make no sense: {1}", ofHotel, error.what()); }
    }
    return nullptr;   // another balance may bring them
}

std::optional<std::string> HotelQuestController::CohortId(const HotelQuestMainData& data) const {
    // A value set for testing goes before the measured average of wins.
    const float average = DebugAverageWins.value_or(winPlayerStatistic.GetAverageValue(data.cohortActiveDaysCount));
    return data.winPlayerCohortsConfig.TryGetCohortId(average);
}

// The hotel

void HotelQuestController::OnLobbyOpened() {
    if (!progress.IsReady() || !progress.CurrentProgress().CurrentLocation()) return;
    const std::string here = progress.CurrentProgress().CurrentLocation()->Name;
    // Coming back to the same hotel leaves its running quests alone. For another one the old event
    // is closed while hotel still names it, and then the new marks are shown.
    if (here != hotel) {
        Deactivate();
        ShowHotel(here, GetHotelData(here));
    }
    TryBegin();
    if (!activeData) OnRefresh();   // something may still be owed here
}

void HotelQuestController::OnHotelLeft() {
    Deactivate();
    ShowHotel("", nullptr);
}

/// The save may be another one.
void HotelQuestController::OnStateLoaded() {
    // Leaving first empties the hotel's name, so OnLobbyOpened takes the same hotel for a new one
    // and reads everything from the loaded save.
    if (hotel.empty()) return;
    OnHotelLeft();
    OnLobbyOpened();
}

void HotelQuestController::TryBegin() {
    const HotelQuestMainData* data = GetCurrentHotelData();
    // Called from several places, so a running event is left as it is.
    if (activeData || !data || !availableQuestHotelIds.contains(hotel)) return;
    if (IsCompletedSuccessfully()) return ResetExpiredHotelQuests();   // perhaps by what he got elsewhere
    if (!conditions.AreAllConditionsMet(data->launchCondition.conditions)) return;
    // Set before the time is checked: without activeData the remaining time is zero, and an event
    // that was started would look expired.
    activeData = data;
    auto* known = FindSaved(hotel);
    // The time is over and the one second chance was used or declined, so nothing is left to
    // offer.
    if (known && IsHotelQuestPeriodExpired() && (known->hasDeclinedSecondChance || known->secondChanceCount > 0)) {
        ResetExpiredHotelQuests();
        return Deactivate();
    }
    // After a long absence the old date is kept, because the tutorial shows its full version by
    // it. The tutorial then renews the date itself.
    if (!HasPassedDaysSinceLastVisit()) UpdateLastVisitTime();
    onAwaitSecondChange = false;

    auto& saved = Saved().hotels.OrNew(hotel);
    // An empty start time marks the first start. Later visits keep the old time, so leaving the
    // hotel doesn't lengthen the event, and the launch isn't announced again.
    const bool isFirst = saved.startTime.empty();
    if (isFirst) saved.startTime = time.DateTimeNowUtc().ToText();
    Saved().hotelsEligibleCompensation.Remove(hotel);   // its second chance goes on
    StateChangedEvent::Fire();
    std::vector<const QuestData*> quests;
    for (const QuestData& quest : data->questData) quests.push_back(&quest);
    if (isFirst) OnHotelLaunch(hotel, CohortId(*data).value_or(""));
    QuestFacade.SetQuestConfigs(quests);
    ActivateMainQuests();
    if (IsCurrentQuestActiveByTime() && GetRemainingTimeUntilSideQuestsRefresh() == TimeSpan()) RegenerateSideQuests();
    // Uses data and not activeData, since running the quests above may already have ended the
    // event and cleared that pointer.
    LoadSkin(data->skinId);
    OnRefresh();
}

bool HotelQuestController::IsHotelActiveOrScheduled(const std::string& ofHotel) const {
    const auto* saved = FindSaved(ofHotel);
    return saved && availableQuestHotelIds.contains(ofHotel) && GetHotelData(ofHotel) && !saved->hasDeclinedSecondChance;
}

std::vector<EventGift> HotelQuestController::Gifts() const {
    if (!IsHotelActiveOrScheduled(hotel)) return {};
    // Can't be null here, as the check above includes the hotel's data.
    const HotelQuestMainData& quests = *GetCurrentHotelData();
    CashData rewards;
    for (const HotelQuestMilestoneData& milestone : quests.milestones) rewards.Add(milestone.reward);
    for (const QuestData& quest : quests.questData) rewards.Add(quest.reward);
    return {{.reward = rewards, .isNow = true}};
}

// Takes the text by value, because the coroutine may go on after the caller's text is gone.
Task<> HotelQuestController::LoadSkin(std::string skinId) {
    if (co_await bundles.DownloadBundlesForKeyAsync(skinId)) OnRefresh();
}

void HotelQuestController::Deactivate() {
    // A second call finds null and returns. The pointer is cleared first, so whoever listens to
    // OnRefresh already sees that nothing runs.
    if (!std::exchange(activeData, nullptr)) return;
    QuestFacade.Clear();
    OnRefresh();
}

void HotelQuestController::OnOneSecondTick() {
    auto* known = activeData ? FindSaved(hotel) : nullptr;
    if (!known) return;
    if (!IsHotelQuestPeriodExpired()) {
        // The flag says that the end was announced, yet there is time left again.
        if (std::exchange(onAwaitSecondChange, false)) QuestFacade.SkipProgress();   // the clock was wrong
        if (const DateTime now = time.DateTimeNowUtc(); ParseDateString(known->lastSideQuestUpdateTime) > now) {
            known->lastSideQuestUpdateTime = now.ToText();   // they would stay for as long as it was ahead
            StateChangedEvent::Fire();
        }
        QuestFacade.TickTimerUpdate();
        if (GetRemainingTimeUntilSideQuestsRefresh() == TimeSpan()) RefreshSideQuests();
        return;
    }
    // The end was announced already; now the player has to decide.
    if (onAwaitSecondChange) return;
    // A last reward that is still unclaimed comes first. Claiming it closes the event in
    // TryGainCurrentHotelMilestoneReward.
    if (HasUnclaimedLastReward()) return;
    if (known->hasDeclinedSecondChance || known->secondChanceCount > 0) {
        ResetExpiredHotelQuests();
        return Deactivate();
    }
    // Set before the signal, so the following ticks stop above and the end is announced once.
    onAwaitSecondChange = true;
    OnActivateSecondChangeAwait();
}

/// What the player has of the event is forgotten; when it was, and what he earned, stays.
void HotelQuestController::ResetExpiredHotelQuests() {
    auto* saved = FindSaved(hotel);
    // An empty pool means that it was reset already. This keeps OnHotelEnd from being raised again
    // when TryBegin comes by a completed hotel on a later visit.
    if (!saved || saved->questPoolIds.empty()) return;
    saved->questPoolIds.clear();
    saved->questData = nullptr;
    saved->questDifficulty.clear();
    Saved().hotelsEligibleCompensation.Remove(hotel);
    Saved().hotelsCompensated.Remove(hotel);
    StateChangedEvent::Fire();
    OnHotelEnd(hotel);
}

// Its quests

QuestDraw HotelQuestController::MakeDraw(QuestPoolType pool) {
    // Needs a saved entry and activeData; both are used unchecked.
    auto& saved = *FindSaved(hotel);
    QuestDraw draw;
    for (const QuestData& quest : activeData->questData)
        if (quest.poolType == pool) draw.quests.push_back(&quest);
    for (const QuestThemeRequirement& theme : activeData->hotelQuestThemeRequirements)
        if (theme.poolType == pool) draw.themes.push_back(theme);
    draw.difficulty = CalculateQuestDifficulty(activeData->questDifficultyItems, CohortId(*activeData));
    draw.used = {saved.questPoolIds.begin(), saved.questPoolIds.end()};
    draw.skipUsed = pool == QuestPoolType::Paid;
    draw.maxQuests = GetActiveQuestAmount(pool);
    // Kept in the save as text, beside the pool that was drawn with it.
    saved.questDifficulty = ToText(draw.difficulty);
    return draw;
}

/// In the order in which they are configured.
void HotelQuestController::RunQuests(const QuestDraw& draw) {
    const std::vector<const QuestData*> drawn = CalculateQuestPool(draw);
    auto* saved = FindSaved(hotel);
    for (const QuestData* quest : draw.quests) {
        // The draw may come in another order. With A, B, C configured and C, A drawn, A is run
        // first and then C.
        if (!std::ranges::count(drawn, quest)) continue;
        // These ids also tell ResetExpiredHotelQuests that there is something to reset.
        if (quest->poolType == QuestPoolType::Free) saved->questPoolIds.Add(quest->id);
        QuestFacade.RunQuest(*quest, true);
        if (!activeData) return;   // the first look was enough to end it all
    }
}

void HotelQuestController::ActivateMainQuests() {
    for (QuestRuntime* quest : QuestFacade.GetAllQuests())
        if (quest->SourceData().poolType == QuestPoolType::Free) return;   // they go on
    // No main quest is left, so the list of used ones starts anew before the draw reads it.
    FindSaved(hotel)->questPoolIds.clear();
    RunQuests(MakeDraw(QuestPoolType::Free));
}

void HotelQuestController::RegenerateSideQuests() {
    if (!activeData) return;
    // The ids are gathered first and purged afterwards, so the loop doesn't remove what it is
    // walking over.
    std::vector<std::string> old;
    for (QuestRuntime* quest : QuestFacade.GetAllQuests())
        if (quest->SourceData().poolType == QuestPoolType::Paid) old.push_back(quest->Id());
    for (const std::string& id : old) QuestFacade.PurgeQuest(id);
    RunQuests(MakeDraw(QuestPoolType::Paid));
    OnSideQuestsRefreshed();
}

void HotelQuestController::RefreshSideQuests() {
    // The time is written before the draw, so the next tick finds the new period running and
    // doesn't renew the quests again.
    FindSaved(hotel)->lastSideQuestUpdateTime = time.DateTimeNowUtc().ToText();
    auto& shown = seen.GetOrCreateHotel(hotel);
    shown.sideQuestPoolUpdates = true;
    shown.dailyLimitDropAmount = 1;
    seen.SaveData();
    RegenerateSideQuests();
}

// Its time

TimeSpan HotelQuestController::TimeLeft(const std::string& since, int minutes) const {
    const DateTime begin = ParseDateString(since);
    // A time that isn't set counts as run out, which makes a new event draw its first side quests.
    // Callers compare with exactly zero, so LeftOf mustn't return less.
    return begin == DateTime::Min ? TimeSpan() : LeftOf(begin, TimeSpan::FromMinutes(minutes), time);
}

TimeSpan HotelQuestController::GetRemainingEventTime() const {
    auto* saved = FindSaved(hotel);
    return saved && activeData ? TimeLeft(saved->startTime, activeData->duration) : TimeSpan();
}

TimeSpan HotelQuestController::GetRemainingTimeUntilSideQuestsRefresh() const {
    auto* saved = FindSaved(hotel);
    return saved && activeData ? TimeLeft(saved->lastSideQuestUpdateTime, activeData->sideResetTimer) : TimeSpan();
}

bool HotelQuestController::IsHotelQuestPeriodExpired() const {
    auto* saved = FindSaved(hotel);
    // An event that was never started isn't expired. Without activeData the remaining time is
    // zero, so the answer says something about the time only while the event is active.
    return saved && ParseDateString(saved->startTime) != DateTime::Min && GetRemainingEventTime() == TimeSpan();
}

bool HotelQuestController::HasPassedDaysSinceLastVisit() const {
    const DateTime last = ParseDateString(Saved().lastVisitTime);
    // False for a player without a recorded visit. After 29 days and 23 hours it is still false,
    // after 30 days true.
    return last != DateTime::Min && time.DateTimeNowUtc() - last >= TimeSpan::FromDays(DaysUntilReset);
}

void HotelQuestController::UpdateLastVisitTime() {
    Saved().lastVisitTime = time.DateTimeNowUtc().ToText();
    StateChangedEvent::Fire();
}

int HotelQuestController::GetCompletedQuestAmount(QuestPoolType pool) const {
    int count = 0;
    // Failed quests count too: this is the number that are over, not of those that were won.
    for (QuestRuntime* quest : QuestFacade.GetQuestsByStatus({QuestStatus::Completed, QuestStatus::Failed}))
        count += quest->SourceData().poolType == pool;
    return count;
}

int HotelQuestController::GetActiveQuestAmount(QuestPoolType pool) const {
    if (!activeData) return 0;
    return pool == QuestPoolType::Free ? activeData->mainQuestCount : activeData->sideQuestCount;
}

// Points and milestones

void HotelQuestTrack::ShowHotel(std::string ofHotel, const HotelQuestMainData* data) {
    hotel = std::move(ofHotel);
    std::vector<TrackMark> marks;
    // Without data the list stays empty, and setting it clears the marks of the hotel before.
    if (data)
        for (const HotelQuestMilestoneData& milestone : data->milestones)
            marks.push_back({milestone.score, milestone.reward, milestone.index});
    SetMarks(std::move(marks));
}

state::hotel_quest::HotelQuestData& HotelQuestTrack::Saved() const { return state.State().hotelQuestData.OrNew(); }
state::hotel_quest::HotelData* HotelQuestTrack::FindSaved(const std::string& ofHotel) const { return Saved().hotels.Find(ofHotel); }

int HotelQuestTrack::Score() const {
    auto* saved = FindSaved(hotel);
    return saved ? saved->hotelQuestPoint : 0;
}

bool HotelQuestTrack::IsReceived(int mark) const {
    auto* saved = FindSaved(hotel);
    // One number stands for the claimed milestones: with 3 saved, those numbered 1 to 3 count as
    // received. Rewards therefore have to be claimed in order.
    return saved && saved->lastClaimedMilestoneIndex >= Marks().at(mark).milestone;
}

void HotelQuestTrack::SetReceived(int mark) { FindSaved(hotel)->lastClaimedMilestoneIndex = Marks().at(mark).milestone; }
WalletFlowMessage HotelQuestTrack::RewardSource(int) const { return {"hotel_quest_" + hotel, ""}; }

void HotelQuestTrack::ReceiveInOrder() {
    // Stops at the first reward that can't be given. Going on would save a higher milestone, and
    // the one that failed would count as received.
    for (int mark = 0; mark < int(Marks().size()); ++mark)
        if (IsAvailableToReceive(mark) && !Receive(mark)) return;
}

bool HotelQuestController::IsCompletedSuccessfully() const { return !Marks().empty() && IsReceived(int(Marks().size()) - 1); }

void HotelQuestController::AddHotelQuestPoint(const std::string& toHotel, int amount) {
    if (auto* saved = FindSaved(toHotel)) {
        saved->hotelQuestPoint += amount;
        StateChangedEvent::Fire();
    }
    // Points may be meant for another hotel. They are saved there, but the marks and signals below
    // belong to the one that is shown.
    if (toHotel != hotel) return;
    // The score already includes the amount. Going from 8 to 13 by 5 points, a target of 10 is
    // reached now, for 10 <= 13 and 10 > 8; a target of 8 was reached before.
    const auto isReachedNow = [&](const TrackMark& mark) { return mark.target <= Score() && mark.target > Score() - amount; };
    if (std::ranges::any_of(Marks(), isReachedNow)) EventManager::Fire(PresentReached());
    OnAddCurrentHotelQuestPoint();
}

void HotelQuestController::TryGainCurrentHotelMilestoneReward() {
    ReceiveInOrder();
    // Until the last milestone is claimed the event goes on. With it the event closes at once,
    // even if time is left.
    if (!activeData || !IsCompletedSuccessfully()) return;
    ResetExpiredHotelQuests();
    Deactivate();
}

// The second chance

bool HotelQuestController::CanOfferSecondChance() const {
    auto* saved = FindSaved(hotel);
    // Offered once, after the time is over, and not while the last reward waits or when the track
    // is complete.
    return activeData && saved && IsHotelQuestPeriodExpired() && !HasUnclaimedLastReward() && !IsCompletedSuccessfully() &&
           !saved->hasDeclinedSecondChance && saved->secondChanceCount == 0;
}

CashData HotelQuestController::GetCurrentHotelSecondChancePrice() const {
    const HotelQuestMainData* data = GetCurrentHotelData();
    return data ? data->secondChanceCost : CashData();
}

int HotelQuestController::GetCurrentHotelSecondChanceDuration() const {
    const HotelQuestMainData* data = GetCurrentHotelData();
    return data ? data->secondChanceDuration : 0;
}

bool HotelQuestController::TryBuyCurrentHotelSecondChance() {
    const CashData price = GetCurrentHotelSecondChancePrice();
    if (!CanOfferSecondChance() || !wallet.CanAfford(price)) return false;
    // Nothing is changed before the price has been paid, so a failed payment leaves the offer
    // open.
    if (!wallet.Debit(price, {"hotel_quest_" + hotel, "hotel_quest_second_chance"})) return false;
    auto& saved = *FindSaved(hotel);
    ++saved.secondChanceCount;
    // The time left is still counted with the full duration, so the start is shifted to leave just
    // the second chance. With a duration of 10080 minutes and a chance of 1440 it lies 8640
    // minutes back, and 1440 remain.
    saved.startTime = (time.DateTimeNowUtc() + TimeSpan::FromMinutes(activeData->secondChanceDuration - activeData->duration)).ToText();
    StateChangedEvent::Fire();
    // Otherwise the next tick would see time left with the flag set and skip the progress a second
    // time.
    onAwaitSecondChange = false;
    QuestFacade.SkipProgress();   // they have rested
    OnBuySecondChange();
    return true;
}

void HotelQuestController::DeclineSecondChance() {
    if (!CanOfferSecondChance()) return;
    FindSaved(hotel)->hasDeclinedSecondChance = true;
    StateChangedEvent::Fire();
    // The reset reports the end and needs the hotel's entry; the declined flag is saved before it
    // and keeps the event from being offered again.
    ResetExpiredHotelQuests();
    Deactivate();
}

/// Those that are known from an earlier start stay owed until they are paid.
void HotelQuestController::FindHotelsToCompensate() {
    auto& all = Saved();
    for (auto [name, saved] : all.hotels) {
        const HotelQuestMainData* data = GetHotelData(name);
        const bool isKnown = all.hotelsCompensated.Contains(name) || all.hotelsEligibleCompensation.Contains(name);
        if (!data || isKnown || saved.secondChanceCount == 0) continue;
        // Takes the configured duration directly, as activeData is null here. It is owed while
        // time of the bought chance is left; one that ran out was played.
        if (TimeLeft(saved.startTime, data->duration) > TimeSpan()) all.hotelsEligibleCompensation.Add(name);
    }
    StateChangedEvent::Fire();
    OnRefresh();
}

bool HotelQuestController::IsHotelEligibleForCompensation(const std::string& ofHotel) const {
    return Saved().hotelsEligibleCompensation.Contains(ofHotel);
}

void HotelQuestController::MarkHotelAsCompensated(const std::string& ofHotel) {
    auto& all = Saved();
    // Does nothing for a hotel that isn't owed, so a repeated call can't clear its quests again.
    if (!all.hotelsEligibleCompensation.Remove(ofHotel)) return;
    all.hotelsCompensated.Add(ofHotel);
    if (auto* saved = FindSaved(ofHotel)) {
        saved->questPoolIds.clear();
        saved->questData = nullptr;
        saved->questDifficulty.clear();
    }
    StateChangedEvent::Fire();
}

std::optional<OwedReward> HotelQuestController::Owed() {
    if (hotel.empty()) return {};
    for (auto [name, saved] : Saved().hotels) {
        // The running event of this hotel gives out its rewards on its own board. Other hotels,
        // and this one once its event is closed, are settled here.
        if (saved.hotelQuestPoint == 0 || (name == hotel && activeData)) continue;
        const CashData reached = HotelQuestTrack(name, GetHotelData(name)).AvailableRewards();
        if (reached.IsEmpty()) continue;
        // Holds the name and not the entry, since the payment comes later. Whether it is the
        // current hotel is decided then, because the player may have moved on.
        return OwedReward{RewardDisplayingModel{.CashData = reached, .AnalyticsSource = "hotel_quest"}, [this, name] {
                              if (name == hotel) TryGainCurrentHotelMilestoneReward();
                              else HotelQuestTrack(name, GetHotelData(name)).ReceiveInOrder();
                          }};
    }
    for (const std::string& name : Saved().hotelsEligibleCompensation) {
        const HotelQuestMainData* data = GetHotelData(name);
        if (!data) continue;
        return OwedReward{
            BonusesWindowModel{.Items = data->secondChanceCost,
                               .Title = "HotelQuests/HotelQuest/Window/TitleCompensation",
                               .Body = "HotelQuests/HotelQuest/Window/TextCompensation",
                               .Button = "HotelQuests/HotelQuest/Window/ButtonCompensation"},
            [this, name, refund = data->secondChanceCost] {
                // Checked again when it is paid, so a second call gives nothing. The hotel is
                // marked after the payment succeeded, and stays owed if it didn't.
                if (IsHotelEligibleForCompensation(name) && wallet.Payroll(refund, {"HotelQuestCompensation", "HotelQuestCompensation"}))
                    MarkHotelAsCompensated(name);
            }};
    }
    return {};
}

// For testers

void HotelQuestController::DebugResetSideQuests() {
    if (activeData) RefreshSideQuests();
}

void HotelQuestController::DebugResetMainQuests() {
    if (!activeData) return;
    // The old ones have to go first: ActivateMainQuests draws nothing while a single main quest is
    // left.
    for (const QuestData& quest : activeData->questData)
        if (quest.poolType == QuestPoolType::Free && QuestFacade.TryGetQuest(quest.id)) QuestFacade.PurgeQuest(quest.id);
    ActivateMainQuests();
    OnRefresh();
}

void HotelQuestController::ExpireCurrentHotelQuest() {
    if (!activeData) return;
    // Starts it exactly one duration ago, so no time remains and the next tick takes the usual way
    // to the end.
    FindSaved(hotel)->startTime = (time.DateTimeNowUtc() - TimeSpan::FromMinutes(activeData->duration)).ToText();
    StateChangedEvent::Fire();
}

void HotelQuestController::DebugRestartCurrentHotelQuest() {
    // The quests are cleared before their saved entry goes. TryBegin then finds no start time and
    // treats it as a first start, if the conditions are still met.
    Deactivate();
    Saved().hotels.Remove(hotel);
    StateChangedEvent::Fire();
    TryBegin();
}

}
