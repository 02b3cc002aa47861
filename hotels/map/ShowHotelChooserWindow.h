#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class HotelMapsFeatureController;

/// Opens the map when the player asked for it, as soon as nothing else shows. Without a map it is the older chooser.
class ShowHotelChooserWindow : public RequiredStep {
public:
    /// At once. True as soon as it shows.
    Task<bool> Open(std::string source);

protected:
    Task<> Activity() override;

private:
    HotelMapsFeatureController& map = Inject();
};

}
