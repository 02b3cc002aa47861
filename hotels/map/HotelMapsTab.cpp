/*
 * Drives the tabs of the map and the counter of a branch's keys. Init settles whether a tab is
 * open, only a preview or absent, and fills the screen of an open one; Switch comes after it,
 * since the marks depend on that result. A click on an open tab is passed up to the
 * HotelMapsWindow above it, while a preview opens its own window. The counter follows one branch
 * at a time and redraws when its keys change.
 */
#include "hotels/map/HotelMapsTab.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hotels/map/HotelMapNotificationController.h"
#include "hotels/map/HotelMapsInfoWindow.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/map/HotelPreviewFacade.h"
#include "hotels/map/HotelPreviewWindow.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "ui/items/OffersVisual.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<HotelMapsTab, HotelMapsBonusKeysCounter>;

void HotelMapsTab::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(screen, newsMark, notification, previewBack, tooltip, tooltipText));
}

const std::string& HotelMapsTab::Id() const { return screen->ProgressBranchId(); }

void HotelMapsTab::OnCreate() { Listen<&HotelMapsTab::TabButtonClickedHandler>(OnClick); }

void HotelMapsTab::Init(bool unlocked) {
    isUnlocked = unlocked;
    SetActive(unlocked || preview.IsAvailableForHotelMap(Id()));
    previewBack->SetActive(!unlocked);
    if (unlocked) screen->Init();
}

void HotelMapsTab::TabButtonClickedHandler() {
    if (isUnlocked) node->FindAbove<HotelMapsWindow>()->OnTabClicked(*this);
    else windows.ShowWindow<HotelPreviewWindow>("maps", Id());
}

void HotelMapsTab::Switch(bool on) {
    screen->SetActive(on);
    SetSkin(on ? "gold" : "plate");
    // The chosen tab carries no mark. On the others newsMark wins: a new hotel hides the
    // notification, even when an ad is waiting too.
    const bool isNew = !on && isUnlocked && notifications.HasNewHotel(Id());
    newsMark->SetActive(isNew);
    notification->SetActive(!on && isUnlocked && !isNew && (notifications.IsActive(Id()) || notifications.HasAdReward(Id())));
    tooltip->FastHide();
}

bool HotelMapsTab::HasNews() const { return isUnlocked && notifications.IsActive(Id()); }

void HotelMapsTab::ShowTooltip() {
    // Needs a branch that has a facade; when HasNews() is true, one was found.
    tooltipText->SetTerm(std::string(ExternalBranchHotelFacadeBase::Find(Id())->branch.newsTerm));
    tooltip->Show(3);
}

void HotelMapsBonusKeysCounter::Describe(Fields& f) { f(FIELDS(keysCountText, keyImage, infoButton)); }

void HotelMapsBonusKeysCounter::OnCreate() { Listen<&HotelMapsBonusKeysCounter::OnInfoButtonClicked>(infoButton->OnClick); }

void HotelMapsBonusKeysCounter::Init(ExternalBranchHotelFacadeBase* newBranch) {
    // Must happen while branch still points to the old one, or its key changes would go on calling
    // Refresh.
    if (branch) Ignore<&HotelMapsBonusKeysCounter::Refresh>(branch->OnKeysChanged);
    branch = newBranch;
    SetActive(branch);
    // Without a branch the counter is hidden and listens to no keys, which matters because Refresh
    // and the info button use the pointer unchecked.
    if (!branch) return;
    Listen<&HotelMapsBonusKeysCounter::Refresh>(branch->OnKeysChanged);
    if (const PayoutIconsStruct* key = OffersVisual::Get().Find(branch->branch.keyItem)) keyImage->SetSprite(key->BigRef);
    Refresh();
}

void HotelMapsBonusKeysCounter::Refresh() { keysCountText->SetText(Format("{0}", branch->GetKeyAmount())); }

void HotelMapsBonusKeysCounter::OnInfoButtonClicked() { ShowSpecialHotelsInfo(branch->BranchId()); }

}
