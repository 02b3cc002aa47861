#pragma once
#include <string>

namespace velmora {

/// What the player could buy next, each with its price: for his hotel, his house, the rooms of the hotel where he is, the bellboy, and a
/// special hotel. "nothing" would be a fault of the game.
std::string TellWishes();

}
