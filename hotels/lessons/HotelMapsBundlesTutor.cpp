/*
 * Leads the player on the open map to a hotel that is not downloaded, then to the load button in
 * its popup. It scrolls to the lot, points at it, opens the popup itself and points at the button.
 */
#include "engine/task/TaskGroup.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/HotelMapsWindow.h"
#include "meta/lessons/Lesson.h"
#include "ui/activities/LobbyTutor.h"
#include "ui/scenes/BundleHotelChooserPopup.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

/// Shows once how a hotel is fetched that is not on the device yet.
static Task<> ShowBundlesTutor() {
    HotelMapsSaveProvider& saved = Inject();
    WindowManager& windows = Inject();
    const Ref<HotelMapsWindow> window = windows.CurrentWindow<HotelMapsWindow>();
    // These checks come before the lesson begins, so leaving here does not mark the tutor as
    // shown.
    if (saved.HasBundlesTutorShown() || ScreenLock::IsAny() || !window) co_return;
    const Ref<HotelMapsScreenBase> screen = window->GetActiveScreen();
    const std::string hotel = screen->FindNotLoadedLocationName();
    if (hotel.empty()) co_return;

    Lesson lesson("bundles_hotels_map");
    co_await RealSeconds(0.5);
    // The screen may have gone during the wait, so the reference is tested again after each one.
    if (!screen) co_return;
    screen->MoveToLot(hotel);
    co_await NextFrame();
    const Ref<HotelsMapHotelLotBase> lot = screen ? screen->TryGetLotView(hotel) : nullptr;
    if (lot && lot->CurrentState() == HotelsMapLotState::NotDownloaded) {
        co_await lesson.Step({.says = "Bundles/TutorialDownloadHotel", .at = {{lot->Center(), {2.5f, 2.5f}}}, .who = TalkerPortrait::Rez});
        if (!lot) co_return;
        lot->ShowBundlePopup(false);
        co_await InTime(windows.WaitWindowShownAsync<BundleHotelChooserPopup>(), 10);
        // The wait above is limited, so the popup may be missing, and this step is then left out.
        if (const auto popup = windows.CurrentWindow<BundleHotelChooserPopup>()) co_await lesson.Step({.at = {popup->LoadButton->node}});
    }
    saved.SetBundlesTutorShown();
    lesson.End();
}

static const LobbyTutor bundles("HotelMapsBundlesTutor", &ShowBundlesTutor);

}
