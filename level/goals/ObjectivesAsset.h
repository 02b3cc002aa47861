#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/asset/DataFile.h"

namespace velmora {

ENUM(ObjectiveLook, Plain, Met, Failed);

/// The pictures of all that a level may want: assets/objectives/ObjectivesBase.json.
class ObjectivesAsset {
public:
    static constexpr std::string_view folder = "objectives";
    void Describe(Fields& f) { f(FIELDS(Objectives)); }

    /// Blank, and a line in the log, for one that has none.
    static std::string GetSprite(ObjectiveType type, ObjectiveLook look = ObjectiveLook::Plain);

private:
    struct Item {
        ObjectiveType Key = ObjectiveType::None;
        std::string sprite, greenSprite, redSprite;
        void Describe(Fields& f) { f(FIELDS(Key, sprite, greenSprite, redSprite)); }
    };
    std::vector<Item> Objectives;
};

}
