/*
 * Ties a line of hotels to a live event. From the event's schedule it finds the occurrence that
 * the player has heard of, and derives dates and phase from that. The saved state remembers, by
 * branch id, to which occurrence the line's levels belong; Enter compares this with the event's
 * current id and begins anew when they differ. EventHotelLives ties a set of lives to the same
 * event.
 */
#include "hotels/events/EventHotel.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "messages/PlayerState.h"
#include "meta/levels/LevelInPlay.h"
#include "meta/schedule/LiveEvent.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/WalletController.h"
#include "ui/lobby/EventLobby.h"

namespace velmora {

static const TimeSpan heardOfBefore = TimeSpan::FromDays(1), rememberedFor = TimeSpan::FromDays(3);

// The line must be a row of the hotel branches, since the result of the search is dereferenced
// unchecked.
EventHotel::EventHotel(std::string_view line, LiveEvent& event) : branch(*FindHotelBranch(line)), event(event) {}

EventHotel* EventHotel::Find(std::string_view line) {
    All<EventHotel> all = Inject();
    for (EventHotel& hotel : all)
        if (hotel.branch.id == line) return &hotel;
    return nullptr;
}

// Null also in an event's branch for which no EventHotel is bound.
EventHotel* EventHotel::Here() {
    ProgressControllerFacade& progress = Inject();
    return progress.CurrentProgress().Branch().isOfEvent ? Find(progress.CurrentProgress().Id()) : nullptr;
}

DateTime EventHotel::Now() const { return time.DateTimeNowUtc() + event.Scheduler().DebugTimeOffset(); }

/// The latest that one has heard of.
const LiveopsConfigData* EventHotel::FindOccurrence() const {
    const LiveopsConfigData* latest = nullptr;
    // Asks with the level reached in the core hotel, not in the current one, so the answer does
    // not change when the player enters an event hotel. The last row that fits wins, even if an
    // earlier one is still remembered.
    for (const LiveopsConfigData* row : event.Scheduler().Schedule().GetSchedules(progress[HotelsId::CoreHotelId]->LastLocationLevelId()))
        if (row->StartDateTimeUtc() - heardOfBefore <= Now()) latest = row;
    return latest;
}

GameEventDates EventHotel::Dates() const {
    const LiveopsConfigData* row = FindOccurrence();
    // The empty event id is what Phase reads as Idle.
    if (!row) return {};
    // An event from the 4th to the 8th is heard of on the 3rd and forgotten on the 11th.
    return {row->id, row->StartDateTimeUtc() - heardOfBefore, row->StartDateTimeUtc(), row->EndDateTimeUtc(),
            row->EndDateTimeUtc() + rememberedFor};
}

GameEventPhase EventHotel::Phase() const {
    const GameEventDates dates = Dates();
    return dates.eventId.empty() ? GameEventPhase::Idle : dates.PhaseAt(Now());
}

bool EventHotel::IsOpen() const { return event.IsActive() && !event.IsTimeOver(); }
// Without the first test, a player who was never there would count as a visitor whenever there is
// no occurrence, as both ids would be empty.
bool EventHotel::WasVisited() const { return !LevelsOf().empty() && LevelsOf() == Dates().eventId; }
bool EventHotel::IsInside() const { return progress.IsReady() && progress.CurrentProgress().Id() == branch.id; }
bool EventHotel::IsPlayed() const { return played.Line() == branch.id; }

std::string EventHotel::LevelsOf() const {
    const std::string* eventId = stateProvider.State().eventHotels.Find(std::string(branch.id));
    return eventId ? *eventId : "";
}

void EventHotel::Enter(int house) {
    if (!IsOpen()) return;
    ProgressStrategy& levels = *progress[branch.id];
    // Already in the wanted house, or in any when none is named: nothing to do.
    if (IsInside() && (house < 0 || levels.CurrentLevelId().location == house)) return;
    if (LevelsOf() != event.EventId()) {
        // Comes before the id is saved, so the state names the new occurrence only once the old
        // levels are gone.
        BeginAnew();
        stateProvider.State().eventHotels[std::string(branch.id)] = event.EventId();
        StateChangedEvent::Fire();
    }
    // The location is read after a possible reset, so -1 then leads to where the fresh progress
    // begins.
    levels.SetCurrentLocation(branch.region, house < 0 ? levels.CurrentLevelId().location : house, true);
    MainMenuType lobby{};
    // Only a branch whose id is also a kind of main menu has a lobby to go to.
    if (FromText(branch.id, lobby)) way->Enter(lobby);
}

void EventHotel::Leave() { way->ExitToCore(); }

/// What is left of the last time's coins lapses. The statistics hear of that, so that their sums stay right.
void EventHotel::BeginAnew() {
    const HotelActualCoinStrategy& purse = *coins[branch.id];
    const HotelCoin own{std::string(branch.id), branch.region};
    // Must be read before the reset, which may change the purse.
    const std::optional<int> before = purse.GetAmount(own);
    progress[branch.id]->ResetProgress();
    // With 120 coins before and 50 after, the change is -70. An amount unknown before counts as no
    // change, and nothing is reported.
    const int change = before ? purse.GetAmount(own).value_or(0) - *before : 0;
    if (change != 0) wallet.OnCoinsChanged(branch.region, change, {std::string(CoinsLapsed), std::string(branch.id)});
}

// Lives

EventHotelLives::EventHotelLives(EventHotel& hotel, LivesWalletController& wallet, LivesModelConfig config)
    : EventLivesModel(wallet, std::move(config)), hotel(hotel) {}

void EventHotelLives::Start() {
    Listen<&EventHotelLives::CheckEvent>(hotel.event.OnDataUpdated);
    EventLivesModel::Start();
}

/// As it is saved: before the event is ready, "none yet" would not mean that there is none.
std::string EventHotelLives::CurrentEventId() const { return hotel.event.Scheduler().EventId(); }

}
