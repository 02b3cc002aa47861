/*
 * Draws a hotel's lot beside the road and answers clicks on it, both for hotels opened one after
 * another and for special ones opened with keys. OnEnableView brings the data, the download
 * listener is attached, and UpdateView then works out the state and hands it to Draw, which both
 * kinds of lot extend after the base has drawn. Clicks go by the stored state, while Draw may be
 * given another look during an animation. The transition task holds the running animation:
 * UpdateView stops it, and clicks are ignored until it is done.
 */
#include "hotels/map/HotelsMapHotelLot.h"
#include "core/SceneSingleton.h"
#include "core/sound/Sound.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hotels/access/HotelAccessFacade.h"
#include "hotels/decor/DecorPlace.h"
#include "hotels/decor/HotelDecors.h"
#include "hotels/incomes/HotelIncomeWidget.h"
#include "hotels/map/HotelMapBundleListenerDataProvider.h"
#include "hotels/map/HotelMapOpenHotelWindow.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/map/HotelMapsOfferWindowShower.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "hotels/tour/HotelTourFacade.h"
#include "state/progress/HotelCyclicLevelsRestrictionController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/items/OffersVisual.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/scenes/BundleHotelChooserPopup.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<HotelsMapHotelLinearLot, ExternalBranchHotelLot, HotelMapHotelAccessWidget, HotelMapHotelTourWidget>;

static constexpr Color lotAsleep{112, 118, 178}, old{196, 192, 216}, lotAwake{255, 255, 255};
static constexpr float delayBeforeTransitionToOpen = 0.2f, transitionToOpenDuration = 2;

// Passed counts as open, so such a hotel is drawn awake and lit, though a click on it brings a
// tooltip instead of entering.
static bool IsOpen(HotelsMapLotState state) {
    return state == HotelsMapLotState::Unlocked || state == HotelsMapLotState::Completed || state == HotelsMapLotState::Passed;
}

void HotelsMapHotelLotBase::Describe(Fields& f) {
    f(FIELDS(zigzag, rootPin, mainButton, hotelImage, lights, unlockFx, confetti, titleText, levelWidget, levelWidgetText, levelBar,
             decorBadge, closeBadge, readyToBeUnlockedBadge, completedBadge, downloadBadge, downloadProgressBar, downloadProgressBarImage,
             downloadProgressBarText, tooltip, tooltipText));
}

void HotelsMapHotelLotBase::OnCreate() {
    Listen<&HotelsMapHotelLotBase::Interact>(mainButton->OnClick);
    Listen<&HotelsMapHotelLotBase::OnRestrictionChanged>(restriction.FeatureRemoteSettingsChanged);
}

/// Whatever was moving when the player looked elsewhere is over.
void HotelsMapHotelLotBase::OnEnable() {
    // An empty name means that no data has come yet; there would be no branch to ask for the
    // state.
    if (!data.LocationName.empty()) UpdateView();
}

void HotelsMapHotelLotBase::OnRestrictionChanged() {
    if (!data.LocationName.empty()) UpdateView();
}

ProgressStrategy& HotelsMapHotelLotBase::Strategy() { return *progress[data.ProgressBranchId]; }

Ref<HotelMapsWindow> HotelsMapHotelLotBase::Window() const { return node->FindAbove<HotelMapsWindow>(); }

// Can be called again with another hotel. The listener has to be changed before UpdateView,
// because the state and the progress bar are read from it.
void HotelsMapHotelLotBase::OnEnableView(int newIndex, const HotelsMapLotData& newData) {
    index = newIndex;
    data = newData;
    mainButton->node->name = data.LocationName;
    tooltip->FastHide();
    WatchDownload();
    UpdateView();
}

void HotelsMapHotelLotBase::WatchDownload() {
    // Lets go of the former hotel's listener first; otherwise its events would go on redrawing
    // this lot after it has been given another hotel.
    if (download) {
        Ignore<&HotelsMapHotelLotBase::OnDownload>(download->StartEvent);
        Ignore<&HotelsMapHotelLotBase::OnDownload>(download->CompleteEvent);
        Ignore<&HotelsMapHotelLotBase::ShowDownloadProgress>(download->ProgressEvent);
    }
    download = downloads.GetBundleListener(data.LocationName, data.RegionIndex, data.LocationIndex);
    Listen<&HotelsMapHotelLotBase::OnDownload>(download->StartEvent);
    Listen<&HotelsMapHotelLotBase::OnDownload>(download->CompleteEvent);
    Listen<&HotelsMapHotelLotBase::ShowDownloadProgress>(download->ProgressEvent);
}

void HotelsMapHotelLotBase::ShowDownloadProgress() {
    downloadProgressBarImage->SetFill(download->DownloadProgress());
    // The percentage is cut off, not rounded: 0.376 shows as 37%, and 100% appears only when the
    // download has reached the full amount.
    downloadProgressBarText->SetText(Format("{0}%", int(download->DownloadProgress() * 100)));
}

void HotelsMapHotelLotBase::ShowBundlePopup(bool canCancel) {
    WindowManager& windows = Inject();
    windows.ShowWindow<BundleHotelChooserPopup>("maps", download, canCancel);
}

bool HotelsMapHotelLotBase::IsLocationReady() { return Strategy().IsLocationReady(data.RegionIndex, data.LocationIndex); }

// The order of the tests decides which state wins. A hotel not yet reached is locked or ready to
// unlock, whatever its download does; then a missing download comes before the level restriction,
// and that before completion. So a finished hotel whose bundle is missing shows as NotDownloaded.
HotelsMapLotState HotelsMapHotelLotBase::GetActualState() {
    if (!IsLocationReady()) return IsReadyToUnlock() ? HotelsMapLotState::ReadyToUnlock : HotelsMapLotState::Locked;
    // A size of zero means there is nothing to fetch, and the hotel goes on to the later tests.
    if (download->DownloadSize > 0 && !download->IsAlreadyDownloaded()) {
        const bool isRunning = download->IsDownloadStarted() && !download->IsDownloadCompleted();
        return isRunning ? HotelsMapLotState::DownloadInProgress : HotelsMapLotState::NotDownloaded;
    }
    if (restriction.ShouldBlockMapEnterToHotel(data.ProgressBranchId, data.LocationName, {data.RegionIndex, data.LocationIndex, 0}))
        return HotelsMapLotState::Passed;
    const bool isCompleted = Strategy().GetLocationLevel(data.RegionIndex, data.LocationIndex) >= data.TotalLevelsCount;
    return isCompleted ? HotelsMapLotState::Completed : HotelsMapLotState::Unlocked;
}

void HotelsMapHotelLotBase::UpdateView() {
    // Stopped first, or an unfinished animation would go on changing what is drawn below.
    transition.Stop();
    unlockFx->SetActive(false);
    confetti->SetActive(false);
    // An unlock animation turns, enlarges and fades one of these badges, so both are put back
    // before they can be shown again.
    for (const Ref<Node>& badge : {closeBadge, readyToBeUnlockedBadge}) {
        badge->scale = {1, 1};
        badge->alpha = 1;
        badge->turn = 0;
    }
    // Neighbouring lots are moved to opposite sides of the road by the same distance; a zigzag of
    // 0 puts them in a straight line.
    rootPin->position = {0, IsLowerLot() ? zigzag : -zigzag};
    titleText->SetTerm("Hotels/" + hotels[data.ProgressBranchId]->GetLocationName(data.LocationName) + "/Name");
    // The real state is stored here and not in Draw, so an animation can draw an earlier look
    // without changing what clicks go by.
    Draw(state = GetActualState());
}

void HotelsMapHotelLotBase::ShowHouse(bool isOpen) {
    const HotelsMapHotelContentInfo* look = content.TryGetContentConfig(data.LocationName);
    // Without a content entry the picture and the lights keep what they had.
    if (!look) return;
    hotelImage->SetSprite(isOpen ? look->hotel : look->ForSale());
    // A hotel with a picture of its own for the time before gets this lighter tint in place of the
    // sleeping one.
    if (!isOpen && !look->before.empty()) hotelImage->SetInk(old);   // it is dark enough
    lights->box.sprite = look->hotel + "-lights";
}

void HotelsMapHotelLotBase::Draw(HotelsMapLotState look) {
    // Must come before ShowHouse, which may replace this tint for a hotel that is not open.
    hotelImage->SetInk(IsOpen(look) ? lotAwake : lotAsleep);
    ShowHouse(IsOpen(look));
    lights->SetActive(IsOpen(look));
    lights->alpha = 1;
    titleText->node->box.skin = look == HotelsMapLotState::Completed ? "gold" : IsOpen(look) ? "wood" : "plate";
    closeBadge->SetActive(look == HotelsMapLotState::Locked);
    readyToBeUnlockedBadge->SetActive(look == HotelsMapLotState::ReadyToUnlock);
    completedBadge->SetActive(look == HotelsMapLotState::Completed || look == HotelsMapLotState::Passed);
    downloadBadge->SetActive(look == HotelsMapLotState::NotDownloaded);
    downloadProgressBar->SetActive(look == HotelsMapLotState::DownloadInProgress);
    ShowDownloadProgress();
    // The decor bonus is looked up for open hotels other than passed ones; a null result hides the
    // badge.
    const DecorModel* decor = IsOpen(look) && look != HotelsMapLotState::Passed ? decors.BonusOf(data.LocationName) : nullptr;
    decorBadge->SetActive(decor);
    if (decor) decorBadge->Show(*decor);
    levelWidget->SetActive(look == HotelsMapLotState::Unlocked);
    const int won = WonLevels();
    levelWidgetText->SetText(Format("{0}/{1}", won, data.TotalLevelsCount));
    // The total is taken as at least 1 to avoid dividing by zero. 12 of 40 levels fill 0.3 of the
    // bar, and more than the total still fills it just once.
    levelBar->SetFill(std::min(1.f, float(won) / float(std::max(1, data.TotalLevelsCount))));
}

void HotelsMapHotelLotBase::Interact() {
    Ref<HotelMapsWindow> window = Window();
    // Clicks are dropped while the window or its screen is moving and while this lot is still
    // animating, since the look may then differ from the stored state.
    if (!window || !window->CanInteract() || !transition.IsDone()) return;
    if (state == HotelsMapLotState::Passed) ShowPassedTooltip();
    else if (IsOpen(state)) OnLocationButtonClick();
    else if (state == HotelsMapLotState::NotDownloaded) ShowBundlePopup(true);
    else if (state == HotelsMapLotState::DownloadInProgress) return;
    else OnLocationLockedButtonClick();
}

// A negative level is counted as 0, so the counter never starts below zero.
int HotelsMapHotelLotBase::WonLevels() { return std::max(0, Strategy().GetLocationLevel(data.RegionIndex, data.LocationIndex)); }

bool HotelsMapHotelLotBase::IsPlayerHere() {
    const LevelId current = progress.CurrentProgress().CurrentLevelId();
    return progress.CurrentProgress().Id() == data.ProgressBranchId && current.region == data.RegionIndex &&
           current.location == data.LocationIndex;
}

void HotelsMapHotelLotBase::ShowPassedTooltip() {
    tooltipText->SetTerm("HotelsMap/HotelsMap/TooltipWin/Text");
    tooltip->Toggle(4);
}

/// Into the hotel; where the player stands already the map only closes.
void HotelsMapHotelLotBase::OnLocationButtonClick() {
    SceneSingleton<MainMenuController> lobby;
    const bool isHere = IsPlayerHere();
    Ref<HotelMapsWindow> window = Window();
    // The scene is loaded even for the player's own hotel when the lobby is missing or its menu is
    // not the main one.
    if (!isHere || !lobby || lobby->MenuType() != MainMenuType::Main) {
        // The branch is switched first, because SetCurrentLocation acts on whichever progress is
        // current by then.
        progress.SwitchProgressStrategy(data.ProgressBranchId);
        if (!isHere) progress.CurrentProgress().SetCurrentLocation(data.RegionIndex, data.LocationIndex);
        scenes.LoadHotelScene(data.LocationName);
    }
    window->Hide();
}

// The task is kept in transition, which lets UpdateView cut it short and holds back clicks
// meanwhile. An animation already running is stopped first.
void HotelsMapHotelLotBase::PlayUnlock(HotelsMapLotState before) {
    transition.Stop();
    Run(transition = Unlock(before));
}

Task<> HotelsMapHotelLotBase::WindowShown() {
    Ref<HotelMapsWindow> map = Window();
    WindowManager& windows = Inject();
    // A lot outside a map window does not wait here. Inside one, the map has to be shown and also
    // be the current window, so that nothing plays beneath another window.
    co_await Until([&windows, map] { return !map || (map->IsShown() && windows.CurrentWindow<HotelMapsWindow>()); });
    co_await RealSeconds(delayBeforeTransitionToOpen);
}

// Starts from the former look and ends on the real one. Once the map is there the badge shakes for
// 0.6 seconds, the house opens and the effects run for 1.4 more, and the glow fades in another
// 0.5: about 2.5 seconds in all.
Task<> HotelsMapHotelLotBase::Unlock(HotelsMapLotState before) {
    Draw(before);
    // Any former look other than ReadyToUnlock uses the closed badge.
    const Ref<Node> badge = before == HotelsMapLotState::ReadyToUnlock ? readyToBeUnlockedBadge : closeBadge;
    co_await WindowShown();
    Tween::Turn(badge, 14, 0.08f).BackAndForth().Repeat(6).Play();
    co_await RealSeconds(0.6);
    // Swaps the picture but leaves the tint alone, so the colour can brighten gradually in the
    // tween below.
    ShowHouse(true);
    Sound::Play(AudioEvent::Confetti);
    confetti->SetActive(true);
    unlockFx->SetActive(true);
    unlockFx->alpha = 0;
    unlockFx->scale = {0.3f, 0.3f};
    Tween::Fade(unlockFx, 1, 0.3f).Play();
    Tween::Scale(unlockFx, 1, 0.6f).Ease(Ease::OutBack).Play();
    Tween::Scale(badge, 2, 0.35f).Play();
    Tween::Fade(badge, 0, 0.35f).Play();
    Tween::Tint(hotelImage->node, lotAwake, 0.8f).Play();
    Tween::Punch(hotelImage->node, 0.1f, 0.9f).Play();
    lights->SetActive(true);
    lights->alpha = 0;
    Tween::Fade(lights, 1, 0.9f).Play();
    co_await RealSeconds(transitionToOpenDuration - 0.6f);
    co_await Tween::Fade(unlockFx, 0, 0.5f).Play().Ended();
    // Replaces the staged look with the stored state worked out anew, and puts the badge back to
    // its normal size, turn and opacity.
    UpdateView();
}

void HotelMapHotelAccessWidget::Describe(Fields& f) { f(FIELDS(starViews)); }

void HotelMapHotelAccessWidget::UpdateView(const std::string& hotel) {
    const int reached = access.GetReachedMilestone(hotel);
    // The milestone is an index, not a count: 0 lights one star, 2 lights three, and a negative
    // value lights none.
    for (int i = 0; i < int(starViews.size()); ++i) starViews[std::size_t(i)]->SetActive(i <= reached);
}

void HotelMapHotelTourWidget::Describe(Fields& f) { f(FIELDS(progressBarFill, progressText)); }

void HotelMapHotelTourWidget::UpdateView(const HotelTour& tour) {
    progressBarFill->SetFill(std::min(1.f, float(tour.Score()) / float(tour.LastLevel())));
    progressText->SetText(Format("{0}/{1}", tour.Score(), tour.LastLevel()));
}

void HotelsMapHotelLinearLot::Describe(Fields& f) {
    HotelsMapHotelLotBase::Describe(f);
    f(FIELDS(arrow, income, hotelAccessProgressWidget, hotelTourWidget));
}

void HotelsMapHotelLinearLot::Draw(HotelsMapLotState look) {
    HotelsMapHotelLotBase::Draw(look);
    const bool hasStars = look != HotelsMapLotState::Locked && access.IsActive(data.LocationName);
    hotelAccessProgressWidget->SetActive(hasStars);
    if (hasStars) hotelAccessProgressWidget->UpdateView(data.LocationName);
    // A tour is looked up only for an unlocked hotel that is not completed; for other looks the
    // widget stays hidden.
    const HotelTour* tour = look == HotelsMapLotState::Unlocked ? tours.Of(data.LocationName) : nullptr;
    hotelTourWidget->SetActive(tour);
    if (!tour) return;
    // The base has just switched the level widget on for this look, so it must be hidden after the
    // base has drawn. The tour's own progress takes its place.
    levelWidget->SetActive(false);
    hotelTourWidget->UpdateView(*tour);
}

void HotelsMapHotelLinearLot::UpdateView() {
    income->SetHotel({data.RegionIndex, data.LocationIndex, 0});
    HotelsMapHotelLotBase::UpdateView();
    arrow->SetActive(IsNearestLocked());
    // On a straight road the arrow stands at 90 degrees; on a winding one it leans 36 degrees to
    // one side or the other, depending on the lot's side.
    arrow->turn = zigzag == 0 ? 90.f : IsLowerLot() ? 126.f : 54.f;   // along the road
}

/// The next one that the player can reach.
bool HotelsMapHotelLinearLot::IsNearestLocked() {
    Opt<LevelId> previous = hotels[data.ProgressBranchId]->TryGetPrevLocationNum({data.RegionIndex, data.LocationIndex, 0});
    LocationInfoRef ready = Strategy().LastReadyLocationInfo();
    return previous && ready && ready->Main.RegionIndex == previous->region && ready->Main.LocationIndex == previous->location;
}

void HotelsMapHotelLinearLot::OnLocationLockedButtonClick() {
    if (ExplainLock(*tooltipText)) tooltip->Toggle(4);
}

// Returns false and leaves the text untouched when no hotel comes before this one; the caller then
// keeps the tooltip closed.
bool HotelsMapHotelLinearLot::ExplainLock(Text& text) {
    HotelLocationInfosProvider& known = *hotels[data.ProgressBranchId];
    Opt<LevelId> previous = known.TryGetPrevLocationNum({data.RegionIndex, data.LocationIndex, 0});
    if (!previous) return false;
    Texts& texts = Inject();
    const std::string hotel = known.GetLocationName(*previous);
    // The wording depends on the previous hotel, not on this one: it changes when hotel access is
    // active there.
    text.SetTerm(access.IsActive(hotel) ? "HotelsMap/SeveralHotels/CompletePrev" : "Hotels/CompletePrev",
                 {{"PREV HOTEL NAME", texts.Get("Hotels/" + hotel + "/Name")}});
    return true;
}

void HotelsMapHotelLinearLot::PlayTransitionToUnlockedState() {
    // Hidden at once, since the road's pointer should not stay on a hotel that is opening.
    // UpdateView decides on it again at the end.
    arrow->SetActive(false);
    PlayUnlock(HotelsMapLotState::Locked);
}

void HotelsMapHotelLinearLot::PlayTransitionThenBecomeNearestLockedState() {
    transition.Stop();
    Run(transition = BecomeNearest());
}

Task<> HotelsMapHotelLinearLot::BecomeNearest() {
    Draw(HotelsMapLotState::Locked);
    arrow->SetActive(false);
    co_await WindowShown();
    // As long as an unlock takes before its glow begins to fade, so a neighbour that starts
    // opening at the same moment is seen first.
    co_await RealSeconds(transitionToOpenDuration);
    UpdateView();
    arrow->alpha = 0;
    Tween::Fade(arrow, 1, 0.5f).Play();
}

void ExternalBranchHotelLot::Describe(Fields& f) {
    HotelsMapHotelLotBase::Describe(f);
    f(FIELDS(hotelGlow, hand, keysWidget, keysProgressWidget, keyIcon, keysText));
}

bool ExternalBranchHotelLot::IsReadyToUnlock() { return branch->CanAffordHotel(data.LocationName); }

void ExternalBranchHotelLot::UpdateView() {
    // Done at the first update, when the branch id is known, and skipped afterwards so that the
    // events are not listened to twice. It must come before the base update, which already needs
    // the branch for the state and the drawing.
    if (!branch) {
        branch = ExternalBranchHotelFacadeBase::Find(data.ProgressBranchId);
        Listen<&ExternalBranchHotelLot::OnKeysChanged>(branch->OnKeysChanged);
        Listen<&ExternalBranchHotelLot::OnHasTicketChanged>(branch->HasTicketChanged);
        if (const PayoutIconsStruct* key = OffersVisual::Get().Find(branch->branch.keyItem)) keyIcon->SetSprite(key->BigRef);
    }
    HotelsMapHotelLotBase::UpdateView();
}

void ExternalBranchHotelLot::Draw(HotelsMapLotState look) {
    HotelsMapHotelLotBase::Draw(look);
    const bool isForSale = look == HotelsMapLotState::Locked || look == HotelsMapLotState::ReadyToUnlock;
    const int keys = branch->GetKeyAmount(), price = branch->GetHotelPrice(data.LocationName);
    // The hand invites the player into an open hotel where he has not won a level and is not
    // standing already.
    hand->SetActive(look == HotelsMapLotState::Unlocked && WonLevels() == 0 && !IsPlayerHere());
    hotelGlow->SetActive(look == HotelsMapLotState::ReadyToUnlock);
    // With a ticket the keys no longer matter, so their counter is hidden even while the hotel
    // still looks closed.
    keysWidget->SetActive(isForSale && !branch->HasTicket(data.LocationName));
    keysText->SetText(Format("{0}/{1}", keys, price));
    // 3 keys for a price of 12 fill 0.25. Keys beyond the price leave the bar full, and a price of
    // 0 is counted as 1 for the division.
    keysProgressWidget->SetFill(std::min(1.f, float(keys) / float(std::max(1, price))));
}

void ExternalBranchHotelLot::OnHasTicketChanged(bool active, const std::string& hotel) {
    if (hotel != data.LocationName) return;
    // Taken before UpdateView works the state out anew, as the animation needs the look the lot
    // had until now.
    const HotelsMapLotState before = CurrentState();
    UpdateView();
    // Comes after UpdateView, which would stop the animation if it ran later. A lost ticket, or a
    // hotel that was already unlocked, is just redrawn.
    if (active && before != HotelsMapLotState::Unlocked) PlayUnlock(before);
}

/// Who has the keys is not asked for money. Else a sale comes first, and crystals may open it too. Without either there is only to say
/// where keys come from, or that his payment is still on its way.
void ExternalBranchHotelLot::OnLocationLockedButtonClick() {
    // The sale is not even tried when the keys suffice; once its window has opened, the click is
    // dealt with.
    if (!IsReadyToUnlock() && sales.TryShowOfferWindow(data.LocationName, "maps_lot_view")) return;
    if (IsReadyToUnlock() || branch->GetHotelCrystalPrice(data.LocationName) > 0) {
        windows.ShowWindow<HotelMapOpenHotelWindow>("maps_lot_view", data.LocationName);
        return;
    }
    tooltipText->SetTerm(sales.IsOnItsWay(data.LocationName) ? "HotelsMap/Special/OnItsWay"
                                                             : Format("HotelsMap/Special/{0}/Keys", data.ProgressBranchId));
    tooltip->Toggle(4);
}

}
