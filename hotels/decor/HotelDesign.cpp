#include "hotels/decor/HotelDesign.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "level/goals/ObjectiveSkinController.h"
#include "level/goals/ObjectivesRewardController.h"
#include "messages/HotelDesignData.h"
#include "messages/HotelDesignHotelData.h"
#include "messages/PlayerState.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/LocationInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/IExternalWalletController.h"
#include "state/wallet/WalletController.h"
#include "ui/items/ItemVisualData.h"
#include <algorithm>

namespace velmora {

static constexpr std::string_view designFamily = "HotelDesign_Hotel[", brushEnd = "]_HotelBrush", lookStart = "]_InteriorState[";

/// "HotelDesign_Hotel[MapleManor]_HotelBrush" and "HotelDesign_Hotel[MapleManor]_InteriorState[Roof_1]".
struct DesignItem {
    explicit DesignItem(std::string_view id) {
        if (!id.starts_with(designFamily)) return;
        id.remove_prefix(designFamily.size());
        hotel = id.substr(0, id.find(']'));
        id.remove_prefix(std::min(hotel.size(), id.size()));
        isBrush = !hotel.empty() && id == brushEnd;
        if (id.starts_with(lookStart) && id.ends_with(']')) look = id.substr(lookStart.size(), id.size() - lookStart.size() - 1);
    }
    std::string hotel, look;
    bool isBrush = false;
};

std::string HotelDesign::BrushItem(const std::string& hotel) { return std::string(designFamily) + hotel + std::string(brushEnd); }

// What the data say

static const SettingsEntry<HotelDesignDataSet> designEntry("HotelDesignSettings");

const InteriorStateData* InteriorData::Find(std::string_view state) const {
    const auto found = std::ranges::find(states, state, &InteriorStateData::id);
    return found == states.end() ? nullptr : &*found;
}

void InteriorData::Check() {
    if (states.empty()) throw std::runtime_error(id + " has no look");
    std::ranges::stable_sort(states, {}, &InteriorStateData::index);
}

void HotelDesignInfo::Check() { std::ranges::stable_sort(milestones, {}, &DesignMilestoneData::upgradesCount); }

void HotelDesignDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(hotels));
}

/// Brushes are counted. A look is no thing that one keeps: whoever gets it finds the room changed.
class HotelDesign::Purse : public IExternalWalletController {
public:
    explicit Purse(HotelDesign& design) : design(design) {
        WalletController& wallet = Inject();
        wallet.SubscribeExternalController(*this);
    }

    bool CanAfford(const CashData& price, const WalletTarget&) override {
        return std::ranges::all_of(price.Items(), [this](const auto& entry) {
            if (!entry.key.starts_with("HotelDesign_")) return true;
            const DesignItem item(entry.key);
            return item.isBrush && design.Brushes(item.hotel) >= entry.value;
        });
    }
    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override {
        if (!CanAfford(price, target)) return false;
        for (const auto& [id, amount] : price.Items()) AddBrushes(DesignItem(id), -amount, message);
        return true;
    }
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) override {
        for (const auto& [id, amount] : price.Items()) AddBrushes(DesignItem(id), amount, message);
    }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items()) {
            const DesignItem item(id);
            AddBrushes(item, amount, message);
            const HotelDesignInfo* hotel = item.look.empty() ? nullptr : design.Of(item.hotel);
            if (!hotel) continue;
            for (const InteriorData& room : hotel->interiors)
                if (const InteriorStateData* look = room.Find(item.look)) design.SetLook(*hotel, room, *look);
        }
    }
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items())
            if (DesignItem(id).isBrush) predicted.Add(id, amount);
    }
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget&) override {
        const DesignItem item(id);
        if (item.isBrush) return design.Brushes(item.hotel);
        const HotelDesignInfo* hotel = item.look.empty() ? nullptr : design.Of(item.hotel);
        return hotel ? std::optional(int(design.IsReached(*hotel, item.look))) : std::nullopt;
    }

private:
    void AddBrushes(const DesignItem& item, int difference, const WalletFlowMessage& message) {
        if (!item.isBrush || difference == 0) return;
        const int count = std::max(0, design.Brushes(item.hotel) + difference);
        design.SetBrushes(item.hotel, count, message);
        OnInventoryItemChanged({BrushItem(item.hotel), count, difference, message});
    }
    HotelDesign& design;
};

struct HotelDesignVisualDataProvider : IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view) override {
        if (!DesignItem(itemId).isBrush) return {};
        return ItemVisualData{.SpriteBig = "pictures/icons/brush",
                              .SpriteSmall = "pictures/icons/brush",
                              .TooltipKey = "RenovationHotel/Brush/Tooltip/Desc",
                              .CounterText = Format("x{0}", count)};
    }
};

/// Where smiles are brushes, the level's goals say so.
struct HotelDesignSmileReskinController : Object, IObjectiveReskin {
    HotelDesignSmileReskinController() { Listen<&HotelDesignSmileReskinController::Tell>(design.OnChanged); }
    ObjectivesConfigType Skin() const override { return ObjectivesConfigType::HotelDesign; }
    bool IsActive() const override { return design.Here(); }
    void Tell() { DataUpdated(); }
    HotelDesign& design = Inject();
};

static const Installer hotelDesignInstaller("HotelDesignInstaller", [](Container& c) {
    c.Single<HotelDesign>().As<IStateControllerInterface>();
    c.Single<HotelDesignVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<HotelDesignSmileReskinController>().As<IObjectiveReskin>();
});

static const HotelDesignDataSet& DesignData() {
    ApplicationConfig<HotelDesignDataSet>& config = Inject();
    return config.DataSet();
}

HotelDesign::HotelDesign() : data(DesignData()), purse(Make<Purse>(*this)) {
    Listen<Level_Started, &HotelDesign::OnLevelStarted>();
    Listen<Level_Reset, &HotelDesign::OnLevelReset>();
    Listen<&HotelDesign::OnLevelEnd>();
    Listen<&HotelDesign::OnAd>();
    Listen<LoadingHotelComplete, &HotelDesign::Tell>();
    Listen<State_Loaded, &HotelDesign::Tell>();
}

Task<> HotelDesign::Start() {
    co_await remote.Ask();
    OnChanged();
}

// Where there is something to be made new

const HotelDesignInfo* HotelDesign::Of(const std::string& hotel) const {
    const auto found = std::ranges::find(data.hotels, hotel, &HotelDesignInfo::hotelId);
    return found == data.hotels.end() ? nullptr : &*found;
}

std::string HotelDesign::CurrentHotel() const {
    const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
    return hotel ? hotel->Name : "";
}

const HotelDesignInfo* HotelDesign::Here() const { return remote.State() == SwitchState::On ? Of(CurrentHotel()) : nullptr; }

state::hotel_design::HotelDesignData& HotelDesign::Saved() const { return state.State().hotelDesignData.OrNew(); }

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

bool HotelDesign::IsReached(const HotelDesignInfo& hotel, const std::string& state) const {
    for (const InteriorData& room : hotel.interiors)
        if (const InteriorStateData* wanted = room.Find(state)) return Shown(hotel, room).index >= wanted->index;
    Log::Error("Required StateId '{0}' was not found.", state);
    return false;
}

const InteriorStateData* HotelDesign::Next(const HotelDesignInfo& hotel, const InteriorData& room) const {
    const auto next = std::ranges::find(room.states, Shown(hotel, room).index + 1, &InteriorStateData::index);
    if (next == room.states.end()) return nullptr;
    const bool isOpen = std::ranges::all_of(next->requiredStateIds, [&](const std::string& id) { return IsReached(hotel, id); });
    return isOpen ? &*next : nullptr;
}

std::vector<PlacedThing> HotelDesign::Things() const {
    std::vector<PlacedThing> things;
    const HotelDesignInfo* hotel = Here();
    if (!hotel) return things;
    for (const InteriorData& room : hotel->interiors) {
        PlacedThing& thing = things.emplace_back(PlacedThing{.id = room.id, .look = Shown(*hotel, room).id});
        if (const InteriorStateData* next = Next(*hotel, room)) thing.next = {next->id}, thing.price = next->price;
    }
    return things;
}

std::string HotelDesign::Picture(const std::string&, const std::string& look) const {
    return Format("pictures/renovation/{0}/{1}", CurrentHotel(), look);
}

/// The room, its price and the presents that it brings are one step: whoever is interrupted has all of it, or nothing.
bool HotelDesign::Buy(const std::string& id, const std::string& look) {
    const HotelDesignInfo* hotel = Here();
    if (!hotel) return false;
    const auto room = std::ranges::find(hotel->interiors, id, &InteriorData::id);
    const InteriorStateData* next = room == hotel->interiors.end() ? nullptr : Next(*hotel, *room);
    if (!next || next->id != look) return false;
    const CashData bought{{Format("HotelDesign_Hotel[{0}]_InteriorState[{1}]", hotel->hotelId, look), 1}};
    return wallet.Exchange(next->price, bought, {"interior_improvement", id});
}

void HotelDesign::SetLook(const HotelDesignInfo& hotel, const InteriorData& room, const InteriorStateData& look) {
    if (Shown(hotel, room).id == look.id) return;
    Saved(hotel.hotelId).interiorStates[room.id] = look.id;
    analytics.SendEvent("interior_improvement", {{"interior_id", room.id}, {"grade_id", look.id}});
    PayPresents(hotel);
    TellChange();
}

bool HotelDesign::CanAffordAny() const {
    return std::ranges::any_of(Things(), [this](const PlacedThing& thing) { return !thing.next.empty() && wallet.CanAfford(thing.price); });
}

// Presents on the way

int HotelDesign::Progress(const HotelDesignInfo& hotel) const {
    int looks = 0;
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
        if (milestone.upgradesCount > Progress(hotel) || milestone.reward.IsEmpty() || IsReceived(hotel, milestone)) continue;
        Saved(hotel.hotelId).milestones[milestone.index] = true;
        wallet.Payroll(milestone.reward, {"hotel_design", Format("{0}_{1}", hotel.hotelId, milestone.index)});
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
    const int before = std::exchange(Saved(hotel).brushCount, count);
    analytics.SendEvent(
        "currency_flow",
        {{"amount", count - before}, {"source", message.source}, {"sub_source", message.subSource}, {"balance", count}, {"type", "brush"}});
    TellChange();
}

void HotelDesign::OnLevelStarted() {
    isBrushLevel = Here();
    earned = 0;
}

void HotelDesign::OnLevelReset() {
    isBrushLevel = false;
    earned = 0;
}

void HotelDesign::OnLevelEnd(const Level_End& level) {
    if (!isBrushLevel || !level.Win) return;
    earned = levelRewards->TotalReward[ObjectiveType::Smile];
    Earn("win");
}

/// Whoever doubles what he has won doubles his brushes, too.
void HotelDesign::OnAd(const Ads_RewardedEvent& ad) {
    if (ad.Type == AdTypes::DoublingPoints && isBrushLevel) Earn("win_doubled_ad");
}

void HotelDesign::Earn(const char* source) {
    if (earned > 0) wallet.Payroll(CashData{{BrushItem(CurrentHotel()), earned}}, {source, source});
}

int HotelDesign::LastEarnedLevelBrushes() const {
    if (earned > 0) return earned;
    return isBrushLevel ? levelRewards->TotalReward[ObjectiveType::Smile] : 0;
}

// What is shown once

bool HotelDesign::IsDone(const std::string& scenario, const std::string& hotel) const {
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
