#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// A member as the server knows him, real or not.
struct UnionPerson {
    std::string id, name, avatar;
    std::int64_t score = 0, seen = 0;
    int givenThisWeek = 0;
};

/// One of the unions that were there before anybody played, from Configs/InventedUnions.json. All about its people follows from its id
/// and the time, so the server keeps nothing of them but where they have moved to.
struct InventedUnion {
    std::string id, name, description, avatar, lang;
    bool open = true;
    int people = 0, levels = 0;   // that the best of them has won in the end
    void Describe(Fields& f) { f(FIELDS(id, name, description, avatar, lang, open, people, levels)); }

    static const std::vector<InventedUnion>& All();
    static const InventedUnion* Find(std::string_view id);
    /// None for a real player.
    static const InventedUnion* HomeOf(std::string_view personId);

    /// The first one leads it.
    std::vector<UnionPerson> People(std::int64_t now) const;
    UnionPerson PersonOf(std::string_view personId, std::int64_t now) const;
};

/// A number from 0 to before `before` that is always the same for this text. It decides what an invented person does.
int WhimOf(std::string_view text, int before);
/// When he answers to somebody who has asked him: some minutes later.
std::int64_t AnswersAt(std::string_view personId, std::int64_t asked);

}
