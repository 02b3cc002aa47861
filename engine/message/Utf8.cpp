/*
 * Checks and repairs UTF-8 one character at a time: both public functions step through the text by
 * CharacterLength, and IsUtf8 first skips plain ASCII in blocks of eight.
 */
#include "engine/message/Writer.h"

namespace velmora {

/// The length of the character that begins the text; 0 when it is damaged there.
static std::size_t CharacterLength(std::string_view text) {
    // Reads 0 past the end, which never counts as a following byte, so a character cut short is
    // damaged. Empty text would give 1; callers check for that first.
    auto byte = [&](std::size_t i) { return i < text.size() ? std::uint8_t(text[i]) : 0; };
    auto follows = [&](std::size_t i) { return (byte(i) & 0xC0) == 0x80; };
    const std::uint8_t first = byte(0), second = byte(1);
    if (first < 0x80) return 1;
    if (!follows(1) || first < 0xC2 || first > 0xF4) return 0;
    if (first < 0xE0) return 2;
    // E0 80 80 is a longer form than needed and ED A0 80 a surrogate; both give 0.
    if (!follows(2) || (first == 0xE0 && second < 0xA0) || (first == 0xED && second >= 0xA0)) return 0;
    if (first < 0xF0) return 3;
    if (!follows(3) || (first == 0xF0 && second < 0x90) || (first == 0xF4 && second >= 0x90)) return 0;
    return 4;
}

/// How much of the text needs no look at its characters, eight bytes at a time.
static std::size_t PlainLength(std::string_view text) {
    std::size_t length = 0;
    for (std::uint64_t eight; length + 8 <= text.size(); length += 8) {
        std::memcpy(&eight, text.data() + length, 8);
        if (eight & 0x8080808080808080u) break;
    }
    return length;
}

bool IsUtf8(std::string_view text) {
    text.remove_prefix(PlainLength(text));
    while (!text.empty()) {
        std::size_t length = CharacterLength(text);
        if (!length) return false;
        text.remove_prefix(length);
    }
    return true;
}

std::string CleanUtf8(std::string_view text) {
    std::string clean;
    while (!text.empty()) {
        std::size_t length = CharacterLength(text);
        // Each damaged byte gets its own mark: E2 82 at the end of the text becomes two.
        clean += length ? text.substr(0, length) : "\uFFFD";
        text.remove_prefix(length ? length : 1);
    }
    return clean;
}

}
