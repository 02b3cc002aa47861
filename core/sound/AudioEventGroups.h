#pragma once
#include "core/sound/AudioEvent.h"
#include "engine/record/OrderedMap.h"
#include <vector>

namespace velmora {

/// Which part of the game a sound belongs to.
ENUM(AudioEventGroup, Common, Stage, Regrata, Cruize, BattlePass, LunaPark, WorldCruise, HotelTour, Floret, FlyingAd, Expedition, SkyVoyage,
     DizerUzuza);

/// What is heard in each part of the game, in the order of the events.
const OrderedMap<AudioEventGroup, std::vector<AudioEvent>>& GetAudioEventGroups();

}
