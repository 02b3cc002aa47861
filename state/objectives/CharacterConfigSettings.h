/*
 * Holds the rows that set walking speed in percent, one list by servant role and one by the start
 * of a guest's skin id; the Describe bodies stand in LevelInfo.cpp.
 */
#pragma once
#include "engine/record/Fields.h"

namespace velmora {

ENUM(GuestSpeedGroup, None, Slow, Normal, Fast);
ENUM(ServantRole, Bellboy, Hostess, Chef, Drone);

struct ServantSpeedData {
    ServantRole characterType = ServantRole::Bellboy;
    // 100 percent leaves the speed as it is.
    int speedMultiplierPercent = 100;

    void Describe(Fields& f);
};

struct GuestSpeedData {
    std::string skinIdPrefix;
    int speedMultiplierPercent = 100;
    GuestSpeedGroup speedGroup = GuestSpeedGroup::None;

    void Describe(Fields& f);
};

/// How fast people walk in a location. The first row that fits counts.
struct CharacterConfigSettings {
    std::vector<ServantSpeedData> servantSpeedSettings;
    std::vector<GuestSpeedData> guestSpeedSettings;

    void Describe(Fields& f);
};

}
