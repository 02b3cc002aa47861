#pragma once
#include <string>

namespace velmora {

struct ChipConfig;

/// Coins look as they do in the player's newest region, all else as its data says.
std::string PictureOf(const ChipConfig& chip);

}
