/*
 * Shows which lessons the player has had and lets a tester change that. Lessons marked by a text
 * id are switches that work both ways: ShowMark writes to the state and fires the change itself.
 * Those with a TutorialId can only be marked as given, and that goes through the limiter's
 * controller.
 */
#include "core/IStateProvider.h"
#include "core/debug/DebugPage.h"
#include "core/events/StateEvents.h"
#include "messages/BattlePassProfileData.h"
#include "messages/CommonKeysData.h"
#include "messages/PlayerState.h"
#include "messages/TutorialLimiter.h"
#include "state/tutorials/TutorialLimiterController.h"

namespace velmora {
namespace {

/// Lessons that the player has had.
class DebugTutorialsView : public DebugPage {
    void List(DebugRows& rows) override {
        for (const char* id : {"battle_pass_first_show_main_window_tutor", "battle_pass_first_show_main_window_tutor_short",
                               "battle_pass_cycled_reward_tutor"})
            ShowMark(
                rows, id, [this]() -> auto& { return state.State().battlePass.OrNew().tutors; });
        ShowMark(
            rows, "early_level_completion", [this]() -> auto& { return state.State().commonKeys.OrNew().keys; });
        for (TutorialId id :
             {TutorialId::TopGradeFeedbackCounter, TutorialId::TopGradeMultiplier, TutorialId::SkyVoyageFuel,
              TutorialId::SkyVoyageMultiplierAndLeaguesTutor, TutorialId::SkyVoyageInLevelBonusFuelTutor,
              TutorialId::WorldCruiseFirstProgressTutorial, TutorialId::BattlePassFirstTutorial, TutorialId::WinStreakCakeStartTutorial}) {
            // A missing entry counts like a false one, so a lesson never recorded reads "in full".
            const bool* isDone = state.State().tutorialLimiter.OrNew().completedEventTutorialStates.Find(int(id));
            rows.Text("{0}: {1}", id, isDone && *isDone ? "short" : "in full").Button("Given", [this, id] {
                limiter.SetTutorialCompleted(id);
            });
        }
    }
    // The marks come as a function that returns a reference, hence the auto& at the callers: a
    // copy would take the change and lose it. It is called again at the press, so the write goes
    // to the state of that moment.
    template <class Marks> static void ShowMark(DebugRows& rows, const std::string& id, Marks marks) {
        const bool* isDone = marks().Find(id);
        rows.Switch(id, isDone && *isDone, [marks, id](bool done) {
            marks().Set(id, done);
            StateChangedEvent::Fire();
        });
    }

    IStateProvider& state = Inject();
    TutorialLimiterController& limiter = Inject();
};

}

static const DebugPageEntry tutorialsPage("Tutorials", TypeOf<DebugTutorialsView>());
}
