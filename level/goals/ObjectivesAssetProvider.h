#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/asset/DataFile.h"
#include "engine/object/Inject.h"

namespace velmora {

class ActualCoinIconProvider;
class ObjectiveSkinController;

ENUM(ObjectiveLook, Plain, Met, Failed);

/// The pictures of all that a level may want, in one look: assets/objectives/ObjectivesBase.json.
struct ObjectivesAsset {
    static constexpr std::string_view folder = "objectives";
    void Describe(Fields& f) { f(FIELDS(Objectives)); }

    struct Item {
        ObjectiveType Key = ObjectiveType::None;
        std::string sprite, greenSprite, redSprite;
        void Describe(Fields& f) { f(FIELDS(Key, sprite, greenSprite, redSprite)); }
    };
    std::vector<Item> Objectives;
};

/// Knows them in the look of the day, and coins in that of their region.
class ObjectivesAssetProvider {
public:
    /// Blank, and a line in the log, for one that has none.
    std::string GetSprite(ObjectiveType type, ObjectiveLook look = ObjectiveLook::Plain) const;

private:
    ObjectiveSkinController& objectiveSkinController = Inject();
    ActualCoinIconProvider& coins = Inject();
};

}
