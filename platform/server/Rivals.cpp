/*
 * Invents opponents and works out their scores from a seed and the time alone, so nothing about
 * them has to be stored. The same seed, count and spread give the same names, faces and skills,
 * and a rival's id is in turn the seed for how his score grows. Since the draws come one after
 * another from one generator, their order is part of the result.
 */
#include "platform/server/Rivals.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include <algorithm>
#include <cmath>

namespace velmora {

// The shuffle starts from this order: a name added, removed or moved changes the rivals of seeds
// already in use.
static constexpr std::string_view ladies[] = {
    "Ada",    "Alma",   "Amelie",  "Bea",    "Bibi",   "Carla",   "Clara", "Conny",   "Dana",  "Dora",    "Ella",  "Elsa",
    "Eva",    "Franka", "Gerda",   "Gigi",   "Giulia", "Hedwig",  "Hilda", "Inga",    "Irma",  "Janina",  "Josie", "Jule",
    "Kira",   "Lena",   "Lisbeth", "Lola",   "Maja",   "Marlene", "Mimi",  "Nele",    "Olga",  "Pauline", "Pippa", "Resi",
    "Ronja",  "Sally",  "Samira",  "Sofie",  "Susi",   "Tamara",  "Tina",  "Trudi",   "Uschi", "Vicky",   "Walli", "Wilma",
    "Yvonne", "Zita",   "Zelda",   "Cosima", "Doris",  "Elvira",  "Gusti", "Hermine",
};
static constexpr std::string_view gentlemen[] = {
    "Arlo",   "Basti",  "Benno", "Bodo", "Charlie", "Dino", "Eddie", "Ernie",  "Fabio",   "Finn",   "Freddy",
    "Gregor", "Hank",   "Henri", "Ivo",  "Jack",    "Jim",  "Kalle", "Konrad", "Leon",    "Ludwig", "Manu",
    "Max",    "Moritz", "Niko",  "Nuri", "Olli",    "Otto", "Pablo", "Pelle",  "Rafael",  "Rudi",   "Sepp",
    "Sven",   "Till",   "Tom",   "Udo",  "Uwe",     "Vito", "Wim",   "Xaver",  "Yannick", "Bertie", "Fritz",
};
static constexpr std::string_view facesOfLadies[] = {"AvatarHostess", "AvatarLady", "AvatarGrandma"};
static constexpr std::string_view facesOfGentlemen[] = {"AvatarBellboy", "AvatarTourist", "AvatarGrandpa"};

namespace {
struct Person {
    std::string_view name;
    bool isLady;
};
}

// He who plays as usual meets a best one between these parts of his own score: a third of them is below 1.
static constexpr float weakestBest = 0.8f, strongestBest = 1.4f;

/// The same on every machine and in every version, unlike std::hash.
static Random RandomOf(std::string_view seed) {
    // This is 64-bit FNV-1a; the product wraps, as unsigned numbers do. Letters are read as
    // unsigned char, or those above 127 would differ between platforms.
    std::uint64_t hash = 0xcbf29ce484222325;
    for (const unsigned char letter : seed) hash = (hash ^ letter) * 0x100000001b3;
    return Random(hash);
}

static std::string InventName(const Person& person, Random& random) {
    const std::string_view name = person.name;
    // Cases 0 and 1 draw once more than the others, which shifts the draws for all rivals after
    // this one.
    switch (random.Int(0, 9)) {
        case 0: return Format("{0} {1}", name, random.Int(2, 99));
        case 1: return Format("{0}_{1}", name, random.Int(50, 99));
        case 2: return Format(person.isLady ? "Miss {0}" : "Mr. {0}", name);
        case 3: return Format("{0} the Great", name);
        default: return std::string(name);
    }
}

std::vector<Rival> InventRivals(std::string_view seed, int count, double spread) {
    Random random = RandomOf(seed);
    std::vector<Person> drawn;
    for (const std::string_view name : ladies) drawn.push_back({name, true});
    for (const std::string_view name : gentlemen) drawn.push_back({name, false});
    random.Shuffle(drawn);
    std::vector<Rival> rivals;
    for (int i = 0; i < count; ++i) {
        Rival& rival = rivals.emplace_back();
        rival.id = Format("{0}/{1}", seed, i);
        // There are 100 names, so the 101st rival gets the first one again, perhaps dressed
        // differently.
        const Person& person = drawn[std::size_t(i) % drawn.size()];
        rival.name = InventName(person, random);
        // Both lists of faces need the same length, or the two sides are of different types and
        // this doesn't compile.
        const auto& faces = person.isLady ? facesOfLadies : facesOfGentlemen;
        rival.avatar = R"({"Source":1,"Details":{"Id":")" + std::string(faces[random.Int(0, std::size(faces))]) + R"("}})";
        // The first has exactly 1, so one rival always reaches the full score. With a count of 10
        // and a spread of 2, number 5 gets 0.5 squared, 0.25, times 0.9 to 1.
        rival.skill = i == 0 ? 1 : std::pow(1 - i / double(count), spread) * random.Float(0.9f, 1);
    }
    // The random factor can put neighbours in the wrong order. The ids keep the number of the
    // draw, not the rank.
    std::ranges::sort(rivals, std::greater(), &Rival::skill);
    return rivals;
}

int ScoreAt(const Rival& rival, std::int64_t begin, std::int64_t end, std::int64_t now, int most) {
    const int all = int(std::lround(rival.skill * most));
    if (now <= begin || all <= 0) return 0;
    if (now >= end) return all;
    Random random = RandomOf(rival.id);
    const double temper = random.Float(0.7f, 1.5f);   // one hurries at the beginning, another one at the end
    // Never more wins than points, so each win brings at least one.
    const int wins = std::min(all, random.Int(8, 40));
    const double done = std::pow(double(now - begin) / double(end - begin), temper) * wins;
    const int whole = int(done);
    // With 3.4 of 10 wins done and 100 points in all, he has 40 if the number drawn for win 3 is
    // at most 0.4, otherwise 30. That number hangs on the id and the win only, so a score once
    // reached never falls as time goes on.
    const bool hasWon = done - whole >= RandomOf(Format("{0}/{1}", rival.id, whole)).Float();   // nobody wins by the clock
    // Multiplied in 64 bits, as a high score times 40 may not fit into an int.
    return int(std::int64_t(all) * (whole + hasWon) / wins);
}

int MostAgainst(std::string_view seed, double usual) {
    // A usual score of 1000 gives something from 800 to 1400, and 0 still gives 1. The seed has
    // its own ending, so this draw doesn't touch those of the rivals.
    return std::max(1, int(std::lround(usual * RandomOf(Format("{0}/best", seed)).Float(weakestBest, strongestBest))));
}

}
