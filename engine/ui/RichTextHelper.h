#pragma once
#include <string>

namespace velmora {

/// The text without its markup: "<color=#FF0000>5</color> stars<br>" becomes "5 stars".
std::string RemoveRichText(std::string text);
/// Without the places that are kept for values: "{[LEVEL]}".
std::string RemoveTextValue(std::string text);

}
