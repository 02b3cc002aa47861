/*
 * Turns UTF-8 into code points and back, and sorts code points by one fixed locale instead of the
 * device's. Bytes that cannot begin a letter are skipped one by one, so reading goes on after
 * them.
 */
#include "people/names/Letters.h"
#include <clocale>
#include <cwctype>

namespace velmora {

/// The same on every device, whatever its language.
static locale_t AllScripts() {
    static const locale_t all = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return all;
}

// Zero stands for a byte that cannot come first: 0x80 to 0xC1, and 0xF5 upwards.
static int LengthOf(unsigned char first) {
    return first < 0x80 ? 1 : first < 0xC2 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF5 ? 4 : 0;
}

std::u32string ToLetters(std::string_view text) {
    std::u32string letters;
    for (std::size_t at = 0; at < text.size();) {
        const int length = LengthOf(static_cast<unsigned char>(text[at]));
        if (length == 0 || at + length > text.size()) {
            ++at;
            continue;
        }
        // The mask keeps the first byte's share of the letter. For "ä", 0xC3 0xA4, it leaves 3;
        // shifted by 6 and joined with 0x24 that is 0xE4.
        char32_t letter = static_cast<unsigned char>(text[at]) & (length == 1 ? 0x7F : 0xFF >> (length + 1));
        for (int i = 1; i < length; ++i) letter = letter << 6 | (text[at + i] & 0x3F);
        letters += letter;
        at += length;
    }
    return letters;
}

std::string ToUtf8(std::u32string_view letters) {
    std::string text;
    for (char32_t letter : letters) {
        if (letter < 0x80) {
            text += char(letter);
            continue;
        }
        const int more = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
        // The shifted 0xFF00 sets the leading bits that tell the length: 0xC0, 0xE0 or 0xF0.
        text += char((0xFF00 >> (more + 1) & 0xFF) | letter >> (6 * more));
        for (int i = more - 1; i >= 0; --i) text += char(0x80 | (letter >> (6 * i) & 0x3F));
    }
    return text;
}

bool IsLetterOrDigit(char32_t letter) { return iswalnum_l(wint_t(letter), AllScripts()); }
bool IsSpace(char32_t letter) { return letter == U'\u00A0' || iswspace_l(wint_t(letter), AllScripts()); }
char32_t ToSmall(char32_t letter) { return char32_t(towlower_l(wint_t(letter), AllScripts())); }

}
