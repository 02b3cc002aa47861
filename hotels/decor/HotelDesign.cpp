/*
 * Keeps the look of each room and the brushes of each hotel in the player's saved state, and moves
 * smiles, brushes, looks and presents through the wallet. A won level pays brush items, and the
 * purse made in the constructor turns them into SetBrushes. Buy exchanges the price for a look
 * item, which the same purse turns into SetLook, and that pays the presents that are due. Whether
 * a level earns brushes is settled at its start and used at its end and by the doubling ad.
 * Changes to the saved state end in TellChange, which views listen to.
 */
#include "hotels/decor/HotelDesign.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "hotels/decor/HotelDesignItems.h"
#include "messages/HotelDesignData.h"
#include "messages/HotelDesignHotelData.h"
#include "messages/PlayerState.h"
#include "meta/levels/IObjectivesRewardController.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/LocationInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

// What the data say

static const SettingsEntry<HotelDesignDataSet> designEntry("HotelDesignSettings");

const InteriorStateData* InteriorData::Find(std::string_view state) const { return FindBy(states, state, &InteriorStateData::id); }

void InteriorData::Check() {
    // Shown and IsAllNew take the first and last look without asking whether there is one, so a
    // room without looks is refused here.
    if (states.empty()) throw std::runtime_error(id + " has no look");
    // Sorted so that the front is the look a player finds and the back is the finished one,
    // whatever order the data came in.
    std::ranges::stable_sort(states, {}, &InteriorStateData::index);
}

// The bar of the edit mode takes the first milestone above the progress as the next one, which
// holds only in rising order.
void HotelDesignInfo::Check() { std::ranges::stable_sort(milestones, {}, &DesignMilestoneData::upgradesCount); }

void HotelDesignDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(hotels));
}

static const Installer hotelDesignInstaller("HotelDesignInstaller",
                                            [](Container& c) { c.Single<HotelDesign>().As<IStateControllerInterface>(); });

static const HotelDesignDataSet& DesignData() {
    ApplicationConfig<HotelDesignDataSet>& config = Inject();
    return config.DataSet();
}

// The purse is handed this object while it is still being built. Its constructor just keeps the
// reference, and it must not ask for more than that.
HotelDesign::HotelDesign() : data(DesignData()), items(MakeHotelDesignItems(*this)) {
    Listen<Level_Started, &HotelDesign::OnLevelStarted>();
    Listen<Level_Reset, &HotelDesign::OnLevelReset>();
    Listen<&HotelDesign::OnLevelEnd>();
    Listen<&HotelDesign::OnAd>();
    Listen<LoadingHotelComplete, &HotelDesign::Tell>();
    Listen<State_Loaded, &HotelDesign::Tell>();
}

Task<> HotelDesign::Start() {
    // Until the switch has answered and is on, Here gives nothing. The call after it lets views
    // that were set up earlier catch up.
    co_await remote.Ask();
    OnChanged();
}

// Where there is something to be made new

const HotelDesignInfo* HotelDesign::Of(const std::string& hotel) const { return FindBy(data.hotels, hotel, &HotelDesignInfo::hotelId); }

std::string HotelDesign::CurrentHotel() const {
    const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
    return hotel ? hotel->Name : "";
}

const HotelDesignInfo* HotelDesign::Here() const { return remote.State() == SwitchState::On ? Of(CurrentHotel()) : nullptr; }

state::hotel_design::HotelDesignData& HotelDesign::Saved() const { return state.State().hotelDesignData.OrNew(); }

// Makes the record when there is none, so it is meant for writing. Readers look in hotelDataMap
// with Find instead, and a mere question leaves no record for a hotel.
state::hotel_design::HotelDesignHotelData& HotelDesign::Saved(const std::string& hotel) const {
    auto& saved = Saved().hotelDataMap.OrNew(hotel);
    saved.hotelName = hotel;
    return saved;
}

void HotelDesign::TellChange() {
    StateChangedEvent::Fire();
    OnChanged();
}

// The rooms

const InteriorStateData& HotelDesign::Shown(const HotelDesignInfo& hotel, const InteriorData& room) const {
    const auto* saved = Saved().hotelDataMap.Find(hotel.hotelId);
    const std::string* look = saved ? saved->interiorStates.Find(room.id) : nullptr;
    const InteriorStateData* known = look ? room.Find(*look) : nullptr;
    return known ? *known : room.states.front();
}

// The first room that has this look decides. A room that has gone further counts as well: one at
// index 2 has reached its look 1. An unknown id is logged and counts as not reached, so a look
// that requires it stays closed.
bool HotelDesign::IsReached(const HotelDesignInfo& hotel, const std::string& state) const {
    for (const InteriorData& room : hotel.interiors)
        if (const InteriorStateData* wanted = room.Find(state)) return Shown(hotel, room).index >= wanted->index;
    Log::Error("Required StateId '{0}' was not found.", state);
    return false;
}

const InteriorStateData* HotelDesign::Next(const HotelDesignInfo& hotel, const InteriorData& room) const {
    // The index has to be exactly one higher. With looks 0, 1 and 3 a room would stop at 1, so the
    // data must number them without gaps.
    const auto* next = FindBy(room.states, Shown(hotel, room).index + 1, &InteriorStateData::index);
    if (!next) return nullptr;
    const bool isOpen = std::ranges::all_of(next->requiredStateIds, [&](const std::string& id) { return IsReached(hotel, id); });
    return isOpen ? next : nullptr;
}

std::vector<PlacedThing> HotelDesign::Things() const {
    std::vector<PlacedThing> things;
    const HotelDesignInfo* hotel = Here();
    if (!hotel) return things;
    for (const InteriorData& room : hotel->interiors) {
        PlacedThing& thing = things.emplace_back(PlacedThing{.id = room.id, .look = Shown(*hotel, room).id});
        // A room that is finished or still waits for another keeps an empty next, and callers test
        // that before they look at the price.
        if (const InteriorStateData* next = Next(*hotel, room)) thing.next = {next->id}, thing.price = next->price;
    }
    return things;
}

std::string HotelDesign::Picture(const std::string&, const std::string& look) const {
    // The room plays no part in the path, so two rooms of a hotel with the same look id would
    // share a picture.
    return Format("pictures/renovation/{0}/{1}", CurrentHotel(), look);
}

/// The room, its price and the presents that it brings are one step: whoever is interrupted has all of it, or nothing.
bool HotelDesign::Buy(const std::string& id, const std::string& look) {
    const HotelDesignInfo* hotel = Here();
    if (!hotel) return false;
    const auto* room = FindBy(hotel->interiors, id, &InteriorData::id);
    const InteriorStateData* next = room ? Next(*hotel, *room) : nullptr;
    // The look that was asked for must be the one that is due now. After a purchase, a second tap
    // for the same look finds the following one due and is turned down, so nothing more is
    // charged.
    if (!next || next->id != look) return false;
    // Nothing is written to the room here. The look item reaches the purse's Payroll, and that
    // calls SetLook.
    return wallet.Exchange(next->price, {{LookItem(hotel->hotelId, look), 1}}, {"interior_improvement", id});
}

void HotelDesign::SetLook(const HotelDesignInfo& hotel, const InteriorData& room, const InteriorStateData& look) {
    // A look that already stands sends no event and looks for no presents, so giving the same one
    // again does no harm.
    if (Shown(hotel, room).id == look.id) return;
    Saved(hotel.hotelId).interiorStates[room.id] = look.id;
    analytics.SendEvent("interior_improvement", {{"interior_id", room.id}, {"grade_id", look.id}});
    // The new look has to be saved before this, since presents are measured by Progress, which
    // reads the saved looks. Listeners are told last, when both are in place.
    PayPresents(hotel);
    TellChange();
}

bool HotelDesign::CanAffordAny() const {
    return std::ranges::any_of(Things(), [this](const PlacedThing& thing) { return !thing.next.empty() && wallet.CanAfford(thing.price); });
}

bool HotelDesign::IsAllNew(const HotelDesignInfo& hotel) const {
    // Addresses can be compared because Shown returns a reference into this same list of looks. A
    // hotel without rooms counts as all new, and so earns no brushes.
    return std::ranges::all_of(hotel.interiors, [&](const InteriorData& room) { return &Shown(hotel, room) == &room.states.back(); });
}

// Presents on the way

std::pair<AudioEvent, int> HotelDesign::SoundOf(const std::string&) const {
    const HotelDesignInfo* hotel = Here();
    // Counted from zero: with one new look Progress is 1 and this gives 0, with the third it gives
    // 2.
    return {AudioEvent::ManorRenovated, hotel ? Progress(*hotel) - 1 : 0};
}

int HotelDesign::Progress(const HotelDesignInfo& hotel) const {
    int looks = 0;
    // An index is also the number of steps from the first look, so rooms at 2, 0 and 1 make a
    // progress of 3. A negative index counts as none instead of taking away from other rooms.
    for (const InteriorData& room : hotel.interiors) looks += std::max(0, Shown(hotel, room).index);
    return looks;
}

bool HotelDesign::IsReceived(const HotelDesignInfo& hotel, const DesignMilestoneData& milestone) const {
    const auto* saved = Saved().hotelDataMap.Find(hotel.hotelId);
    const bool* isReceived = saved ? saved->milestones.Find(milestone.index) : nullptr;
    return isReceived && *isReceived;
}

void HotelDesign::PayPresents(const HotelDesignInfo& hotel) {
    for (const DesignMilestoneData& milestone : hotel.milestones) {
        // Every milestone up to the progress is looked at, not just the newest. If the progress
        // jumps from 2 to 5, presents at 3 and at 5 are both paid.
        if (milestone.upgradesCount > Progress(hotel) || milestone.reward.IsEmpty() || IsReceived(hotel, milestone)) continue;
        // Marked before it is paid. A reward that itself holds a look would come back here through
        // SetLook, and must then find this milestone received.
        Saved(hotel.hotelId).milestones[milestone.index] = true;
        wallet.Payroll(milestone.reward, {"hotel_design", Format("{0}_{1}", hotel.hotelId, milestone.index)});
        // The wallet has these already. They are gathered so that TakePresents can hand them to
        // the screen.
        presents.Add(milestone.reward);
    }
}

// Brushes

int HotelDesign::Brushes(const std::string& hotel) const {
    const auto* saved = Saved().hotelDataMap.Find(hotel);
    return saved ? saved->brushCount : 0;
}

int HotelDesign::BrushesHere() const { return Brushes(CurrentHotel()); }

void HotelDesign::SetBrushes(const std::string& hotel, int count, const WalletFlowMessage& message) {
    // The count is the new total, not a change. Analytics gets the difference: from 12 to 17 it is
    // 5, from 20 to 5 it is -15.
    const int before = std::exchange(Saved(hotel).brushCount, count);
    analytics.SendEvent(
        "currency_flow",
        {{"amount", count - before}, {"source", message.source}, {"sub_source", message.subSource}, {"balance", count}, {"type", "brush"}});
    TellChange();
}

bool HotelDesign::AreBrushesEarned() const {
    const HotelDesignInfo* hotel = Here();
    return hotel && !IsAllNew(*hotel);
}

void HotelDesign::OnLevelStarted() {
    // Remembered for the whole level, so the win and the ad after it go by one answer.
    isBrushLevel = AreBrushesEarned();
    earned = 0;
}

void HotelDesign::OnLevelReset() {
    isBrushLevel = false;
    earned = 0;
}

void HotelDesign::OnLevelEnd(const Level_End& level) {
    if (!isBrushLevel || !level.Win) return;
    // Kept after it is paid, because a doubling ad pays the same number once more: 7 for the win
    // and 7 for the ad make 14. After a lost level it is still 0, and the ad adds nothing.
    earned = levelRewards->Total()[ObjectiveType::Smile];
    Earn("win");
}

/// Whoever doubles what he has won doubles his brushes, too.
void HotelDesign::OnAd(const Ads_RewardedEvent& ad) {
    if (ad.Type == AdTypes::DoublingPoints && isBrushLevel) Earn("win_doubled_ad");
}

void HotelDesign::Earn(const char* source) {
    // The brushes go to the hotel where the player is at this moment, and a win without smiles
    // makes no payment.
    if (earned > 0) wallet.Payroll(CashData{{BrushItem(CurrentHotel()), earned}}, {source, source});
}

int HotelDesign::LastEarnedLevelBrushes() const {
    if (earned > 0) return earned;
    // While the level runs nothing has been counted yet, so the smiles collected up to now stand
    // in.
    return isBrushLevel ? levelRewards->Total()[ObjectiveType::Smile] : 0;
}

// What is shown once

bool HotelDesign::IsDone(const std::string& scenario, const std::string& hotel) const {
    // Without a hotel the flag is one for the whole game. A missing record or flag means that it
    // hasn't been shown.
    const auto* saved = hotel.empty() ? nullptr : Saved().hotelDataMap.Find(hotel);
    const bool* isDone = hotel.empty() ? Saved().flags.Find(scenario) : saved ? saved->flags.Find(scenario) : nullptr;
    return isDone && *isDone;
}

void HotelDesign::SetDone(const std::string& scenario, const std::string& hotel) {
    if (hotel.empty()) Saved().flags[scenario] = true;
    else Saved(hotel).flags[scenario] = true;
    TellChange();
}

}
