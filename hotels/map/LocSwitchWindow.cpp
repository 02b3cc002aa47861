/*
 * Congratulates the player at the end of a hotel's story and leads him on to the next one. Setup
 * fills in pictures and texts; a press on the button or the background then hides the window and
 * goes on by the map, by a lesson of the lobby or straight to loading. The target is not stored:
 * NextLocation works it out anew from the current level whenever it is needed. LoadNextLocation
 * makes the move itself.
 */
#include "hotels/map/LocSwitchWindow.h"
#include "core/EventManager.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchEventTrigger.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/map/HotelsMapDataProvider.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyTutor.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<LocSwitchWindow> locSwitch;

/// The lobby's lesson when a hotel's story is told.
static const LobbyTutor switchRegion("SwitchRegionTutor", [] {
    WindowManager& windows = Inject();
    return windows.ShowWindowCoroutine<LocSwitchWindow>("tutor", HotelUnlockType::Linear);
});

void LocSwitchWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(title, text, hotel, lights, getBtn, backgroundContinueButton, buttonText));
}

Opt<LevelId> LocSwitchWindow::NextLocation() {
    return hotels.LocationInfosProvider().TryGetNextLocationNum(progress.CurrentProgress().CurrentLevelId());
}

// Without a next hotel the window shows the one the player is in, with the texts for the last
// level. Without a content config the images keep the sprites they had.
void LocSwitchWindow::Setup(HotelUnlockType unlockType) {
    const Opt<LevelId> next = NextLocation();
    LocationInfoRef shown = next ? hotels.LocationInfosProvider().GetLocationInfo(*next) : progress.CurrentProgress().CurrentLocation();
    if (const auto* look = shown ? content.TryGetContentConfig(shown->Name) : nullptr) {
        hotel->SetSprite(look->hotel);
        lights->SetSprite(look->hotel + "-lights");
    }
    title->SetTerm(next ? "Windows/LocSwitch/Title" : "Windows/LocSwitch/TitleLastLevel");
    buttonText->SetTerm(next ? "Windows/LocSwitch/Button" : "Windows/LocSwitch/ButtonLastLevel");
    // HotelUnlockType::None matches neither line and leaves the text as it was.
    if (unlockType == HotelUnlockType::Stars) text->SetTerm("HotelsMap/SeveralHotels/Congratulations");
    if (unlockType == HotelUnlockType::Linear) text->SetTerm(next ? "Windows/LocSwitch/NextHotel" : "Windows/LocSwitch/done");
}

void LocSwitchWindow::OnEnable() {
    Listen<&LocSwitchWindow::OnCloseButtonClicked>(getBtn->OnClick);
    Listen<&LocSwitchWindow::OnBackgroundClicked>(backgroundContinueButton->PointerClickEvent);
    Listen<LoadingHotelComplete, &LocSwitchWindow::HideInNewHotel>();
}

void LocSwitchWindow::OnCloseButtonClicked() {
    Hide();
    const Opt<LevelId> next = NextLocation();
    if (!next) return ShowSpecialHotels();
    if (!map.IsEnabled()) {
        // The lesson is for the first hotel of a region not yet visited: region 2, location 0
        // starts it, region 2, location 1 goes straight to loading.
        const auto* lesson = next->location == 0 ? LobbyTutor::Find("NextRegionTutor") : nullptr;
        if (lesson && !progress.CurrentProgress().IsLocationVisited(next->region, 0)) (*lesson)();
        else TryLoadNextLocation();
        return;
    }
    // Whoever closes the map without a choice goes where this window has sent him.
    windows.ShowWindow<HotelMapsWindow>("loc_switch_window", std::function<void()>([self = Ref<LocSwitchWindow>(this)] {
                                            // The map calls this later, when the window may be
                                            // gone.
                                            if (self) self->TryLoadNextLocation();
                                        }));
}

/// The road ends here, but there is more to see.
void LocSwitchWindow::ShowSpecialHotels() {
    if (!map.IsEnabled()) return;
    HotelsMapDataProvider& provider = Inject();
    // Skips the first branch and opens the map at the first other one that may be shown. If there
    // is none, the press has only closed the window.
    for (const HotelBranch& branch : HotelBranches().subspan(1))
        if (provider.IsProgressBranchAvailableToShown(branch.id))
            return windows.ShowWindow<HotelMapsWindow>("loc_switch_window", std::function<void()>(), std::string(branch.id));
}

void LocSwitchWindow::TryLoadNextLocation() { LoadNextLocation(); }

Task<> LocSwitchWindow::LoadNextLocation() {
    const Opt<LevelId> next = NextLocation();
    const LocationInfoRef hotel = next ? hotels.LocationInfosProvider().GetLocationInfo(*next) : nullptr;
    if (!hotel) {
        Log::Error("Next location not found!");
        co_return;
    }
    // Must come before the progress changes: if the fetch fails, the player stays where he was.
    if (!co_await scenes.Fetch<BundleLocSwitchPopup>(hotel->Name)) co_return;
    EventManager::Fire(StartMoveToNewHotel());
    progress.CurrentProgress().SetCurrentLocation(next->region, next->location);
    // Uses the location found at the start, since NextLocation follows the progress, which has
    // just moved.
    scenes.LoadHotelScene(next->region, next->location);
}

}
