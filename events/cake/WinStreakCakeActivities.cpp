/*
 * Brings the cake to the player in the lobby: announces a new one, teaches it, and opens it once
 * when the first present waits. The lobby asks IsDue and then runs Show, which picks between a
 * bare announcement, a short lesson and a full one. Teach plays the lesson over real windows and
 * gives false when it breaks off. What has been done is kept in the saved state, partly in the
 * record of the current event and partly in flags that lie outside the event records. SkipCake
 * marks the same lesson as done without playing it.
 */
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/settings/FtueService.h"
#include "engine/object/Container.h"
#include "events/cake/WinStreakCakeWindows.h"
#include "hotels/map/HotelMapsWindow.h"
#include "messages/WinStreakCakeData.h"
#include "messages/WinStreakCakeEventData.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorialSkip.h"
#include "meta/schedule/LiveEventActivities.h"
#include "state/tutorials/TutorialLimiterController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"
#include <algorithm>

namespace velmora {

namespace {

/// Tells that there is a new cake, and explains it: at length, shortly to who knows it, and to a new player before the cake itself.
class WinStreakCakeStartEventActivity : public LiveEventActivity {
    static constexpr const char* FirstTime = "ftue_win_streak_cake_start_tutorial";

    WinStreakCakeFacade& Event() const override { return *cake; }
    bool IsDue() const override { return cake->NeedShowAnnounceWindow() || NeedsLesson(); }
    // The mark is kept in the event's own record, so a new cake with a new record is due for a
    // lesson again. Without a record there is nowhere to note the lesson, and so none is due.
    bool NeedsLesson() const {
        const WinStreakCakeEventData* saved = cake->SavedEvent();
        return saved && cake->IsOpen() && !cake->IsTimeOver() && !saved->statTutorialShown;
    }
    Task<> Show() override;
    void NoteLesson();
    Task<bool> Teach(std::string id, bool isFull, bool playsAfterIt);
    Task<Ref<WinStreakCakeMainWindow>> ShowTheCake(std::string source);

    Lazy<WinStreakCakeFacade> cake = Inject();
    FtueService& ftue = Inject();
    TutorialLimiterController& limiter = Inject();
};

/// Opens the cake when the first present waits there. From then on the tile's red mark is enough.
class WinStreakCakeShowMainWindow : public LiveEventActivity {
    WinStreakCakeFacade& Event() const override { return *cake; }
    bool IsDue() const override {
        return !cake->Saved().flags.Contains(FirstPresent) && cake->IsOpen() && !cake->IsTimeOver() && cake->HasAvailableRewards();
    }
    Task<> Show() override {
        // Set before the window opens, so this activity is no longer due however the window is
        // left. The flag is not part of an event record and therefore holds for later cakes too.
        cake->Saved().flags.Set(FirstPresent, true);
        StateChangedEvent::Fire();
        return windows.ShowWindowCoroutine<WinStreakCakeMainWindow>("lobby");
    }

    Lazy<WinStreakCakeFacade> cake = Inject();
    static constexpr const char* FirstPresent = "win_streak_cake_first_present";
};

const LobbySteps<WinStreakCakeStartEventActivity, WinStreakCakeShowMainWindow> steps;

Task<> WinStreakCakeStartEventActivity::Show() {
    // Both are read first: HandleAnnounceShown notes the announcement, after which the cake would
    // no longer count as new.
    const bool isNewCake = cake->NeedShowAnnounceWindow(), isShortWay = ftue.IsEnabled();
    cake->HandleAnnounceShown();
    // Who finished the short way with an earlier cake gets the announcement alone. The lesson is
    // noted before the window is awaited.
    if (isShortWay && cake->Saved().flags.Contains(FirstTime)) {
        NoteLesson();
        co_return co_await windows.ShowWindowCoroutine<WinStreakCakeAnnounceWindow>("lobby");
    }
    // On the short way the limiter is not asked at all, since the left side already decides.
    const bool isFull =
        !isShortWay && co_await limiter.GetTutorialState(TutorialId::WinStreakCakeStartTutorial) == TutorialState::FullTutorial;
    // The full lesson opens the announcement itself, as the scene of its first step, and the short
    // way goes straight to the cake. That leaves the short lesson to show it here.
    if (isNewCake && !isFull && !isShortWay) co_await windows.ShowWindowCoroutine<WinStreakCakeAnnounceWindow>("lobby", false);
    const std::string id = isShortWay ? FirstTime : isFull ? "win_streak_cake_start_tutor_full" : "win_streak_cake_start_tutor_short";
    // A lesson that broke off is not noted, so NeedsLesson stays true while the cake is open. For
    // a cake that is no longer new, Teach gets false for isFull and skips the announcement and the
    // map.
    if (!co_await Teach(id, isFull && isNewCake, isShortWay)) co_return;
    if (isShortWay) cake->Saved().flags.Set(FirstTime, true);
    limiter.SetTutorialCompleted(TutorialId::WinStreakCakeStartTutorial);
    NoteLesson();
}

void WinStreakCakeStartEventActivity::NoteLesson() {
    // The record may be missing, hence the test. The event fires after the write, and Show calls
    // this last on its long path, so the one notice also follows the flag and the limiter.
    if (WinStreakCakeEventData* saved = cake->SavedEvent()) saved->statTutorialShown = true;
    StateChangedEvent::Fire();
}

// The id is taken by value because the coroutine still uses it after it has been suspended.
Task<bool> WinStreakCakeStartEventActivity::Teach(std::string id, bool isFull, bool playsAfterIt) {
    Lesson lesson(id);
    if (isFull) {
        // Not awaited: the lesson has to talk while this window stands open.
        windows.ShowWindow<WinStreakCakeAnnounceWindow>(id, false);
        if (!co_await lesson.Play(
                {{.says = "WinstreakCake/WinstreakCake/Tutorial/Step1/Text1",
                  .who = TalkerPortrait::Rez,
                  .tap = LessonTap::Anywhere,
                  .window = windowType<WinStreakCakeAnnounceWindow>},
                 {.says = "WinstreakCake/WinstreakCake/Tutorial/Step1/Text2", .at = {"startButton"}, .who = TalkerPortrait::Rez}}))
            co_return false;
        co_await Until([this] { return windows.IsFree(); });
        windows.ShowWindow<HotelMapsWindow>(id);
        // The result is kept rather than tested at once, because the map must be hidden on both
        // outcomes.
        const bool isMapSeen = co_await lesson.Step({.says = "WinstreakCake/WinstreakCake/Tutorial/Step2/Text",
                                                     .at = {"coreTab"},
                                                     .who = TalkerPortrait::Rez,
                                                     .stands = TalkerAnchor::BottomRight,
                                                     .tap = LessonTap::Anywhere,
                                                     .window = windowType<HotelMapsWindow>});
        windows.HideAllWindows();
        if (!isMapSeen) co_return false;
        // Hiding may take a while, and the cake should open on a free screen.
        co_await Until([this] { return windows.IsFree(); });
    }
    const Ref<WinStreakCakeMainWindow> window = co_await ShowTheCake(id);
    if (!window) co_return false;
    const auto& tiers = window->Tiers();
    const auto ahead = std::ranges::find_if(tiers, [](const auto& tier) { return tier->BonusRewards().IsActive(); });
    // Falls back to the first tier when no bonus is on show, so the track must not be empty.
    const Ref<WinStreakCakeMilestoneView> next = ahead == tiers.end() ? tiers.front() : *ahead;   // some may be eaten up already
    const auto says = [](const char* words, LessonPlace at, LessonTap tap = LessonTap::Anywhere) {
        return LessonStep{.says = words, .at = {std::move(at)}, .who = TalkerPortrait::Rez, .tap = tap};
    };
    LessonStep bonus = says("WinstreakCake/WinstreakCake/Tutorial/Step5/Text2", Ref<Node>(&next->BonusRewards()));
    // After that fallback the bonus node may be inactive, and the lesson must be able to go on
    // without it.
    bonus.mayBeMissing = true;
    if (!co_await lesson.Play({says("WinstreakCake/WinstreakCake/Tutorial/Step4/Text", "cakeProgress"),
                               says("WinstreakCake/WinstreakCake/Tutorial/Step5/Text1", Ref<Node>(&next->Rewards())), std::move(bonus),
                               says("WinstreakCake/WinstreakCake/Tutorial/Step6/Text", "playButton",
                                    playsAfterIt ? LessonTap::PressesIt : LessonTap::Anywhere)}))
        co_return false;
    lesson.End();
    co_return true;
}

/// None when it could not open.
Task<Ref<WinStreakCakeMainWindow>> WinStreakCakeStartEventActivity::ShowTheCake(std::string source) {
    windows.ShowWindow<WinStreakCakeMainWindow>(source);
    const auto window = [this] { return windows.CurrentWindow<WinStreakCakeMainWindow>(); };
    // Loading is tested first: while the window still loads it is not yet the current one, and its
    // absence would pass for a failure. Once nothing loads, either it is missing, or the wait goes
    // on until it is at rest and can be pointed at.
    co_await Until([&] { return !windows.HasWindowLoadingInCoroutine() && (!window() || window()->IsAtRest()); });
    co_return window();
}

}

static bool SkipCake() {
    WinStreakCakeFacade& cake = Inject();
    TutorialLimiterController& limiter = Inject();
    // The record is marked whenever there is one, but the limiter is told only for an active cake.
    // The answer says whether the cake was active.
    if (WinStreakCakeEventData* saved = cake.SavedEvent()) saved->statTutorialShown = true;
    if (cake.IsActive()) limiter.SetTutorialCompleted(TutorialId::WinStreakCakeStartTutorial);
    return cake.IsActive();
}
static const TutorialSkip skipCake("WinStreakCakeStartTutor", {.level = &FirstLevelOf<WinStreakCakeFacade>,
                                                               .tutors = {"win_streak_cake_start_tutor_full"},
                                                               .skip = &SkipCake});

}
