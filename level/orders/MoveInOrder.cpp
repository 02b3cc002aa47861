/*
 * Lets a guest check in or out at a reception desk, and reckons what that earns. The asset holds
 * the rules: suitesRewards leads from a suite's type to the upgrade whose tier gives coins,
 * patience and whether it is a joker. The order holds the state of one guest: InitBehavior settles
 * the direction and the desk, TryMoveIn the suite, and GetReward passes these to the asset as a
 * Stay. OnEnd releases the desk.
 */
#include "level/orders/MoveInOrder.h"
#include "core/EventManager.h"
#include "engine/Log.h"
#include "level/orders/ObjectivesRewardModifier.h"
#include "level/orders/Patience.h"
#include "level/people/Guest.h"
#include "level/stations/Interactable.h"
#include "level/stations/ServingStations.h"
#include "level/stations/Suite.h"
#include "ui/scenes/Waypoint.h"

namespace velmora {

static const bool moveInOrderIsKnown = (Kinds<OrderAsset>::Add<MoveInAsset>(), true);

void MoveInAsset::Describe(Fields& f) {
    GuestRoutineOrder::Describe(f);
    f(FIELDS(MatchKeyColorName, suitesRewards, correctSuiteType, ignoredSuiteTypes, notAvailableHint, moveOut, InWaypoint, OutWaypoint));
}

void MoveInAsset::FillValues() {
    GuestRoutineOrder::FillValues();
    const auto* data = static_cast<const MoveInData*>(GetData());
    if (!data) return;
    correctSuiteType.key = data->correctSuiteType;
    moveOut = data->moveOut;
    // A list in the data replaces the asset's own; an empty one leaves it as it is.
    if (data->IgnoredSuiteTypes.empty()) return;
    ignoredSuiteTypes.clear();
    for (const std::string& type : data->IgnoredSuiteTypes) ignoredSuiteTypes.push_back({type});
}

Owned<RoutineOrder> MoveInAsset::MakeOrder() const { return Make<MoveInOrder>(); }

// A type outside suitesRewards gives null without an error; a missing upgrade or tier is logged.
const UpgradeTierData* MoveInAsset::GetSuiteTier(const SuiteType& type) const {
    const std::string* upgradeId = suitesRewards.Find(type.key);
    return upgradeId ? GetUpgradeTierData(*upgradeId) : nullptr;
}

bool MoveInAsset::IsJokerSuite(const SuiteType& type) const {
    const UpgradeTierData* tier = GetSuiteTier(type);
    return tier && tier->IsJokerSuite;
}

OrderRewardConfig MoveInAsset::GetSuiteReward(const SuiteType& type, bool withBonus) const {
    const UpgradeTierData* tier = GetSuiteTier(type);
    // Without a tier or an income for this type, the asset's own coins count. The bonus comes on
    // top either way.
    const OrderRewardConfig reward = tier && tier->CoinsIncome ? Reward(*tier->CoinsIncome) : values.rewardConfig;
    return withBonus ? reward + Balance().GetBonusValue(type.key) : reward;
}

// A joker earns the bonus in whatever suite, and the first type in suitesRewards stands in for one
// that is not listed there. Otherwise an unlisted type leaves the coins as they were, and the
// bonus goes to the correct type, or to a joker suite when the guest moves in.
OrderRewardConfig MoveInAsset::GetStayReward(const OrderRewardConfig& own, const Stay& stay) const {
    const bool isKnown = suitesRewards.Has(stay.type.key);
    if (stay.hasJoker && !suitesRewards.IsEmpty()) return GetSuiteReward(isKnown ? stay.type : SuiteType{suitesRewards.begin()->key}, true);
    if (!isKnown) return own;
    return GetSuiteReward(stay.type, stay.type == correctSuiteType || (!stay.moveOut && IsJokerSuite(stay.type)));
}

// Before modifiers, moving into the correct suite earns the stage's coins, one Key and one
// MatchKey; a wrong suite that is no joker earns no MatchKey. Moving out returns early with one
// Smile at most, so it never sets keys.
OrderReward MoveInAsset::GetReward(OrderValues with, const Stay& stay, Order_Speed stage) const {
    with.rewardConfig = GetStayReward(with.rewardConfig, stay);
    OrderReward earned = with.GetReward(stage);
    ObjectivesRewardModifier& modifier = Inject();
    if (stay.moveOut) {
        earned.Set(ObjectiveType::Smile, stay.isSmiling ? modifier.Modify(ObjectiveType::Smile, 1) : 0);
        return earned;
    }
    earned.Set(ObjectiveType::Key, modifier.Modify(ObjectiveType::Key, 1));
    if (stay.type == correctSuiteType || stay.hasJoker || IsJokerSuite(stay.type))
        earned.Set(ObjectiveType::MatchKey, modifier.Modify(ObjectiveType::MatchKey, 1));
    return earned;
}

OrderTimeConfig MoveInAsset::GetSuitePatience(const SuiteType& type) const {
    const UpgradeTierData* tier = GetSuiteTier(type);
    return tier && tier->Patience ? Times(*tier->Patience) : OrderTimeConfig();
}

velmora::MoveInAsset& MoveInOrder::MoveInAsset() const { return static_cast<velmora::MoveInAsset&>(*Asset()); }

const std::string& MoveInOrder::ThanksColorName() const {
    return UsedBooster() == BoosterName::GuestJokerSuite ? suiteType.key : MoveInAsset().MatchKeyColorName;
}

std::string MoveInOrder::Icon() const {
    return UsedBooster() == BoosterName::GuestJokerSuite ? "pictures/items/any-key" : RoutineOrder::Icon();
}

void MoveInOrder::InitBehavior(BehaviorTree& behavior) {
    RoutineOrder::InitBehavior(behavior);
    const Ref<Suite> suite = Guest()->Suite();
    // A guest who has a suite moves out, whatever the asset says. The asset's flag is for one who
    // no longer has his: the type then comes from before the reset, or is blank.
    moveOut = suite || MoveInAsset().moveOut;
    if (moveOut) suiteType = suite ? suite->type : Guest()->SuiteTypeBeforeReset.value_or(SuiteType());

    const std::string& place = moveOut ? MoveInAsset().OutWaypoint : MoveInAsset().InWaypoint;
    desk = Waypoint::Get(place);
    // Without a reception the tree gets none of the three variables below.
    if (!Reception()) return Log::Error("{0}: there is no reception at {1}", Asset()->Name, place);
    behavior.Set("moveOut", moveOut);
    behavior.Set("desk", desk);
    behavior.Set("leavePoint", Reception()->LeavePoint());
}

Ref<IReceptionDesk> MoveInOrder::Reception() const { return desk ? desk->Get<IReceptionDesk>() : Ref<IReceptionDesk>(); }

bool MoveInOrder::CanMoveIn(const Suite& suite) const { return MoveInAsset().suitesRewards.Has(suite.type.key); }

bool MoveInOrder::TryMoveIn(Suite& suite) {
    if (!CanMoveIn(suite)) return false;
    Guest()->SetSuite(&suite);
    // Kept for GetReward, which pays by this type.
    suiteType = suite.type;
    Patience::Apply(*Guest()->node, MoveInAsset().GetSuitePatience(suiteType));
    // A suite that is only for waiting is no check-in, so nobody is told.
    if (!suite.IsForWaiting()) EventManager::Fire(Game_GuestCheckIn{Guest()});
    return true;
}

OrderReward MoveInOrder::GetReward() {
    const bool hasJoker = UsedBooster() == BoosterName::GuestJokerSuite;
    return MoveInAsset().GetReward(values, {suiteType, moveOut, Guest()->isSmiling, hasJoker}, StageOfClock());
}

RewardOrderCategory MoveInOrder::GetRewardOrderCategory() const {
    return moveOut ? RewardOrderCategory::MoveOut : RewardOrderCategory::MoveIn;
}

Ref<velmora::Interactable> MoveInOrder::Interactable() const { return velmora::Interactable::At(desk); }

void MoveInOrder::SetInteractable(Ref<velmora::Interactable> station) {
    desk = station ? station->node : Ref<Node>();
    // A station without a reception counts as none, so after this call the desk is either empty or
    // has one.
    if (!Reception()) desk = {};
}

void MoveInOrder::OnEnd() {
    RoutineOrder::OnEnd();
    if (Guest() && Reception()) Reception()->Release(*Guest()->node);
}

}
