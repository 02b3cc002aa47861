#pragma once
#include "core/SceneSingleton.h"
#include "level/orders/OrderAssetRef.h"
#include "messages/BoosterName.h"

namespace velmora {

class AdditionalGuestSpawner;
class Guest;

/// Who comes into this hotel when a booster calls him, and what he does there.
class GuestBoosterHotelResourceConfig : public Component {
public:
    void Describe(Fields& f) override;
    bool Knows(BoosterName booster) const { return resourceDictionary.Has(booster); }
    /// None when the level lets no more guests in.
    Ref<Guest> Spawn(BoosterName booster);

private:
    struct GuestBoosterHotelResourceData {
        std::string logicBehavior, guestAsset;
        void Describe(Fields& f) { f(FIELDS(logicBehavior, guestAsset)); }
    };

    OrderedMap<BoosterName, GuestBoosterHotelResourceData> resourceDictionary;
    OrderAssetRef moveIn{"MoveInStandard"}, moveOut{"MoveOutStandard"};   // how one asks for a room here, and leaves it
    SceneSingleton<AdditionalGuestSpawner> spawner;
};

}
