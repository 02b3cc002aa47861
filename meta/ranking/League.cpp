/*
 * Translates leagues to and from their names, works out where a place leads, and shows a league's
 * shield. FindLeague and NameOf search the same table, and LeagueAfter turns the direction from
 * MoveAt into a league.
 */
#include "meta/ranking/League.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include <algorithm>

namespace velmora {

template struct Components<LeagueEmblem>;

static constexpr std::pair<std::string_view, League> names[] = {{"Iron", League::Iron},           {"Bronze", League::Bronze},
                                                                {"Silver", League::Silver},       {"Gold", League::Gold},
                                                                {"Brilliant", League::Brilliant}, {"GrandPrix", League::GrandPrix}};

/// Small letters only: "LEAGUE_GRAND_PRIX" and "GrandPrix" are one name.
static std::string Bare(std::string_view name) {
    std::string bare;
    for (char letter : name)
        if (std::isalpha(static_cast<unsigned char>(letter))) bare += char(std::tolower(static_cast<unsigned char>(letter)));
    // "LEAGUE_GRAND_PRIX" has become "leaguegrandprix" by now and leaves as "grandprix".
    return bare.starts_with("league") ? bare.substr(6) : bare;
}

League FindLeague(std::string_view anyCase) {
    for (const auto& [name, league] : names)
        if (Bare(name) == Bare(anyCase)) return league;
    return League::Iron;
}

std::string_view NameOf(League league) {
    for (const auto& [name, known] : names)
        if (known == league) return name;
    return names[0].first;
}

int LeagueLadder::MoveAt(int place) const {
    const auto found = std::ranges::find(leagues, own);
    if (found == leagues.end() || place < 0) return 0;
    // With `lastThatRises` 2, places 0 to 2 rise, but not from the last league of the ladder. This
    // is asked before falling, so it wins where both ranges meet.
    if (place <= lastThatRises && found + 1 != leagues.end()) return 1;
    return firstThatFalls >= 0 && place >= firstThatFalls && found != leagues.begin() ? -1 : 0;
}

League LeagueLadder::LeagueAfter(int place) const {
    const int move = MoveAt(place);
    // MoveAt is 0 unless `own` is on the ladder with a neighbour on that side, so the iterator
    // never leaves `leagues`.
    return move == 0 ? own : *(std::ranges::find(leagues, own) + move);
}

void LeagueEmblem::Describe(Fields& f) { f(FIELDS(shield, shine)); }

void LeagueEmblem::Show(League league, bool isOwn) {
    shield->SetSprite("pictures/leagues/" + std::string(NameOf(league)));
    shine->SetActive(isOwn);
}

}
