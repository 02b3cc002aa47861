#pragma once
#include <string>
#include <string_view>

namespace velmora {

/// The glyph that stands for an item of the wallet.
std::string ItemPicture(std::string_view itemId);

}
