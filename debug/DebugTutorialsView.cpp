#include "core/IStateProvider.h"
#include "core/debug/DebugPage.h"
#include "core/events/StateEvents.h"
#include "messages/BattlePassProfileData.h"
#include "messages/CommonKeysData.h"
#include "messages/PlayerState.h"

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
    }
    template <class Marks> static void ShowMark(DebugRows& rows, const std::string& id, Marks marks) {
        const bool* isDone = marks().Find(id);
        rows.Switch(id, isDone && *isDone, [marks, id](bool done) {
            marks().Set(id, done);
            StateChangedEvent::Fire();
        });
    }

    IStateProvider& state = Inject();
};

}

static const DebugPageEntry page("Tutorials", TypeOf<DebugTutorialsView>());

}
