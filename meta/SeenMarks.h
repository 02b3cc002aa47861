#pragma once
#include "core/utils/EnumerableExtensions.h"
#include "engine/record/Fields.h"

namespace velmora {

/// What the player has seen, and where: a red dot asks whether there is something that its place has not shown yet. A part of data files.
class SeenMarks {
public:
    bool HasNew(std::string_view place, const std::vector<std::string>& ids) const {
        const std::vector<std::string>* known = seen.Find(place);
        return std::ranges::any_of(ids, [known](const std::string& id) { return !known || !Contains(*known, id); });
    }
    /// These are all that there are: what is gone is forgotten.
    void Mark(std::string_view place, std::vector<std::string> ids) { seen[std::string(place)] = std::move(ids); }

    void Describe(Fields& f) { f(FIELDS(seen)); }

private:
    OrderedMap<std::string, std::vector<std::string>> seen;
};

}
