#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace velmora {

/// Somebody who does not exist but plays along. All about him follows from a seed and the time, so the server keeps nothing of him.
struct Rival {
    std::string id, name;
    std::string avatar;   // as servers know a face
    double skill = 0;     // the part of the best one's score that he reaches; the best one has 1
};

/// The best first. No two share a name, as long as there are a hundred at most. `spread` is how far they are apart: at 0 all are about as
/// good as the best one, at 1 the middle of the board has half of what he has.
std::vector<Rival> InventRivals(std::string_view seed, int count, double spread = 1.2);

/// How far he is. It grows in steps, never falls, and begins at 0; at the end the best one has `most`.
int ScoreAt(const Rival& rival, std::int64_t begin, std::int64_t end, std::int64_t now, int most);

/// What the best one shall reach against somebody who usually reaches `usual`: he then comes first in one of three rounds.
int MostAgainst(std::string_view seed, double usual);

}
