/*
 * Sorts score rows and numbers their places for boards to show. Ranked does the work; WithGhost
 * runs it before it looks for the player, and again once the ghost is in. FirstMeAndNext expects
 * rows that are ranked already. Nothing is kept between calls.
 */
#include "meta/ranking/Ranking.h"
#include <algorithm>
#include <cstdint>
#include <tuple>

namespace velmora {

using Ranking::Row;

std::vector<Row> Ranked(std::vector<Row> rows, bool meFirst) {
    // Widened before the minus, since the lowest int has no positive counterpart.
    std::ranges::stable_sort(
        rows, {}, [meFirst](const Row& row) { return std::tuple(-std::int64_t(row.score), !(meFirst && row.isMe), !row.isGhost); });
    int place = -1;
    std::optional<int> last;
    for (Row& row : rows) {
        // Scores 300, 200, 200 get places 0, 1, 1; the first row differs from the empty `last`.
        const bool isNext = row.score != last;
        row.place = place + isNext;
        if (row.isGhost) continue;   // moves nobody down
        place = row.place;
        last = row.score;
    }
    return rows;
}

std::vector<Row> WithGhost(std::vector<Row> rows, int score) {
    rows = Ranked(std::move(rows));
    const int me = IndexOfMe(rows);
    if (me <= 0 || rows[std::size_t(me)].score >= score) return rows;
    Row ghost = rows[std::size_t(me)];
    ghost.isMe = false;
    ghost.isGhost = true;
    ghost.score = score;
    rows.push_back(std::move(ghost));
    return Ranked(std::move(rows));
}

std::vector<Row> FirstMeAndNext(const std::vector<Row>& ranked) {
    const int last = int(ranked.size()) - 1;
    if (last < 2) return ranked;
    // The return above keeps the bounds in order. Of five rows, a player at index 4 is moved to 3,
    // which gives rows 0, 3 and 4.
    const int next = std::clamp(IndexOfMe(ranked), 1, last - 1);
    return {ranked[0], ranked[std::size_t(next)], ranked[std::size_t(next + 1)]};
}

static int IndexOf(const std::vector<Row>& rows, bool Row::*mark) {
    const auto found = std::ranges::find(rows, true, mark);
    return found == rows.end() ? -1 : int(found - rows.begin());
}

int IndexOfMe(const std::vector<Row>& rows) { return IndexOf(rows, &Row::isMe); }
int IndexOfGhost(const std::vector<Row>& rows) { return IndexOf(rows, &Row::isGhost); }

int PlaceOfMe(const std::vector<Row>& rows) {
    const int me = IndexOfMe(rows);
    return me < 0 ? -1 : rows[std::size_t(me)].place;
}

}
