/*
 * Teaches the way from the lobby to the hotel map and to the player's own hotel on it. Show picks
 * one of three courses: a short one while FtueService is enabled, one for players who already know
 * the chooser button, and a long one for the rest. Each opens the map through the chooser, scrolls
 * with ShowHotel, points at the node from CurrentHotel and closes the map again. The saved feature
 * flag, which IsWanted reads, keeps the lesson from coming back.
 */
#include "hotels/lessons/HotelsMapWindowTutor.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/settings/FtueService.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/task/TaskGroup.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "messages/PlayerState.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorialSkip.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer hotelsMapWindowTutorInstaller("HotelsMapWindowTutor",
                                                     [](Container& c) { c.Single<HotelsMapWindowTutor>().As<LobbyStep>(); });

static constexpr const char* chooserButton = "HotelChooserButton";

/// The way to the map and to the player's hotel on it.
struct MapLessonWords {
    const char *id, *lobby, *hotel;
    double secondsBefore;
    int hotelsAhead;   // that he is shown on the way
};
// Set by position: lesson id, text in the lobby, text at the hotel, seconds before the first step,
// hotels to scroll ahead.
static constexpr MapLessonWords longWords{"hotel_maps_new_player", "Tutorials/n_000_Casa_di_Amici/Tutorials/HotesMap/Hostess_1",
                                          "Tutorials/n_000_Casa_di_Amici/Tutorials/HotesMap/Hostess_2", 1, 5};
static constexpr MapLessonWords shortWords{"short_hotel_maps_start_tutorial", "Tutorials/FtueTutorials/HotelsMap/Hostess/Step1",
                                           "Tutorials/FtueTutorials/HotelsMap/Hostess/Step3", 0.5, 6};

bool HotelsMapWindowTutor::IsWanted() const {
    // The core branch is required because ShowHotel and CurrentHotel look for the player in the
    // core progress.
    return map.IsEnabled() && !saved.HasFeatureTutorShown() && map.IsInitialized() && map.IsUnlocked() && progress.TargetBranchIsCore();
}

Task<> HotelsMapWindowTutor::Show() {
    // Returns before the guard below exists, so the short lesson is marked as shown only once its
    // last step was seen. If broken off earlier, it can be wanted again.
    if (ftue.IsEnabled()) co_return co_await ShowNewPlayer(shortWords);
    // Runs however the rest ends, also after an early return in the lessons, so these two courses
    // are not offered a second time.
    AtEnd shown([this] { saved.SetFeatureTutorShown(); });
    // Who knew the map's button already learns what is new about it.
    if (state.State().progress.OrNew().hotelChooserTutorShown) co_await ShowOldPlayer();
    else co_await ShowNewPlayer(longWords);
}

Task<> HotelsMapWindowTutor::ShowNewPlayer(MapLessonWords words) {
    Lesson lesson(words.id);
    state.State().progress.OrNew().hotelChooserTutorShown = true;   // the map's button stays, whatever becomes of the lesson
    StateChangedEvent::Fire();
    co_await RealSeconds(words.secondsBefore);
    // An early return leaves out lesson.End(), so the lesson ends as broken off and not as
    // completed.
    if (!co_await lesson.Step({.says = words.lobby, .at = {chooserButton}})) co_return;
    if (!co_await chooser.Open("tutor")) co_return;
    co_await RealSeconds(1);
    lesson.BeginStep();
    // First ahead along the road, by 5 hotels in the long lesson and 6 in the short one, then
    // ShowHotel brings the view to the player's hotel.
    if (auto window = windows.CurrentWindow<HotelMapsWindow>())
        co_await window->GetActiveScreen()->MoveScrollByStepAsync(words.hotelsAhead, 2);
    co_await ShowHotel(1.5f);
    const bool isSeen = co_await lesson.Step(
        {.says = words.hotel, .at = {{CurrentHotel(), {2.5f, 2.5f}}}, .who = TalkerPortrait::Rez, .stands = TalkerAnchor::BottomRight});
    if (isSeen) saved.SetFeatureTutorShown();
    // The map is closed whether or not the last step was seen, but only a seen one completes the
    // lesson.
    CloseMap();
    if (isSeen) lesson.End();
}

Task<> HotelsMapWindowTutor::ShowOldPlayer() {
    LocationInfoRef last = hotels["Core"]->GetLocationInfo(hotels["Core"]->GetMaxProgress());
    // Completed means that the hotel at the greatest progress is also the last ready one. If the
    // third hotel is the furthest but only the second is ready, the uncompleted lesson and its
    // words are used.
    const bool isCompleted = last && progress["Core"]->LastReadyLocationInfo() == last;
    Lesson lesson(isCompleted ? "hotel_maps_old_player_completed" : "hotel_maps_old_player_uncompleted");
    co_await RealSeconds(0.3);
    co_await lesson.Play({{.says = "Tutorials/HotelsMap/Tutorial/OldPlayer/Hostess_1"},
                          {.says = "Tutorials/HotelsMap/Tutorial/OldPlayer/Hostess_2", .at = {chooserButton}}});
    if (!co_await chooser.Open("tutor")) co_return;
    LessonStep arrow{.says = isCompleted ? "Tutorials/HotelsMap/Tutorial/OldPlayer2/Hostess_3"
                                         : "Tutorials/HotelsMap/Tutorial/OldPlayer/Hostess_3"};
    // The first arrow found is taken, right before left. If neither is there, the step has its
    // words but no place to point at.
    for (const char* side : {"HotelsMapSwitchArrowRight", "HotelsMapSwitchArrowLeft"})
        if (arrow.at.empty() && LessonPlace(side).Find()) arrow.at = {side};
    co_await lesson.Step(arrow);
    co_await RealSeconds(1.2);
    co_await ShowHotel(1);
    co_await lesson.Step({.says = "Tutorials/HotelsMap/Tutorial/OldPlayer/Bellboy_4",
                          .at = {{CurrentHotel(), {2.5f, 2.5f}}},
                          .who = TalkerPortrait::Rez,
                          .stands = TalkerAnchor::BottomRight});
    CloseMap();
    lesson.End();
}

void HotelsMapWindowTutor::CloseMap() {
    if (auto window = windows.CurrentWindow<HotelMapsWindow>()) window->Hide();
}

Task<> HotelsMapWindowTutor::ShowHotel(float seconds) {
    LocationInfoRef hotel = progress["Core"]->CurrentLocation();
    auto window = windows.CurrentWindow<HotelMapsWindow>();
    if (hotel && window) co_await window->GetActiveScreen()->MoveToItemAsync(hotel->Name, seconds);
    // A frame passes after the scroll, and even without one, before the callers ask CurrentHotel
    // for the node to point at.
    co_await NextFrame();
}

Ref<Node> HotelsMapWindowTutor::CurrentHotel() {
    LocationInfoRef hotel = progress["Core"]->CurrentLocation();
    auto window = windows.CurrentWindow<HotelMapsWindow>();
    // An empty reference when the map is closed or the player has no current core hotel.
    return hotel && window ? window->FindHotel(hotel->Name) : Ref<Node>();
}

static bool SkipMap() {
    HotelMapsSaveProvider& saved = Inject();
    // Sets the same flag that IsWanted reads, so a skipped lesson is no longer wanted.
    saved.SetFeatureTutorShown();
    return true;
}
static const TutorialSkip skipMap("HotelsMap", {.opens = "HotelMaps", .skip = &SkipMap});

}
