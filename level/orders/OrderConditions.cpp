/*
 * Counts finished orders, earnings, whole menus and smiles for conditions and quests. Each
 * Counting pairs event handlers with an object built from the filter text, and a handler returns
 * how much the event adds. OrderFilter decides which orders matter, and EarnedFilter builds on it
 * to add amounts. Menu and Delighted also remember things between events, so they start afresh
 * with the level. The handlers rely on the order's reward being stored before Order_StateChange is
 * fired.
 */
#include "core/events/LevelEvents.h"
#include "level/orders/MoveInOrder.h"
#include "level/orders/MultiOrder.h"
#include "level/people/CharacterMarker.h"
#include "level/people/Guest.h"
#include "level/stations/Suite.h"
#include "state/conditions/Counting.h"
#include "state/wallet/BoostersController.h"

namespace velmora {

namespace {

ENUM(OrderAssetType, None, MultiOrder, VariableOrder);

// A MultiOrder is told by the class of its asset, a VariableOrder by an item that has variants. A
// plain item, a room and an order without an asset give None.
OrderAssetType TypeOf(const IOrder& order) {
    if (!order.Asset()) return OrderAssetType::None;
    if (dynamic_cast<const MultiOrderitemAsset*>(&*order.Asset())) return OrderAssetType::MultiOrder;
    auto* item = dynamic_cast<const OrderItemAsset*>(&*order.Asset());
    return item && item->variants.begin() != item->variants.end() ? OrderAssetType::VariableOrder : OrderAssetType::None;
}

/// "TargetOrders:Tea|Toast;TargetSpeed:FAST;OrderAssetType:MultiOrder;Marks:Guitar;GuestOrdersOnly:true;GoldenOrdersOnly:true"
struct OrderFilter {
    explicit OrderFilter(const CountingFilter& filter)
        : names(filter.Names("TargetOrders")),
          speeds(filter.Values<Order_Speed>("TargetSpeed")),
          types(filter.Values<OrderAssetType>("OrderAssetType")),
          marks(filter.Values<CharacterMark>("Marks")),
          guestOrdersOnly(filter.Is("GuestOrdersOnly")),
          goldenOrdersOnly(filter.Is("GoldenOrdersOnly")) {
        // None empties the whole list, even when other types stand beside it.
        if (std::ranges::count(types, OrderAssetType::None)) types.clear();
    }

    bool IsNamed(const auto& asset) const { return IsWanted(names, asset ? asset->Name : ""); }
    /// Of several things one is enough.
    bool HasNamed(const IOrder& order) const {
        auto* several = dynamic_cast<const MultiOrder*>(&order);
        if (IsNamed(order.Asset())) return true;
        return several && std::ranges::any_of(several->AllItemsInfo(), [this](const auto& item) { return IsNamed(item.Asset); });
    }
    bool Accepts(const Order_StateChange& e) const {
        if (e.state != Order_State::COMPLETE || !e.order) return false;
        const IOrder& order = *e.order;
        if (!IsWanted(speeds, order.Speed()) || !IsWanted(types, TypeOf(order)) || !HasNamed(order)) return false;
        if (goldenOrdersOnly && !order.IsGolden()) return false;
        // Without a guest there are no marks to look at, so the order passes only if the filter
        // asks for neither marks nor guests. The line below may then use the guest.
        if (!order.Guest()) return !guestOrdersOnly && marks.empty();
        return marks.empty() || CharacterMarker::HasAnyMark(*order.Guest()->node, marks);
    }

    std::vector<std::string> names;
    std::vector<Order_Speed> speeds;
    std::vector<OrderAssetType> types;
    std::vector<CharacterMark> marks;
    bool guestOrdersOnly, goldenOrdersOnly;
};
const Counting completed("CompleteOrder", [](const Order_StateChange& e, const OrderFilter& wanted) -> int { return wanted.Accepts(e); });
const QuestCounting completeOrder("LevelEvent_CompleteOrder", "CompleteOrder", "RequireWin:true");

/// What such orders earn of one kind: "Gold". With "Bonus:true" also what a level pays that was ended early.
struct EarnedFilter : OrderFilter {
    explicit EarnedFilter(const CountingFilter& filter) : OrderFilter(filter), type(filter.Text("")), withBonus(filter.Is("Bonus")) {}
    int Amount(const OrderReward& reward) const {
        ObjectiveType wanted{};
        // A name that is no objective earns 0.
        return FromText(type, wanted) ? reward[wanted] : 0;
    }
    /// As it will be paid in a moment.
    int Amount(const IOrder& order) const {
        // The stored reward does not yet have the booster's income factor, which applies to coins
        // alone: 40 coins with a factor of 2 count as 80, while 40 score points stay 40.
        const bool isGold = type == ToText(ObjectiveType::Gold);
        return RewardOf(order) * (isGold ? boosters->IncomeFactor(order.UsedBooster()) : 1);
    }
    int RewardOf(const IOrder& order) const {
        auto* several = dynamic_cast<const MultiOrder*>(&order);
        // When the order itself is wanted, its whole reward counts. Otherwise only the named parts
        // do: with "Tea" wanted, an order of tea for 10 coins and toast for 15 gives 10.
        if (!several || IsNamed(order.Asset())) return Amount(order.Reward());
        int amount = 0;
        for (const MultiOrder::RecievedItemsInfo& item : several->AllItemsInfo())
            if (IsNamed(item.Asset)) amount += Amount(item.Reward);
        return amount;
    }
    std::string type;
    bool withBonus;
    Lazy<BoostersController> boosters = Inject();
};
const Counting earned(
    "EarnObjective", [](const Order_StateChange& e, const EarnedFilter& wanted) { return wanted.Accepts(e) ? wanted.Amount(*e.order) : 0; },
    [](const ObjectivesRewardController_OrderReward_Recieved& e, const EarnedFilter& wanted) {
        // Counts only the extra bonus here; the orders themselves were counted by the handler
        // above.
        return wanted.withBonus && e.IsExtraBonus && e.Reward ? wanted.Amount(*e.Reward) : 0;
    });
const QuestCounting earn("LevelEvent_EarnObjective", "EarnObjective", "Bonus:true");
const QuestCounting earnOnWin("LevelEvent_EarnObjectiveOnWin", "EarnObjective", "Bonus:true;RequireWin:true");

/// "Tea|Toast": a level in which each of them was served.
struct Menu {
    explicit Menu(const CountingFilter& filter) : all(filter.Names("")), missing(all) {}
    const std::vector<std::string> all;
    std::vector<std::string> missing;
};
// Each served order strikes its name off the missing ones, and the level counts 1 at its end if
// none is left. With "Tea|Toast", two teas still leave Toast missing and give 0.
const Counting wholeMenu(
    "CompleteAllOrdersOnLevel",
    [](const Level_Started&, Menu& menu) {
        menu.missing = menu.all;
        return 0;
    },
    [](const Order_StateChange& e, Menu& menu) {
        if (e.state == Order_State::COMPLETE && e.order && e.order->Asset()) std::erase(menu.missing, e.order->Asset()->Name);
        return 0;
    },
    [](const Level_End&, const Menu& menu) -> int { return menu.missing.empty(); });

/// A smile from a guest who was delighted before, fast: by something to eat, "Tea|Toast", or by his room, "SuiteTypes:standard".
struct Delighted {
    explicit Delighted(const CountingFilter& filter) : names(filter.Names("")), suites(filter.Names("SuiteTypes")) {}

    bool IsDelighting(const IOrder& order) const {
        if (order.Speed() != Order_Speed::FAST) return false;
        // Without suite types the fast order must be one of the names, and its guest not yet on
        // the list. With them the names are ignored, and a guest moving into a room of a listed
        // kind is what delights.
        if (suites.empty())
            return order.Asset() && std::ranges::count(names, order.Asset()->Name) && !std::ranges::count(guests, order.Guest());
        auto* stay = dynamic_cast<const MoveInOrder*>(&order);
        return stay && !stay->IsMoveOut() && order.Guest()->Suite() && std::ranges::count(suites, order.Guest()->Suite()->type.key);
    }
    // The delighting order only puts the guest on the list and counts 0. A later order of his that
    // earns a smile counts 1 and takes him off, so he must be delighted again before another can
    // count. If it earns no smile, he stays on the list.
    int Serve(const Order_StateChange& e) {
        if (e.state != Order_State::COMPLETE || !e.order || !e.order->Guest()) return 0;
        if (IsDelighting(*e.order)) return guests.push_back(e.order->Guest()), 0;
        auto smiling = std::ranges::find(guests, e.order->Guest());
        if (smiling == guests.end() || e.order->Reward()[ObjectiveType::Smile] <= 0) return 0;
        guests.erase(smiling);
        return 1;
    }
    int Forget() { return guests.clear(), 0; }

    std::vector<std::string> names, suites;
    std::vector<Ref<Guest>> guests;
};
// Clearing at both ends of a level keeps a guest of one level from counting in the next.
const Counting smiles(
    "SmileAfter", [](const Order_StateChange& e, Delighted& guests) { return guests.Serve(e); },
    [](const Level_Started&, Delighted& guests) { return guests.Forget(); },
    [](const Level_End&, Delighted& guests) { return guests.Forget(); });

}

}
