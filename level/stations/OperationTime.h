#pragma once
#include "state/objectives/CharacterConfigSettings.h"

namespace velmora {

class ItemType;

/// How long one of the staff really works, with boosters and buffs. Work without a thing has a blank one.
float GetOperationTime(float seconds, ServantRole role, const ItemType& operatingItem, bool ignoreBooster = false);

}
