#pragma once
#include "engine/ui/Image.h"

namespace velmora {

class ProgressControllerFacade;

/// The hotel where the player is, as on a postcard: assets/pictures/hotels/ has one of each.
class HotelPicture : public Image {
protected:
    void OnEnable() override;

private:
    ProgressControllerFacade& progress = Inject();
};

}
