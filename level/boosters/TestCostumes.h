#pragma once
#include "engine/object/Container.h"
#include "people/wardrobe/WardrobeDataSet.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

/// In a test: what the buffs of costumes are worth.
struct TestCostumes {
    TestCostumes(Container& container, CostumeBuffsConfig worth) : data(With(worth)) { container.Single(data); }
    static WardrobeDataSet With(CostumeBuffsConfig worth) {
        WardrobeDataSet data;
        data.buffsSettings = worth;
        return data;
    }
    ApplicationConfig<WardrobeDataSet> data;
};

}
