#pragma once
#include "core/SceneSingleton.h"
#include "engine/task/Task.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorScreen.h"
#include <optional>

namespace velmora {

class IStateProvider;
class WinWindowObjectivesTooltip;

/// Explains the first level that ends early: at first in the hotel, then in the window of the won level. All is free again at the latest
/// when the player leaves the level.
class EarlyLevelCompletionTutorialController : public Object {
public:
    static constexpr std::string_view TutorialId = "early_level_completion";

    EarlyLevelCompletionTutorialController();

    bool IsTutorialShown() const;
    bool IsAwaitingWinWindow() const { return isAwaitingWinWindow; }
    void Skip();   // as if he had had it
    Task<> TryPlayBeforeWinWindow();
    Task<> TryPlayInWinWindowAsync(Ref<WinWindowObjectivesTooltip> coins);

private:
    void SetTutorialShown();
    void Abort();

    std::optional<Lesson> lesson;   // from the first step on
    bool isAwaitingWinWindow = false;
    IStateProvider& state = Inject();
    SceneSingleton<TutorScreen> screen;
};

}
