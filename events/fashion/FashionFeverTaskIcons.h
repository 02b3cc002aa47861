#pragma once
#include "engine/record/Fields.h"
#include "engine/record/OrderedMap.h"

namespace velmora {

/// Pictures of the tasks, by their questId.
struct FashionFeverTaskIcons {
    static constexpr std::string_view folder = "quests";
    OrderedMap<std::string, std::string> IconsDict;
    void Describe(Fields& f) { f(FIELDS(IconsDict)); }
};

}
