/*
 * Turns costume buffs into numbers for the level. The free functions ask at each call whether a
 * buff is effective, so walking speed, food time and patience follow a buff as soon as the caller
 * asks again. The two handlers act on events instead: one adds time to waiting orders after a
 * matching order is finished, the other renews waiting move-in orders when one is about to expire.
 */
#include "level/boosters/CostumeBuffs.h"
#include "core/events/LevelEvents.h"
#include "level/people/Guest.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/BuffController.h"
#include <algorithm>
#include <set>

namespace velmora {

const CostumeBuffsConfig& CostumeBuffSettings() {
    const ApplicationConfig<WardrobeDataSet>& data = Inject();
    return data.DataSet().buffsSettings;
}

static bool IsEffective(BuffName buff) {
    const BuffController& buffs = Inject();
    return buffs.IsBuffEffective(buff);
}

int GetEffectiveWardrobeBuffsCount() {
    const ApplicationConfig<WardrobeDataSet>& data = Inject();
    // A set, so that a buff listed more than once counts once.
    const std::set<BuffName> buffs(data.DataSet().costumeBuffNames.begin(), data.DataSet().costumeBuffNames.end());
    return int(std::ranges::count_if(buffs, IsEffective));
}

/// The bellboy is Zuv, the hostess Riruzo.
static float ShareOf(ServantRole role, BuffName zuv, float CostumeBuffsConfig::*zuvShare, BuffName riruzo,
                     float CostumeBuffsConfig::*riruzoShare) {
    // The share is a fraction read through the member pointer. Where no buff applies it is 0,
    // which leaves the callers' values as they were.
    if (role == ServantRole::Bellboy && IsEffective(zuv)) return CostumeBuffSettings().*zuvShare;
    if (role == ServantRole::Hostess && IsEffective(riruzo)) return CostumeBuffSettings().*riruzoShare;
    return 0;
}

float GetBuffedSpeed(ServantRole role, float speed) {
    // A speed of 2 with a share of 0.25 becomes 2.5.
    return speed + speed * ShareOf(role, BuffName::ZuvSpeedAdditiveMultiplier, &CostumeBuffsConfig::zuvSpeedAdditiveMultiplier,
                                   BuffName::RiruzoSpeedAdditiveMultiplier, &CostumeBuffsConfig::riruzoSpeedAdditiveMultiplier);
}

float GetBuffedFoodTime(ServantRole role, float seconds) {
    using Config = CostumeBuffsConfig;
    // Here the share is taken off: 4 seconds with 0.25 become 3.
    return seconds - seconds * ShareOf(role, BuffName::ZuvFoodTimeSubtractiveMultiplier, &Config::zuvFoodOperationTimeSubtractiveMultiplier,
                                       BuffName::RiruzoFoodTimeSubtractiveMultiplier,
                                       &Config::riruzoFoodOperationTimeSubtractiveMultiplier);
}

OrderTimeConfig GetBuffedPatience(bool isMoveIn) {
    OrderTimeConfig more;
    // Both additions can apply to a move-in order, and then they sum up.
    if (isMoveIn && IsEffective(BuffName::MoveInOrderAdditionalTime)) more = more + CostumeBuffSettings().moveInOrderAdditionalTime;
    if (IsEffective(BuffName::OrderAdditionalTime)) more = more + CostumeBuffSettings().orderAdditionalTime;
    return more;
}

OrderTimeGiverBuffHandler::OrderTimeGiverBuffHandler(BuffName buff, Order_Speed speed, ServantRole role, float seconds)
    : buffName(buff), orderSpeed(speed), servantRole(role), additionalTime(seconds) {
    Listen<&OrderTimeGiverBuffHandler::OnOrderFinished>();
}

void OrderTimeGiverBuffHandler::OnOrderFinished(const Order_Finished& e) {
    if (e.Order->Speed() != orderSpeed || e.Order->ServantRole() != servantRole || !buffController.IsBuffEffective(buffName)) return;
    // Goes over a copy, so the loop stays valid if guests are enabled or disabled meanwhile.
    for (Guest* guest : std::vector(Guest::EnabledGuests()))
        if (guest->Order() && guest->Order()->State() == Order_State::SERVABLE) guest->Order()->AddTime(additionalTime);
}

RenewMoveInOrdersOnExpireBuffHandler::RenewMoveInOrdersOnExpireBuffHandler(BuffName buff) : buffName(buff) {
    // There are no charges until a level starts, and each start sets the number anew instead of
    // adding to what is left.
    Listen<Level_Started, &RenewMoveInOrdersOnExpireBuffHandler::Refill>();
    Listen<&RenewMoveInOrdersOnExpireBuffHandler::OnOrderWantsToExpire>();
}

// False for a missing order, so callers may use the order once this has passed.
static bool IsMoveIn(const Ref<IOrder>& order) { return order && order->GetRewardOrderCategory() == RewardOrderCategory::MoveIn; }

void RenewMoveInOrdersOnExpireBuffHandler::OnOrderWantsToExpire(const Order_WantsToExpire& e) {
    if (CurrentChargesInLevel < 1 || !IsMoveIn(e.Order) || !buffController.IsBuffEffective(buffName)) return;
    // One charge is spent for each event, however many orders are renewed. With 2 charges a third
    // expiry changes nothing.
    --CurrentChargesInLevel;
    for (Guest* guest : std::vector(Guest::EnabledGuests()))
        if (IsMoveIn(guest->Order()) && guest->Order()->State() == Order_State::SERVABLE) guest->Order()->Renew();
}

}
