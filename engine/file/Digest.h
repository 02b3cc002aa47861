#pragma once
#include <string>
#include <string_view>

namespace velmora {

std::string Sha256(std::string_view bytes);   // 32 bytes
std::string Md5(std::string_view bytes);      // 16 bytes; tells things apart, protects nothing
std::string ToHex(std::string_view bytes);    // in lower case

}
