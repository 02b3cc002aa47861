/*
 * Works out the duration in two steps: the booster changes the seconds first, and for food the
 * role's buff then works on that result.
 */
#include "level/stations/OperationTime.h"
#include "engine/object/Inject.h"
#include "level/boosters/CostumeBuffs.h"
#include "level/stations/ItemType.h"
#include "state/configs/GeneralConfigs.h"
#include "state/wallet/BoostersController.h"

namespace velmora {

float GetOperationTime(float seconds, ServantRole role, const ItemType& operatingItem, bool ignoreBooster) {
    // Zero or less comes back unchanged, before any booster is looked up.
    if (seconds <= 0) return seconds;
    const BoostersController& boosters = Inject();
    if (!ignoreBooster && boosters.IsBoosterActive(BoosterName::SuperStation)) seconds = GeneralConfigs::SSProductionTime(seconds);
    return operatingItem.IsFood() ? GetBuffedFoodTime(role, seconds) : seconds;
}

}
