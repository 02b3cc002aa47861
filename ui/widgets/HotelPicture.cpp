/*
 * Picks the picture by the current location's name whenever it is enabled; without a location it
 * sets none.
 */
#include "ui/widgets/HotelPicture.h"
#include "engine/ui/ComponentTypes.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

template struct Components<HotelPicture>;

void HotelPicture::OnEnable() {
    if (LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation()) SetSprite("pictures/hotels/" + hotel->Name);
}

}
