#pragma once
#include "platform/server/ServerAnswer.h"

namespace velmora {

// What a row asks for before it does anything. Those that check refuse with an exception.

/// The most that somebody has by now who began then. Whatever a game reports as earned is held against it, with all that it reported
/// before: `if (known + asked.Score > MostEarned(caller, race.Begin(), 300)) ...`. The day that runs counts whole.
std::int64_t MostEarned(const ServerPlayer& caller, std::int64_t begin, std::int64_t mostADay);

/// Not more often than that in so many seconds: `CheckPace(caller, "union_invite", 20, 3600);`
void CheckPace(ServerPlayer& caller, std::string_view what, int most, int seconds);

/// What a player has typed for others to read: so many letters in one line, and nothing that turns or hides the text around it.
/// Markup is a matter of who shows it.
void CheckTyped(std::string_view text, std::size_t mostLetters);

}
