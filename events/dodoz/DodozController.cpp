/*
 * Runs the event in which level wins bring Yummies, and Yummies buy bowls along a path with side
 * branches. Refreshed picks or begins the saved record of the scheduled occurrence; level events
 * fill income, raise or reset the multiplier and pay the wallet; PurchaseNode spends Yummies and
 * marks bowls until End. The map is not kept but built from the saved record whenever it is asked
 * for. A record that is replaced moves to prewInfo, and Consume turns what is left in either into
 * coins. The multiplier lives in two places: saved, and in income while a level is played.
 */
#include "events/dodoz/DodozController.h"
#include "core/EventManager.h"
#include "core/ISceneLoader.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/time/Clock.h"
#include "events/dodoz/DodozReports.h"
#include "messages/DodozState.h"
#include "messages/EventSchedulerData.h"
#include "messages/PlayerState.h"
#include "people/pets/Pets.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const TimeSpan forgetsLessonsAfter = TimeSpan::FromDays(90);
static constexpr double reminderInterval = 10 * 60;   // seconds

// The way

const DodozNode* DodozMap::Find(std::string_view id) const& {
    const auto found = std::ranges::find(*this, id, &DodozNode::Id);
    return found == end() ? nullptr : &*found;
}

const DodozNode* DodozMap::NextOnPath() const& {
    // This counts on path bowls being bought in order: then the number bought is also the index of
    // the next, so with 3 bought it is [3]. Branches lie behind pathLength and are not counted.
    const int next = PurchasedOnPath();
    return next < pathLength ? &(*this)[next] : nullptr;
}

int DodozMap::PurchasedOnPath() const { return int(std::count_if(begin(), begin() + pathLength, std::mem_fn(&DodozNode::isPurchased))); }
bool DodozMap::IsCompleted() const { return std::ranges::all_of(*this, &DodozNode::isPurchased); }

DodozController::DodozController(ApplicationConfig<DodozDataSet>& maps)
    : LiveEvent("Dodoz", LiveopsConfig<DodozScheduleSet>(), SwitchState::On, "Dodoz"),
      maps(maps.DataSet()),
      waitingSince(Clock::RealNow()) {
    Ticker& ticker = Inject();
    Listen<Level_Started, &DodozController::OnLevelStarted>();
    Listen<&DodozController::OnLevelEnded>(played.OnEnd);
    Listen<&DodozController::OnSkipped>(superHard.Skipped);
    Listen<&DodozController::OnOneSecondTick>(ticker.OnOneSecondTickOnlyLobby);
}

// What is saved

DodozState& DodozController::Saved() const { return stateProvider.State().dodoz.OrNew(); }
state::dodoz::Info& DodozController::Current() const { return Saved().currentInfo.OrNew(); }

EventSchedulerProfile DodozController::SavedScheduler(state::PlayerState&) const {
    EventSchedulerData& saved = Saved().schedulerData.OrNew();
    return {saved.EventId, saved.timeOverNotified, saved.eventCanBeFinished};
}

const DodozData& DodozController::SettingsOf(const Info& info) const {
    if (const auto* found = FindBy(maps.settings, info.settingId, &DodozData::Id)) return *found;
    static const DodozData none;
    return maps.DefaultSettings() ? *maps.DefaultSettings() : none;
}
const DodozData& DodozController::Settings() const { return SettingsOf(Current()); }

/// A bowl that the configuration has lost is left out.
DodozMap DodozController::MapOf(const Info& info) const {
    DodozMap map;
    // The path goes in first, and the parent of each of its bowls is the one before, -1 for the
    // first; the branches look for their parent in it afterwards.
    for (const MapNode& saved : info.path)
        if (const DodozTileNodeData* data = maps.FindNode(saved.tileIdNodeId))
            map.push_back({data, saved.tileIndex, saved.isPurchased, int(map.size()) - 1});
    map.pathLength = int(map.size());
    for (const MapNode& saved : info.branches) {
        const DodozTileNodeData* data = maps.FindNode(saved.tileIdNodeId);
        if (!data) continue;
        // The iterators are taken anew on each pass, because push_back may move the map's storage.
        // A branch without its parent on the same tile is left out.
        const auto parent = std::find_if(map.begin(), map.begin() + map.pathLength, [&](const DodozNode& node) {
            return node.tileIndex == saved.tileIndex && node.data->NodeID == data->ParentNode;
        });
        if (parent != map.begin() + map.pathLength) map.push_back({data, saved.tileIndex, saved.isPurchased, int(parent - map.begin())});
    }
    return map;
}

DodozMap DodozController::Map() const { return MapOf(Current()); }

// Which occurrence

static bool IsOf(const state::dodoz::Info& info, const LiveopsConfigData& event) {
    // The id alone would not do if an event comes again under it, so the start has to match too.
    return info.configId == event.id && ToDateTime(info.startDate) == event.StartDateTimeUtc();
}

bool DodozController::MayStart(const LiveopsConfigData& event) const {
    ProgressControllerFacade& progress = Inject();
    ConditionProvider& conditions = Inject();
    const DodozData* setting = maps.GetDodozSettings(event.settingId);
    return setting && progress.IsLevelReached(setting->MinLevelID, HotelsId::CoreHotelId) &&
           conditions.AreAllConditionsMet(maps.generalData.launchConditions);
}

bool DodozController::IsFinished(const std::string& eventId) const {
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(eventId, LevelId::MaxValue);
    return event && IsOf(Current(), *event) && Map().IsCompleted();
}

std::string DodozController::ContentGroup(const LiveopsConfigData& event) const {
    return event.skinId.empty() ? Settings().UIBundle : event.skinId;
}

void DodozController::Refreshed() {
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(Scheduler().EventId(), LevelId::MaxValue);
    if (!event || !DoLevelsCount()) return;
    if (Saved().prewInfo && IsOf(*Saved().prewInfo, *event)) {   // a clock that was ahead had ended it
        std::swap(Saved().currentInfo, Saved().prewInfo);
        OnMapChanged();
    }
    if (IsOf(Current(), *event)) Current().isConsumed = false;
    else if (const DodozData* setting = maps.GetDodozSettings(event->settingId)) Begin(*event, *setting);
}

/// What it still owes waits for the lobby; what the one before it owes comes now.
void DodozController::PutAside() {
    DodozState& saved = Saved();
    // A record without an id is not an event yet: it may hold Yummies that a reward brought, and
    // Begin adds them to the new one.
    if (!saved.currentInfo || saved.currentInfo->configId.empty()) return;
    // There is room for one old record, so it is settled before the newer one takes its place.
    if (saved.prewInfo && saved.prewInfo->currency > 0) Consume(*saved.prewInfo);
    saved.prewInfo = std::exchange(saved.currentInfo, {});
}

void DodozController::Begin(const LiveopsConfigData& event, const DodozData& setting) {
    PutAside();
    DodozState& saved = Saved();
    const DateTime now = time.DateTimeNowUtc();
    const TimeData* visit = saved.lastTutorTime.Find(setting.SceneBundle);
    // A visit to the same scene 30 days ago spares the player the lessons; after 91 days they are
    // shown again.
    const bool isTaught = visit && now - DateTime::FromUnixMilliseconds(visit->epochTimestamp) <= forgetsLessonsAfter;
    const Shared<Info> fresh = New<Info>();
    fresh->configId = event.id;
    fresh->settingId = setting.Id;
    fresh->skinId = ContentGroup(event);
    // After PutAside the old record is either gone or one without an id: with 20 at the start and
    // 5 brought by a reward it comes to 25.
    fresh->currency = setting.CurriencyOnStart + (saved.currentInfo ? saved.currentInfo->currency : 0);   // that a reward has brought
    fresh->multiplier = setting.MultiplierMin;
    SetTime(fresh->startDate, event.StartDateTimeUtc());
    SetTime(fresh->endDate, event.EndDateTimeUtc());
    fresh->isTutorMapNeedShow = fresh->isTutorMultNeedShow = !isTaught;
    // The start of the event is passed and not the present time, so the number is the same
    // whenever this occurrence is begun.
    const std::vector<std::string> tiles = maps.DrawTiles(setting, std::uint64_t(event.StartDateTimeUtc().Ticks()));
    for (int place = 0; place < int(tiles.size()); ++place)
        for (const DodozTileNodeData* data : maps.Tile(tiles[place])) {
            MapNode& node = (data->IsBranch() ? fresh->branches : fresh->path).Add();
            node.tileIdNodeId = data->UniqKey();
            node.tileIndex = place;
        }
    saved.currentInfo = fresh;
    income = {};
    hasLooked = false;
    StateChangedEvent::Fire();
    reports.DodozStartEvent(setting.Id);
    OnMapChanged();
}

void DodozController::StateReplaced() {
    income = {};
    OnMapChanged();
}

// Bowls

bool DodozController::IsCanPurchase(const DodozNode& node) const { return Current().currency >= node.data->Cost; }

bool DodozController::IsCanPurchaseAny() const {
    const DodozMap map = Map();
    const DodozNode* next = map.NextOnPath();
    return next && IsCanPurchase(*next);
}

CashData DodozController::RewardOf(const DodozNode& node) const {
    CashData reward;
    reward.CashId = node.data->Reward.CashId;
    for (const auto& [id, amount] : node.data->Reward.Items())
        if (!pets.Has(id)) reward.Add(id, amount);
    return reward;
}

bool DodozController::PurchaseNode(const std::string& id) {
    const DodozMap map = Map();
    const DodozNode* node = map.Find(id);
    if (!node || !IsRunning() || !map.IsNext(*node)) return false;
    // Cost and reward go in one exchange, and the bowl is marked after it succeeds, so a refusal
    // leaves the map as it was.
    if (!wallet.Exchange({{Yummies, node->data->Cost}}, RewardOf(*node), {"dodoz", "dodoz"})) return false;
    Mark(*node);
    reports.DodozYummiesFlow(-node->data->Cost, DodozYummiesFlowSourceEnum::dodoz_node);
    const std::vector<const DodozTileNodeData*> tile = maps.Tile(node->data->TileId);
    reports.DodozNodePurchase(*node, int(std::ranges::find(tile, node->data) - tile.begin()));
    OnMapChanged();
    // The map above is a snapshot from before the purchase, so a new one is needed to see the last
    // bowl bought.
    if (Map().IsCompleted()) End();
    return true;
}

void DodozController::Mark(const DodozNode& node) {
    for (List<MapNode>* nodes : {&Current().path, &Current().branches})
        for (MapNode& saved : *nodes)
            if (saved.tileIndex == node.tileIndex && saved.tileIdNodeId == node.data->UniqKey())
                saved.isPurchased = saved.isRewardReceived = true;
    Current().maskotPosition = node.Id();
    StateChangedEvent::Fire();
}

void DodozController::SetCustomPosition(const std::string& id) {
    if (std::exchange(Current().maskotPosition, id) != id) StateChangedEvent::Fire();
}

// Levels

/// Pictures that have not come yet change nothing.
bool DodozController::DoLevelsCount() const {
    return Scheduler().IsInitialized() && !Scheduler().IsFeaturePaused() && Scheduler().IsEventActive() && !Scheduler().IsTimeOver();
}

int DodozController::ActualMultiplier() const {
    // During a level on the last location the saved multiplier is already back at its minimum, so
    // the one in play comes from income: saved 1, shown 3.
    return income.IsOnLastLocation && played.IsPlaying() ? income.Mult : std::max(Current().multiplier, 1);
}

// With a basic income of 2 and a multiplier of 3 the worth is 6, before the super-hard rule is
// applied. From and To start equal, and a win moves To.
DodozCurrencyChangeInfo DodozController::IncomeOf(bool isOnLastLocation, bool isSuperHard) const {
    if (!DoLevelsCount()) return {};
    const int mult = isOnLastLocation ? std::max(Current().multiplier, 1) : Settings().MultiplierOld;
    const int worth = Settings().CurrencyBasicIncome * mult;
    return {.IsOnLastLocation = isOnLastLocation,
            .Mult = mult,
            .Worth = isSuperHard ? SuperHardLevelController::MultiplyLevelReward(worth) : worth,
            .From = Current().currency,
            .To = Current().currency};
}

DodozCurrencyChangeInfo DodozController::NextIncome() const {
    return IncomeOf(played.IsNextIn(Hotels::NewestOfItsLine), superHard.IsOnSuperHardLevel());
}

/// While it is played a loss is what is saved: whoever closes the game has lost it.
void DodozController::OnLevelStarted() {
    income = IncomeOf(played.IsIn(Hotels::NewestOfItsLine), played.IsSuperHard());
    playedEvent = Current().configId;
    if (!income.IsOnLastLocation) return;
    // Income has to be taken before this, since it keeps the multiplier that is at stake.
    Current().multiplier = Settings().MultiplierMin;
    StateChangedEvent::Fire();
}

/// A level that was begun in time counts, also when Otto has gone to bed meanwhile.
void DodozController::OnLevelEnded(bool isWon) {
    // Mult 0 stands for a level that did not count when it began. The id is compared so that a win
    // is not paid into another occurrence that began meanwhile.
    if (income.Mult == 0 || playedEvent != Current().configId) return;
    if (!isWon) return income.IsOnLastLocation ? ResetMultiplier() : void();
    income.To = income.From + income.Worth;
    income.IsConsumed = false;
    hasLooked = false;
    Current().isConsumed = false;
    wallet.Payroll({{Yummies, income.Worth}}, {"level", "level"});
    reports.DodozYummiesFlow(income.Worth, DodozYummiesFlowSourceEnum::level);
    if (income.IsOnLastLocation) {
        // Reckoned from income and not from the saved value, which was set to its minimum when the
        // level began: 3 becomes 4, up to the maximum.
        Current().multiplier = std::min(income.Mult + 1, Settings().MultiplierMax);
        StateChangedEvent::Fire();
        reports.DodozMultiplierChange(true, Current().multiplier);
    }
    const DodozMap map = Map();
    // True as long as one bowl is left on the path, so it fires after each win that counts,
    // whether or not the Yummies suffice.
    if (map.PurchasedOnPath() + 1 == map.pathLength) EventManager::Fire(DodozLastNodeReady{});
}

void DodozController::ResetMultiplier() {
    Current().multiplier = Settings().MultiplierMin;
    StateChangedEvent::Fire();
    reports.DodozMultiplierChange(false, Current().multiplier);
}

/// A super-hard level that the player declines is lost.
void DodozController::OnSkipped() {
    // Taken before the reset, or the lost multiplier would be gone from it; To equals From, which
    // the widgets read as a loss.
    income = NextIncome();
    if (income.IsOnLastLocation) ResetMultiplier();
}

// His room

Task<> DodozController::LoadScene() {
    if (IsRunning() && !scenes->LoadingInProgress()) co_await scenes->LoadScene(Settings().SceneBundle);
}

void DodozController::HandleRoomEntered() {
    Current().isStarted = hasLooked = true;
    Saved().lastTutorTime.OrNew(Settings().SceneBundle).epochTimestamp = time.DateTimeNowUtc().UnixMilliseconds();
    waitingSince.reset();
    StateChangedEvent::Fire();
}

void DodozController::HandleMapTaught() {
    if (std::exchange(Current().isTutorMapNeedShow, false)) StateChangedEvent::Fire();
}
void DodozController::HandleMultiplierTaught() {
    if (std::exchange(Current().isTutorMultNeedShow, false)) StateChangedEvent::Fire();
}

/// Until he has been there, somebody may mention it again and again.
void DodozController::OnOneSecondTick() {
    if (!waitingSince || !IsRunning() || Clock::RealNow() - *waitingSince <= reminderInterval) return;
    // The wait begins again, so while the event runs a reminder comes about every ten minutes.
    waitingSince = Clock::RealNow();
    EventManager::Fire(DodozDontOpenMapYet{});
}

// The end

bool DodozController::IsOver(const Info& info) const {
    if (time.DateTimeNowUtc() + Scheduler().DebugTimeOffset() >= ToDateTime(info.endDate)) return true;
    // Another event in the schedule ends this one early, but a scheduler that is not ready or is
    // paused proves nothing.
    return Scheduler().IsInitialized() && !Scheduler().IsFeaturePaused() && Scheduler().EventId() != info.configId;
}

bool DodozController::IsNeedConsume() const {
    const DodozState& saved = Saved();
    const bool isCurrentDue = saved.currentInfo && saved.currentInfo->currency > 0 && IsOver(*saved.currentInfo);
    // An old record is due as soon as it holds Yummies, with no look at its end date.
    return isCurrentDue || (saved.prewInfo && saved.prewInfo->currency > 0);
}

std::optional<DodozController::Exchange> DodozController::Consume() {
    if (!IsNeedConsume()) return {};
    const bool isCurrentDue = Current().currency > 0 && IsOver(Current());
    // The current one goes first, and one is settled per call; if both are due, it takes a second
    // call.
    return Consume(isCurrentDue ? Current() : *Saved().prewInfo);
}

std::optional<DodozController::Exchange> DodozController::Consume(Info& info) {
    const DodozMap map = MapOf(info);
    // Taken down before the amount is cleared: 30 Yummies at a rate of 2 make 60 coins.
    const Exchange end{info.currency, info.currency * SettingsOf(info).ExchangeRate, map.IsPathCompleted(), info.skinId};
    // If the wallet refuses, the amount stays and can be turned in later; with no coins to pay the
    // wallet is not asked.
    if (end.coins > 0 && !wallet.Payroll({{ItemIds::Coins, end.coins}}, {"end_dodoz_convert", "end_dodoz_convert"})) return {};
    info.currency = 0;
    info.isConsumed = true;
    StateChangedEvent::Fire();
    EventManager::Fire(DodozCurrencyChange{Current().currency});
    reports.DodozYummiesFlow(-end.currency, DodozYummiesFlowSourceEnum::currency_exchange);
    const int onPath = map.PurchasedOnPath();
    reports.DodozEndEvent(info.configId, end.isPathCompleted, onPath, int(std::ranges::count_if(map, &DodozNode::isPurchased)) - onPath);
    return end;
}

/// The lobby tells of it. Without biscuits there is nothing to tell.
void DodozController::End() {
    // Consume with nothing left still marks the record and reports the end, and isConsumed keeps
    // that from happening twice. Yummies left over stay in the record until Consume is called for
    // them.
    if (Current().currency == 0 && !Current().isConsumed) Consume(Current());
    NotifyCanFinishEvent();
}

void DodozController::ForgetEvents() {
    PutAside();
    income = {};
}

void DodozController::SwitchedOff() { PutAside(); }

// For testers

void DodozController::ForcedMoveToLast() {
    const DodozMap map = Map();
    // Stops one short, so of 8 bowls on the path 7 are marked. Mark takes no Yummies and gives no
    // reward.
    for (int i = 0; i + 1 < map.pathLength; ++i) Mark(map[i]);
    Current().isTutorMapNeedShow = Current().isTutorMultNeedShow = false;
    OnMapChanged();
}

void DodozController::ForcedComplete() {
    const DodozMap map = Map();
    for (const DodozNode& node : map) Mark(node);
    OnMapChanged();
    if (IsActive()) End();
}

void DodozController::ForcedSetMult(int mult) {
    Current().multiplier = std::clamp(mult, 1, Settings().MultiplierMax);
    StateChangedEvent::Fire();
}

void DodozController::ResetTutorTime() {
    // Lessons of the event that runs are not touched: the visits are read when the next one
    // begins.
    Saved().lastTutorTime.clear();
    StateChangedEvent::Fire();
}

}
