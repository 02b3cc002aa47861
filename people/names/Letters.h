#pragma once
#include <string>
#include <string_view>

namespace velmora {

/// The text's letters, and the text of letters. Bytes that are none are left out.
std::u32string ToLetters(std::string_view text);
std::string ToUtf8(std::u32string_view letters);

bool IsLetterOrDigit(char32_t letter);
bool IsSpace(char32_t letter);
char32_t ToSmall(char32_t letter);

}
