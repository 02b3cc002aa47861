/*
 * Waits during a level until some guest's order bubble hides its items, then points at that bubble
 * until the player taps. LevelTutorialController asks IsAvailable when a level starts, runs Play
 * and stops it at the level's end. What has been seen is kept in the player's common keys, and it
 * is written only after the step was completed, so a lesson that was cut short is given again in a
 * later level.
 */
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/StateEvents.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "level/hud/ForgottenBubble.h"
#include "level/people/Guest.h"
#include "level/tutorial/LevelTutorialController.h"
#include "messages/CommonKeysData.h"
#include "messages/PlayerState.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorScreen.h"
#include "state/objectives/LevelInfo.h"

namespace velmora {

/// Tells what to do about the first guest who forgets what he wants.
class ForgetfulGuestTutorial : public Object, public ILevelTutorial {
public:
    static constexpr const char* Id = "forgetful_guest";

    bool IsAvailable() override {
        // Find gives null for a key that was never set; that and a stored false both mean the
        // lesson is still due.
        const bool* isShown = state.State().commonKeys.OrNew().keys.Find(Id);
        return !(isShown && *isShown);
    }
    bool InProgress() const override { return isSpeaking; }
    Task<> Play() override {
        Ref<Node> bubble;
        // The bubble is looked up within the condition, so the one used below is from the same
        // check that found the screen free and unlocked.
        co_await Until([&] { return (bubble = FindForgotten()) && screen && !screen->IsShown() && !ScreenLock::IsAny(); });
        isSpeaking = true;
        // Also clears the flag when Play is stopped or returns early; otherwise InProgress would
        // stay true after the level.
        AtEnd silent([this] { isSpeaking = false; });
        Lesson lesson{Id};
        if (!co_await lesson.Step({.says = "Tutor/Forgetful", .at = {{bubble, {1.1f, 1.1f}}}, .tap = LessonTap::Anywhere})) co_return;
        state.State().commonKeys.OrNew().keys.Set(Id, true);
        StateChangedEvent::Fire();
        lesson.End();
    }

private:
    static Ref<Node> FindForgotten() {
        for (const Guest* guest : Guest::EnabledGuests()) {
            const Ref<Node> bubble = guest->OrderBubble();
            if (const auto wish = bubble ? bubble->Find<ForgottenBubbleBase>() : nullptr; wish && wish->AreItemsHidden()) return bubble;
        }
        return {};
    }

    IStateProvider& state = Inject();
    SceneSingleton<TutorScreen> screen;
    bool isSpeaking = false;
};

static const Installer forgetfulGuestTutorialInstaller("ForgetfulGuestTutorial",
                                                       [](Container& c) { c.Single<ForgetfulGuestTutorial>().As<ILevelTutorial>(); });
}
