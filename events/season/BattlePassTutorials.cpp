/*
 * Runs two lessons on the season's road: one introduces the presents, the progress bar and the
 * ticket, the other explains the last, repeating present. IsDue decides from flags and dates in
 * the player's state, and Play walks through the steps and saves completion. A step that is broken
 * off ends Play before anything is saved. A skip entry marks the first lesson as done without
 * playing it.
 */
#include "events/season/BattlePassTutorials.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/settings/FtueService.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/object/Container.h"
#include "engine/ui/Button.h"
#include "events/season/BattlePassModel.h"
#include "messages/BattlePassProfileData.h"
#include "messages/PlayerState.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorialSkip.h"
#include "meta/rewards/PassRoadView.h"
#include "state/tutorials/TutorialLimiterController.h"

namespace velmora {

static const Installer battlePassTutorialsInstaller("BattlePassTutorialsInstaller", [](Container& c) {
    c.Single<BattlePassFirstShowMainWindowTutorial>();
    c.Single<BattlePassCycledRewardTutorial>();
});

static constexpr double untilTaken = 1.5, untilRead = 2.5;   // seconds for the present to fly, and for the bar's words

// The road

state::battle_pass::BattlePassProfileData& BattlePassFirstShowMainWindowTutorial::Saved() const {
    return stateProvider.State().battlePass.OrNew();
}

bool BattlePassFirstShowMainWindowTutorial::IsForNewPlayer() const { return ftue.IsEnabled() && !Saved().tutors.Contains(IdFtue); }

bool BattlePassFirstShowMainWindowTutorial::IsDue() const {
    // For new players the saved flag alone decides, and the timeout plays no part.
    if (ftue.IsEnabled()) return IsForNewPlayer();
    const TimeData* last = Saved().tutorsLastDisplayDates.Find(Id);
    // A lesson never shown counts as shown at the earliest time, so the timeout has long passed.
    const DateTime shown = last ? DateTime::FromUnixMilliseconds(last->epochTimestamp) : DateTime::Min;
    return HasPassed(shown, TimeSpan::FromDays(season.Data().timeoutInDaysForDisplayingTutorial), time.DateTimeNow());
}

Task<> BattlePassFirstShowMainWindowTutorial::Play(Ref<PassRoadView> road) {
    const bool isNewPlayer = ftue.IsEnabled();
    // The limiter is asked only for players who aren't new. The short form leaves out the first
    // two steps and goes straight to the golden present.
    const bool isShort =
        !isNewPlayer && co_await limiter.GetTutorialState(TutorialId::BattlePassFirstTutorial) == TutorialState::ShortTutorial;
    // The road may have closed during the wait for the limiter, so it is tested only now.
    if (!road || !road->IsActive()) co_return;
    const auto says = [isNewPlayer](int step) {
        return isNewPlayer ? Format("Tutorials/FtueTutorials/BP/Hostess/Step{0}", step)
                           : Format("BattlePass/BattlePassStartTutorial/Phrase{0}Hostess", step);
    };
    Lesson lesson(isNewPlayer ? IdFtue : isShort ? IdShort : Id);
    const PassRewardView* gift = road->RewardAt(0, PassLine::Free);
    // Without a ready present there is nothing to take, and the lesson begins with the bar.
    if (!isShort && gift && gift->State() == PassState::Ready) {
        if (!co_await lesson.Step({.says = says(1), .at = {gift->TakeButton().node}, .stands = TalkerAnchor::BottomRight})) co_return;
        co_await RealSeconds(untilTaken);
    }
    if (!isShort) {
        if (!co_await lesson.Step({.says = says(2), .at = {"BattlePassWindowProgressBar"}, .tap = LessonTap::PressesIt})) co_return;
        co_await RealSeconds(untilRead);
    }
    // Looked up only now, because the road may have gone during the steps and pauses before.
    const PassRewardView* golden = road ? road->RewardAt(0, PassLine::Paid) : nullptr;
    if (!golden) co_return;
    if (!isNewPlayer &&
        !co_await lesson.Step({.says = says(3), .at = {golden->node}, .stands = TalkerAnchor::BottomRight, .tap = LessonTap::Anywhere}))
        co_return;
    // Saved ahead of the ticket step, so the lesson counts as done even if a new player leaves at
    // that button.
    SetCompletedBaseTutorial(isNewPlayer);
    if (isNewPlayer && !season.HasTicket())   // and its window opens
        co_await lesson.Step(
            {.says = says(3), .at = {"seasonTicketButton"}, .stands = TalkerAnchor::BottomRight, .tap = LessonTap::PressesIt});
    lesson.End();
}

void BattlePassFirstShowMainWindowTutorial::SetCompletedBaseTutorial(bool isNewPlayer) {
    // The date is what IsDue reads for players who aren't new. A new player gets it too, so the
    // ordinary lesson doesn't follow at once when the new player setting goes off.
    Saved().tutorsLastDisplayDates.OrNew(Id).epochTimestamp = time.DateTimeNow().UnixMilliseconds();
    Saved().tutors.Set(Id, true);
    if (isNewPlayer) Saved().tutors.Set(IdFtue, true);
    limiter.SetTutorialCompleted(TutorialId::BattlePassFirstTutorial);
    StateChangedEvent::Fire();
}

// The last present

BattlePassCycledRewardTutorial::BattlePassCycledRewardTutorial() {
    Listen<&BattlePassCycledRewardTutorial::OnSeasonStarted>(season.OnEventStarted);
}

void BattlePassCycledRewardTutorial::SetSeen(bool isSeen) {
    stateProvider.State().battlePass.OrNew().tutors.Set(Id, isSeen);
    StateChangedEvent::Fire();
}

bool BattlePassCycledRewardTutorial::IsDue() const {
    const bool* seen = stateProvider.State().battlePass.OrNew().tutors.Find(Id);
    // With no marks, IsRepeated would compare 0 with -1 and say yes, hence the test of the count.
    // With 30 marks the lesson is due from 29 reached ones on. A missing flag and a false one both
    // mean not seen.
    return season.MarksCount() > 0 && season.IsRepeated(season.ReachedMarks()) && !(seen && *seen);
}

Task<> BattlePassCycledRewardTutorial::Play(Ref<PassRoadView> road) {
    Lesson lesson(Id);
    const char* words = season.HasTicket() ? "BattlePass/BattlePassLoopRewardTutorial/TicketHostess"
                                           : "BattlePass/BattlePassLoopRewardTutorial/NoTicketHostess";
    if (!co_await lesson.Step({.says = words, .at = {road->MarkAt(season.MarksCount()).node}, .tap = LessonTap::Anywhere})) co_return;
    // Reached only when the step was completed, so a lesson broken off stays due.
    SetSeen(true);
    lesson.End();
}

/// The road needs no words any more, until the player has been away for long.
static bool SkipSeason() {
    IStateProvider& state = Inject();
    const TimeController& time = Inject();
    BattlePassModel& season = Inject();
    using Lesson = BattlePassFirstShowMainWindowTutorial;
    BattlePassProfileData& saved = state.State().battlePass.OrNew();
    // All three forms are marked, so the lesson stays away whether or not the new player setting
    // is on.
    for (const char* id : {Lesson::Id, Lesson::IdShort, Lesson::IdFtue}) saved.tutors.Set(id, true);
    // The flags alone wouldn't do: outside the new player setting IsDue looks at this date only,
    // and an old or missing one would bring the lesson back.
    saved.tutorsLastDisplayDates.OrNew(Lesson::Id).epochTimestamp = time.DateTimeNow().UnixMilliseconds();
    if (season.IsActive()) season.HandleAnnounceShown();
    return season.IsActive();
}
static const TutorialSkip skipSeason("BattlePass", {.level = &FirstLevelOf<BattlePassModel>, .skip = &SkipSeason});

}
