/*
 * Ties the hotel of the race and its tickets to the shared classes for event hotels and lives.
 * Numbers come from the config data set and the saved counters from the race's server data model,
 * while counting and refilling are left to EventHotelLives, which asks back through the overrides
 * here. The model remembers one thing of its own: how full the stock was when the player last left
 * the hotel. HaveComeBack compares the present stock with that, and the hotel reports the result
 * as something waiting there.
 */
#include "events/grandprix/GrandPrixTicketsModel.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "events/grandprix/GrandPrixConfigDataSet.h"
#include "events/grandprix/GrandPrixPersonalRewards.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "events/grandprix/GrandPrixWindows.h"
#include "messages/GrandPrixData.h"
#include "state/wallet/BuffController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

GrandPrixHotel::GrandPrixHotel(GrandPrixServerDataModel& race) : EventHotel("GrandPrix", race) {}

bool GrandPrixHotel::HasPresents() const {
    // Fetched at the call and not held as members: the tickets model takes this hotel in its own
    // constructor, so a member here would close a circle of injections.
    GrandPrixPersonalRewardsModel& presents = Inject();
    GrandPrixTicketsModel& tickets = Inject();
    return !presents.Waiting().IsEmpty() || tickets.HaveComeBack();
}

bool GrandPrixHotel::ShowRules() {
    WindowManager& windows = Inject();
    windows.ShowWindow<GrandPrixRulesWindow>("lobby");
    return true;
}

static LivesModelConfig ConfigOf(const GrandPrixConfigDataSet& settings) {
    // A refill costs the price of one ticket times the tickets in it: 6 crystals and 5 tickets
    // make 30.
    return {.ticketsCooldownSeconds = settings.ticketsCooldownSeconds,
            .restoreCountThreshold = settings.restoreTicketsCount,
            .freeLivesCountAtStart = 1,
            .restoreLivesPrice = settings.ticketPriceInCrystals * settings.ticketsAmountForCrystals,
            .restoreLivesCount = settings.ticketsAmountForCrystals};
}

GrandPrixTicketsModel::GrandPrixTicketsModel(GrandPrixHotel& hotel, TicketsWalletController& wallet,
                                             ApplicationConfig<GrandPrixConfigDataSet>& settings)
    : EventHotelLives(hotel, wallet, ConfigOf(settings.DataSet())), settings(settings.DataSet()) {
    // The members that the overrides read exist by now. In the base constructor they would not,
    // and the overrides would not be reached yet.
    Start();
    Listen<&GrandPrixTicketsModel::OnBuffSet>();
    Listen<ExitToCore, &GrandPrixTicketsModel::OnDriveHome>();
}

TicketsCountState GrandPrixTicketsModel::CountState() const {
    // Full is tested first, since a full stock is above zero as well.
    if (IsMaxLives()) return TicketsCountState::Max;
    return GetLivesCount() > 0 ? TicketsCountState::Some : TicketsCountState::Zero;
}

bool GrandPrixTicketsModel::HaveComeBack() const {
    // Compares by the order Zero, Some, Max. From none to one ticket counts, and so does reaching
    // the limit, but from one to two of five does not.
    return hotel.WasVisited() && !hotel.IsInside() && race.IsInProgress() && CountState() > stateAfterVisit;
}

std::string GrandPrixTicketsModel::ShopTitle() const {
    return Format("TournamentGrandPriz/GrandPriz/NoTickets/{0}", CanStartLevel() ? "BuyTicketsTitle" : "Title");
}

void GrandPrixTicketsModel::OnDriveHome() {
    // Leaving some other place must not overwrite what was remembered at this hotel.
    if (hotel.IsInside()) stateAfterVisit = CountState();
}

LivesProfile GrandPrixTicketsModel::Saved() const {
    auto& saved = race.Saved();
    return {saved.freeTicketsCount, saved.ticketRestoreStartUnixSeconds, saved.ticketsLastTournamentId};
}

std::string GrandPrixTicketsModel::CurrentEventId() const {
    // While the race is unknown the saved id is returned, so it looks like the same event as
    // before. An empty id means that it is known that no race is running.
    if (!race.IsKnown()) return Saved().livesLastEventId;
    return race.IsInProgress() ? race.Scheduler().EventId() : "";
}

int GrandPrixTicketsModel::GetRestoreLivesCountThreshold() const {
    int most = settings.restoreTicketsCount;
    // The buffs add up: with 5 tickets and a buff value of 2, one makes room for 7 and both for 9.
    for (const BuffName room : {BuffName::GrandprixTicketsIncrease, BuffName::GrandprixTicketsSecondIncrease})
        if (buffs.IsBuffActive(room)) most += settings.ticketsIncreaseBuffValue;
    return most;
}

void GrandPrixTicketsModel::OnBuffSet(const Buff_HadSet& buff) {
    // The limit above depends on these two buffs alone, so others need no recount.
    if (buff.Name != BuffName::GrandprixTicketsIncrease && buff.Name != BuffName::GrandprixTicketsSecondIncrease) return;
    RestoreLives();
    OnDataUpdated();
}

}
