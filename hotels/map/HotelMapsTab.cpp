#include "hotels/map/HotelMapsTab.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hotels/map/HotelMapNotificationController.h"
#include "hotels/map/HotelMapsInfoWindow.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "ui/items/OffersVisual.h"
#include "ui/tooltips/ShowableTooltipWidget.h"

namespace velmora {

static const bool areKnown = (ComponentTypes::Add<HotelMapsTab, HotelMapsBonusKeysCounter>(), true);

void HotelMapsTab::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(screen, notification, tooltip, tooltipText));
}

const std::string& HotelMapsTab::Id() const { return screen->ProgressBranchId(); }

void HotelMapsTab::OnCreate() { Listen<&HotelMapsTab::TabButtonClickedHandler>(OnClick); }

void HotelMapsTab::TabButtonClickedHandler() { node->FindAbove<HotelMapsWindow>()->OnTabClicked(*this); }

void HotelMapsTab::Switch(bool on) {
    screen->SetActive(on);
    SetSkin(on ? "gold" : "plate");
    notification->SetActive(!on && notifications.IsActive(Id()));
    tooltip->FastHide();
}

void HotelMapsTab::ShowTooltip() {
    tooltipText->SetTerm(std::string(ExternalBranchHotelFacadeBase::Find(Id())->branch.newsTerm));
    tooltip->Show(5);
}

void HotelMapsBonusKeysCounter::Describe(Fields& f) { f(FIELDS(keysCountText, keyImage, infoButton)); }

void HotelMapsBonusKeysCounter::OnCreate() { Listen<&HotelMapsBonusKeysCounter::OnInfoButtonClicked>(infoButton->OnClick); }

void HotelMapsBonusKeysCounter::Init(ExternalBranchHotelFacadeBase* newBranch) {
    if (branch) Ignore<&HotelMapsBonusKeysCounter::Refresh>(branch->OnKeysChanged);
    branch = newBranch;
    SetActive(branch);
    if (!branch) return;
    Listen<&HotelMapsBonusKeysCounter::Refresh>(branch->OnKeysChanged);
    if (const PayoutIconsStruct* key = OffersVisual::Get().Find(branch->branch.keyItem)) keyImage->SetSprite(key->BigRef);
    Refresh();
}

void HotelMapsBonusKeysCounter::Refresh() { keysCountText->SetText(Format("{0}", branch->GetKeyAmount())); }

void HotelMapsBonusKeysCounter::OnInfoButtonClicked() { ShowSpecialHotelsInfo(branch->BranchId()); }

}
