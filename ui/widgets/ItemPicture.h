#pragma once
#include <string>
#include <string_view>

namespace velmora {

/// The small picture of an item.
std::string ItemPicture(std::string_view itemId);

}
