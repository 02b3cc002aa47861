/*
 * Picks one special hotel without a ticket and shows it in the lobby as new, locked or ready to
 * open. Refresh runs on creation, on each lobby second and after a tap; it chooses the hotel
 * first, then derives the state from it, then sets the badges. A tap on a new hotel stores its
 * name, which is what ends the announcement.
 */
#include "hotels/map/ExternalBranchHotelShortcutWidget.h"
#include "core/time/Ticker.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "hotels/map/HotelMapOpenHotelWindow.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/map/HotelMapsOfferWindowShower.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/HotelsMapDataProvider.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "state/progress/HotelsId.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<ExternalBranchHotelShortcutWidget>;

// The order is the priority: a bonus hotel is offered only when the two branches before it have
// nothing to offer.
static constexpr std::string_view advertised[] = {HotelsId::RenovationHotelId, HotelsId::AlternativeHotelId, HotelsId::BonusHotelId};
static constexpr float anyRoom = 1e6f;

void ExternalBranchHotelShortcutWidget::Describe(Fields& f) {
    f(FIELDS(displayPriority, hotelImage, closeBadge, readyToBeUnlockedBadge, explanationMark, glow, button));
}

Vec2 ExternalBranchHotelShortcutWidget::SizeView() const { return Layout::SizeOf(*node, anyRoom); }

void ExternalBranchHotelShortcutWidget::OnCreate() {
    Listen<&ExternalBranchHotelShortcutWidget::OnButtonClicked>(button->OnClick);
    Listen<&ExternalBranchHotelShortcutWidget::Refresh>(ticker.OnOneSecondTickOnlyLobby);
    Refresh();
}

// Stops at the first branch with a hotel that has no ticket. If there is none, hotel stays empty
// and branch is left at the last id, so GetActualState has to test hotel before it asks the
// branch.
void ExternalBranchHotelShortcutWidget::ChooseHotel() {
    hotel.clear();
    for (std::string_view id : advertised) {
        branch = ExternalBranchHotelFacadeBase::Find(id);
        if (!provider.IsProgressBranchAvailableToShown(id)) continue;
        for (const LocationInfoRef& info : provider.GetAvailableToShownLocationInfos(id))
            if (hotel.empty() && !branch->HasTicket(info->Name)) hotel = info->Name;
        if (!hotel.empty()) return;
    }
}

ExternalBranchHotelShortcutWidget::State ExternalBranchHotelShortcutWidget::GetActualState() const {
    if (hotel.empty()) return State::Invisible;
    // Comes before the price check, so a new hotel that is already affordable is still announced
    // until it is tapped; Refresh then adds the exclamation mark.
    if (saved.LastAnnouncedInWidgetLocationName() != hotel) return State::Announce;
    return branch->CanAffordHotel(hotel) ? State::ReadyToUnlock : State::Locked;
}

void ExternalBranchHotelShortcutWidget::Refresh() {
    ChooseHotel();
    const State before = std::exchange(state, GetActualState());
    if (const HotelsMapHotelContentInfo* look = content.TryGetContentConfig(hotel)) hotelImage->SetSprite(look->hotel);
    explanationMark->SetActive(state == State::Announce && branch->CanAffordHotel(hotel));
    glow->SetActive(state == State::Announce);
    closeBadge->SetActive(state == State::Locked);
    readyToBeUnlockedBadge->SetActive(state == State::ReadyToUnlock);
    // Reported only on a change, otherwise the row would be told every second.
    if (before != state) OnDisplayStateChanged();
}

void ExternalBranchHotelShortcutWidget::OnButtonClicked() {
    if (state == State::Announce) saved.SetLastAnnouncedInWidgetLocationName(hotel);
    // An offer is tried only when the hotel can't be afforded; if none is shown, the usual window
    // opens.
    if (branch->CanAffordHotel(hotel) || !sales.TryShowOfferWindow(hotel, "maps_shortcut_widget"))
        windows.ShowWindow<HotelMapOpenHotelWindow>("maps_shortcut_widget", hotel);
    Refresh();
}

}
