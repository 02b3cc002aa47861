#include "hotels/lessons/HotelsMapWindowTutor.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/task/TaskGroup.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "messages/PlayerState.h"
#include "meta/lessons/Lesson.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/IProgressControllerFacade.h"
#include "ui/scenes/Waypoint.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer installer("HotelsMapWindowTutor", [](Container& c) { c.Single<HotelsMapWindowTutor>().As<IActivity>(); });

static constexpr const char* chooserButton = "HotelChooserButton";

void HotelsMapWindowTutor::OnEnabledActivity() {
    Listen<&HotelsMapWindowTutor::UpdateShowStateActivity>(map.Changed);
    ActivityBase::OnEnabledActivity();
}

void HotelsMapWindowTutor::OnDisabledActivity() {
    Ignore<&HotelsMapWindowTutor::UpdateShowStateActivity>(map.Changed);
    ActivityBase::OnDisabledActivity();
}

bool HotelsMapWindowTutor::CanBeShown() {
    return map.IsEnabled() && !saved.HasFeatureTutorShown() && map.IsInitialized() && map.IsUnlocked() && progress.TargetBranchIsCore();
}

Task<> HotelsMapWindowTutor::RunActivity() {
    map.isTutorRunning = true;
    AtEnd ended([this] {
        map.isTutorRunning = false;
        saved.SetFeatureTutorShown();
    });
    // Who knew the map's button already learns what is new about it.
    if (state.State().progress.OrNew().hotelChooserTutorShown) co_await ShowOldPlayer();
    else co_await ShowNewPlayer();
}

Task<> HotelsMapWindowTutor::ShowNewPlayer() {
    Lesson lesson("hotel_maps_new_player");
    co_await RealSeconds(1);
    state.State().progress.OrNew().hotelChooserTutorShown = true;
    StateChangedEvent::Fire();
    co_await NextFrame();
    co_await lesson.Step(Pointing(Waypoint::Get(chooserButton), "Tutorials/n_000_Casa_di_Amici/Tutorials/HotesMap/Hostess_1",
                                  TalkerPortrait::Riruzo, {0.8f, 0.8f}));
    if (!co_await chooser.Open("tutor")) co_return;
    co_await RealSeconds(1);
    lesson.BeginStep();
    if (auto window = windows.CurrentWindow<HotelMapsWindow>()) co_await window->GetActiveScreen()->MoveScrollByStepAsync(5, 2);
    co_await ShowHotel(1.5f);
    if (Ref<Node> hotel = CurrentHotel())
        co_await lesson.Step(
            Pointing(hotel, "Tutorials/n_000_Casa_di_Amici/Tutorials/HotesMap/Hostess_2", TalkerPortrait::Rez, {2.5f, 2.5f}));
    CloseMap();
    lesson.End();
}

Task<> HotelsMapWindowTutor::ShowOldPlayer() {
    LocationInfoRef last = hotels["Core"]->GetLocationInfo(hotels["Core"]->GetMaxProgress());
    const bool isCompleted = last && progress["Core"]->LastReadyLocationInfo() == last;
    Lesson lesson(isCompleted ? "hotel_maps_old_player_completed" : "hotel_maps_old_player_uncompleted");
    co_await RealSeconds(0.3);
    co_await lesson.Step(Pointing({}, "Tutorials/HotelsMap/Tutorial/OldPlayer/Hostess_1", TalkerPortrait::Riruzo));
    co_await lesson.Step(
        Pointing(Waypoint::Get(chooserButton), "Tutorials/HotelsMap/Tutorial/OldPlayer/Hostess_2", TalkerPortrait::Riruzo, {0.8f, 0.8f}));
    if (!co_await chooser.Open("tutor")) co_return;
    Ref<Node> arrow = Waypoint::Get("HotelsMapSwitchArrowRight");
    if (!arrow) arrow = Waypoint::Get("HotelsMapSwitchArrowLeft");
    co_await lesson.Step(Pointing(
        arrow, isCompleted ? "Tutorials/HotelsMap/Tutorial/OldPlayer2/Hostess_3" : "Tutorials/HotelsMap/Tutorial/OldPlayer/Hostess_3",
        TalkerPortrait::Riruzo, {0.5f, 0.5f}));
    co_await RealSeconds(1.2);
    co_await ShowHotel(1);
    if (Ref<Node> hotel = CurrentHotel())
        co_await lesson.Step(Pointing(hotel, "Tutorials/HotelsMap/Tutorial/OldPlayer/Bellboy_4", TalkerPortrait::Rez, {2.5f, 2.5f}));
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
    co_await NextFrame();
}

Ref<Node> HotelsMapWindowTutor::CurrentHotel() {
    LocationInfoRef hotel = progress["Core"]->CurrentLocation();
    auto window = windows.CurrentWindow<HotelMapsWindow>();
    return hotel && window ? window->FindHotel(hotel->Name) : Ref<Node>();
}

}
