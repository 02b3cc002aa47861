/*
 * Turns a card over to show, on its back, the hotel that a lot's reward leads to. SetData picks
 * the hotel and hides the flip button if there is none. A tap goes through Flip to the controller
 * on a node above, which keeps its running coroutine in turning. Halfway through a turn it fires
 * OnTurned, and the view swaps the two faces.
 */
#include "headquarters/shop/HotelPreviewCard.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/map/HotelPreviewFacade.h"
#include "hotels/map/HotelPreviewWindow.h"
#include "state/configs/LocationsListDataSet.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<HeadquartersShopPanelFlipController, HeadquartersShopHotelPreviewPanelView>;

static constexpr float halfATurn = 0.16f;   // seconds

Task<> HeadquartersShopPanelFlipController::Turn(bool toPreview) {
    // Narrows the card to nothing, then widens it again: 0.16 seconds each, 0.32 in all. OnTurned
    // fires between the two, when the width should be 0, so that the swap is not seen.
    for (const bool isOpening : {false, true}) {
        Tween::Scale(node, {isOpening ? 1.f : 0.f, 1}, halfATurn).Play();
        co_await RealSeconds(halfATurn);
        if (!isOpening) OnTurned(toPreview);
    }
}

Task<> HeadquartersShopPanelFlipController::ShowForAWhile() {
    co_await Turn(true);
    co_await RealSeconds(previewReturnDelaySeconds);
    co_await ReturnToInfo();
}

Task<> HeadquartersShopPanelFlipController::ReturnToInfo() {
    co_await Turn(false);
    isShowingPreview = false;
}

void HeadquartersShopPanelFlipController::ShowPreviewPanel() {
    // The flag goes up at once and comes down only when the info side is back, so calls during the
    // turn, the wait and the return are ignored.
    if (!std::exchange(isShowingPreview, true)) Run(turning = ShowForAWhile());
}

void HeadquartersShopPanelFlipController::ShowInfoPanel() {
    if (!isShowingPreview) return;
    // Else the waiting ShowForAWhile would turn the card a second time when its delay ran out.
    turning.Stop();
    Run(turning = ReturnToInfo());
}

void HeadquartersShopPanelFlipController::ForceEnableInfoPanel() {
    turning.Stop();
    isShowingPreview = false;
    // A turn cut short may have left the card narrow.
    node->scale.x = 1;
    OnTurned(false);
}

void HeadquartersShopHotelPreviewPanelView::Describe(Fields& f) {
    f(FIELDS(card, hotelPicture, hotelName, flipPanelButton, showPreviewWindowButton));
}

void HeadquartersShopHotelPreviewPanelView::OnEnable() {
    Listen<&HeadquartersShopHotelPreviewPanelView::Flip>(flipPanelButton->OnClick);
    Listen<&HeadquartersShopHotelPreviewPanelView::ShowWay>(showPreviewWindowButton->OnClick);
    Listen<&HeadquartersShopHotelPreviewPanelView::OnTurned>(node->FindAbove<HeadquartersShopPanelFlipController>()->OnTurned);
}

void HeadquartersShopHotelPreviewPanelView::SetData(const CashData& reward) {
    const auto branches = HotelBranches();
    // If the reward holds several keys, the order of HotelBranches decides.
    const auto branch = std::ranges::find_if(branches, [&](const HotelBranch& each) {
        return !each.keyItem.empty() && reward.GetItemAmount(each.keyItem) > 0 && preview.IsAvailableForHotelMap(each.id);
    });
    flipPanelButton->SetActive(branch != branches.end());
    if (branch == branches.end()) return;
    branchName = branch->id;
    HotelLocationInfosFacade& hotels = Inject();
    const LocationInfoRef first = hotels[branchName]->GetLocationInfo(LevelId::Start);
    const HotelsMapHotelContentInfo* look = first ? content.TryGetContentConfig(first->Name) : nullptr;
    if (look) hotelPicture->SetSprite(look->ForSale());
    if (first) hotelName->SetTerm("Hotels/" + first->Name + "/Name");
}

void HeadquartersShopHotelPreviewPanelView::Flip() {
    const Ref<HeadquartersShopPanelFlipController> whole = node->FindAbove<HeadquartersShopPanelFlipController>();
    // The card's own state tells which side is up. It changes halfway, so a second tap before that
    // still asks for the preview, and is ignored.
    if (card->IsActiveSelf()) whole->ShowInfoPanel();
    else whole->ShowPreviewPanel();
}

void HeadquartersShopHotelPreviewPanelView::OnTurned(bool toPreview) {
    card->SetActive(toPreview);
    node->Parent()->FindNode("preview")->SetActive(!toPreview);
}

void HeadquartersShopHotelPreviewPanelView::ShowWay() { windows.ShowWindow<HotelPreviewWindow>("headquarters_shop", branchName); }

}
