/*
 * Takes a fixed set of signs out of names and judges letters by code point. The checks for allowed
 * symbols look at what is left, but IsBlank looks at the whole text. All three are true for an
 * empty text.
 */
#include "people/names/NameHandlerHelper.h"
#include "people/names/Letters.h"
#include <algorithm>

namespace velmora {

static constexpr std::u32string_view special = U"~'<>_-`•!?.+=()^";

static std::u32string WithoutSpecial(std::string_view text) {
    std::u32string letters = ToLetters(text);
    std::erase_if(letters, [](char32_t letter) { return special.find(letter) != special.npos; });
    return letters;
}

std::string NameHandlerHelper::GetNameWithoutSpecialSymbols(std::string_view name) { return ToUtf8(WithoutSpecial(name)); }

// A text of special signs alone passes, as nothing is left to object to.
bool NameHandlerHelper::HasOnlyAllowedSymbols(std::string_view text) { return std::ranges::all_of(WithoutSpecial(text), IsLetterOrDigit); }

bool NameHandlerHelper::HasOnlyAllowedSymbolsAndSpaces(std::string_view text) {
    return std::ranges::all_of(WithoutSpecial(text), [](char32_t letter) { return IsLetterOrDigit(letter) || IsSpace(letter); });
}

bool NameHandlerHelper::IsBlank(std::string_view text) {
    // These are listed one by one because IsSpace alone need not count them. A single letter
    // outside both groups makes the text visible.
    static constexpr std::u32string_view widthless =
        U"\u00ad\u034f\u061c\u115f\u1160\u17b4\u17b5\u180e\u200b\u200c\u200d\u200e\u200f\u2060"
        U"\u2061\u2062\u2063\u2064\u2800\u3164\ufe0f\ufeff\uffa0";
    return std::ranges::all_of(ToLetters(text),
                               [](char32_t letter) { return IsSpace(letter) || widthless.find(letter) != widthless.npos; });
}

}
