/*
 * Moves the player and his opponents along a way of Finish() points. Racers, counters and prizes
 * are references into the saved sprint, so each change is in the save at once. A racer who moves
 * gets the order -1, and Judge() then has to run: it orders the arrivals, gives out presents and
 * prizes and decides whether the race is finished. From then on wins, help and time away change
 * nothing.
 */
#include "events/race/Race.h"
#include <climits>
#include <tuple>

namespace velmora {

// What happens

void Race::GoOn(Racer& racer, int points) {
    // Stops at the finish: with Finish() 5, level 4 and 3 points give 5. Whoever does not move
    // keeps his order, and with it his rank among those on his point.
    const int level = std::min(racer.level + points, Finish());
    if (level <= racer.level) return;
    racer.level = level;
    racer.order = -1;
}

void Race::OpponentsGoOn() {
    // Relies on EndLevel() moving the player last; after that his level would no longer be 0.
    const bool isFirstWin = player->level == 0;
    for (Opponent& opponent : opponents) {
        ++opponent.playerWins;
        if (!opponent.config) continue;
        int points = isFirstWin ? opponent.config->ChangeLevelProgressForFirstWin : 0;
        // With a WinLevelCount of 2 the first win sets the counter to 1, the second to 2, which
        // brings the points and starts it again at 0.
        if (opponent.playerWins >= opponent.config->WinLevelCount) {
            opponent.playerWins = 0;
            points += opponent.config->ChangeLevelProgressForWinsCondition;
        }
        GoOn(racers[opponent.racer], points);
    }
}

/// What a level's end earns counts from the next win on; what was earned before it, or in it, for this one.
void Race::EndLevel(bool isWon) {
    if (isFinished) return;
    // Has to come before Help(), or a skip earned by this very win would already hold for it.
    if (isWon) skips += std::exchange(earnedSkips, 0);
    // Read before Help() raises it: a first loss finds 0 and leaves the row of wins alone, a
    // second finds 1, if the first has earned no skip, and ends it.
    int& losses = *helped[int(SkipperType::SessionLooseSkipper)];
    if (isWon) losses = 0;
    else if (losses > 0) *helped[int(SkipperType::SessionWinsSkipper)] = 0;   // one lost level does not end a row of wins
    Help(isWon ? SkipperType::SessionWinsSkipper : SkipperType::SessionLooseSkipper);
    if (!isWon) return;
    if (skips > 0) --skips;
    else OpponentsGoOn();
    GoOn(*player, 1);
}

/// Of several skips that are earned before a win the greatest counts.
void Race::Help(SkipperType kind) {
    if (isFinished) return;
    int& count = *helped[int(kind)];
    ++count;
    for (const auto& row : data.skippingProgressBotConfigCollection) {
        if (row.SkipperType != kind || count < row.Target()) continue;
        earnedSkips = std::max(earnedSkips, row.SkipWinCount);
        count = 0;
    }
}

// What is left of an interval is dropped: 13 hours at 5 hours each are 2 points. The limit is
// applied before the cast to int, so a very long absence cannot overflow it.
void Race::Away(TimeSpan time) {
    if (isFinished) return;
    for (Opponent& opponent : opponents)
        if (const TimeSpan interval = opponent.config ? TimeSpan(opponent.config->TimeInterval) : TimeSpan(); interval > TimeSpan())
            GoOn(racers[opponent.racer], int(std::min<std::int64_t>(time.Ticks() / interval.Ticks(), Finish())));
}

void Race::Put(int racerId, int level) {
    for (Racer& racer : racers) {
        if (racer.id != racerId) continue;
        racer.level = std::clamp(level, 0, Finish());
        // Leaves at least one step to be shown: put on 3, a racer last seen on 3 counts as seen on
        // 2.
        racer.shownLevel = std::min(racer.shownLevel, std::max(racer.level - 1, 0));
        racer.order = -1;
    }
}

std::optional<TimeSpan> Race::UntilOvertaken() const {
    std::optional<TimeSpan> first;
    for (const Opponent& opponent : opponents) {
        const TimeSpan interval = opponent.config ? TimeSpan(opponent.config->TimeInterval) : TimeSpan();
        // To pass he must stand one point further: with the player on 3 and him on 1 that takes 3
        // points, so 12 hours at 4 hours each. Below 1 he is ahead already.
        const int points = player->level + 1 - racers[opponent.racer].level;
        if (interval <= TimeSpan() || points < 1 || player->level >= Finish()) continue;
        const TimeSpan passes(interval.Ticks() * points);
        if (!first || passes < *first) first = passes;
    }
    return first;
}

// Who gets what

bool Race::HasPrize(const Racer& racer) const {
    return std::ranges::any_of(prizes, [&](const RacePresent& prize) { return prize.racerId == racer.id; });
}

/// There are as many places at the finish as prizes. Who comes too late waits one point before it, the player before his opponents.
void Race::SendBackWhoFindsNoPlace() {
    auto free = std::ranges::count_if(prizes, [](const RacePresent& prize) { return !prize.isReached; });
    // The player is seated last. With one prize free and Finish() 5, an opponent who arrives
    // together with him stays on 5, and the player goes back to 4.
    auto seat = [&](Racer& racer) {
        if (racer.level < Finish() || HasPrize(racer) || free-- > 0) return;
        racer.level = Finish() - 1;
        racer.order = -1;
    };
    for (Racer& racer : racers)
        if (!racer.IsPlayer()) seat(racer);
    seat(*player);
}

void Race::NoteArrivals() {
    // Newcomers rank behind those already on their point, the player first among them. Where two
    // have the orders 0 and 1, he gets 2 and an opponent 3. The order is a reference, so it can be
    // written through a const Racer.
    for (const Racer* racer : Ranking()) {
        if (racer->order >= 0) continue;
        int last = -1;
        for (const Racer& other : racers)
            if (other.level == racer->level) last = std::max(last, other.order);
        racer->order = last + 1;
    }
}

static void Give(RacePresent& present, const Racer& racer) {
    present.isReached = true;
    present.racerId = racer.id;
}

void Race::GivePrizes() {
    for (const Racer* racer : Ranking()) {
        if (racer->level < Finish() || HasPrize(*racer)) continue;
        const auto free = std::ranges::find_if(prizes, [](const RacePresent& prize) { return !prize.isReached; });
        if (free != prizes.end()) Give(*free, *racer);
    }
}

void Race::Judge(bool isTimeOver) {
    if (isFinished) return;
    // The steps build on each other: only who may stay at the finish gets an order there, and the
    // prizes go by that order.
    SendBackWhoFindsNoPlace();
    NoteArrivals();
    for (RacePresent& present : presents) {
        if (present.isReached) continue;
        // Goes by the list and not by the ranking, so the player, who heads it, wins a tie.
        const auto first = std::ranges::find_if(racers, [&](const Racer& racer) { return racer.level >= present.at; });
        if (first != racers.end()) Give(present, *first);
    }
    GivePrizes();
    isFinished = IsRun() || isTimeOver;
}

bool Race::IsRun() const {
    return player->level >= Finish() ||
           std::ranges::count_if(racers, [this](const Racer& racer) { return racer.level >= Finish(); }) >= Places;
}

// How it stands

SprintState Race::State() const {
    if (!isFinished) return SprintState::InProcess;
    return HasPrize(*player) ? SprintState::Win : SprintState::Lose;
}

std::vector<const Racer*> Race::Rank(bool asShown) const {
    auto standing = [&](const Racer* racer) {
        // An order below 0 means just arrived and sorts behind all others on that point. Where no
        // shown order is kept, everybody has 0 and the player comes first.
        const int order = !asShown ? racer->order : racer->shownOrder ? *racer->shownOrder : 0;
        return std::tuple(-(asShown ? racer->shownLevel : racer->level), order < 0 ? INT_MAX : order, !racer->IsPlayer());
    };
    std::vector<const Racer*> ranking;
    for (const Racer& racer : racers) ranking.push_back(&racer);
    std::ranges::stable_sort(ranking, {}, standing);
    return ranking;
}

int Race::Place(const Racer& racer) const {
    const std::vector<const Racer*> ranking = Ranking();
    return int(std::ranges::find(ranking, &racer) - ranking.begin()) + 1;
}

int Race::WayToShow() const {
    int way = 0;
    for (const Racer& racer : racers) way = std::max(way, racer.level - racer.shownLevel);
    return way;
}

void Race::MarkSeen() {
    // One step for each racer who is behind, so with gaps of 3 and 1 it takes three calls until
    // WayToShow() is 0.
    for (Racer& racer : racers)
        if (racer.shownLevel < racer.level) ++racer.shownLevel;
}

std::vector<const RacePresent*> Race::Owed() const {
    // The pointers lead into this Race and are good only as long as it lives.
    std::vector<const RacePresent*> owed;
    for (const auto* list : {&prizes, &presents})
        for (const RacePresent& present : *list)
            if (present.IsPending() && present.racerId == player->id) owed.push_back(&present);
    return owed;
}

}
