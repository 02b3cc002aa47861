/*
 * Tells the player which hotel could not be opened: Setup takes the hotel's key, not its shown
 * name, and looks the name up in the texts.
 */
#include "ui/scenes/BundleNotActualHotelPopup.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<BundleNotActualHotelPopup> notActualHotel;

void BundleNotActualHotelPopup::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(InfoText));
}

void BundleNotActualHotelPopup::Setup(std::string hotelName) {
    InfoText->SetTerm("Bundles/WindowLost/Body", {{"0", texts->Get("Hotels/" + hotelName + "/Name")}});
}

}
