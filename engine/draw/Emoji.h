#pragma once
#include <string_view>

namespace velmora {

/// Whether a letter is a picture, or only changes one: U+2600 to U+27BF, U+2B00 to U+2BFF, U+FE0F and all from U+1F000 on.
bool IsEmoji(std::string_view letter);
/// How many bytes the picture takes with which the text begins; 0 when it begins with another letter.
/// A family, a flag or a waving hand with its skin are several letters and one picture.
std::size_t LengthOfEmoji(std::string_view text);

}
