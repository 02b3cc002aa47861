/*
 * Shows hotels as cards, one region at a time for the core branch and all together for a special
 * one. The view's currentRegion is the centre: it filters the cards and selects the colours, the
 * name, the neighbours of the two buttons and the balance. FillForRegion sets it and then
 * refreshes what depends on it; Init calls this directly, while a button click goes through
 * SwitchRegion, which hides the body around the change. The colours are left to these two callers,
 * as one sets them at once and the other blends them.
 */
#include "hotels/map/HotelChooserWindow.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "hotels/coins/HotelsSoftFacade.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/widgets/BalancePlates.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<HotelChooserWindow> chooser;
template struct Components<HotelChooserView, ChooserViewScript, SwitchRegionButton>;

void HotelChooserWindow::Describe(Fields& f) {
    HotelMapsWindow::Describe(f);
    f(FIELDS(tabRootObject));
}

void HotelChooserWindow::Setup(std::string branch) {
    HotelMapsWindow::Setup();
    if (!branch.empty()) Switch(branch);
    // The first branch is left out: tabs are worth showing only if some other branch has one.
    // Without tabs the space goes to the region name.
    const bool hasTabs = std::ranges::any_of(HotelBranches().subspan(1), [this](const HotelBranch& b) { return bool(FindTab(b.id)); });
    tabRootObject->SetActive(hasTabs);
    for (const Ref<HotelChooserView>& view : node->FindAll<HotelChooserView>()) view->ShowRegionName(!hasTabs);
}

void ChooserViewScript::Describe(Fields& f) {
    HotelsMapHotelLinearLot::Describe(f);
    f(FIELDS(placeholder, note));
}

void ChooserViewScript::OnEnableView(int newIndex, const HotelsMapLotData& newData) {
    const bool isBuilt = !newData.LocationName.empty();
    rootPin->SetActive(isBuilt);
    placeholder->SetActive(!isBuilt);
    // A card still to be built has no hotel data, so the base class is not asked to fill it.
    if (isBuilt) HotelsMapHotelLinearLot::OnEnableView(newIndex, newData);
}

void ChooserViewScript::Draw(HotelsMapLotState look) {
    HotelsMapHotelLinearLot::Draw(look);
    // ExplainLock is reached only for locked cards; its result decides whether there is anything
    // to show in the note.
    note->SetActive(look == HotelsMapLotState::Locked && ExplainLock(*note));
}

void SwitchRegionButton::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(notAvailableStateObject, tooltip, tooltipText));
}

// Three cases, two looks: only a region that exists but is closed gets the extra mark, while the
// end of the list shares its plain skin and differs in the tooltip. Hiding the tooltip keeps a
// text about the former region from staying on screen.
void SwitchRegionButton::Init(int region, LocationAvailable available) {
    targetRegion = region;
    SetSkin(available == LocationAvailable::Available ? "orange" : "plate");
    notAvailableStateObject->SetActive(available == LocationAvailable::NotAvailable);
    tooltip->FastHide();
    tooltipText->SetTerm(available == LocationAvailable::LastLocationReached ? "HotelChooser/LastRegion" : "HotelChooser/RegionLocked");
}

void SwitchRegionButton::ShowTooltip() { tooltip->Toggle(4); }

void HotelChooserView::Describe(Fields& f) {
    HotelMapsScreenBase::Describe(f);
    f(FIELDS(body, switchToPrevButton, switchToNextButton, regionNameLabel, balance));
}

void HotelChooserView::OnCreate() {
    Listen<&HotelChooserView::OnPrevious>(switchToPrevButton->OnClick);
    Listen<&HotelChooserView::OnNext>(switchToNextButton->OnClick);
}

bool HotelChooserView::IsCore() const { return ProgressBranchId() == HotelsId::CoreHotelId; }

const HotelChooserSprites& HotelChooserView::Look() const {
    // The key is branch id and region without a separator, so region 2 of "Core" is looked up as
    // "Core2".
    const HotelChooserSprites* own = configs->assets.Find(Format("{0}{1}", ProgressBranchId(), currentRegion));
    return own ? *own : configs->defaultConfig;
}

void HotelChooserView::Init() {
    // A switch cut off halfway leaves the body partly faded, so the alpha is restored by hand.
    switching.Stop();
    body->alpha = 1;
    FillForRegion(IsCore() ? progress[ProgressBranchId()]->CurrentLevelId().region : 0);
    backColorTop = Look().backColorTop;
    backColorBot = Look().backColorBot;
}

bool HotelChooserView::Shows(const LocationInfo& hotel) const { return !IsCore() || hotel.Main.RegionIndex == currentRegion; }

void HotelChooserView::FillForRegion(int region) {
    // Set first, because Shows, Look and both calls below read it.
    currentRegion = region;
    // The base version is named explicitly. A plain Init() would come back here through the
    // override and not end.
    HotelMapsScreenBase::Init();
    regionNameLabel->SetTerm(Format("Seasons/name{0}", region));
    InitSwitchButtons();
    UpdateBalance();
}

void HotelChooserView::ShowRegionName(bool show) { regionNameLabel->SetActive(show && IsCore()); }

Ref<Node> HotelChooserView::NextRegionButton() const { return switchToNextButton->node; }
Ref<Node> HotelChooserView::Coins() const { return balance->node; }

void HotelChooserView::InitSwitchButtons() {
    const int next = currentRegion + 1;
    // The end of the list is tested before readiness, so progress is not asked about a region that
    // does not exist. From region 2 the buttons lead to 1 and 3; in region 0 the target -1 is
    // harmless, as that button is hidden.
    const bool isLast = !hotels[ProgressBranchId()]->GetRegions().Has(next);
    switchToPrevButton->SetActive(IsCore() && currentRegion > 0);
    switchToNextButton->SetActive(IsCore());
    switchToPrevButton->Init(currentRegion - 1, LocationAvailable::Available);
    switchToNextButton->Init(next, isLast                                                   ? LocationAvailable::LastLocationReached
                                   : progress[ProgressBranchId()]->IsLocationReady(next, 0) ? LocationAvailable::Available
                                                                                            : LocationAvailable::NotAvailable);
}

/// The coins that its hotels earn; none where one of them keeps its own.
void HotelChooserView::UpdateBalance() {
    const std::vector<std::string> names = GetAllShowingLocationNames();
    // One hotel without income here hides the whole balance; an empty list passes the test.
    balance->SetActive(IsCore() && std::ranges::all_of(names, [this](const std::string& name) { return coins.HasIncome(name); }));
    if (balance->node->IsActiveSelf()) balance->UpdateOverrideRegion(ProgressBranchId(), currentRegion);
}

void HotelChooserView::OnSwitchRegionButtonClick(SwitchRegionButton& button) {
    // Asked again at the click, not taken from Init, so a region that opened in the meantime can
    // be entered.
    if (progress[ProgressBranchId()]->IsLocationReady(button.TargetRegion(), 0)) SwitchRegionCancellable(button.TargetRegion());
    else button.ShowTooltip();
}

Task<> HotelChooserView::SwitchRegionCancellable(int region) {
    // The running switch is stopped first, so two of them don't move the same body. The new task
    // is stored because IsAnimating reads it.
    switching.Stop();
    return switching = SwitchRegion(region);
}

Task<> HotelChooserView::SwitchRegion(int region) {
    // The alpha counts too: a switch stopped while fading out still has the old region, and
    // returning to it must run to make the body visible again.
    if (region == currentRegion && body->alpha == 1) co_return;
    // Going from region 1 to 2 gives -1: the old cards leave to -300, the new ones start at 300
    // and slide to 0. Going back mirrors this.
    const float side = region > currentRegion ? -1.f : 1.f;
    Tween::Move(body, {side * 300, 0}, 0.2f).Ease(Ease::InQuad).Play();
    co_await Tween::Fade(body, 0, 0.2f).Play().Ended();
    // Done while the body is fully transparent, so the exchange of cards is not seen. Look() gives
    // the new region's colours from here on.
    FillForRegion(region);
    Tween::To(this, backColorTop, Look().backColorTop, 0.4f).Play();
    Tween::To(this, backColorBot, Look().backColorBot, 0.4f).Play();
    body->position = {-side * 300, 0};
    Tween::Move(body, {0, 0}, 0.2f).Play();
    co_await Tween::Fade(body, 1, 0.2f).Play().Ended();
}

void HotelChooserView::OnDraw(Canvas& canvas) {
    const Rect place = node->rect;
    canvas.Shape(place, 0, backColorTop, backColorBot);
    if (Look().parallax.empty()) return;
    const float width = place.w * 1.1f;
    // The picture is a tenth wider than the view, and scrolling uses up this surplus: at a width
    // of 1000 it is 1100 wide, and a Scrolled() of 0.5 moves it 50 to the left.
    canvas.Sprite({place.x - Scrolled() * (width - place.w), place.y, width, place.h}, Look().parallax);
}

}
