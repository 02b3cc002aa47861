/*
 * Checks that the answers to calls share: a ceiling for what can have been earned, a limit on how
 * often something is done, and a filter for typed text. Only the pace needs a table of its own;
 * the others work from their arguments alone.
 */
#include "platform/server/ServerRules.h"

namespace velmora {

static const ServerTable paces("pace",
                               "CREATE TABLE IF NOT EXISTS pace (player TEXT NOT NULL, what TEXT NOT NULL, begin INTEGER NOT NULL, "
                               "count INTEGER NOT NULL, PRIMARY KEY (player, what)) STRICT");

/// A begin that lies ahead comes from a clock that was wrong.
std::int64_t MostEarned(const ServerPlayer& caller, std::int64_t begin, std::int64_t mostADay) {
    constexpr std::int64_t day = 86400;
    // With 300 a day, 90000 seconds after the beginning are one whole day and the one that runs:
    // 600.
    return mostADay * (1 + std::max<std::int64_t>(0, caller.now - begin) / day);
}

// The first call opens a window and later ones count within it. With 3600 seconds from 1000 on, a
// call at 4599 still counts there, and one at 4600 begins again at 1. Both conditions see the row
// as it was before the update.
void CheckPace(ServerPlayer& caller, std::string_view what, int most, int seconds) {
    // A count that begins in the future was made by a clock that has been set back.
    const auto count = caller.world.First<int>(
        "INSERT INTO pace VALUES (?1, ?2, ?3, 1) ON CONFLICT (player, what) DO UPDATE SET "
        "count = iif(begin BETWEEN ?3 - ?4 + 1 AND ?3, count + 1, 1), begin = iif(begin BETWEEN ?3 - ?4 + 1 AND ?3, begin, ?3) "
        "RETURNING count",
        caller.id, what, caller.now, seconds);
    if (*count > most) throw RpcException(RpcStatus::ResourceExhausted, "that is too often");
}

void CheckTyped(std::string_view text, std::size_t mostLetters) {
    std::size_t letters = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto byte = [&](std::size_t at) { return at < text.size() ? static_cast<unsigned char>(text[at]) : 0; };
        // In UTF-8 the bytes from 0x80 to 0xbf continue a letter, so a letter of two bytes counts
        // once.
        letters += (byte(i) & 0xc0) != 0x80;
        // 0xc2 with a second byte below 0xa0 is U+0080 to U+009F, the other block of control
        // characters.
        const bool isControl = byte(i) < 0x20 || byte(i) == 0x7f || (byte(i) == 0xc2 && byte(i + 1) < 0xa0);
        const bool isTurn = byte(i) == 0xe2 && ((byte(i + 1) == 0x80 && byte(i + 2) >= 0xa8 && byte(i + 2) <= 0xae) ||   // U+2028 to U+202E
                                                (byte(i + 1) == 0x81 && byte(i + 2) >= 0xa6 && byte(i + 2) <= 0xa9));    // U+2066 to U+2069
        if (isControl || isTurn) throw RpcException(RpcStatus::InvalidArgument, "that can't stand in a text");
    }
    if (letters > mostLetters) throw RpcException(RpcStatus::InvalidArgument, "that is too long");
}

}
