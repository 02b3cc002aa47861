#pragma once
#include "engine/record/Enum.h"

namespace velmora {

/// What a level asks for, and what an order earns towards it.
ENUM(ObjectiveType,
     None, Gold, Likes, Smile, Key, MatchKey, Build, NoExpire, NoTrash, NoBanished, Guests, Time, ScorePoints, Fireworks, Pearls,
     TopGradeFeedbacks, DeliveryPoints, Grind, EarlyCompletionGold);

}
