/*
 * Tells emoji from other letters and measures the bytes that one picture takes, letter by letter.
 * Letters are compared as strings, which works because UTF-8 bytes sort in the same order as the
 * code points.
 */
#include "engine/draw/Emoji.h"

namespace velmora {

bool IsEmoji(std::string_view letter) {
    return letter == "\uFE0F" || (letter >= "\u2600" && letter <= "\u27BF") || (letter >= "\u2B00" && letter <= "\u2BFF") ||
           (letter >= "\U0001F000" && letter <= "\U0001FFFF");
}

static std::string_view FirstLetter(std::string_view text) {
    // The first byte counts whatever it is, so text that isn't empty moves on by at least one.
    std::size_t length = text.empty() ? 0 : 1;
    while (length < text.size() && (text[length] & 0xC0) == 0x80) ++length;
    return text.substr(0, length);
}

std::size_t LengthOfEmoji(std::string_view text) {
    const auto isBetween = [](std::string_view letter, std::string_view first, std::string_view last) {
        return letter >= first && letter <= last;
    };
    const auto isFlag = [&](std::string_view letter) { return isBetween(letter, "\U0001F1E6", "\U0001F1FF"); };
    const std::string_view first = FirstLetter(text);
    if (!IsEmoji(first)) return 0;
    std::size_t length = first.size();
    for (bool isJoined = false; length < text.size();) {
        const std::string_view next = FirstLetter(text.substr(length));
        const bool isJoiner = next == "\u200D";
        // A joiner takes in only the emoji right behind it. Two flag letters pair up only at the
        // start: of 🇩🇪🇫🇷 the third letter comes at byte 8, not 4, and ends the picture.
        const bool isPartOfIt = isJoiner || next == "\uFE0F" || isBetween(next, "\U0001F3FB", "\U0001F3FF") ||
                                (isJoined && IsEmoji(next)) || (isFlag(first) && isFlag(next) && length == first.size());
        if (!isPartOfIt) break;
        isJoined = isJoiner;
        length += next.size();
    }
    return length;
}

}
