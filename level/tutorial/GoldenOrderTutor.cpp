/*
 * Teaches golden orders in three talks: a greeting at the level's start, a pointer at the first
 * golden order that can be served, and a closing word once it is complete. Play runs from the
 * level's start until LevelTutorialController stops it, and waits before the first two talks until
 * no other lesson, lock or window is in the way. Only the second talk decides whether the lesson
 * counts as shown.
 */
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "level/people/Guest.h"
#include "level/streak/WinStreakController.h"
#include "level/tutorial/LevelTutorialController.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorScreen.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// Explains golden orders in the first level of a streak.
class GoldenOrderTutor : public Object, public ILevelTutorial {
public:
    bool IsAvailable() override { return streak.IsAtStake() && !streak.IsLessonShown(); }
    bool InProgress() const override { return isSpeaking; }
    Task<> Play() override {
        co_await Until([this] { return IsSilent(); });
        co_await Seconds(1);
        // The result is ignored on purpose of the flow: the wait for a golden order goes on
        // whether or not the greeting was seen to its end.
        co_await Speak("win_streak_level_started", {.says = "WinStreak/LevelTutor/Mon/0", .stands = TalkerAnchor::Center});
        Ref<Guest> guest;
        co_await Until([&] { return (guest = FindGolden()) && IsSilent(); });
        // Kept apart from the guest, because the wait below watches the order itself and must
        // notice when it is gone.
        const Ref<IOrder> order = guest->Order();
        if (!co_await Speak(
                "golden_order",
                {.says = "WinStreak/LevelTutor/Mon/1", .at = {{guest->OrderBubble(), {1.1f, 1.1f}}}, .tap = LessonTap::Anywhere}))
            co_return;
        // Set before the closing word, so a level that ends while the order is still open doesn't
        // bring the whole lesson back.
        streak.SetLessonShown();
        // Ends in two ways: the order is complete and gets its closing word, or it has vanished
        // and the lesson stops silently.
        co_await Until([&] { return !order || order->State() == Order_State::COMPLETE; });
        if (!order) co_return;
        co_await Seconds(0.5);
        co_await Speak("golden_order_served", {.says = "WinStreak/LevelTutor/Mon/2", .stands = TalkerAnchor::Center});
    }

private:
    bool IsSilent() const { return screen && !screen->IsShown() && !ScreenLock::IsAny() && windows.IsFree(); }

    // Raises isSpeaking only for the length of one talk, so InProgress is false in the waits
    // between them. Both parameters are taken by value, so the coroutine owns them while it is
    // suspended.
    Task<bool> Speak(std::string id, LessonStep step) {
        isSpeaking = true;
        AtEnd silent([this] { isSpeaking = false; });
        Lesson lesson(id);
        const bool isSeen = co_await lesson.Step(step);
        if (isSeen) lesson.End();
        co_return isSeen;
    }

    static Ref<Guest> FindGolden() {
        for (Guest* guest : Guest::EnabledGuests()) {
            const Ref<IOrder> order = guest->Order();
            if (order && order->IsGolden() && order->State() == Order_State::SERVABLE && !order->IsLocked() && guest->OrderBubble())
                return guest;
        }
        return {};
    }

    WinStreakController& streak = Inject();
    WindowManager& windows = Inject();
    SceneSingleton<TutorScreen> screen;
    bool isSpeaking = false;
};

static const Installer goldenOrderTutorInstaller("GoldenOrderTutor",
                                                 [](Container& c) { c.Single<GoldenOrderTutor>().As<ILevelTutorial>(); });
}
