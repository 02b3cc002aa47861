/*
 * Makes orders for several things in one bubble and prices them part by part. CreateOrder refills
 * the asset from the balance first, because the formulas join the times of the parts, and hands
 * the joined values to the new order. Each arriving thing passes through OnItemReceived, which
 * fixes that part's coins and score at the stage reached. Once no part is open the waiting ends,
 * and GetReward adds up what was fixed.
 */
#include "level/orders/MultiOrder.h"
#include "engine/Log.h"
#include "engine/record/Formula.h"
#include "level/orders/OrdersAssetsList.h"
#include "level/people/Guest.h"
#include "level/stations/ServingStations.h"
#include <algorithm>

namespace velmora {

static const bool multiOrderIsKnown = (Kinds<OrderAsset>::Add<MultiOrderitemAsset>(), true);

void MultiOrderitemAsset::Describe(Fields& f) {
    values.Describe(f);
    f(FIELDS(readyIcon, behaviorAsset, isTimeReduced));
}

// Without a record the options and formulas of an earlier call stay. A name that gives no
// OrderItemAsset is left out, and the others still make an order.
void MultiOrderitemAsset::FillValues() {
    const MultiOrderItemAssetData* data = FindData(Balance().MultiOrderItemAssetsData);
    if (!data) return;
    options.clear();
    for (const std::string& name : data->options) {
        const Ref<OrderAsset> order = orders->GetOrder(name);
        auto* item = order ? dynamic_cast<OrderItemAsset*>(&*order) : nullptr;
        if (!item) {
            Log::Error("{0} is not for one thing, and can't be a part of {1}", name, Name);
            continue;
        }
        item->FillValues();
        options.push_back(item);
    }
    if (!FromText(data->Servant, values.servant)) Log::Error("{0}: there is no servant {1}", Name, data->Servant);
    if (!FromText(data->bonusMode, bonusMode)) Log::Error("{0}: there is no bonus {1}", Name, data->bonusMode);
    timeFormula = data->timeFormula;
    timeBonus = data->timeBonus;
}

// The formula gets each part's time under its position as text: parts of 20 and 30 seconds go in
// as "0" = 20 and "1" = 30.
float MultiOrderitemAsset::Calculate(const std::string& formula, float OrderTimeConfig::*stage) const {
    OrderedMap<std::string, double> times;
    for (std::size_t i = 0; i < options.size(); ++i) times[std::to_string(i)] = options[i]->TimeConfig().*stage;
    return float(Evaluate(formula, times));
}

Owned<IOrder> MultiOrderitemAsset::CreateOrder(Guest& guest) {
    FillValues();
    if (options.empty()) return nullptr;
    values.config = {Calculate(timeFormula.Fast, &OrderTimeConfig::fast), Calculate(timeFormula.Medium, &OrderTimeConfig::medium),
                     Calculate(timeFormula.Slow, &OrderTimeConfig::slow)};
    auto order = Make<MultiOrder>(*this);
    order->Initialize(guest, *this, values);
    order->ExternalBehavior = behaviorAsset;
    return order;
}

MultiOrder::MultiOrder(MultiOrderitemAsset& asset) : asset(asset) {
    takesAllAtOnce = true;
    for (const Ref<OrderItemAsset>& option : asset.options) {
        items.push_back({option});
        wanted.push_back(option->itemTypes.at(0));
    }
}

std::vector<std::string> MultiOrder::Icons() const {
    std::vector<std::string> icons;
    for (const RecievedItemsInfo& info : items) icons.push_back(info.Recieved ? asset.readyIcon : info.Asset->Values().icon);
    return icons;
}

OrderTimeConfig MultiOrder::CalculateTimes() const {
    return timeCalculator.Calculate(values.config, asset.LevelTimeReduce(&LevelInfo::DoubleOrdersTimeReduce));
}

Ref<IGuestBubble> MultiOrder::TakeBubble(IBubblePools& pools) const {
    return items.size() == 2 ? pools.GetBubble(BubbleType::Double) : ServedOrder::TakeBubble(pools);
}

// Takes the first open part of that kind, so two equal parts need two deliveries. Receive must run
// before GiveTimeBonus: the bonus turns the clock back, and the thing would be paid by an earlier
// stage than that of its arrival.
void MultiOrder::OnItemReceived(const ItemType& type, const Ref<Node>& item) {
    auto info = std::ranges::find_if(items, [&](const RecievedItemsInfo& i) { return !i.Recieved && i.Asset->itemTypes[0] == type; });
    if (info != items.end()) Receive(*info);
    Receiver()->Remove(type);
    if (Bubble()) Bubble()->UpdateIcons();
    TakeInHand(item);
    GiveTimeBonus();
    if (std::ranges::all_of(items, &RecievedItemsInfo::Recieved)) EndWaiting("all-items-received");
    else Guest()->RoutineBehavior->Send("item-received");
}

// Float takes off timeBonus seconds: 12 waited with a bonus of 5 become 7. Zone sets the clock to
// the length of the fast stage from SLOW, and to zero from the others.
void MultiOrder::GiveTimeBonus() {
    if (asset.bonusMode == TimeBonus::Float) clock -= asset.timeBonus;
    if (asset.bonusMode == TimeBonus::Zone) clock = Speed() == Order_Speed::SLOW ? Config().fast : 0;
}

void MultiOrder::Receive(RecievedItemsInfo& info) {
    const OrderValues& one = info.Asset->Values();
    info.Recieved = true;
    info.Reward.Set(ObjectiveType::Gold, Modified(ObjectiveType::Gold, one.rewardConfig.GetReward(StageOfClock())));
    info.Reward.Set(ObjectiveType::ScorePoints,
                    Modified(ObjectiveType::ScorePoints, one.scorePointsRewardConfig.GetReward(StageOfClock())));
}

// Parts that have come keep the price of their arrival; RecieveAllItems would set it anew.
void MultiOrder::FillAllUnreceivedItemInfos() {
    for (RecievedItemsInfo& info : items)
        if (!info.Recieved) Receive(info);
}

void MultiOrder::RecieveAllItems() {
    for (RecievedItemsInfo& info : items) Receive(info);
}

// Coins and score are the sum of the parts, so 10 and 15 coins pay 25. The objectives listed in
// the loop are taken from the order as a whole.
OrderReward MultiOrder::GetReward() {
    OrderReward all;
    for (const RecievedItemsInfo& info : items) all = all + info.Reward;
    const OrderReward ofAll = ServedOrder::GetReward();
    for (ObjectiveType type : {ObjectiveType::Likes, ObjectiveType::Fireworks, ObjectiveType::Pearls, ObjectiveType::DeliveryPoints})
        all.Set(type, ofAll[type]);
    return all;
}

}
