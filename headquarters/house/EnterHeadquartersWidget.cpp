/*
 * Puts the house's button into the lobby, decides where a tap on it leads, and teaches the player
 * to use it. The controller makes the button when the house is first active or in preview, and
 * from then on switches it on and off. The lesson step and the skip entry store the same scenario
 * id, so either of them settles the lesson.
 */
#include "headquarters/house/EnterHeadquartersWidget.h"
#include "core/EventManager.h"
#include "core/ISceneLoader.h"
#include "core/Installer.h"
#include "core/events/FeatureEvents.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "headquarters/Headquarters.h"
#include "headquarters/HeadquartersConfigDataSet.h"
#include "headquarters/house/HouseWindows.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorialSkip.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/activities/LobbyStep.h"
#include "ui/scenes/Waypoint.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<EnterHeadquartersWidgetController, EnterHeadquartersWidget>;

static constexpr const char* entrance = "EnterHeadquartersWidget";

void EnterHeadquartersWidgetController::OnCreate() { Listen<&EnterHeadquartersWidgetController::UpdateView>(house.OnActiveChanged); }

void EnterHeadquartersWidgetController::UpdateView() {
    const bool isShown = house.IsActive() || house.IsPreviewActive();
    // Made once and kept in widget; later calls only switch it. As long as the house has not been
    // visible there is no button, and the event below is not fired.
    if (isShown && !widget) widget = Templates::MakeView<EnterHeadquartersWidget>(*node).node;
    if (!widget) return;
    widget->SetActive(isShown);
    // Goes out on every call once the button exists, OnEnable included, even if its visibility is
    // the same as before. Listeners must bear repeats.
    EventManager::Fire(EnterHeadquartersWidgetVisibleChanged{});
}

Task<> EnterHeadquartersWidget::Answer() {
    // A tap during a scene load or while the windows are busy is dropped, not kept for later.
    if (scenes->LoadingInProgress() || windows.IsBusy()) co_return;
    if (house.IsActive()) co_await scenes->LoadScene(Headquarters::GameSceneName);
    else if (house.IsPreviewActive()) co_await windows.ShowWindowCoroutine<HeadquartersPreviewWindow>("lobby");
}

bool EnterHeadquartersWidget::HasPresent() {
    // In mere preview there is no dot, whatever the three notifications say.
    return house.IsActive() &&
           (house.IsActiveFloorNotification() || house.IsActiveGeneratorNotification() || house.IsActiveShopNotification());
}

namespace {

/// A key has been found. The finger shows where it fits.
class HeadquartersStartTutorHotelPartActivity : public LobbyStep {
    static constexpr const char* id = "HQ_StartTutor_HotelPart";

    bool IsWanted() const override {
        // The second id belongs to a lesson played inside the house. Whoever has done that one has
        // found the door already.
        return house.IsActive() && !house.IsScenarioCompleted(id) && !house.IsScenarioCompleted("HQ_StartTutor_HQPart") &&
               !Waypoint::GetAll(entrance).empty();
    }
    Task<> Show() override {
        Lesson lesson(id);
        // The door is looked for again after the wait, as it may have gone while he was reading.
        // Then nothing is stored, and the lesson can come another time.
        if (!co_await lesson.Step({.says = "HQ/TutorialHQ1/Riruzo/Step1"}) || Waypoint::GetAll(entrance).empty()) co_return;
        house.SetScenarioCompleted(id);   // his tap leads away from here
        co_await lesson.Step({.says = "HQ/TutorialHQ1/Riruzo/Step2", .at = {entrance}, .isLast = true});
    }
    Headquarters& house = Inject();
};

const LobbySteps<HeadquartersStartTutorHotelPartActivity> steps;

}

static const char* const hotelPart = "HQ_StartTutor_HotelPart";
static LevelId UnlockLevel() {
    const ApplicationConfig<HeadquartersConfigDataSet>& data = Inject();
    // Read anew on each call, so no copy of the level is kept here.
    return data.DataSet().config.unlockLevel;
}
static bool SkipEntrance() {
    Headquarters& house = Inject();
    // The same id that the lesson step checks in IsWanted, so after a skip the finger does not
    // come.
    house.SetScenarioCompleted(hotelPart);
    return true;
}
static const TutorialSkip skipEntrance("HeadquartersStartTutorHotelPart",
                                       {.level = &UnlockLevel, .tutors = {hotelPart}, .skip = &SkipEntrance});

}
