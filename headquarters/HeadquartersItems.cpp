/*
 * Connects the wallet to the save of the house. Plain currencies are purses that read and write
 * one count each, driven by a table; prestige points get a purse with a ceiling. Floors, rooms,
 * looks and unlocks have no count of their own: paying one out makes the house take it, and asking
 * for its count asks whether the house has it. MakeHeadquartersItems builds them all around one
 * Headquarters, which they hold by reference and which must outlive them.
 */
#include "headquarters/HeadquartersItems.h"
#include "headquarters/Headquarters.h"
#include "messages/HeadquartersCoinData.h"
#include "messages/HeadquartersData.h"
#include "messages/HeadquartersDecorData.h"
#include "messages/HeadquartersItemUnlockData.h"
#include "messages/HeadquartersLocationData.h"
#include "messages/HeadquartersMergeBanknoteData.h"
#include "messages/HeadquartersMergeEnergyData.h"
#include "messages/HeadquartersPrestigePointData.h"
#include "state/wallet/OneItemWallet.h"
#include "state/wallet/WalletController.h"
#include "state/wallet/WalletEventsHelper.h"
#include <algorithm>

namespace velmora {

namespace {

// One row for each currency: its id, the name reports use, and the way to its place in the save.
// count gives a reference, so the same function serves for reading and for writing.
struct Currency {
    std::string_view item, reported;
    int& (*count)(HeadquartersData& saved);
    bool isOfHouse = false;   // and not of the board in its attic
};
// Purses keep references to these rows, so the table has to live as long as they do.
const Currency currencies[] = {
    {ItemIds::HeadquartersPrestigePoint, "prestige_points",
     [](HeadquartersData& saved) -> int& { return saved.prestigePointData.OrNew().count; }, true},
    {ItemIds::HeadquartersCoin, "headquarters_coins", [](HeadquartersData& saved) -> int& { return saved.coinData.OrNew().count; }, true},
    {ItemIds::HeadquartersMergeEnergy, "merge_energy", [](HeadquartersData& saved) -> int& { return saved.mergeEnergyData.OrNew().count; }},
    {ItemIds::HeadquartersMergeBanknote, "headquarters_merge_banknotes",
     [](HeadquartersData& saved) -> int& { return saved.mergeBanknoteData.OrNew().count; }},
};

/// Where ingredients come from, as reports call it.
std::string SourceOf(const Currency& currency, const WalletFlowMessage& message) {
    static constexpr std::pair<std::string_view, std::string_view> sources[] = {
        {"game_play", "level_win"}, {"purchase", "crystals"}, {"ads", "ads"}, {"chip", "generator"}};
    // Only merge energy is translated: a subSource of "game_play" is reported as "level_win". One
    // that isn't in the table falls through to the message's own source, as with the other
    // currencies.
    if (currency.item == ItemIds::HeadquartersMergeEnergy)
        for (const auto& [subSource, source] : sources)
            if (message.subSource == subSource) return std::string(source);
    return message.source;
}

class HousePurse : public OneItemWallet {
public:
    HousePurse(Headquarters& house, const Currency& currency)
        : OneItemWallet(std::string(currency.item)), house(house), currency(currency) {
        Listen<&HousePurse::Report>(OnInventoryItemChanged);
    }
    int Count() const override { return currency.count(house.Saved()); }

protected:
    void Save(int count) override {
        currency.count(house.Saved()) = count;
        // The two currencies of the attic's board are written to the save without telling the
        // house of a change.
        if (currency.isOfHouse) house.Changed();
    }
    Headquarters& house;

private:
    void Report(const ItemCountDiff& change) {
        reports.SendCurrencyFlowAnalyticsEvent(currency.reported, change.diff, change.newCount,
                                               {SourceOf(currency, change.flowMessage), change.flowMessage.subSource});
    }
    const Currency& currency;
    WalletEventsHelper& reports = Inject();
};

/// Compliments end with the last present. Who has more, because there once were more presents, keeps them.
class PrestigePurse : public HousePurse {
public:
    using HousePurse::HousePurse;

private:
    // How much of a reward still fits under the highest target. With a target of 200 and a count
    // of 190, a reward of 30 gives 10. At a count of 250 the room is held at 0, so nothing is
    // added and nothing is taken away.
    int Taken(const CashData& reward) const {
        const int room = std::max(0, house.data.MaxPrestigeMilestoneTargetPoints() - Count());
        return std::min(reward.GetItemAmount(itemId), room);
    }
    void Save(int count) override {
        // Must come before the count is written, since Count() reads the save and the drop
        // couldn't be seen afterwards.
        if (count < Count()) house.prestige.ForgetAbove(count);
        HousePurse::Save(count);
    }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override { Add(Taken(reward), message); }
    // Uses the same ceiling as Payroll, so that what is foretold is what will be paid.
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override {
        if (const int taken = Taken(reward)) predicted.Add(itemId, taken);
    }
};

/// Floors, rooms, looks, and what is unlocked.
class ActingItems : public IExternalWalletController {
public:
    // The members are set up before the body runs, so the injected wallet can already be used
    // here.
    explicit ActingItems(Headquarters& house) : house(house) { wallet.SubscribeExternalController(*this); }

private:
    static bool IsUnlock(std::string_view id) { return id.starts_with("HQ_") && id.ends_with("_Unlock"); }
    // Any id of the unlock form counts, even if the config doesn't know it. For the rest the
    // config decides, and there ids of rooms and of whole things count as well as floors and
    // looks.
    bool IsOurs(std::string_view id) const { return IsUnlock(id) || house.data.FindFloor(id) || house.data.FindDecor(id); }

    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items()) {
            if (amount <= 0 || !IsOurs(id)) continue;
            // Taken once, whatever the amount: three of the same floor are still one floor.
            house.Take(id);
            const FloorData* floor = house.data.FindFloor(id);
            // FindFloor also answers to a room's id; the comparison keeps a room from being
            // reported as its floor.
            if (floor && floor->id == id) reports.SendCurrencyFlowAnalyticsEvent("headquarters_floor", floor->index, 1, message);
            if (house.data.FindState(id)) reports.SendCurrencyFlowAnalyticsEvent("headquarters_decor", 1, 1, message);
        }
    }
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items())
            if (IsOurs(id)) predicted.Add(id, amount);
    }
    // Gives 1 for what the house has, 0 for what it lacks, and nothing at all for an id that
    // belongs to someone else.
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget&) override {
        if (!IsOurs(id)) return {};
        if (IsUnlock(id)) return house.IsItemUnlocked(std::string(id.substr(0, id.size() - std::string_view("_Unlock").size())));
        const std::string item(id);
        const HeadquartersLocationData& open = house.Saved().locationData.OrNew();
        if (house.data.FindFloor(id)) return open.availableFloors.Contains(item) || open.availableRooms.Contains(item);
        // Can't be null: the id is ours, and unlocks, floors and rooms have been dealt with above.
        const DecorData& decor = *house.data.FindDecor(id);
        const DecorStateData* look = house.data.FindState(id);
        // Looks are gained in order, so earlier ones count as owned. With look 3 on show, looks 0
        // to 3 give 1 and look 4 gives 0. A thing without an entry in the save gives 0 even for
        // its first look.
        return house.Saved().decorData.OrNew().states.Contains(decor.id) && (!look || house.Now(decor).index >= look->index);
    }

    Headquarters& house;
    WalletController& wallet = Inject();
    WalletEventsHelper& reports = Inject();
};

}

std::vector<Owned<IExternalWalletController>> MakeHeadquartersItems(Headquarters& house) {
    std::vector<Owned<IExternalWalletController>> items;
    for (const Currency& currency : currencies) {
        // This one needs its ceiling and has to forget presents when points are taken, which the
        // plain purse doesn't do.
        if (currency.item == ItemIds::HeadquartersPrestigePoint) items.push_back(Make<PrestigePurse>(house, currency));
        else items.push_back(Make<HousePurse>(house, currency));
    }
    items.push_back(Make<ActingItems>(house));
    return items;
}

}
