#pragma once
#include "engine/record/Fields.h"
#include <map>
#include <set>

namespace velmora {

struct Cell {
    int x = 0, y = 0;   // column and row from the upper left
    auto operator<=>(const Cell&) const = default;
    void DescribeValue(Fields& f);   // [x, y]
};
/// One walks over edges, not over corners.
std::vector<Cell> Beside(Cell cell);

/// A bush is there until it is gone, a building gets one look after another. What a generator makes grows again, at a station one makes
/// things. A sign tells something, scenery only stands there.
ENUM(ThingType, bush, building, generator, station, sign, scenery);

struct ThingKind {
    ThingType is{};
    Cell size{1, 1};
    std::vector<std::string> looks;   // none: its key
    std::string last;                 // what its last look does: "station" or "generator"
    int harvests = 0;                 // 0: without end
    bool flat = false;                // one walks over it, once it is finished
    bool gift = false;                // a film opens it. It is only there while there are films, and never in the way
    std::vector<std::string> tags;
    std::string moves;   // by itself: "nods", "floats" or "sidesteps"
    std::string sound;   // at a tap: "sounds/island-suitcase"
    std::string sign;    // in a printed plan
    void Describe(Fields& f) { f(FIELDS(is, size, looks, last, harvests, flat, gift, tags, moves, sound, sign)); }
};

/// A thing that stands on the island.
struct Thing {
    std::uint64_t id = 0;   // 100 * row + column
    std::string key;
    const ThingKind* kind = nullptr;
    std::vector<Cell> cells;
    char zone = ' ';
    int number = 0;   // among those of its kind

    /// The last look of a building stays, that of a bush is cleared away.
    int Steps() const { return int(looks.size()) - (kind->is == ThingType::building); }
    bool Does(ThingType type) const;   // at its end, if it is a building
    bool HasTag(std::string_view tag) const;
    std::vector<std::string> looks;
};

/// Opens when one row of `or` has so many finished things.
struct ZoneData {
    struct Way {
        int count = 1;
        std::vector<std::string> of;
        void Describe(Fields& f) { f(FIELDS(count, of)); }
    };
    std::string name;
    int count = 1;   // 0: open from the start
    std::vector<Way> ways;
    std::vector<std::string> children;   // behind it, under thin clouds once it is open
    void Describe(Fields& f) {
        f(FIELDS(name, count, children));
        f("or", ways);
    }
};

/// An island as assets/islands/SKIN.json draws it: a letter is a zone, a space is water. Nothing of it changes while one plays.
class IslandMap {
public:
    /// Throws, with what is wrong, when it can't be read.
    explicit IslandMap(const std::string& skin);

    const std::vector<Thing>& Things() const { return things; }
    const std::map<char, ZoneData>& Zones() const { return zones; }
    Cell Start() const { return start; }
    Cell Size() const;                               // columns and rows
    const std::string& End() const { return end; }   // when this is finished, the story is told

    char ZoneAt(Cell cell) const;   // ' ' for water
    const Thing* At(Cell cell) const;
    const Thing* Find(std::uint64_t id) const;
    /// All that a name or a key means.
    std::vector<const Thing*> Named(const std::string& name) const;
    /// The free cells and corners of things that have a name.
    std::vector<Cell> Places(const std::string& name) const { return names.Get(name); }

private:
    void Check() const;

    std::vector<std::string> ground;
    std::vector<Thing> things;
    std::map<Cell, const Thing*> at;
    std::map<char, ZoneData> zones;
    OrderedMap<std::string, std::vector<Cell>> names;
    Cell start;
    std::string end;
};

/// Where one can get to: one flood from where somebody stands.
class Ways {
public:
    template <class IsFree> Ways(Cell from, IsFree isFree) {
        std::vector<Cell> edge{from};
        came[from] = from;
        for (std::size_t i = 0; i < edge.size(); ++i)
            for (Cell next : Beside(edge[i]))
                if (!came.contains(next) && isFree(next)) {
                    came[next] = edge[i];
                    edge.push_back(next);
                }
    }
    bool Reaches(Cell cell) const { return came.contains(cell); }
    bool Reaches(const Thing& thing) const;   // a cell beside it
    /// From where one stands to there, both with it. Empty: there is no way.
    std::vector<Cell> PathTo(Cell cell) const;
    /// To the nearest cell beside it.
    std::vector<Cell> PathTo(const Thing& thing) const;

private:
    std::map<Cell, Cell> came;   // from where
};

}
