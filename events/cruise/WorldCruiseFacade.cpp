/*
 * Runs the cruise as a live event: finds the sea that is sailing, keeps the saved progress and
 * gives out tickets and the main reward. An event id leads through the schedule to a settingId,
 * and from there to the configured seas. Block objects are made on demand by event id and number,
 * and come back here for their data and records. Tickets arrive as item names, bare or stamped
 * with a cruise; one that finds no sea waits as a profile flag until OnStarted delivers it. The
 * searches for what is owed go through all saved cruises, not just the running one.
 */
#include "events/cruise/WorldCruiseFacade.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "messages/PlayerState.h"
#include "messages/WorldCruiseData.h"
#include "meta/track/EventRecords.h"
#include "shop/ads/AdsController.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<WorldCruiseScheduleSet> schedule("WorldCruiseScheduleSettings");
static const std::string RandomRewardHolder = "WorldCruiseRandomReward";
// A stamped ticket reads "Cruise[", the event id, "]_" and the ticket id. StampedTicket,
// WithoutStamp and CruiseOf must agree on this.
static constexpr std::string_view stamp = "Cruise[";

WorldCruiseFacade::WorldCruiseFacade(ApplicationConfig<WorldCruiseDataSet>& data)
    : LiveEvent("WorldCruise", LiveopsConfig<WorldCruiseScheduleSet>()), data(data.DataSet()) {
    Listen<&WorldCruiseFacade::OnStarted>(OnEventStarted);
}

// What is saved

WorldCruiseData& WorldCruiseFacade::Profile() const { return stateProvider.State().worldCruise.OrNew(); }
// Null for a cruise without a record, so questions about old cruises should come here and not to
// Saved.
WorldCruiseEventData* WorldCruiseFacade::FindSaved(const std::string& id) const { return FindEventRecord(Profile().EventDates, id); }
WorldCruiseEventData& WorldCruiseFacade::Saved(const std::string& id) const { return EventRecord(Profile().EventDates, id); }

EventSchedulerProfile WorldCruiseFacade::SavedScheduler(state::PlayerState&) const {
    return {Profile().EventId, Profile().TimeOverNotified, Profile().EventCanBeFinished};
}

EventMarks WorldCruiseFacade::SavedMarks(const std::string& eventId) const {
    return {Saved(eventId).StartNotified, Saved(eventId).TimeOverNotified};
}

// Gives copies of the ids, so callers may touch the records while they go through them.
std::vector<std::string> WorldCruiseFacade::SavedEvents() const {
    std::vector<std::string> ids;
    for (const WorldCruiseEventData& event : Profile().EventDates) ids.push_back(event.EventId);
    return ids;
}

// The same flags hold the lessons seen and, under their ticket ids, the tickets that wait for a
// cruise.
bool WorldCruiseFacade::GetGlobalScenarioState(const std::string& name) const {
    const bool* flag = Profile().Flags.Find(name);
    return flag && *flag;
}

void WorldCruiseFacade::SetGlobalScenario(const std::string& name, bool state) {
    if (GetGlobalScenarioState(name) == state) return;
    Profile().Flags[name] = state;
    StateChangedEvent::Fire();
}

// From cruise to cruise

bool WorldCruiseFacade::MayStart(const LiveopsConfigData&) const { return conditions.AreAllConditionsMet(data.launchConditions); }

/// He has everything, and was told so.
bool WorldCruiseFacade::IsFinished(const std::string& eventId) const {
    const WorldCruiseEventInfo* info = FindInfo(eventId);
    const WorldCruiseEventData* saved = FindSaved(eventId);
    if (!info || !saved || !saved->ReceivedReward) return false;
    // The end window is noted on the last sea only. Without seas the key is -1, nothing is found
    // and the cruise is not finished. The record is read directly because BlockOf is not const.
    const WorldCruiseBlockData* last = saved->Blocks.Find(int(info->blocks.size()) - 1);
    const bool* isTold = last ? last->Flags.Find(WorldCruiseBlock::ShownEndWindow) : nullptr;
    return isTold && *isTold;
}

void WorldCruiseFacade::ForgetEvents() {
    Profile().EventDates.clear();
    // This drops waiting tickets as well as the lessons.
    Profile().Flags.clear();
    StateChangedEvent::Fire();
}

/// What was drawn for cruises that are forgotten goes, tickets that came before this one count.
void WorldCruiseFacade::OnStarted() {
    SetGlobalScenario(StartingTutorial, false);
    // Keys of drawn rewards begin with the event id, as GetBlockReward makes them, so a key that
    // begins with no known id belongs to a forgotten cruise.
    const std::vector<std::string> known = SavedEvents();
    for (const std::string& key : randomRewards.SavedKeys(RandomRewardHolder))
        if (std::ranges::none_of(known, [&](const std::string& id) { return key.starts_with(id); }))
            randomRewards.ResetSavedReward(RandomRewardHolder, key);
    const WorldCruiseEventInfo* info = FindInfo(EventId());
    if (!info) return Log::Error("WorldCruise event data not found! EventId: {0}", EventId());
    for (const WorldCruiseEventBlockData& block : info->blocks) {
        randomRewards.ResetSavedReward("Offer", block.pastTicketOfferId);
        if (!GetGlobalScenarioState(block.ticketId)) continue;
        // Cleared before the ticket is received: if no sea takes it, ReceiveTicket sets the flag
        // again, and clearing afterwards would lose the ticket.
        SetGlobalScenario(block.ticketId, false);
        ReceiveTicket(block.ticketId);
    }
}

// The seas

const WorldCruiseEventInfo* WorldCruiseFacade::FindInfo(const std::string& eventId) const {
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(eventId, LevelId::MaxValue);
    return event ? data.modelConfig.FindEvent(event->settingId) : nullptr;
}

const WorldCruiseEventBlockData* WorldCruiseFacade::FindBlockData(const std::string& eventId, int number) const {
    const WorldCruiseEventInfo* info = FindInfo(eventId);
    // Null past the last sea is also what ends the loop in FindOwedBlock.
    return info && number >= 0 && number < int(info->blocks.size()) ? &info->blocks[number] : nullptr;
}

int WorldCruiseFacade::BlocksCount() const {
    const WorldCruiseEventInfo* info = FindInfo(EventId());
    return info ? int(info->blocks.size()) : 0;
}

WorldCruiseBlock& WorldCruiseFacade::BlockOf(const std::string& eventId, int number) {
    // The map holds pointers, so a block stays where it is while others are added, and references
    // given out earlier remain good.
    std::unique_ptr<WorldCruiseBlock>& block = blocks[{eventId, number}];
    if (!block) block = std::make_unique<WorldCruiseBlock>(*this, eventId, number);
    return *block;
}

// Time from now, negative once the sea has begun. If the cruise started 5 hours ago with seas of 3
// and 4 hours, sea 0 gives -5, sea 1 gives -2, and number 2, one past the last, gives +2: the end
// of sea 1.
TimeSpan WorldCruiseFacade::GetStartBlockTime(int number) const {
    TimeSpan until = Scheduler().StartDateTimeUtc() - time.DateTimeNowUtc();
    for (int before = 0; before < number; ++before)
        if (const WorldCruiseEventBlockData* block = FindBlockData(Scheduler().EventId(), before))
            until += TimeSpan::FromSeconds(double(block->duration));
    return until;
}

/// The cruise may end before its last sea does.
TimeSpan WorldCruiseFacade::GetEndBlockTime(int number) const {
    // In the same example, a cruise that closes in 1 hour ends sea 1 in 1 hour, not 2.
    return std::min(GetStartBlockTime(number + 1), Scheduler().EndDateTimeUtc() - time.DateTimeNowUtc());
}

int WorldCruiseFacade::ActiveBlockNumber() const {
    // Stays 0 without a cruise, and stops at the last sea even when its time has run out.
    int number = 0;
    while (number + 1 < BlocksCount() && GetStartBlockTime(number + 1) <= TimeSpan()) ++number;
    return number;
}

// A sea can be over before its time, once there is nothing left to take in it.
bool WorldCruiseFacade::IsBlockOver(int number) { return GetEndBlockTime(number) <= TimeSpan() || Block(number).AreAllRewardsTaken(); }

/// One that the look doesn't know looks like the last.
WorldCruisePort WorldCruiseFacade::Port(int number) const {
    const DataFile<WorldCruiseSkin> skin = SkinId().empty() ? "Cruise" : SkinId();
    // With 3 ports, sea 4 gets port 2.
    return skin ? skin->ports[std::min(number, int(skin->ports.size()) - 1)] : WorldCruisePort();
}

// The id is taken by value, since the coroutine sleeps during the ad and a reference might not
// last that long.
Task<bool> WorldCruiseFacade::ShowRewardedAd(std::string eventId, int number, int mark) {
    WorldCruiseBlock& block = BlockOf(eventId, number);
    // The state is asked first, so that no ad is watched for a present that can't be claimed with
    // it.
    if (block.State(mark, PassLine::Bonus) != PassState::NeedsAd || !co_await ads->Watch(AdTypes::WorldCruiseRewardsByAds)) co_return false;
    co_return block.Claim(mark, PassLine::Bonus, true);
}

bool WorldCruiseFacade::IsWidgetActive() {
    if (!IsActive()) return false;
    // Seas still ahead don't matter here: a missing ticket counts only up to the active one.
    for (int number = 0; number <= ActiveBlockNumber(); ++number)
        if (!Block(number).HasTicket()) return true;
    return !ActiveBlock().AreAllRewardsTaken();
}

// The cast is needed because ActiveBlock is not const; only the score is read.
int WorldCruiseFacade::FeatureScore() const { return IsActive() ? const_cast<WorldCruiseFacade&>(*this).ActiveBlock().Score() : 0; }

/// What chance adds was drawn once and is kept for the cruise.
CashData WorldCruiseFacade::GetBlockReward(const std::string& eventId, const WorldCruiseBlockRewardData& present) const {
    const CashData& reward = data.modelConfig.GetReward(present.rewardId);
    const RandomRewardConfig* random = data.modelConfig.FindRandomReward(present.randomRewardId);
    // The key is made of the event id and rewardId, not the present's id, so presents of one
    // cruise with the same rewardId share a draw. OnStarted relies on the event id standing first.
    return random ? randomRewards.UniversalReward(reward, RandomRewardHolder, eventId + "_" + present.rewardId, *random) : reward;
}

// Tickets

static std::string_view WithoutStamp(std::string_view item) {
    // "Cruise[7]_gold" gives "gold". An item without the whole stamp comes back as it is.
    const std::size_t end = item.starts_with(stamp) ? item.find("]_") : std::string_view::npos;
    return end == std::string_view::npos ? item : item.substr(end + 2);
}

static std::string CruiseOf(std::string_view item) {
    const std::string_view ticket = WithoutStamp(item);
    // What is left after taking off ticket, stamp and "]_": for "Cruise[7]_gold" that is 14 - 4 -
    // 7 - 2 = 1 character, "7". A bare ticket names no cruise and gives an empty string.
    return ticket == item ? "" : std::string(item.substr(stamp.size(), item.size() - ticket.size() - stamp.size() - 2));
}

static bool IsTicketOf(const WorldCruiseEventInfo& cruise, std::string_view ticketId) {
    return std::ranges::any_of(cruise.blocks, [&](const auto& block) { return ToLower(block.ticketId) == ToLower(ticketId); });
}

// Looks through all configured cruises, so a ticket is known even while none runs.
bool WorldCruiseFacade::IsWorldCruiseTicket(std::string_view item) const {
    return std::ranges::any_of(data.modelConfig.eventDatas, [&](const auto& cruise) { return IsTicketOf(cruise, WithoutStamp(item)); });
}

std::string WorldCruiseFacade::StampedTicket(const std::string& ticketId) const {
    // Between cruises the ticket is stamped for the next one. If there is none either, it stays
    // bare.
    const std::string running = Scheduler().EventId(), id = running.empty() ? Scheduler().NextEventId() : running;
    return id.empty() ? ticketId : Format("{0}{1}]_{2}", stamp, id, ticketId);
}

WorldCruiseBlock* WorldCruiseFacade::FindTicketsBlock(std::string_view item) {
    // The cruise in the stamp goes before the running one, so a late ticket still reaches the sea
    // it was bought for.
    const std::string named = CruiseOf(item), id = named.empty() ? Scheduler().EventId() : named;
    const WorldCruiseEventInfo* info = FindInfo(id);
    for (int number = 0; info && number < int(info->blocks.size()); ++number)
        if (ToLower(info->blocks[number].ticketId) == ToLower(WithoutStamp(item))) return &BlockOf(id, number);
    return nullptr;
}

bool WorldCruiseFacade::HasTicket(std::string_view item) {
    const WorldCruiseBlock* block = FindTicketsBlock(item);
    // Without a sea to ask, a ticket that waits for a later cruise counts as owned.
    return block ? block->HasTicket() : GetGlobalScenarioState(std::string(WithoutStamp(item)));
}

/// One that no sea takes is for the next cruise.
void WorldCruiseFacade::ReceiveTicket(std::string_view item) {
    WorldCruiseBlock* block = FindTicketsBlock(item);
    // A second ticket for a sea that already has one is not lost: it waits like one that found no
    // sea.
    if (block && !block->HasTicket()) block->SetHasTicket(true);
    else SetGlobalScenario(std::string(WithoutStamp(item)), true);
    OnTicketChanged();
}

int WorldCruiseFacade::TicketsCount() {
    int count = 0;
    for (int number = 0; number < BlocksCount(); ++number) count += Block(number).HasTicket();
    return count;
}

bool WorldCruiseFacade::HasAllTickets(const std::string& eventId) {
    const WorldCruiseEventInfo* info = FindInfo(eventId);
    for (int number = 0; info && number < int(info->blocks.size()); ++number)
        if (!BlockOf(eventId, number).HasTicket()) return false;
    // An unknown cruise or one without seas must not count as complete, or its main reward would
    // be due for nothing.
    return info && !info->blocks.empty();
}

// What is due

CashData WorldCruiseFacade::MainReward(const std::string& eventId) const {
    const WorldCruiseEventInfo* info = FindInfo(eventId);
    return info ? data.modelConfig.GetReward(info->rewardId) : CashData();
}

bool WorldCruiseFacade::IsReceivedEventReward(const std::string& eventId) const {
    return FindSaved(eventId) && FindSaved(eventId)->ReceivedReward;
}

void WorldCruiseFacade::ReceiveEventReward(const std::string& eventId) {
    const CashData reward = MainReward(eventId);
    // Makes repeated calls harmless: the reward is paid once, and only for a full set of tickets.
    if (IsReceivedEventReward(eventId) || !HasAllTickets(eventId)) return;
    if (reward.IsEmpty() || !wallet.Payroll(reward, {"world_cruise", reward.CashId}))
        return Log::Error("Failed to payroll event reward, eventId={0}; rewardId={1};", eventId, reward.CashId);
    // Noted only after the wallet has paid. After a failure the reward stays owed, and
    // FindOwedEventReward finds it again.
    Saved(eventId).ReceivedReward = true;
    StateChangedEvent::Fire();
    OnTicketChanged();
}

/// While it rests nobody knows which sea is left behind.
WorldCruiseBlock* WorldCruiseFacade::FindOwedBlock() {
    if (!IsInitialized() || Scheduler().IsFeaturePaused()) return nullptr;
    for (const std::string& id : SavedEvents())
        for (int number = 0; FindBlockData(id, number); ++number) {
            // Seas ahead in the running cruise count as sailing too, since their end is still to
            // come. Seas whose time is over, and all seas of other saved cruises, are owed if a
            // present is ready there.
            const bool isSailing = id == Scheduler().EventId() && GetEndBlockTime(number) > TimeSpan();
            if (!isSailing && BlockOf(id, number).Count(PassState::Ready) > 0) return &BlockOf(id, number);
        }
    return nullptr;
}

// Gives the first cruise in saved order, or an empty string if nothing is due. It need not be
// over: all tickets are enough.
std::string WorldCruiseFacade::FindOwedEventReward() {
    if (!IsInitialized()) return "";
    for (const std::string& id : SavedEvents())
        if (HasAllTickets(id) && !IsReceivedEventReward(id)) return id;
    return "";
}

// Adds up the main reward and the fixed rewards of every line, whether or not the player has a
// ticket. What chance may add is left out.
CashData WorldCruiseFacade::Prizes(const LiveopsConfigData& event) const {
    const WorldCruiseEventInfo* cruise = Data().FindEvent(event.settingId);
    if (!cruise) return {};
    CashData prizes;
    auto add = [&](const std::string& id) {
        // GetReward would log an error for an empty id.
        if (!id.empty()) prizes.Add(Data().GetReward(id));
    };
    add(cruise->rewardId);
    for (const WorldCruiseEventBlockData& sea : cruise->blocks)
        for (const WorldCruiseBlockRewardData& present : sea.rewards) add(present.rewardId);
    return prizes;
}
}
