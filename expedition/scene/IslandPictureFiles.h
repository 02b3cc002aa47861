#pragma once
#include <string>

namespace velmora {

/// Some looks have a second picture, called after them: "campfire-lights", "bridge_front", "bush-b". Empty where there is none.
std::string IslandPicture(const std::string& name);

}
