/*
 * Runs the holidays from their start to the last toy: it finds the running one, offers toys in
 * levels, sells upgrades for its hall and pays presents and consolations. Toys picked up in a
 * level are counted apart and reach the saved purse only when the level is won. Each Purse handles
 * one currency and reads and writes the save of whichever holiday pays at the moment. Pointers to
 * states lead straight into the player's save, so writing through them changes it.
 */
#include "events/holidays/HolidaysManager.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/FeatureEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/object/Container.h"
#include "events/holidays/HolidayToy.h"
#include "messages/EventSchedulerData.h"
#include "messages/HolidayAvailableUpgradeRewards.h"
#include "messages/HolidayCurrencyState.h"
#include "messages/HolidayState.h"
#include "messages/HolidayUpgradeState.h"
#include "messages/HolidaysEventsState.h"
#include "messages/PlayerState.h"
#include "meta/levels/LevelInPlay.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/objectives/LevelInfo.h"
#include "state/wallet/OneItemWallet.h"
#include "state/wallet/WalletController.h"
#include <algorithm>
#include <set>

namespace velmora {

static const TimeSpan marketBeforeEnd = TimeSpan::FromHours(48);

static const Installer holidaysManagerInstaller("HolidaysManager",
                                                [](Container& c) { BindLiveEvent<HolidaysManager>(c).template As<ISpecialOrders>(); });

/// Keeps one kind of toy in the save of the holiday that counts now.
class HolidaysManager::Purse : public OneItemWallet {
public:
    Purse(HolidaysManager& holidays, const std::string& currency) : OneItemWallet(currency), holidays(holidays) {
        Listen<&Purse::Report>(OnInventoryItemChanged);
    }
    // No count is kept here. It is read from the save each time, so it follows when another
    // holiday becomes the paying one.
    int Count() const override { return holidays.ToysLeft(itemId); }

private:
    // Sets only what can be spent; totalEarned is left to OnLevelEnd. With no paying holiday
    // nothing is written, but the change is still announced.
    void Save(int count) override {
        if (HolidayState* const state = holidays.PayingState()) state->currencies.OrNew(itemId).earnedValue = count;
        else Log::Warning("No holiday has ever been that takes {0}", itemId);
        EventManager::Fire(Holiday_StateChanged());
    }
    void Report(const ItemCountDiff& change) {
        if (HolidayState* const state = holidays.PayingState())
            holidays.analytics.SendEvent(
                "holiday_money_flow",
                {{"holiday_id", state->id}, {"currency_id", itemId}, {"currency_amount", Count()}, {"source", change.flowMessage.source}});
    }
    HolidaysManager& holidays;
};

HolidaysManager::HolidaysManager()
    : LiveEvent("Holiday", LiveopsConfig<HolidaysScheduleSet>(), SwitchState::On), data([]() -> const HolidaysDataSet& {
          ApplicationConfig<HolidaysDataSet>& config = Inject();
          return config.DataSet();
      }()) {
    std::set<std::string> names;
    // One purse is made for each currency name, however many holidays use it: three holidays with
    // stars, stars and bells make two purses.
    for (const Holiday& holiday : data.holidaysData)
        for (const HolidayCurrencyData& currency : holiday.currenciesList)
            if (names.insert(currency.Name).second) purses.push_back(Make<Purse>(*this, currency.Name));
    Listen<&HolidaysManager::OnStart>(OnEventStarted);
    Listen<&HolidaysManager::OnLevelStarted>();
    Listen<&HolidaysManager::OnLevelEnd>(played.OnEnd);
}

// What is saved

EventSchedulerProfile HolidaysManager::SavedScheduler(state::PlayerState& state) const {
    auto& saved = state.holidaysEvents.OrNew().schedulerData.OrNew();
    return {saved.EventId, saved.timeOverNotified, saved.eventCanBeFinished};
}

// Takes the id of the scheduled event, not a HolidayId, and gives null when that event has no
// state. The pointer must not be used after ForgetEvents, which clears the states.
HolidayState* HolidaysManager::FindState(const std::string& eventId) const {
    return stateProvider.State().holidaysEvents.OrNew().holidays.Find(eventId);
}

bool HolidaysManager::IsAnnounced(const std::string& eventId) const {
    HolidayState* const state = FindState(eventId);
    return state && state->starterWindowShown;
}

void HolidaysManager::SetAnnounced(const std::string& eventId) {
    HolidayState* const state = FindState(eventId);
    // There must be a state to note it in. Before FillState has made one, the call changes
    // nothing.
    if (!state) return;
    TimeController& time = Inject();
    state->starterWindowShown = true;
    // Whole seconds since 1970 in UTC: midnight of 2 January 1970 would give 86400.
    state->starterWindowShownAt = (time.DateTimeNowUtc() - DateTime(1970, 1, 1)).Ticks() / TimeSpan::PerSecond;
    TellChange();
}

// Toys, upgrades and waiting presents of all holidays go with their states, while schedulerData
// stays.
void HolidaysManager::ForgetEvents() { stateProvider.State().holidaysEvents.OrNew().holidays.clear(); }

void HolidaysManager::TellChange() {
    EventManager::Fire(Holiday_StateChanged());
    StateChangedEvent::Fire();
}

/// All that the running one has, also what was added to it since it began.
void HolidaysManager::FillState() {
    const LiveopsConfigData* event = IsTimeOver() ? nullptr : CurrentEventConfig();
    const Holiday* holiday = event ? data.GetHolidayData(event->settingId) : nullptr;
    if (!holiday) return;
    HolidayState& state = stateProvider.State().holidaysEvents.OrNew().holidays.OrNew(event->id);
    state.id = event->id;
    state.active = true;
    state.availableUpgradeRewards.OrNew();
    // DefaultAmount goes only into a purse that is missing, so filling again gives nothing to a
    // player who has spent his toys: with a default of 5, a purse at 0 stays at 0.
    for (const HolidayCurrencyData& currency : holiday->currenciesList)
        if (!state.currencies.Contains(currency.Name)) {
            HolidayCurrencyState& purse = state.currencies.OrNew(currency.Name);
            purse.name = currency.Name;
            purse.earnedValue = currency.DefaultAmount;
        }
    // Each upgrade gets an entry, bought or not, and a variant chosen earlier is kept.
    for (const HolidayRoomUpgrade& upgrade : holiday->upgradesList) state.upgrades.OrNew(upgrade.UpgradeId).name = upgrade.UpgradeId;
}

// Which one runs

const Holiday* HolidaysManager::CurrentHoliday() const {
    // Null when the time is over, when no event is current, and when the event's settingId has no
    // data.
    const LiveopsConfigData* event = IsTimeOver() ? nullptr : CurrentEventConfig();
    return event ? data.GetHolidayData(event->settingId) : nullptr;
}

// Null also when a holiday runs but has no state yet. A state from here therefore means that
// CurrentHoliday is not null either, and callers dereference it on that ground.
HolidayState* HolidaysManager::CurrentHolidayState() const { return CurrentHoliday() ? FindState(EventId()) : nullptr; }

const Holiday* HolidaysManager::HolidayOf(const HolidayState& state) const {
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(state.id, LevelId::MaxValue);
    return event ? data.GetHolidayData(event->settingId) : nullptr;
}

void HolidaysManager::OnStart() {
    analytics.SendEvent("holiday_start", {{"holiday_id", EventId()}});
    if (const Holiday* holiday = CurrentHoliday()) EventManager::Fire(Holiday_StartEvent{*holiday});
    TellChange();
}

void HolidaysManager::TimeOver() {
    // The exchange lets the end be told once: a second call finds active already false and goes
    // straight on to NotifyCanFinishEvent.
    if (HolidayState* const state = FindState(EventId()); state && std::exchange(state->active, false)) {
        EventParameters told{{"holiday_id", state->id}};
        for (const auto& [name, purse] : state->currencies) told["balance_" + name] = purse.earnedValue;
        analytics.SendEvent("holiday_end", told);
        EventManager::Fire(Holiday_EndEvent{*state});
    }
    NotifyCanFinishEvent();
    TellChange();
}

// In a level

void HolidaysManager::OnLevelStarted(const Level_Started& level) {
    // Cleared before the checks, so that a level without a holiday does not keep the toys and the
    // offer of the level before.
    EarnedHolidayCurrencyOnLevel.Clear();
    levelHolidayId.clear();
    HolidaysOfferLeft = 0;
    const Holiday* holiday = CurrentHoliday();
    if (!holiday || !IsStartWindowShown() || !played.IsIn(Hotels::Core)) return;
    levelHolidayId = EventId();
    // A hard level draws from its own range. The number is what may be offered, not what will be
    // earned.
    HolidaysOfferLeft = level.LevelInfo->IsHard ? Random::Shared().Int(holiday->MinLevelRewardHard, holiday->MaxLevelRewardHard + 1)
                                                : Random::Shared().Int(holiday->MinLevelReward, holiday->MaxLevelReward + 1);
    Log::Info("[Holiday]. On level {0} we may earn {1} toys", level.LevelInfo->LevelId, HolidaysOfferLeft);
}

// The same number for each order, since the offer belongs to the level and not to a guest.
int HolidaysManager::LeftFor(const IOrder&) const { return HolidaysOfferLeft; }

void HolidaysManager::Mark(IOrder& order) {
    HolidayState* const state = FindState(levelHolidayId);
    if (!state || state->currencies.empty()) return;
    // The toy is taken from the offer as soon as an order gets it. If it vanishes from a slow
    // order, it is not put back.
    --HolidaysOfferLeft;
    const auto toy = state->currencies.begin();
    order.Attach(Make<HolidayToy>(order, (*toy).first));
}

void HolidaysManager::AddCurrentLevelReward(const std::string& currency) {
    // HolidayCurrencyLoseConfirmWindow shows this count as what is at stake, and OnLevelEnd adds
    // it to the save.
    ++EarnedHolidayCurrencyOnLevel[currency];
    EventManager::Fire(HolidayCurrency_Earned());
}

/// The holiday of the level's start gets it, also when it has ended meanwhile.
void HolidaysManager::OnLevelEnd(bool isWon) {
    HolidaysOfferLeft = 0;
    // Reading the id also forgets it, whether the level was won or lost, so FindConsolation no
    // longer holds that holiday back.
    HolidayState* const state = FindState(std::exchange(levelHolidayId, {}));
    if (!isWon || !state || EarnedHolidayCurrencyOnLevel.IsEmpty()) return;
    for (const auto& [currency, amount] : EarnedHolidayCurrencyOnLevel) {
        HolidayCurrencyState& purse = state->currencies.OrNew(currency);
        // Spending lowers earnedValue but leaves totalEarned alone. With 5 toys left of 20 ever
        // earned, a win of 3 makes 8 and 23.
        purse.earnedValue += amount;
        purse.totalEarned += amount;
        Log::Info("Holiday. The level has earned {0} {1}", amount, currency);
    }
    TellChange();
}

// The hall

bool HolidaysManager::IsUpgradePurchased(const HolidayRoomUpgrade& upgrade, const HolidayState& state) {
    HolidayUpgradeState* const saved = state.upgrades.Find(upgrade.UpgradeId);
    // An entry alone proves nothing, since FillState makes one for every upgrade. The chosen
    // variant marks the purchase.
    return saved && !saved->variant.empty();
}

bool HolidaysManager::IsUpgradeUnlocked(const HolidayRoomUpgrade& upgrade, const HolidayState& state) {
    // An upgrade without lockers is open from the start, as all_of is true for an empty list.
    return std::ranges::all_of(upgrade.Lockers, [&](const std::string& locker) {
        HolidayUpgradeState* const saved = state.upgrades.Find(locker);
        return saved && !saved->variant.empty();
    });
}

// Added up anew from the purchases each time, so points changed in the settings count for earlier
// purchases as well.
int HolidaysManager::CalculateUpgradePoints(const Holiday& holiday, const HolidayState& state) {
    int points = 0;
    for (const HolidayRoomUpgrade& upgrade : holiday.upgradesList)
        if (IsUpgradePurchased(upgrade, state)) points += upgrade.UpgradePoints;
    return points;
}

int HolidaysManager::ToysLeft(const std::string& currency) const {
    // Outside a holiday this can still be the last past one. With no paying holiday or no such
    // purse, the player has 0.
    HolidayState* const state = PayingState();
    HolidayCurrencyState* const purse = state ? state->currencies.Find(currency) : nullptr;
    return purse ? purse->earnedValue : 0;
}

bool HolidaysManager::CanAfford(const HolidayRoomUpgrade& upgrade) const { return ToysLeft(upgrade.CurrencyId) >= upgrade.CurrencyPrice; }

bool HolidaysManager::HasAffordableUpgrade() const {
    HolidayState* const state = CurrentHolidayState();
    return state && std::ranges::any_of(CurrentHoliday()->upgradesList, [&](const HolidayRoomUpgrade& upgrade) {
               // Dialogues are left out because they cost nothing and would pass as affordable
               // without a single toy.
               return upgrade.UpgradeType != HolidayUpgradeType::Dialogue && !IsUpgradePurchased(upgrade, *state) &&
                      IsUpgradeUnlocked(upgrade, *state) && CanAfford(upgrade);
           });
}

// All that can refuse comes before the first change to the state, with the payment last, so a
// purchase refused for its lockers or as already made costs nothing. A price of 0 does not go to
// the wallet. The variantId must not be empty, because IsUpgradePurchased reads an empty one as
// not bought.
bool HolidaysManager::SetUpgradePurchased(const HolidayRoomUpgrade& upgrade, const std::string& variantId) {
    HolidayState* const state = CurrentHolidayState();
    if (!state || IsUpgradePurchased(upgrade, *state) || !IsUpgradeUnlocked(upgrade, *state)) return false;
    const CashData price{{upgrade.CurrencyId, upgrade.CurrencyPrice}};
    if (upgrade.CurrencyPrice > 0 && !wallet.Debit(price, {"holiday_upgrade", upgrade.UpgradeId})) return false;
    const Holiday& holiday = *CurrentHoliday();
    const int before = CalculateUpgradePoints(holiday, *state);
    state->upgrades.OrNew(upgrade.UpgradeId).variant = variantId;
    const int points = CalculateUpgradePoints(holiday, *state);
    // A present is reached when this purchase crosses its points. Going from 10 to 25, those at 20
    // and 25 are added, the one at 10 was reached before and the one at 30 must wait.
    for (const UpgradeRoomReward& reward : holiday.upgradeRoomRewards)
        if (before < reward.UpgradePoints && reward.UpgradePoints <= points) {
            state->availableUpgradeRewards.OrNew().baseRewards.Add(reward.UpgradePoints);
            analytics.SendEvent("holiday_milesone", {{"milesone_id", reward.UpgradePoints}});
        }
    // Dialogues count here too, so the hall is complete only when they are marked as well.
    state->upgradesComplete =
        std::ranges::all_of(holiday.upgradesList, [&](const HolidayRoomUpgrade& each) { return IsUpgradePurchased(each, *state); });
    analytics.SendEvent("upgrade_holiday", {{"type", upgrade.UpgradeId}});
    TellChange();
    return true;
}

bool HolidaysManager::IsMarketOpen() const {
    HolidayState* const state = CurrentHolidayState();
    // With 50 hours left the hall must be complete for the market to open; with 48 or fewer it
    // need not be. Either way the start window must have been shown.
    return state && IsStartWindowShown() && (state->upgradesComplete || EventEndTimeSpan() <= marketBeforeEnd);
}

// Gives the points of the first present that waits to be taken, or 0 if there is none. Points that
// no longer lead to a reward in the settings are passed over, so they do not block those after
// them.
int HolidaysManager::FindPresent(const HolidayState& state) const {
    const auto& reached = state.availableUpgradeRewards;
    for (int points : reached ? std::vector<int>(reached->baseRewards.begin(), reached->baseRewards.end()) : std::vector<int>())
        if (PresentFor(state, points)) return points;
    return 0;
}

const CashData* HolidaysManager::PresentFor(const HolidayState& state, int upgradePoints) const {
    const Holiday* holiday = HolidayOf(state);
    if (!holiday) return nullptr;
    // The saved points are the only link to the present, so they must match the settings exactly.
    const auto* reward = FindBy(holiday->upgradeRoomRewards, upgradePoints, &UpgradeRoomReward::UpgradePoints);
    return reward ? holiday->GetReward(reward->RewardIdBase) : nullptr;
}

void HolidaysManager::TakeUpgradeRoomReward(const std::string& eventId, int upgradePoints) {
    HolidayState* const state = FindState(eventId);
    if (!state) return;
    auto& reached = state->availableUpgradeRewards.OrNew().baseRewards;
    const CashData* reward = PresentFor(*state, upgradePoints);
    const int place = reached.IndexOf(upgradePoints);
    // Only a present that waits is paid, and it is struck off after the payment, so one that could
    // not be paid stays for another try.
    if (place < 0 || !reward || !wallet.Payroll(*reward, {"holiday_milestone_present", reward->CashId})) return;
    reached.RemoveAt(place);
    TellChange();
}

// Those that are over

std::vector<HolidayState*> HolidaysManager::GetUsersPastHolidays() const {
    // The pointers lead into the save and stand in its order, which matters to PayingState, as it
    // takes the last one.
    std::vector<HolidayState*> past;
    const std::string running = CurrentHoliday() ? EventId() : "";
    for (const auto& [id, state] : stateProvider.State().holidaysEvents.OrNew().holidays)
        if (id != running && HolidayOf(state)) past.emplace_back(&state);
    return past;
}

/// The toys of the last one can still be spent, as long as nothing was paid for them.
HolidayState* HolidaysManager::PayingState() const {
    // A running holiday goes first, even if an older one has toys left. Among the past ones only
    // the last is looked at: once its consolation is received nothing pays, and no older holiday
    // steps in.
    if (HolidayState* const state = CurrentHolidayState()) return state;
    const std::vector<HolidayState*> past = GetUsersPastHolidays();
    return past.empty() || past.back()->consolationReceived ? nullptr : past.back();
}

HolidayState* HolidaysManager::FindConsolation() const {
    for (HolidayState* state : GetUsersPastHolidays()) {
        int toys = 0;
        for (const auto& [name, purse] : state->currencies) toys += purse.earnedValue;
        // Toys of all currencies count together, and one is enough. The player must have seen the
        // holiday's start window. A holiday whose level is still being played is held back,
        // because a win may yet add toys to it.
        if (toys > 0 && state->starterWindowShown && !state->consolationReceived && state->id != levelHolidayId && ConsolationOf(*state))
            return state;
    }
    return {};
}

const CashData* HolidaysManager::ConsolationOf(const HolidayState& state) const {
    const Holiday* holiday = HolidayOf(state);
    // One set reward for each holiday, whatever the number of toys left.
    return holiday ? holiday->GetReward(holiday->EventEndRewardId) : nullptr;
}

bool HolidaysManager::TakeConsolation(HolidayState& state) {
    const CashData* consolation = ConsolationOf(state);
    // The state is marked and its purses emptied only after the payment has succeeded, so a failed
    // one leaves both the toys and the claim. The flag keeps a second call from paying again.
    if (state.consolationReceived || !consolation || !wallet.Payroll(*consolation, {"holidaty_money_exchange", state.id})) return false;
    state.consolationReceived = true;
    for (const auto& [name, purse] : state.currencies) purse.earnedValue = 0;   // also for who sets his clock back
    TellChange();
    return true;
}

}
