#pragma once
#include <optional>
#include <string>
#include <vector>

namespace velmora {

namespace Ranking {

/// One of those who are compared: a player, or a union.
struct Row {
    std::string id, name;
    std::string avatar;   // as servers know it, a JSON text
    int score = 0;
    bool isMe = false;
    int place = -1;         // from 0; -1: not known yet
    bool isGhost = false;   // nobody: the place that the player could reach
    std::string note;       // below the name, smaller

    bool operator==(const Row&) const = default;
};

}

/// Best first. Equal scores share a place, and the next lower one has the next place. One's own row is the first among equals.
std::vector<Ranking::Row> Ranked(std::vector<Ranking::Row> rows, bool meFirst = true);

/// With a ghost of the player where he would stand with this score; without one where that is no gain, or he is the first.
std::vector<Ranking::Row> WithGhost(std::vector<Ranking::Row> rows, int score);

/// The first, the player, and who is next to him: behind him, or before him when he is the last. For a small board of three.
std::vector<Ranking::Row> FirstMeAndNext(const std::vector<Ranking::Row>& ranked);

/// Where one's own row stands in the list, or the ghost; -1 when it isn't there.
int IndexOfMe(const std::vector<Ranking::Row>& rows);
int IndexOfGhost(const std::vector<Ranking::Row>& rows);
/// One's own place; -1 without one.
int PlaceOfMe(const std::vector<Ranking::Row>& rows);

/// The prize of a place; null when it gets none. The key of each prize is the last place of its bracket. Any map will do.
template <class Brackets> auto PrizeOf(int place, const Brackets& brackets) {
    decltype(&(*brackets.begin()).second) found = nullptr;
    std::optional<int> nearest;
    for (auto&& [last, prize] : brackets) {
        if (place < 0 || last < place || (nearest && *nearest < last)) continue;
        nearest = last;
        found = &prize;
    }
    return found;
}

}
