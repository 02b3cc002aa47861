/*
 * Runs the lives of an event: the wallet holds their number, the event's profile holds the free
 * lives and the second from which the current wait is counted. After Start, each one-second tick
 * and each change of the number lead to RestoreLives, which turns the time waited into lives. A
 * level's start takes a life and a win returns it, unless a free life stood in for it.
 * EventLivesModel adds a refill whenever the event changes.
 */
#include "meta/lives/LivesModel.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "meta/lives/LivesWalletController.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/WalletController.h"
#include "ui/widgets/BalanceWidgetRetainedStorage.h"
#include "ui/widgets/ItemPicture.h"
#include <algorithm>

namespace velmora {

void LivesModelConfig::Describe(Fields& f) {
    f(FIELDS(ticketsCooldownSeconds, restoreCountThreshold, freeLivesCountAtStart, restoreLivesPrice, restoreLivesCount));
}

void LivesModelConfig::Check() {
    if (ticketsCooldownSeconds.empty())
        throw std::invalid_argument("There have to be at least one value in the tickets cooldown values array!");
}

TimeSpan LivesModelConfig::GetLiveCooldown(int currentLivesCount) const {
    if (currentLivesCount < 0) throw std::out_of_range("Negative value is not supported!");
    // With cooldowns 600, 1200 and 1800, no lives wait 600 seconds, and 2 or 5 lives wait 1800.
    // For an empty list size() - 1 wraps around, and at() throws.
    return TimeSpan::FromSeconds(ticketsCooldownSeconds.at(std::min<std::size_t>(currentLivesCount, ticketsCooldownSeconds.size() - 1)));
}

LivesModel::LivesModel(LivesWalletController& livesWallet, LivesModelConfig config) : config(std::move(config)), livesWallet(livesWallet) {}

void LivesModel::Start() {
    // Has to come before RestoreLives: with the flag unset, that would begin a new wait now, and
    // the time spent away would be lost.
    isCycleRunning = Saved().liveRestoreStartUnixSeconds != 0;   // the last run's goes on
    RestoreLives();
    Listen<&LivesModel::RestoreLives>(ticker.OnOneSecondTickUnscaled);
    Listen<&LivesModel::OnLivesCountChanged>(livesWallet.OnInventoryItemChanged);
    Listen<&LivesModel::OnLevelStarted>();
    Listen<&LivesModel::OnLevelEnd>();
}

int LivesModel::GetLivesCount() const { return livesWallet.Count(); }
const std::string& LivesModel::LiveItemId() const { return livesWallet.itemId; }
bool LivesModel::CheckCanStartRestoreLives() const { return IsRestoring() && GetLivesCount() < GetRestoreLivesCountThreshold(); }

DateTime LivesModel::GetLiveRestoreTimeUtc() const {
    const TimeSpan cooldown = config.GetLiveCooldown(GetLivesCount());
    // A cooldown of zero or less means that no life comes at this number, not that one comes at
    // once.
    if (!CheckCanStartRestoreLives() || cooldown <= TimeSpan()) return DateTime::Max;
    return DateTime::FromUnixSeconds(Saved().liveRestoreStartUnixSeconds) + cooldown;
}

TimeSpan LivesModel::LiveRestoreTimer() const {
    const DateTime next = GetLiveRestoreTimeUtc();
    return next == DateTime::Max ? TimeSpan() : next - time.DateTimeNowUtc();
}

/// What has come back since the last look. Time beyond the last missing one counts for nothing.
void LivesModel::RestoreLives() {
    if (!CheckCanStartRestoreLives()) {
        // The saved start stays as it is, but with the flag off the next missing life begins its
        // wait from that moment and not from the old start.
        isCycleRunning = false;
        return;
    }
    const std::int64_t now = time.UnixTimeNowSeconds();
    if (!std::exchange(isCycleRunning, true)) return SetRestoreStart(now);
    const int lives = GetLivesCount(), missing = GetRestoreLivesCountThreshold() - lives;
    // If the clock was set back, the wait counts as 0 and begins again from the earlier time.
    std::int64_t waited = std::max<std::int64_t>(now - Saved().liveRestoreStartUnixSeconds, 0);
    int restored = 0;
    // Each life costs the cooldown for the number reached so far. From 0 lives, 2000 seconds pay
    // 600 and 1200 for two lives; the 200 left are too few for the 1800 of the third.
    for (; restored < missing; ++restored) {
        const auto cooldown = std::int64_t(config.GetLiveCooldown(lives + restored).TotalSeconds());
        if (cooldown <= 0 || waited < cooldown) break;
        waited -= cooldown;
    }
    // The rest carries over: with 200 seconds left the start becomes now - 200, so the third life
    // is 1600 away. If nothing came back, this is the old start again and nothing is saved. It has
    // to be set before AddLives, whose change signal leads back into RestoreLives and would count
    // the same time twice.
    SetRestoreStart(restored == missing ? now : now - waited);
    AddLives(restored, {"tickets_cooldown", "ticket_restored"});
}

void LivesModel::SetRestoreStart(std::int64_t unixSeconds) {
    // Saved() returns a temporary, but its members are references, so the exchange writes into the
    // profile itself.
    if (std::exchange(Saved().liveRestoreStartUnixSeconds, unixSeconds) == unixSeconds) return;
    StateChangedEvent::Fire();
    OnDataUpdated();
}

void LivesModel::SetFreeLivesCount(int count) {
    if (std::exchange(Saved().freeLivesCount, count) == count) return;
    StateChangedEvent::Fire();
    OnDataUpdated();
}

// Taking 5 from 2 lives takes 2, so the number does not fall below 0.
void LivesModel::AddLives(int count, const WalletFlowMessage& message) { livesWallet.Add(std::max(count, -GetLivesCount()), message); }

void LivesModel::RefillToThreshold(const WalletFlowMessage& message) {
    // Lives above the threshold stay: 5 with a threshold of 3 adds 0.
    AddLives(std::max(GetRestoreLivesCountThreshold() - GetLivesCount(), 0), message);
}

std::string LivesModel::Picture() const { return ItemPicture(LiveItemId()); }
CashData LivesModel::Price() const { return {{ItemIds::Crystals, config.restoreLivesPrice}}; }

bool LivesModel::Buy() {
    // The price is paid first, so a refused debit leaves the lives as they were.
    if (Price().IsEmpty() || !wallet->Debit(Price(), {"buy_life", ToLower(LiveItemId())})) return false;
    AddLives(SoldAtOnce(), {"buy_life", ToLower(LiveItemId())});
    return true;
}

void LivesModel::ClearProfileData() {
    Saved().freeLivesCount = 0;
    Saved().liveRestoreStartUnixSeconds = 0;
    AddLives(-GetLivesCount(), {"clear_progress", "lives_model"});
    StateChangedEvent::Fire();
    OnDataUpdated();
}

void LivesModel::OnLivesCountChanged() {
    OnDataUpdated();
    // Begins the wait at the moment a life is lost instead of at the next tick.
    RestoreLives();
}

void LivesModel::OnLevelStarted(const Level_Started& event) {
    if (!event.LevelInfo || !CheckLevelMatch(*event.LevelInfo)) return;
    // A lost level leaves this set, so it is cleared before the early returns; otherwise a later
    // win on a free life would give back a life it had not taken.
    levelLiveConsumed = false;
    if (!CanStartLevel()) return Log::Error("Level started but it is not enough lives to start!");
    if (HasFreeLive()) return;
    balanceWidgetRetainedStorage.RemoveCount(ItemIds::LiveItemId, 1);
    AddLives(-1, LiveConsumedOnLevelStartFlowMsg());
    levelLiveConsumed = true;
}

void LivesModel::OnLevelEnd(const Level_End& event) {
    if (!event.LevelInfo || !CheckLevelMatch(*event.LevelInfo)) return;
    // The exchange comes after the check for a win and clears the flag, so a repeated end gives
    // nothing more back.
    if (event.Win && std::exchange(levelLiveConsumed, false) && IsGivenBackForWin()) AddLives(1, LevelEndLiveRestoredFlowMsg());
    if (event.Win && Saved().freeLivesCount > 0) SetFreeLivesCount(Saved().freeLivesCount - 1);
}

// Lives of an event

void EventLivesModel::Start() {
    // A new event refills before the base class looks at the clock, so a wait left from the last
    // event adds nothing on top.
    CheckEvent();
    LivesModel::Start();
}

void EventLivesModel::CheckEvent() {
    const std::string id = CurrentEventId();
    std::string& last = Saved().livesLastEventId;
    // An empty id passes on purpose of this test, so each call without an event refills to the
    // threshold. Free lives are left alone then, and are set anew when the next event starts.
    if (!id.empty() && last == id) return;
    last = id;
    if (id.empty()) return RefillToThreshold(RestoreLivesOnTournamentFinishedMsg());
    RefillToThreshold(RestoreLivesOnTournamentStartedMsg());
    SetFreeLivesCount(config.freeLivesCountAtStart);
}

void EventLivesModel::ClearProfileData() {
    // With no id remembered, the next CheckEvent takes a running event for a new one and hands out
    // the refill and the free lives again.
    Saved().livesLastEventId.clear();
    LivesModel::ClearProfileData();
}

}
