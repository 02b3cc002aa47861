#include "core/events/LevelEvents.h"
#include "level/orders/MultiOrder.h"
#include "level/people/CharacterMarker.h"
#include "level/people/Guest.h"
#include "level/session/LevelEventConditionBase.h"
#include "state/conditions/ConditionComparer.h"
#include <algorithm>

namespace velmora {

namespace {

ENUM(OrderAssetType, None, MultiOrder, VariableOrder);

OrderAssetType TypeOf(const IOrder& order) {
    if (!order.Asset()) return OrderAssetType::None;
    if (dynamic_cast<const MultiOrderitemAsset*>(&*order.Asset())) return OrderAssetType::MultiOrder;
    auto* item = dynamic_cast<const OrderItemAsset*>(&*order.Asset());
    return item && item->variants.begin() != item->variants.end() ? OrderAssetType::VariableOrder : OrderAssetType::None;
}

/// Orders of won levels. What is known of one is kept as its name, "FAST|Golden|Guest|Guitar", for arguments like
/// "TargetSpeed:FAST|MEDIUM;GoldenOrdersOnly:true".
class CompleteOrderCondition : public AccumulatingOnWinConditionBase {
public:
    CompleteOrderCondition() { Listen<&CompleteOrderCondition::OnOrderStateChanged>(); }

private:
    void OnOrderStateChanged(const Order_StateChange& e) {
        if (e.state != Order_State::COMPLETE || !e.order) return;
        std::string traits(ToText(e.order->Speed()));
        auto add = [&](std::string_view trait) { (traits += "|") += trait; };
        add(ToText(TypeOf(*e.order)));
        if (e.order->IsGolden()) add("Golden");
        if (e.order->Guest()) {
            add("Guest");
            for (CharacterMark mark : CharacterMarker::MarksOf(*e.order->Guest()->node)) add(ToText(mark));
        }
        RecordForWin(1, traits);
    }

    bool Counts(const ConditionData& condition, std::string_view order) const override {
        using namespace ConditionStringUtils;
        const OrderedMap<std::string, std::string> wanted = ParseSettings(condition.argValue);
        const std::vector<std::string> traits = ParseReasons(order);
        auto has = [&](std::string_view trait) { return std::ranges::count(traits, trait) > 0; };
        auto hasAny = [&]<class E>(const std::vector<E>& values) {
            return values.empty() || std::ranges::any_of(values, [&](E value) { return has(ToText(value)); });
        };
        if (ParseBool(wanted.Get("GuestOrdersOnly", "")) && !has("Guest")) return false;
        if (ParseBool(wanted.Get("GoldenOrdersOnly", "")) && !has("Golden")) return false;
        const auto types = ParseEnumList<OrderAssetType>(wanted.Get("OrderAssetType", ""));
        return (std::ranges::count(types, OrderAssetType::None) || hasAny(types)) &&
               hasAny(ParseEnumList<Order_Speed>(wanted.Get("TargetSpeed", ""))) &&
               hasAny(ParseEnumList<CharacterMark>(wanted.Get("Marks", "")));
    }
};
const ConditionKind completeOrder("LevelEvent_CompleteOrder", &ConditionKind::Make<CompleteOrderCondition>);

/// What orders, and the bonus of a level that was ended early, pay of one kind: "Gold".
template <bool NeedsWin> class EarnObjectiveCondition : public LevelEventConditionBase<NeedsWin> {
public:
    EarnObjectiveCondition() { this->template Listen<&EarnObjectiveCondition::OnRewardReceived>(); }

private:
    void OnRewardReceived(const ObjectivesRewardController_OrderReward_Recieved& e) {
        for (const auto& [type, amount] : e.Reward->Rewards) this->Record(amount, ToText(type));
    }
    bool Counts(const ConditionData& condition, std::string_view type) const override { return condition.argValue == type; }
};
const ConditionKind earn("LevelEvent_EarnObjective", &ConditionKind::Make<EarnObjectiveCondition<false>>);
const ConditionKind earnOnWin("LevelEvent_EarnObjectiveOnWin", &ConditionKind::Make<EarnObjectiveCondition<true>>);

}

}
