#pragma once
#include <string>
#include <string_view>

namespace velmora {

std::string Sha256(std::string_view bytes);   // 32 bytes
std::string ToHex(std::string_view bytes);    // in lower case

}
