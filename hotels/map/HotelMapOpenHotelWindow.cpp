/*
 * Runs the window that opens one special hotel for keys or crystals. Setup has to come before the
 * window is enabled, because it finds the branch that OnEnable listens to and the handlers use.
 * Refresh picks the button and the hint from the keys, the prices and a purchase on its way, and
 * runs again when the keys change. After a successful payment the map is opened if needed, while
 * the window closes through the ticket signal and not from the payment handlers.
 */
#include "hotels/map/HotelMapOpenHotelWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hotels/map/BlueprintProgressWidget.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/map/HotelMapsInfoWindow.h"
#include "hotels/map/HotelMapsOfferWindowShower.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "state/progress/LocationDataProvider.h"
#include "ui/items/OffersVisual.h"
#include "ui/tooltips/VideoTooltipCommon.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<HotelMapOpenHotelWindow> sale;

void HotelMapOpenHotelWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(title, crystalUnlockPriceText, hint, hotelImage, blueprintProgressWidget, openKeyIcon, openHotelButton, crystalUnlockButton,
             infoButton, videoTooltipSummoner));
}

void HotelMapOpenHotelWindow::Setup(std::string hotel) {
    LocationDataProvider& locations = Inject();
    branch = ExternalBranchHotelFacadeBase::Find(locations.TryGetLocationProgressBranch(hotel));
    if (!branch) throw std::invalid_argument("[HotelMapOpenHotelWindow] No special hotel: " + hotel);
    // The parameter is empty from here on, so the lines below read hotelName; the lookup and the
    // error text above had to come first.
    hotelName = std::move(hotel);
    title->SetTerm("Hotels/" + hotelName + "/Name");
    // A hotel without a content entry leaves the image with the sprite it had.
    if (const auto* look = content.TryGetContentConfig(hotelName)) hotelImage->SetSprite(look->ForSale());
    videoTooltipSummoner->SetVideoClip(hotelName);
    if (const PayoutIconsStruct* key = OffersVisual::Get().Find(branch->branch.keyItem)) openKeyIcon->SetSprite(key->BigRef);
    blueprintProgressWidget->SetData(*branch, hotelName);
    Refresh();
}

void HotelMapOpenHotelWindow::Refresh() {
    const int keys = branch->GetKeyAmount(), price = branch->GetHotelPrice(hotelName), crystals = branch->GetHotelCrystalPrice(hotelName);
    // A price of zero or less never counts as payable, however many keys there are. With 5 keys
    // and a price of 3 the key button shows. With 2 keys and a crystal price of 40 the crystal
    // button shows, and without a crystal price neither does.
    const bool canPay = price > 0 && keys >= price;
    const bool isPaid = sales.IsOnItsWay(hotelName);
    openHotelButton->SetActive(canPay && !isPaid);
    crystalUnlockButton->SetActive(!canPay && crystals > 0 && !isPaid);
    crystalUnlockPriceText->SetText(Format("{0}", crystals));
    if (isPaid) return hint->SetTerm("HotelsMap/Special/OnItsWay");
    hint->SetTerm(Format("HotelsMap/Special/{0}/{1}", branch->BranchId(), canPay ? "Open" : "Keys"));
}

void HotelMapOpenHotelWindow::OnEnable() {
    Listen<&HotelMapOpenHotelWindow::OpenForKeys>(openHotelButton->OnClick);
    Listen<&HotelMapOpenHotelWindow::OpenForCrystals>(crystalUnlockButton->OnClick);
    Listen<&HotelMapOpenHotelWindow::ShowInfo>(infoButton->OnClick);
    Listen<&HotelMapOpenHotelWindow::Refresh>(branch->OnKeysChanged);
    Listen<&HotelMapOpenHotelWindow::OnTicketChanged>(branch->HasTicketChanged);
}

/// However it has come.
void HotelMapOpenHotelWindow::OnTicketChanged() {
    // The handler is not told whose ticket changed, so it looks up this hotel's; a ticket for
    // another one leaves the window open.
    if (branch->HasTicket(hotelName)) Hide();
}

void HotelMapOpenHotelWindow::OpenForKeys() {
    // The price is asked for at the click and not taken from what Refresh last showed. If the
    // ticket is refused, nothing else happens.
    if (branch->TryAddTicket(hotelName, branch->PriceInKeys(hotelName))) ShowOpened();
}

void HotelMapOpenHotelWindow::OpenForCrystals() {
    if (branch->TryUnlockHotelForCrystals(hotelName)) ShowOpened();
}

/// The lobby has no door to it: whoever has opened it there sees on the map where it is.
void HotelMapOpenHotelWindow::ShowOpened() {
    WindowManager& windows = Inject();
    // A map that is already open stays as it is, on whatever branch it shows.
    if (!windows.IsWindowOpened<HotelMapsWindow>())
        windows.ShowWindow<HotelMapsWindow>("hotel_opened", std::function<void()>(), std::string(branch->BranchId()));
}

void HotelMapOpenHotelWindow::ShowInfo() { ShowSpecialHotelsInfo(branch->BranchId()); }

}
