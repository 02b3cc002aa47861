#pragma once
#include "engine/record/Enum.h"

namespace velmora {

/// The kinds of lobby.
ENUM(MainMenuType,
     None, Main, GrandPrix, FashionFever, July4, DodozTreasures, LunaPark, WorldCruise, Expedition, DizerUzuza, Headquarters);

}
