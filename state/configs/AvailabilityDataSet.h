#pragma once
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"

namespace velmora {

/// Which level opens a feature, and which buffs and boosters a location lets in.
class AvailabilityDataSet : public ConfigDataSet {
public:
    /// The level that opens it; nothing for one that is open from the start.
    std::optional<LevelId> TryGetFeatureAvailabilityData(std::string_view feature) const;
    /// By the row that the location names in its economy. What no row speaks of is available.
    bool GetBuffAvailability(std::string_view id, BuffName buff) const;
    bool GetBoosterAvailability(std::string_view id, BoosterName booster) const;

    void Describe(Fields& f);
    void Check() const;   // refuses two rows of one name, and a level that is none

private:
    struct SheetFeaturesAvailabilityData {
        std::string Name;
        std::string LevelId;
        void Describe(Fields& f) { f(FIELDS(Name, LevelId)); }
    };
    struct SheetBuffAvailabilityData {
        std::string Id;
        OrderedMap<BuffName, bool> AvailabilityDictionary;
        void Describe(Fields& f);
    };
    struct SheetBoosterAvailabilityData {
        std::string Id;
        OrderedMap<BoosterName, bool> AvailabilityDictionary;
        void Describe(Fields& f);
    };

    std::vector<SheetFeaturesAvailabilityData> sheetLocksDataList;
    std::vector<SheetBuffAvailabilityData> sheetBuffAvailabilityData;
    std::vector<SheetBoosterAvailabilityData> sheetBoosterAvailabilityData;
};

}
