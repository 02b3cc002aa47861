#include "platform/server/Rivals.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static constexpr std::string_view names[] = {
    "Ada",    "Alma",   "Amelie", "Arlo",   "Basti",  "Bea",    "Benno", "Bibi",    "Bodo",    "Carla",  "Charlie", "Clara",  "Conny",
    "Dana",   "Dino",   "Dora",   "Eddie",  "Ella",   "Elsa",   "Ernie", "Eva",     "Fabio",   "Finn",   "Franka",  "Freddy", "Gerda",
    "Gigi",   "Giulia", "Gregor", "Hank",   "Hedwig", "Henri",  "Hilda", "Inga",    "Irma",    "Ivo",    "Jack",    "Janina", "Jim",
    "Josie",  "Jule",   "Kalle",  "Kira",   "Konrad", "Lena",   "Leon",  "Lisbeth", "Lola",    "Ludwig", "Maja",    "Manu",   "Marlene",
    "Max",    "Mimi",   "Moritz", "Nele",   "Niko",   "Nuri",   "Olga",  "Olli",    "Otto",    "Pablo",  "Pauline", "Pelle",  "Pippa",
    "Rafael", "Resi",   "Ronja",  "Rudi",   "Sally",  "Samira", "Sepp",  "Sofie",   "Sven",    "Susi",   "Tamara",  "Till",   "Tina",
    "Tom",    "Trudi",  "Udo",    "Uschi",  "Uwe",    "Vicky",  "Vito",  "Walli",   "Wilma",   "Wim",    "Xaver",   "Yvonne", "Yannick",
    "Zita",   "Zelda",  "Bertie", "Cosima", "Doris",  "Elvira", "Fritz", "Gusti",   "Hermine",
};
static constexpr std::string_view faces[] = {"AvatarHostess", "AvatarBellboy", "AvatarLady",
                                             "AvatarTourist", "AvatarGrandpa", "AvatarGrandma"};

// He who plays as usual meets a best one between these parts of his own score: a third of them is below 1.
static constexpr float weakestBest = 0.8f, strongestBest = 1.4f;

/// The same on every machine and in every version, unlike std::hash.
static Random RandomOf(std::string_view seed) {
    std::uint64_t hash = 0xcbf29ce484222325;
    for (const unsigned char letter : seed) hash = (hash ^ letter) * 0x100000001b3;
    return Random(hash);
}

static std::string InventName(std::string_view name, Random& random) {
    switch (random.Int(0, 9)) {
        case 0: return Format("{0} {1}", name, random.Int(2, 99));
        case 1: return Format("{0}_{1}", name, random.Int(50, 99));
        case 2: return Format("Miss {0}", name);
        case 3: return Format("{0} the Great", name);
        default: return std::string(name);
    }
}

std::vector<Rival> InventRivals(std::string_view seed, int count, double spread) {
    Random random = RandomOf(seed);
    std::vector<std::string_view> drawn(std::begin(names), std::end(names));
    random.Shuffle(drawn);
    std::vector<Rival> rivals;
    for (int i = 0; i < count; ++i) {
        Rival& rival = rivals.emplace_back();
        rival.id = Format("{0}/{1}", seed, i);
        rival.name = InventName(drawn[std::size_t(i) % drawn.size()], random);
        rival.avatar = R"({"Source":1,"Details":{"Id":")" + std::string(faces[random.Int(0, std::size(faces))]) + R"("}})";
        rival.skill = i == 0 ? 1 : std::pow(1 - i / double(count), spread) * random.Float(0.9f, 1);
    }
    std::ranges::sort(rivals, std::greater(), &Rival::skill);
    return rivals;
}

int ScoreAt(const Rival& rival, std::int64_t begin, std::int64_t end, std::int64_t now, int most) {
    const int all = int(std::lround(rival.skill * most));
    if (now <= begin || all <= 0) return 0;
    if (now >= end) return all;
    Random random = RandomOf(rival.id);
    const double temper = random.Float(0.7f, 1.5f);   // one hurries at the beginning, another one at the end
    const int wins = std::min(all, random.Int(8, 40));
    const double done = std::pow(double(now - begin) / double(end - begin), temper) * wins;
    const int whole = int(done);
    const bool hasWon = done - whole >= RandomOf(Format("{0}/{1}", rival.id, whole)).Float();   // nobody wins by the clock
    return int(std::int64_t(all) * (whole + hasWon) / wins);
}

int MostAgainst(std::string_view seed, double usual) {
    return std::max(1, int(std::lround(usual * RandomOf(Format("{0}/best", seed)).Float(weakestBest, strongestBest))));
}

}
