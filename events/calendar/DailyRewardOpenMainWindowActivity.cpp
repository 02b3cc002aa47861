/*
 * Opens the calendar in the lobby by itself and leads new players through it. The activity asks
 * the facade whether it is wanted, shows the main window, and runs the long or the short lesson
 * over it, depending on FtueService. A lesson that is broken off leaves no mark, so it is wanted
 * again; one that is finished, skipped or no longer needed ends in CompleteTutor.
 */
#include "core/Installer.h"
#include "core/settings/FtueService.h"
#include "engine/object/Container.h"
#include "events/calendar/DailyRewardFacade.h"
#include "events/calendar/DailyRewardLesson.h"
#include "events/calendar/DailyRewardWindows.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorialSkip.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

using enum TalkerAnchor;
// Must outlast DailyRewardView::Open, which takes 0.2 + 0.8 = 1 second before it draws the next
// state.
static constexpr double untilTaken = 1.2;   // seconds in which the present flies

// The first mark holds for good and also lets a purchase open the golden line; the second is lost
// when a new round begins.
static void CompleteTutor() {
    DailyRewardFacade& calendar = Inject();
    calendar.SetGlobalScenario(DailyRewardFacade::FirstTutorial, true);
    calendar.SetLocalScenario(DailyRewardMainWindow::AutoOpenInfoId, true);
}

Task<> TeachDailyReward() {
    const auto says = [](int step) { return Format("DailyReward30/DailyReward30/Tuturial/Step{0}", step); };
    Lesson lesson("daily_reward_first_tutorial");
    // Ends with the free present, so that the pause below falls into its opening. Leaving at any
    // step returns without CompleteTutor.
    if (!co_await lesson.Play(
            {{.says = says(1), .at = {"InfoBtn"}, .window = windowType<DailyRewardMainWindow>},
             {.at = {"CloseButton"}, .window = windowType<DailyRewardInfoWindow>, .isDark = false},
             {.says = says(2), .at = {"FreeButton"}, .stands = BottomRight, .window = windowType<DailyRewardMainWindow>}}))
        co_return;
    co_await RealSeconds(untilTaken);
    if (!co_await lesson.Play({{.says = says(3), .at = {"PremiumDailyRewardView"}, .stands = BottomRight, .tap = LessonTap::Anywhere},
                               {.says = says(4), .at = {"GoldPathViewButton"}, .stands = BottomRight},
                               {.says = says(5), .window = windowType<DailyRewardGoldenPathBuyWindow>}}))
        co_return;
    CompleteTutor();
    lesson.End();
}

Task<> TeachDailyRewardInShort() {
    WindowManager& windows = Inject();
    const auto says = [](int step) { return Format("Tutorials/FtueTutorials/DailyReward30/Hostess/Step{0}", step); };
    Lesson lesson("daily_reward_first_short");
    if (!co_await lesson.Step({.says = says(1), .at = {"FreeButton"}, .stands = BottomRight, .window = windowType<DailyRewardMainWindow>}))
        co_return;
    co_await RealSeconds(untilTaken);
    // The player may have closed the window during the pause, and the golden button would then
    // have nothing to stand in.
    if (!windows.IsWindowOpened<DailyRewardMainWindow>()) co_return;
    if (!co_await lesson.Step({.says = says(2),
                               .at = {"GoldPathViewButton"},
                               .stands = BottomRight,
                               .tap = LessonTap::PressesIt,
                               .mayBeMissing = true}))   // he has it already
        co_return;
    CompleteTutor();
    lesson.End();
}

namespace {

/// Opens the calendar by itself: the first time with a lesson, then only when a purchase has opened the golden line. Each day's present
/// waits behind the tile, and for its player: the next day comes a day after he has taken it.
class DailyRewardOpenMainWindowActivity : public LobbyStep {
    bool IsWanted() const override {
        if (!calendar.IsActive()) return false;
        // After the lesson, the window comes by itself once per golden line: the mark belongs to
        // the round and goes when the round does.
        return IsFirst() || (calendar.IsPremium() && !calendar.GetLocalScenarioState(DailyRewardMainWindow::ShowedPremiumAnimation));
    }
    bool IsFirst() const { return !calendar.GetGlobalScenarioState(DailyRewardFacade::FirstTutorial); }
    Task<> Show() override { return IsFirst() ? Teach() : ShowGold(); }
    /// Once, also for who closes it before the locks have opened.
    Task<> ShowGold() {
        co_await Open();
        // Asked again because the last presents may have been taken while the window was open. The
        // new round has no golden line, and a mark set now would keep its animation from being
        // shown later.
        if (calendar.IsPremium()) calendar.SetLocalScenario(DailyRewardMainWindow::ShowedPremiumAnimation, true);
    }
    Task<> Open() { return windows.ShowWindowCoroutine<DailyRewardMainWindow>("lobby"); }

    /// Who has found today's present by himself needs no lesson.
    Task<> Teach() {
        const DailyReward* today = calendar.TryGetDailyRewardData(calendar.MilestoneInfo().Current, DailyRewardType::Free);
        // Marks the lesson as done without opening the window, otherwise IsWanted would stay true.
        if (today && calendar.IsReceived(*today)) co_return CompleteTutor();
        // Not awaited yet: the lesson has to run while the window is open, and waiting here would
        // last until it closes. The task is awaited at the end, so the lobby goes on only after
        // that.
        const Task<> shown = Open();
        if (ftue.IsEnabled()) co_await TeachDailyRewardInShort();
        else co_await TeachDailyReward();
        co_await shown;
    }

    DailyRewardFacade& calendar = Inject();
    FtueService& ftue = Inject();
};
const LobbySteps<DailyRewardOpenMainWindowActivity> steps;
}

static LevelId UnlockLevel() {
    const ApplicationConfig<DailyRewardConfigDataSet>& data = Inject();
    return data.DataSet().config.unlockLevel;
}
static bool SkipCalendar() {
    CompleteTutor();
    return true;
}
// The level is given as a function, so the config is read when someone asks and not while this
// static object is built.
static const TutorialSkip skipCalendar("DailyReward", {.level = &UnlockLevel, .skip = &SkipCalendar});

}
