#pragma once
#include "state/configs/ConfigDataSet.h"

namespace velmora {

/// What players are called that do not exist.
struct PlayerNamesDataSet : ConfigDataSet {
    std::vector<std::string> UserNames;
    void Describe(Fields& f);
};

struct InventedPlayer {
    std::string name, avatarId;
};

/// Somebody to play against. No two share a name or a face, and none has the player's own, as long as there are enough.
std::vector<InventedPlayer> InventPlayers(int count);

}
