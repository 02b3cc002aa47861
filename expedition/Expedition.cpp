/*
 * Runs the two expeditions as live events over a common base that works on the player's save
 * through ExpeditionSave. WriteSchedule turns the list of events and the saved beginnings into a
 * schedule; Refreshed then follows the scheduler, records a new beginning and opens the Island.
 * When time is up, Owed adds up what was reached, and PayAll pays it while the save still names
 * the event. MainExpedition adds the map and the order of its events, TemporaryExpedition its own
 * rule for when one may begin. The island object can be dropped at any time, since Refreshed
 * builds it again from the save.
 */
#include "expedition/Expedition.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/object/Scenes.h"
#include "expedition/Island.h"
#include "messages/ExpeditionMapData.h"
#include "messages/ExpeditionSupportOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/QueueSaveDataObject.h"
#include "messages/TemporaryExpeditionData.h"
#include "meta/track/TrackEvent.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const OwedRewards owedByMain("Expedition", &OwedBy<MainExpedition>);
static const OwedRewards owedByTemporary("TemporaryExpedition", &OwedBy<TemporaryExpedition>);

// What is saved

static bool IsOf(const QueueSaveDataObject& entry, const std::string& eventId) { return entry.EventId == eventId; }

// Asking for an unknown id adds an entry, and being in Queue has a meaning: CompletedEventIds
// lists all entries but the running one.
QueueSaveDataObject& ExpeditionSave::Entry(const std::string& eventId) {
    if (Shared<QueueSaveDataObject> found = Queue.Find([&](auto& entry) { return IsOf(entry, eventId); })) return *found;
    QueueSaveDataObject& entry = Queue.Add();
    entry.EventId = eventId;
    entry.EventStartDate.OrNew();
    return entry;
}

EventSchedulerProfile Expedition::SavedScheduler(state::PlayerState&) const {
    ExpeditionSave saved = Save();
    return {saved.EventId, saved.TimeOverNotified, saved.EventCanBeFinished};
}

EventMarks Expedition::SavedMarks(const std::string& eventId) const {
    QueueSaveDataObject& entry = Save().Entry(eventId);
    return {entry.StartNotified, entry.TimeOverNotified};
}

bool Expedition::GetFlag(const std::string& flag) const {
    const bool* value = Save().flags.Find(flag);
    return value && *value;
}

void Expedition::SetFlag(const std::string& flag, bool value) {
    // A missing flag counts as false, so setting it to false writes nothing and fires no event.
    if (GetFlag(flag) == value) return;
    Save().flags[flag] = value;
    StateChangedEvent::Fire();
    OnFlagChanged(flag, value);
}

/// Who has been there needs no announcement.
bool Expedition::IsAnnounced(const std::string& eventId) const { return GetFlag(AnnouncedFlag() + eventId) || HasTakenPart(); }
void Expedition::SetAnnounced(const std::string& eventId) { SetFlag(AnnouncedFlag() + eventId); }

bool Expedition::IsFeatureIn(std::string_view state, std::string_view which) const {
    const bool isAny = which.empty() || which == "Any", isNow = IsActive() && (isAny || which == EventId());
    // While one event runs, another one in Queue is Completed. The running one is not, although it
    // has an entry too.
    if (state == "Completed")
        return which == "Any" ||
               (!which.empty() && which != Save().EventId && Save().Queue.Find([&](auto& entry) { return entry.EventId == which; }));
    if (state == "Start") return isNow && IsAnnounced(EventId());
    return isNow == (state == "Active");
}

// When it takes place

Expedition::Expedition(std::string name, const ExpeditionListDataSet& list)
    : LiveEvent(name, {}, SwitchState::Asleep, "", "ExpeditionEventRemoteData"), featureName(name), list(list) {
    // Must stay in the order of the list: FindEvent uses an index of the one in the other. What
    // can't be read is kept as a null, so that the places still agree.
    for (const ExpeditionMainInfo& info : list.expeditionMainInfos) events.push_back(info.Read());
    Scenes& scenes = Inject();
    Listen<&Expedition::OnSceneLeft>(scenes.OnUnloaded);
    Listen<&Expedition::OnStarted>(OnEventStarted);
    Listen<&Expedition::PayAll>(Scheduler().OnBeforeEventFinished);
}

Expedition::~Expedition() = default;

Ref<Island> Expedition::TheIsland() const { return island.get(); }
void Expedition::StateReplaced() { island = nullptr; }

DateTime Expedition::BegunAt(const std::string& eventId) const {
    // Does not use Entry, which would add one for an event that has not begun. A missing date or a
    // zero timestamp gives DateTime::Min, the sign for that.
    const Shared<QueueSaveDataObject> entry = Save().Queue.Find([&](auto& each) { return IsOf(each, eventId); });
    return entry && entry->EventStartDate && entry->EventStartDate->epochTimestamp ? ToDateTime(entry->EventStartDate) : DateTime::Min;
}

const ExpeditionEventData* Expedition::FindEvent(const std::string& eventId) const {
    const auto info = std::ranges::find(list.expeditionMainInfos, eventId, &ExpeditionMainInfo::EventId);
    return info == list.expeditionMainInfos.end() ? nullptr : events[info - list.expeditionMainInfos.begin()];
}

static constexpr double ages = 36500;   // days

bool Expedition::MayBeVisited(const ExpeditionEventData& event) const { return event.enabled && assets.Has("scenes/" + event.skinId); }

/// One that has begun goes on from its own beginning, whatever the list says of it now, and also when the clock was set back.
/// It has the same days when a clock that was ahead has ended it.
void Expedition::WriteSchedule(EventSchedule& schedule, DateTime now) {
    schedule.schedules.clear();
    const std::string running = Save().EventId;
    for (const ExpeditionMainInfo& info : list.expeditionMainInfos) {
        const ExpeditionEventData* event = FindEvent(info.EventId);
        const DateTime begun = BegunAt(info.EventId);
        const bool isRunning = info.EventId == running && begun != DateTime::Min;
        // After this line a null event means that isRunning is true, so each use of event below
        // stands behind a test of one or the other.
        if (!event && !isRunning) continue;
        LiveopsConfigData& entry = schedule.schedules.emplace_back();
        entry.id = entry.settingId = info.EventId;
        entry.enabled = isRunning || MayBeVisited(*event);
        if (event) entry.skinId = event->skinId;
        if (!isRunning) entry.unlockLevel = event->unlockLevel;
        // One whose file can't be read rests until it can.
        const TimeSpan length = !HasTime() ? TimeSpan::FromDays(ages)
                                : event    ? TimeSpan::FromSeconds(event->duration)
                                           : TimeSpan(now.Ticks() - begun.Ticks()) + TimeSpan::FromDays(1);
        const DateTime earliest = begun == DateTime::Min ? now : std::min(begun, now);
        // A new event starts when the player can begin it, not at its launch: launched on day 1
        // for seven days and first possible on day 10, it runs from day 10 to 17.
        DateTime start = isRunning ? earliest : std::max(earliest, MayBeginFrom(*event)), end = start + length;
        // Start and end at the same moment leave no time to run. DateTime::Max from MayBeginFrom
        // comes here as well, which is how an event is shut out.
        if (!isRunning && start.Ticks() >= event->endLaunchDateTimeTicks) start = end = DateTime(event->startLaunchDateTimeTicks);
        entry.startDateTimeUtcTicks = start.Ticks();
        entry.endDateTimeUtcTicks = end.Ticks();
    }
}

/// Each island has a save of its own, which is forgotten with the next one.
void Expedition::Refreshed() {
    const std::string id = Scheduler().IsFeaturePaused() ? "" : Scheduler().EventId();
    const LiveopsConfigData* running = Scheduler().Schedule().FindConfigById(id, LevelId::MaxValue);
    ExpeditionSave saved = Save();
    // Written once. WriteSchedule takes the start from here afterwards, so a later change of the
    // list does not move a running event.
    if (running && BegunAt(id) == DateTime::Min) SetTime(saved.Entry(id).EventStartDate, running->StartDateTimeUtc());
    // Compared by id, so a restart in the middle of an event keeps its saved island, while another
    // event gets a fresh SaveDataObject and loses the old flags.
    if (running && (!saved.Current || saved.Current->EventId != id)) {
        saved.Current = New<SaveDataObject>();
        saved.Current->EventId = id;
        IslandBegins(*saved.Current);
        saved.flags.clear();
        StateChangedEvent::Fire();
    }
    data = IsActive() ? FindEvent(EventId()) : nullptr;
    if (island && data == &island->data) return;
    island = nullptr;
    // A failing Island is logged and leaves the pointer empty; the next Refreshed tries again.
    if (data) island = Log::Guarded([&] { return Make<Island>(*this, *data); }, Owned<Island>());
    if (!island) return;
    OnIslandOpened();
    island->Follow();
}

/// What was bought before stays.
void Expedition::OnStarted() {
    if (!data) return;
    const WalletFlowMessage source{"start event", "start event"};
    // Fills up and does not add: with EnergyStart at 50, somebody with 20 gets 30 and somebody
    // with 70 gets nothing.
    const int lacking = data->energyParams.EnergyStart - wallet.GetItemCount(ItemIds::ExpeditionEnergy);
    if (lacking > 0) wallet.Payroll({{ItemIds::ExpeditionEnergy, lacking}}, source);
    for (const std::string_view ofLast : {ItemIds::AdditionalExpeditionMaxEnergy, ItemIds::ExpeditionEnergyPriceDiscount})
        if (const int left = wallet.GetItemCount(ofLast)) wallet.Debit({{ofLast, left}}, source);
}

/// Who comes back begins to dig at the usual price.
void Expedition::OnSceneLeft(const std::string& scene) {
    if (island && scene == SkinId()) island->ResetMultiplier();
}

// Its end

std::optional<OwedReward> Expedition::Owed() {
    if (!island || !IsTimeOver()) return {};
    island->story.TakeAllPoints();
    CashData reached = island->presents.AvailableRewards();
    OnSumOwed(&reached);
    if (reached.IsEmpty()) return {};
    reached.CashId = "expedition_not_received";
    RewardDisplayingModel window{.CashData = reached, .AnalyticsSource = "expedition"};
    return OwedReward{std::move(window), [this, id = EventId()] {
                          // The window may be closed after the next event has begun; then the id
                          // differs, and nothing is paid or finished for the wrong one.
                          if (EventId() != id) return;
                          PayAll();
                          NotifyCanFinishEvent();
                      }};
}

/// Who was there hears of it in the lobby.
void Expedition::TimeOver() {
    SetFlag(OverToldFlag, false);   // a wrong clock may have ended it before
    if (!Owed() && !HasTakenPart()) NotifyCanFinishEvent();
}

/// Also where its content is not here any more.
void Expedition::PayAll() {
    // Can run twice for one event, from the window of Owed and again before the event is finished,
    // so it may pay only what is still available.
    const ExpeditionEventData* ending = FindEvent(Save().EventId);
    if (!ending || !Save().Current || Save().Current->EventId != ending->id) return;
    OnPayOwed();
    // With no island open, one is built from the save just for the payment and dropped at the end
    // of the method.
    const Owned<Island> last = island ? nullptr : Make<Island>(*this, *ending);
    Island& ended = last ? *last : *island;
    ended.story.TakeAllPoints();
    ended.presents.ReceiveAllAvailableRewards();
}

void Expedition::ForgetEvents() {
    ExpeditionSave saved = Save();
    island = nullptr;
    saved.Current = nullptr;
    saved.Queue.clear();
    saved.flags.clear();
}

void Expedition::SwitchedOff() {
    // Pays first, since PayAll needs the Current that ForgetEvents clears.
    PayAll();
    ForgetEvents();
}

// The two

static const ExpeditionListDataSet& MainExpeditionList() {
    ApplicationConfig<ExpeditionListDataSet>& config = Inject();
    return config.DataSet();
}
static const ExpeditionListDataSet& TemporaryExpeditionList() {
    ApplicationConfig<TemporaryExpeditionListDataSet>& config = Inject();
    return config.DataSet();
}

MainExpedition::MainExpedition() : Expedition("Expedition", MainExpeditionList()) { asking = AskForMap(); }
TemporaryExpedition::TemporaryExpedition() : Expedition("TemporaryExpedition", TemporaryExpeditionList()) {}

// Both roots have the same fields. They are bound by reference, so a write to the result changes
// the player's state.
template <class Root> static ExpeditionSave SaveIn(Root& root, ExpeditionSupportOfferState& offers) {
    return {root.EventId, root.TimeOverNotified, root.EventCanBeFinished, root.flags, root.Current, root.Queue, offers.owed};
}
ExpeditionSave MainExpedition::Save() const {
    state::PlayerState& all = stateProvider.State();
    return SaveIn(all.expedition.OrNew(), all.offers.OrNew().expeditionSupportOfferState.OrNew());
}
ExpeditionSave TemporaryExpedition::Save() const {
    state::PlayerState& all = stateProvider.State();
    return SaveIn(all.temporaryExpedition.OrNew(), all.offers.OrNew().temporaryExpeditionSupportOfferState.OrNew());
}

Task<> MainExpedition::AskForMap() {
    co_await map.Ask();
    isMapKnown = true;
    Scheduler().ForceRefresh();
}

bool MainExpedition::HasMap() const {
    const ExpeditionSave saved = Save();
    // On an island the answer saved by IslandBegins counts, so a switch that changes in the middle
    // of an event does not touch the one under way.
    const bool isOnIsland = !saved.EventId.empty() && saved.Current && saved.Current->EventId == saved.EventId;
    return isOnIsland ? saved.Current->isExpeditionMapEnabled : map.State() == SwitchState::On;
}

void MainExpedition::IslandBegins(SaveDataObject& island) {
    island.isExpeditionMapEnabled = map.State() == SwitchState::On;
    stateProvider.State().expeditionMapData.OrNew().isFeatureEnabled = island.isExpeditionMapEnabled;
}

std::vector<std::string> MainExpedition::CompletedEventIds() const {
    std::vector<std::string> ids;
    for (const QueueSaveDataObject& entry : Save().Queue)
        if (entry.EventId != EventId()) ids.push_back(entry.EventId);
    return ids;
}

std::vector<std::string> MainExpedition::OrderedEventIds() const {
    std::vector<std::string> ids = CompletedEventIds();
    if (IsActive()) ids.push_back(EventId());
    for (const ExpeditionMainInfo& info : List()) {
        // Looks into ids while it grows: an event blocked by one that was just added is left out
        // as well.
        const auto isThere = [&ids](const std::string& id) { return std::ranges::count(ids, id) > 0; };
        const ExpeditionEventData* event = FindEvent(info.EventId);
        if (event && MayBeVisited(*event) && !isThere(event->id) && std::ranges::none_of(event->blockingEventIds, isThere))
            ids.push_back(event->id);
    }
    return ids;
}

void MainExpedition::GoOn() {
    if (!IsActive() || !HasMap()) return Log::Error("There aren't active expeditions");
    SetFlag(FinalRewardReceived + EventId());
    Scheduler().ForceRefresh();   // ends this one
    Scheduler().ForceRefresh();   // and begins the next
}

/// After a rest, where there is no map, and not after one that shuts it out.
DateTime MainExpedition::MayBeginFrom(const ExpeditionEventData& event) const {
    DateTime earliest(event.startLaunchDateTimeTicks);
    for (const QueueSaveDataObject& entry : Save().Queue) {
        if (std::ranges::count(event.blockingEventIds, entry.EventId)) return DateTime::Max;
        const ExpeditionEventData* last = FindEvent(entry.EventId);
        // If the last one began on day 1 for seven days and the cooldown is two, the next can't
        // begin before day 10. The cooldown is that of the new event, the duration that of the
        // old.
        if (entry.TimeOverNotified && last && !HasMap())
            earliest = std::max(earliest, BegunAt(entry.EventId) + TimeSpan::FromSeconds(double(last->duration) + event.cooldown));
    }
    return earliest;
}

/// Its island is kept until the next one begins.
DateTime TemporaryExpedition::MayBeginFrom(const ExpeditionEventData& event) const {
    const DateTime begun = BegunAt(event.id);
    if (begun == DateTime::Min) return DateTime(event.startLaunchDateTimeTicks);
    // While its island is still the saved one it keeps its old beginning; once another has taken
    // the place it can't begin again.
    return Save().Current && Save().Current->EventId == event.id ? begun : DateTime::Max;
}

Expedition& Expeditions::InPlay() const {
    // An empty SkinId is not looked up. Without the scene of the temporary one, main is the
    // answer, even when neither is open.
    const std::string scene = temporary.SkinId();
    if (!scene.empty() && scenes.Find(scene)) return temporary;
    return main;
}

}
