/*
 * Takes the player to the next hotel through the chooser. It prepares the hotel's progress, opens
 * the chooser and explains three things in turn: the button to the next region, that region's
 * coins, and the hotel's card. When the lesson is over, it interacts with the card on the player's
 * behalf.
 */
#include "hotels/map/HotelChooserWindow.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "meta/lessons/Lesson.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyTutor.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// The first hotel of a region has opened. Without the map the way there leads through the chooser, where each region has its page.
static Task<> ShowNextRegion() {
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    ShowHotelChooserWindow& chooser = Inject();
    WindowManager& windows = Inject();
    const Opt<LevelId> next = hotels.LocationInfosProvider().TryGetNextLocationNum(progress.CurrentProgress().CurrentLevelId());
    const LocationInfoRef hotel = next ? hotels.LocationInfosProvider().GetLocationInfo(*next) : nullptr;
    if (!hotel) co_return;
    // Done before the chooser opens, so the hotel has its progress data even if the lesson breaks
    // off.
    progress.CurrentProgress().InitLocationProgressData(hotel->Name);   // with the coins of its region

    // Declared outside the block, so that the card is still at hand once the lesson object is
    // gone.
    Ref<HotelsMapHotelLotBase> card;
    {
        Lesson lesson("switch_region");
        if (!co_await chooser.Open("tutor")) co_return;
        co_await RealSeconds(0.5);
        const Ref<HotelChooserWindow> window = windows.CurrentWindow<HotelChooserWindow>();
        const Ref<HotelChooserView> region = window ? window->node->Find<HotelChooserView>(false) : nullptr;
        if (!region) co_return;
        co_await lesson.Step({.says = "Tutorials/SwitchRegion/1", .at = {region->NextRegionButton()}});
        // Waits until the page has turned. A view that has vanished ends the wait too, which would
        // otherwise have nothing left to ask.
        co_await Until([region] { return !region || !region->IsAnimating(); });
        if (region) co_await lesson.Step({.says = "Tutorials/SwitchRegion/2", .at = {region->Coins()}, .tap = LessonTap::Anywhere});
        card = region ? region->TryGetLotView(hotel->Name) : nullptr;
        if (!card) co_return;
        co_await lesson.Step({.says = "Tutorials/SwitchRegion/3", .at = {{card->Center(), {2.5f, 2.5f}}}, .who = TalkerPortrait::Rez});
        lesson.End();
    }
    // Tested again, since the card may have gone during the last step.
    if (card) card->Interact();
}

static const LobbyTutor nextRegion("NextRegionTutor", &ShowNextRegion);

}
