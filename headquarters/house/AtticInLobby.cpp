/*
 * Brings news of the attic into the lobby by two lobby steps and a window. One step pops the
 * ingredients that have not been shown yet over the house's door, the other opens a window whose
 * button loads the house's scene. Each says in IsWanted whether it has something to tell, and its
 * Show marks that as told before the player sees it.
 */
#include "core/ISceneLoader.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "headquarters/Headquarters.h"
#include "merge/MergeIngredients.h"
#include "merge/MergeWindow.h"
#include "ui/activities/LobbyStep.h"
#include "ui/scenes/Waypoint.h"
#include "ui/widgets/PoppingResourceController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static constexpr const char* houseDoor = "EnterHeadquartersWidget";

/// There is an attic in the house now. It leads there.
class DizerUzuzaEventStartWindow : public MergeWindow {
public:
    void Describe(Fields& f) override {
        WindowController::Describe(f);
        f(FIELDS(agreeButton));
    }

protected:
    void OnCreate() override {
        WindowController::OnCreate();
        Listen<&DizerUzuzaEventStartWindow::GoThere>(agreeButton->OnClick);
    }

private:
    void GoThere() {
        // A tap that comes while the window is not interactable starts neither the hiding nor the
        // load.
        if (!IsInteractable()) return;
        Hide();
        scenes->LoadScene(Headquarters::GameSceneName);
    }
    Ref<Button> agreeButton;
    Lazy<ISceneLoader> scenes = Inject();
};
static const WindowClass<DizerUzuzaEventStartWindow> atticStartWindow;

namespace {

/// What the last levels have brought for the attic pops up over the house's door.
class DizerUzuzaShowIngredientsIncome : public LobbyStep {
    bool IsWanted() const override {
        // Without a door in the lobby there is nowhere to pop, so the income stays unshown until
        // one is there.
        return attic->IsEventActive() && ingredients->UnShownIngredientsIncome() > 0 && !Waypoint::GetAll(houseDoor).empty();
    }
    Task<> Show() override {
        // Looked up again, as the door may have gone since IsWanted. Returning here, before
        // SetIncomeShown, keeps the income for another time.
        const std::vector<Ref<Node>> doors = Waypoint::GetAll(houseDoor);
        if (doors.empty()) co_return;
        // Read before SetIncomeShown, because the pop-up below still needs the number that was
        // waiting.
        const int income = ingredients->UnShownIngredientsIncome();
        ingredients->SetIncomeShown();
        Sound::Play(AudioEvent::SwmIconSound);
        Tween::Punch(doors[0], 0.12f, 0.6f, 2).Play();
        co_await popping->LaunchAsync({{doors[0], std::string(ItemIds::HeadquartersMergeEnergy), income}});
    }
    Lazy<MergeModel> attic = Inject();
    Lazy<MergeIngredients> ingredients = Inject();
    Lazy<PoppingResourceController> popping = Inject();
};

/// Whoever has found the attic himself needs nobody to tell him.
class ShowDizerUzuzaStart : public LobbyStep {
    static constexpr const char* id = "DizerUzuzaEventStartWindow";

    bool IsWanted() const override {
        // As soon as the attic's own lobby widget can be shown, the window is no longer wanted.
        return house->IsActive() && attic->IsEventActive() && !attic->CanShowLobbyWidget() && !attic->IsTutorCompleted(id);
    }
    Task<> Show() override {
        // Completed before the window opens, so closing it without pressing the button counts as
        // told too.
        attic->CompleteTutor(id);
        return windows.ShowWindowCoroutine<DizerUzuzaEventStartWindow>("lobby");
    }
    Lazy<Headquarters> house = Inject();
    Lazy<MergeModel> attic = Inject();
};

const LobbySteps<DizerUzuzaShowIngredientsIncome, ShowDizerUzuzaStart> atticSteps;
}

}
