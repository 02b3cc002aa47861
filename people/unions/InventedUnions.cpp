/*
 * Works out what invented people have scored, given and seen at any moment, without storing it.
 * The unions are read once from a JSON file; InventRivals makes their people from the union's id,
 * ScoreAt lets their scores grow with time, and WhimOf turns a text into a number that stands in
 * for chance. HomeOf finds the way back from a person to his union by what stands before the slash
 * in his id.
 */
#include "people/unions/InventedUnions.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "platform/server/Rivals.h"
#include <algorithm>

namespace velmora {

static constexpr std::int64_t begin = 1767225600, end = begin + 3 * 365 * 86400ll;   // their years, from 2026 on
static constexpr int week = 7 * 86400;
static constexpr int leastAnswerSeconds = 120, mostAnswerSeconds = 420;

namespace {

struct InventedUnionsFile {
    std::vector<InventedUnion> unions;
    void Describe(Fields& f) { f(FIELDS(unions)); }
};

}

const std::vector<InventedUnion>& InventedUnion::All() {
    // Read at the first call and kept until the program ends, so pointers from Find stay valid.
    // Without the file, value() throws.
    static const std::vector<InventedUnion> all = [] {
        InventedUnionsFile file;
        FromJson(ReadWhole(Folders::Assets() + "/Configs/InventedUnions.json").value(), file);
        return file.unions;
    }();
    return all;
}

const InventedUnion* InventedUnion::Find(std::string_view id) { return FindBy(All(), id, &InventedUnion::id); }

const InventedUnion* InventedUnion::HomeOf(std::string_view personId) {
    const std::size_t slash = personId.find('/');
    return slash == personId.npos ? nullptr : Find(personId.substr(0, slash));
}

int WhimOf(std::string_view text, int before) {
    std::uint32_t hash = 2166136261;
    for (const unsigned char letter : text) hash = (hash ^ letter) * 16777619;
    // The shift by 8 leaves 24 bits, so the result fits an int. `before` must be above 0, and any
    // change to this arithmetic gives all invented people other habits.
    hash ^= hash >> 15;
    return int((hash * 2246822519u >> 8) % std::uint32_t(before));
}

std::int64_t AnswersAt(std::string_view personId, std::int64_t asked) {
    // 120 seconds and 0 to 299 more: the answer comes 120 to 419 seconds after the asking.
    return asked + leastAnswerSeconds + WhimOf(Format("{0} {1}", personId, asked), mostAnswerSeconds - leastAnswerSeconds);
}

/// He looks in several times a day.
static std::int64_t LastSeen(const std::string& id, std::int64_t now) {
    constexpr int visit = 3 * 3600;
    const std::int64_t round = now / visit;
    // He comes once in each round of three hours, at a moment drawn from his id and the round's
    // number; if that is still ahead, the visit of the round before counts. A visit lasts 300 to
    // 1799 seconds, and while it goes on the minimum gives `now`.
    const std::int64_t came = round * visit + WhimOf(Format("{0} {1}", id, round), visit);
    const std::int64_t cameBefore = (round - 1) * visit + WhimOf(Format("{0} {1}", id, round - 1), visit);
    const auto seen = [now, &id](std::int64_t from) { return std::min(now, from + 300 + WhimOf(Format("{0}.{1}", id, from), 1500)); };
    return came <= now ? seen(came) : seen(cameBefore);
}

std::vector<UnionPerson> InventedUnion::People(std::int64_t now) const {
    std::vector<UnionPerson> all;
    const std::int64_t monday = now / week * week;
    for (const Rival& rival : InventRivals(id, people)) {
        // Half the levels, rounded down, count as won beforehand, and ScoreAt spreads the others
        // from `begin` to `end`: 101 levels make 50 and 51.
        const int won = levels / 2;   // before anybody came to look
        all.push_back({rival.id, rival.name, rival.avatar, 8 + int(rival.skill * won) + ScoreAt(rival, begin, end, now, levels - won),
                       LastSeen(rival.id, now), ScoreAt(rival, monday, monday + week, now, 12)});
    }
    return all;
}

UnionPerson InventedUnion::PersonOf(std::string_view personId, std::int64_t now) const {
    for (UnionPerson& person : People(now))
        if (person.id == personId) return std::move(person);
    // An unknown person comes back with an empty id, by which the caller can tell.
    return {};
}

}
