/*
 * Works out the state of each island on the map and moves the player from one to the next. Items,
 * NextEventId and IsNextLocationReady derive their answers from MainExpedition and the logbook;
 * what the player has already seen is saved by NoteShown. GoThere only opens a window, while
 * ChangeEvent requires the ShowExpeditionMap step, which ends the island.
 */
#include "expedition/map/ExpeditionMapFacade.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "expedition/lobby/ExpeditionReturnHotelCommand.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "expedition/map/ExpeditionMapActivities.h"
#include "expedition/map/ExpeditionMapWindow.h"
#include "expedition/scene/IslandScene.h"
#include "messages/ExpeditionMapData.h"
#include "messages/PlayerState.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const Installer mapInstaller("ExpeditionMapInstaller", [](Container& c) { c.Single<ExpeditionMapFacade>().As<INextIsland>(); });

using State = ExpeditionMapItemViewState;

static constexpr const char* openingSeen = "ExpeditionMapOpeningShown";   // of the island that runs

std::vector<ExpeditionMapItem> ExpeditionMapFacade::Items() const {
    std::vector<ExpeditionMapItem> items;
    const std::string now = main.EventId(), next = NextEventId();
    const std::vector<std::string> completed = main.CompletedEventIds();
    // The first match wins, so the running island is Active even if its id is also among the
    // completed ones. The next island is ActiveLoading while none runs, AvailableToUnlock once the
    // running one's logbook is full, and otherwise Locked.
    for (const std::string& id : main.OrderedEventIds())
        items.push_back({id, id == now                             ? State::Active
                             : std::ranges::count(completed, id)   ? State::Completed
                             : id == next && !main.IsActive()      ? State::ActiveLoading
                             : id == next && IsNextLocationReady() ? State::AvailableToUnlock
                                                                   : State::Locked});
    if (next.empty()) items.push_back({ComingSoonId, State::ComingSoon});
    return items;
}

std::vector<ExpeditionMapItem> ExpeditionMapFacade::ItemsBefore() const {
    std::vector<ExpeditionMapItem> items = Items();
    const auto opened = std::ranges::find(items, State::Active, &ExpeditionMapItem::state);
    // The tests for end and first place keep std::prev below within the list. Completed, Active,
    // Locked turns into Active, Locked, Locked until NoteShown sets the flag.
    if (opened == items.end() || opened == items.begin() || main.GetFlag(openingSeen)) return items;
    opened->state = State::Locked;
    std::prev(opened)->state = State::Active;
    return items;
}

std::string ExpeditionMapFacade::NextEventId() const {
    const std::vector<std::string> ids = main.OrderedEventIds();
    // Counts on islands being completed in their listed order. Two completed and one running give
    // index 3, the fourth id.
    const std::size_t index = main.CompletedEventIds().size() + main.IsActive();
    return index < ids.size() ? ids[index] : "";
}

bool ExpeditionMapFacade::IsNextLocationReady() const {
    return IsActive() && main.IsActive() && !NextEventId().empty() && logbooks->main.IsActive() && logbooks->main.IsLineCompleted();
}

bool ExpeditionMapFacade::AnyRewardAvailableToReceive() const { return logbooks->main.IsActive() && logbooks->main.Count(PassState::Ready) > 0; }

bool ExpeditionMapFacade::HasNewEvent() const {
    const auto& saved = state.State().expeditionMapData.OrNew();
    // Until the map has been shown once, nothing counts as new.
    return IsActive() && saved.isWindowShown &&
           std::ranges::any_of(main.OrderedEventIds(), [&](const std::string& id) { return !std::ranges::count(saved.shownEvents, id); });
}

void ExpeditionMapFacade::NoteShown() {
    auto& saved = state.State().expeditionMapData.OrNew();
    saved.isWindowShown = true;
    for (const std::string& id : main.OrderedEventIds())
        if (!std::ranges::count(saved.shownEvents, id)) saved.shownEvents.Add(id);
    if (main.IsActive()) main.SetFlag(openingSeen);
    StateChangedEvent::Fire();
}

// The road of the logbook leads on

std::optional<NextIsland> ExpeditionMapFacade::Next() const {
    const std::string next = NextEventId();
    // This also keeps an empty id from reaching FindEvent below.
    if (!LeadsOn()) return {};
    return NextIsland{"pictures/expedition/" + main.FindEvent(next)->skinId, "ExpeditionMap/ExpeditionMap/Title/" + next,
                      IsNextLocationReady()};
}

void ExpeditionMapFacade::GoThere() {
    if (IsNextLocationReady()) windows.ShowWindow<ExpeditionMapChangeEventWindow>("expedition");
    else if (!NextEventId().empty()) windows.ShowWindow<ExpeditionMapAnnounceWindow>("expedition", NextEventId());
}

void ExpeditionMapFacade::ChangeEvent() {
    if (!IsNextLocationReady()) return Log::Error("You can't complete event if the final reward is unavailable.");
    IslandStage& island = Inject();
    windows.HideAllWindows();
    // The step tests readiness again when it runs.
    change->Require(false);
    // With no island scene there is nothing to leave.
    if (island.Scene()) wayHome.GoHome();
}

}
