/*
 * Reads an island and the kinds of its things from data files, and answers what stands where and
 * how to walk there. The constructor makes a Thing for each listed place, then fills the index
 * from cell to thing, and checks the result last, because looking up a listed name needs that
 * index. Ways works apart from this, on the predecessor that its flood noted for each cell.
 */
#include "expedition/IslandMap.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/asset/DataFile.h"
#include <algorithm>

namespace velmora {

namespace {

struct IslandFile {
    std::vector<std::string> ground;
    Cell start;
    std::string end;
    OrderedMap<std::string, ZoneData> zones;
    OrderedMap<std::string, std::vector<Cell>> things, names;
    void Describe(Fields& f) { f(FIELDS(ground, start, end, zones, things, names)); }
};

struct ThingKinds {
    OrderedMap<std::string, ThingKind> kinds;
    void DescribeValue(Fields& f) { f.Value(kinds); }
    void Describe(Fields& f) { DescribeValue(f); }
};

template <class T> void ReadIslandFile(const std::string& name, T& record) {
    const std::string path = FindDataFile("islands", name);
    FromJson(ReadDataFile(path), record, UnknownFieldsIn(path));
}

// Read at the first call and kept until the program ends, so the ThingKind pointers that things
// hold stay valid.
const OrderedMap<std::string, ThingKind>& AllThingKinds() {
    static const ThingKinds read = [] {
        ThingKinds all;
        ReadIslandFile("things", all);
        return all;
    }();
    return read.kinds;
}

}

// Serves both directions: the vector starts with the present values for writing, and reading
// replaces them. [4, 7] becomes column 4, row 7; a list of another length throws.
void Cell::DescribeValue(Fields& f) {
    std::vector<int> both{x, y};
    f.Value(both);
    if (both.size() != 2) throw std::runtime_error("a cell is a column and a row");
    if (f.IsReading()) *this = {both[0], both[1]};
}

// Cells off the map come out too; ZoneAt answers ' ' for them.
std::vector<Cell> Beside(Cell cell) { return {{cell.x - 1, cell.y}, {cell.x + 1, cell.y}, {cell.x, cell.y - 1}, {cell.x, cell.y + 1}}; }

// For a building this tells what its last look does, even while it is unfinished, so Island::Grow
// asks IsFinished as well.
bool Thing::Does(ThingType type) const { return kind->is == type || (kind->is == ThingType::building && kind->last == ToText(type)); }

bool Thing::HasTag(std::string_view tag) const {
    if (tag == "Group/Destroyable") return kind->is == ThingType::bush;
    if (tag == "Group/Upgradable") return kind->is == ThingType::building;
    return std::ranges::count(kind->tags, tag) > 0;
}

IslandMap::IslandMap(const std::string& skin) {
    IslandFile file;
    ReadIslandFile(skin, file);
    ground = std::move(file.ground);
    start = file.start;
    end = std::move(file.end);
    names = std::move(file.names);
    for (auto& [letter, zone] : file.zones) zones[letter.at(0)] = std::move(zone);
    for (const auto& [key, places] : file.things) {
        const ThingKind* kind = AllThingKinds().Find(key);
        if (!kind) throw std::runtime_error(Format("nobody knows what a {0} is", key));
        for (const Cell& place : places) {
            // Row 3, column 12 gives 312. Saved rows find their thing by this number, and it is
            // unique only while columns stay below 100.
            Thing& thing = things.emplace_back(std::uint64_t(100 * place.y + place.x), key, kind);
            thing.zone = ZoneAt(place);
            thing.number = int(&place - places.data());
            thing.looks = kind->looks.empty() ? std::vector{key} : kind->looks;
            // The listed place is the upper left corner: a size of 2 by 1 at [4, 7] covers 4, 7
            // and 5, 7.
            for (int y = 0; y < kind->size.y; ++y)
                for (int x = 0; x < kind->size.x; ++x) thing.cells.push_back({place.x + x, place.y + y});
        }
    }
    // Only now that the vector is complete: while it grows it may move its elements, and pointers
    // taken earlier would dangle.
    for (const Thing& thing : things)
        for (const Cell cell : thing.cells)
            if (!at.emplace(cell, &thing).second) throw std::runtime_error(Format("two things stand on {0}, {1}", cell.x, cell.y));
    Check();
}

void IslandMap::Check() const {
    for (const Thing& thing : things)
        for (const Cell cell : thing.cells)
            if (!zones.contains(ZoneAt(cell)))
                throw std::runtime_error(Format("{0} stands in the water at {1}, {2}", thing.key, cell.x, cell.y));
    for (const auto& [letter, zone] : zones)
        for (const ZoneData::Way& way : zone.ways) {
            // All names of a way add up: two names that mean one and two things satisfy a count of
            // 3.
            std::size_t there = 0;
            for (const std::string& name : way.of) there += Named(name).size();
            if (int(there) < way.count) throw std::runtime_error(Format("{0} can never open", zone.name));
        }
    if (Named(end).empty()) throw std::runtime_error("the island has no end");
}

Cell IslandMap::Size() const {
    std::size_t widest = 0;
    for (const std::string& row : ground) widest = std::max(widest, row.size());
    return {int(widest), int(ground.size())};
}

char IslandMap::ZoneAt(Cell cell) const {
    if (cell.y < 0 || cell.y >= int(ground.size()) || cell.x < 0 || cell.x >= int(ground[cell.y].size())) return ' ';
    return ground[cell.y][cell.x];
}

const Thing* IslandMap::At(Cell cell) const {
    const auto found = at.find(cell);
    return found == at.end() ? nullptr : found->second;
}

const Thing* IslandMap::Find(std::uint64_t id) const { return FindBy(things, id, &Thing::id); }

std::vector<const Thing*> IslandMap::Named(const std::string& name) const {
    std::vector<const Thing*> meant;
    // A listed name goes before a key, even when nothing stands on its places and the result stays
    // empty.
    if (const std::vector<Cell>* places = names.Find(name)) {
        for (const Cell place : *places)
            if (const Thing* thing = At(place)) meant.push_back(thing);
        return meant;
    }
    for (const Thing& thing : things)
        if (thing.key == name) meant.push_back(&thing);
    return meant;
}

bool Ways::Reaches(const Thing& thing) const {
    return std::ranges::any_of(
        thing.cells, [this](Cell cell) { return std::ranges::any_of(Beside(cell), [this](Cell beside) { return Reaches(beside); }); });
}

// Goes back from predecessor to predecessor until it meets the start, which is entered as its own.
// From 0, 0 to 2, 0 it collects 2, 0, then 1, 0, then the start, and turns the list round.
std::vector<Cell> Ways::PathTo(Cell cell) const {
    std::vector<Cell> path;
    auto step = came.find(cell);
    if (step == came.end()) return path;
    for (; step->first != step->second; step = came.find(step->second)) path.push_back(step->first);
    path.push_back(step->first);
    std::ranges::reverse(path);
    return path;
}

// Of equally short paths the first one found stays. Who already stands beside the thing gets a
// path of one cell.
std::vector<Cell> Ways::PathTo(const Thing& thing) const {
    std::vector<Cell> best;
    for (const Cell cell : thing.cells)
        for (const Cell beside : Beside(cell)) {
            std::vector<Cell> path = PathTo(beside);
            if (!path.empty() && (best.empty() || path.size() < best.size())) best = std::move(path);
        }
    return best;
}

}
