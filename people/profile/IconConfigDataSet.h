#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"

namespace velmora {

/// A face that a player may have.
struct IconProfileData {
    bool Enable = true;
    int Priority = 0;   // lower ones come first
    std::string Name;   // its id, also as an item of a reward
    bool OnlyBuy = false;
    LevelId TechLvl;   // that opens it
    void Describe(Fields& f) { f(FIELDS(Enable, Priority, Name, OnlyBuy, TechLvl)); }
};

struct IconConfigDataSet : ConfigDataSet {
    std::vector<IconProfileData> iconProfileMetaDatas;

    void Describe(Fields& f);
    void MergeWithOverriding(const ConfigDataSet& other) override;
    const IconProfileData* Find(std::string_view name) const;
};

}
