#pragma once
#include "engine/object/Component.h"
#include "messages/tournament-grpc-model/model.h"
#include <string_view>
#include <vector>

namespace velmora {

class Image;
class Text;

/// Iron for a name that nobody knows. Servers write them in any case: "gold", "Gold", "LEAGUE_GOLD".
League FindLeague(std::string_view anyCase);
/// "Gold", as terms have it: "Leagues/Gold".
std::string_view NameOf(League league);

/// From the lowest to the highest.
inline const std::vector<League> allLeagues{League::Iron, League::Bronze, League::Silver, League::Gold, League::Brilliant};

/// The leagues of a tournament from the lowest to the highest, and who of them rises or falls when it ends.
struct LeagueLadder {
    std::vector<League> leagues;
    League own = League::Iron;
    int lastThatRises = -1, firstThatFalls = -1;   // places from 0; -1: nobody does

    /// 1: a place that leads up, -1: down, 0: one stays.
    int MoveAt(int place) const;
    League LeagueAfter(int place) const;
};

/// The shield of a league. Its template is `widgets/LeagueEmblem`.
class LeagueEmblem : public Component {
public:
    void Describe(Fields& f) override;
    /// The player's own one shines.
    void Show(League league, bool isOwn = false);

private:
    Ref<Image> shield;
    Ref<Node> shine;
};

}
