/*
 * Shows the hotels of one branch in a sideways scroll list and brings a wanted hotel into view.
 * Init fills lots, and hotel names are turned into positions in it. MoveToLot only notes a name in
 * sought; OnUpdate makes the jump once the list has a width, and IsThere tells that it is done.
 * Animated moves share one tween, so a new one stops the last. Of the two derived screens, one
 * saves how many hotels were seen and the other plays the opening of a newly reached hotel.
 */
#include "hotels/map/HotelMapsScreen.h"
#include "content/bundles/BundlesController.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/ScrollList.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/HotelsMapDataProvider.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "meta/lessons/ScreenLock.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<LinearHotelMapsScreen, ExternalBranchHotelMapsScreen>;

void HotelMapsScreenBase::Describe(Fields& f) {
    f(FIELDS(progressBranchId, arrowScrollDuration, scroll, lotTemplate, leftArrowButton, rightArrowButton));
}

void HotelMapsScreenBase::Init() {
    lots.clear();
    for (const LocationInfoRef& hotel : provider.GetAvailableToShownLocationInfos(progressBranchId))
        if (Shows(*hotel))
            lots.push_back(
                {hotel->Name, hotel->Main.RegionIndex, hotel->Main.LocationIndex, progressBranchId, hotel->lastProgressLevel.level + 1});
    if (lots.empty()) return Log::Error("LotDataList is null or empty. Branch: {0}", progressBranchId);
    // Places beyond the known hotels get empty data. With 6 hotels and 2 places to come, indices 0
    // to 5 carry a hotel, 6 and 7 do not.
    scroll->Show<HotelsMapHotelLotBase>(
        int(lots.size()) + PlacesOfHotelsToCome(), *lotTemplate, [this](HotelsMapHotelLotBase& lot, int index) {
            lot.OnEnableView(index, index < int(lots.size()) ? lots[std::size_t(index)] : HotelsMapLotData());
        });
}

void HotelMapsScreenBase::OnEnable() {
    Listen<&HotelMapsScreenBase::OnLeftArrow>(leftArrowButton->OnClick);
    Listen<&HotelMapsScreenBase::OnRightArrow>(rightArrowButton->OnClick);
    MoveToLot(provider.GetActualLocationName(progressBranchId));
}

void HotelMapsScreenBase::OnUpdate() {
    // The exchange empties sought while handing over the name, so the jump is made once and
    // IsThere turns true. Before layout has given the list a width, the name keeps waiting.
    if (!sought.empty() && scroll->node->rect.w > 0) scroll->ScrollTo(IndexOf(std::exchange(sought, "")));
    // Half a lot is the tolerance at both ends: with lots 400 wide, the left arrow shows beyond
    // 200 and the right one goes when 200 or less remain.
    const float at = scroll->node->scroll.x, range = scroll->node->scrollRange.x, half = lotTemplate->node->box.size.x / 2;
    leftArrowButton->SetActive(at > half);
    rightArrowButton->SetActive(at < range - half);
}

std::vector<std::string> HotelMapsScreenBase::GetAllShowingLocationNames() const {
    std::vector<std::string> names;
    for (const HotelsMapLotData& lot : lots) names.push_back(lot.LocationName);
    return names;
}

std::string HotelMapsScreenBase::FindNotLoadedLocationName() const {
    for (const HotelsMapLotData& lot : lots)
        if (progress[lot.ProgressBranchId]->IsLocationReady(lot.RegionIndex, lot.LocationIndex) &&
            bundles.GetDownloadSize(lot.LocationName) > 0)
            return lot.LocationName;
    return "";
}

int HotelMapsScreenBase::IndexOf(std::string_view hotel) const {
    const auto found = std::ranges::find(lots, hotel, &HotelsMapLotData::LocationName);
    return found == lots.end() ? -1 : int(found - lots.begin());
}

Ref<HotelsMapHotelLotBase> HotelMapsScreenBase::TryGetLotView(std::string_view hotel) const {
    const int index = IndexOf(hotel);
    // A known hotel can still have no view in the list, so callers must be ready for null.
    Ref<Node> view = index < 0 ? Ref<Node>() : scroll->ItemAt(index);
    return view ? view->Get<HotelsMapHotelLotBase>() : nullptr;
}

void HotelMapsScreenBase::MoveToLot(std::string_view hotel) {
    // A tween still running would go on moving the list after the jump.
    scrolling.Kill();
    sought = hotel;
}

Task<> HotelMapsScreenBase::MoveToItemAsync(std::string hotel, float seconds) { return ScrollTo(IndexOf(hotel), seconds); }

Task<> HotelMapsScreenBase::ScrollTo(int index, float seconds) {
    // Stops the -1 of an unknown hotel, and also the places of hotels to come, which lie beyond
    // lots.
    if (index < 0 || index >= int(lots.size())) co_return;
    Node& list = *scroll->node;
    const float target = scroll->ScrollOf(index);
    // Done before the distance check, so that an older tween stops even when the list already
    // stands at the target.
    scrolling.Kill();
    if (std::abs(list.scroll.x - target) < 1) co_return;   // who would wait sees nothing move
    scrolling.Replace(Tween::To(&list, list.scroll, {target, list.scroll.y}, seconds).Ease(Ease::InOutSine));
    co_await scrolling.Ended();
}

Task<> HotelMapsScreenBase::MoveScrollByStepAsync(int step, float seconds) {
    const int centred = scroll->CentredItem();
    // With 10 hotels and item 8 in the middle, a step of 3 would reach 11, so the target becomes
    // 5. Going back ends at the first hotel.
    const int target = centred + step < int(lots.size()) ? centred + step : std::max(0, centred - step);
    return ScrollTo(target, seconds);
}

float HotelMapsScreenBase::Scrolled() const {
    return scroll->node->scrollRange.x > 0 ? scroll->node->scroll.x / scroll->node->scrollRange.x : 0;
}

/// By as many hotels as can be seen at once.
void HotelMapsScreenBase::MoveByScreen(int direction) {
    // The 0.1 keeps a lot that just fits from being lost to rounding: 1200 by 400 counts as 3 even
    // if the quotient comes out slightly lower. At least one is moved, however narrow the screen.
    const int seen = std::max(1, int(scroll->node->rect.w / lotTemplate->node->box.size.x + 0.1f));
    ScrollTo(std::clamp(scroll->CentredItem() + direction * seen, 0, int(lots.size()) - 1), arrowScrollDuration);
}

void ExternalBranchHotelMapsScreen::OnEnable() {
    // Init must have filled lots before this, since their number is saved.
    // HotelMapNotificationController::HasNewHotel compares against it, so looking at the screen
    // ends the news.
    HotelMapsScreenBase::OnEnable();
    ExternalBranchHotelFacadeBase::Find(ProgressBranchId())
        ->shown.Set(&BonusHotelPersistentData::bonusHotelCountShown, int(GetAllShowingLocationNames().size()));
}

void LinearHotelMapsScreen::OnEnable() {
    HotelMapsScreenBase::OnEnable();
    isAnimating = false;
    Run(TryAnimate(provider.GetActualLocationName(ProgressBranchId()), provider.GetNextLocationName(false, ProgressBranchId())));
}

Ref<HotelsMapHotelLinearLot> LinearHotelMapsScreen::LinearLot(std::string_view hotel) const {
    Ref<HotelsMapHotelLotBase> lot = TryGetLotView(hotel);
    return lot ? lot->node->Get<HotelsMapHotelLinearLot>() : nullptr;
}

Task<> LinearHotelMapsScreen::TryAnimate(std::string actualHotel, std::string nextHotel) {
    if (actualHotel == DefaultLocalLocationName || saved.LastShownUnlockedCoreHotelAnimationLocationName() == actualHotel) co_return;
    co_await Until([this] { return IsThere() && !ScreenLock::IsAny(); });   // a lesson shows it something
    isAnimating = true;
    // Clears the flag however the coroutine ends; the screen is tested because it may be gone by
    // then.
    AtEnd ended([screen = Ref<LinearHotelMapsScreen>(this)] {
        if (screen) screen->isAnimating = false;
    });
    MoveToLot(actualHotel);
    // The jump waits for OnUpdate, and only after it are the views of the lots looked up.
    co_await Until([this] { return IsThere(); });
    if (Ref<HotelsMapHotelLinearLot> opened = LinearLot(actualHotel)) opened->PlayTransitionToUnlockedState();
    if (Ref<HotelsMapHotelLinearLot> nearest = LinearLot(nextHotel)) {
        nearest->PlayTransitionThenBecomeNearestLockedState();
        // With a next hotel in view the two waits add up to 4.2 seconds, without one only 2.2
        // remain.
        co_await RealSeconds(2);
    }
    co_await RealSeconds(2.2);
    // Saved last, so an animation broken off earlier is played again next time.
    saved.SetLastShownUnlockedCoreHotelAnimationLocationName(actualHotel);
}

}
