/*
 * Four activities accompany a contest: its announcement, the presents on the way, its end and the
 * lesson. They share the subscription to the contest's OnChanged, which ContestActivity takes when
 * enabled and drops when disabled. IsWanted says whether there is something to show, and
 * RunActivity asks again or takes what it needs before showing it, because the state can change in
 * between. The end also works in the background: it finishes completed contests before there is
 * anything to show.
 */
#include "tournaments/course/ContestActivities.h"
#include "core/events/StateEvents.h"
#include "core/events/WindowEvents.h"
#include "engine/time/Clock.h"
#include "meta/lessons/Lesson.h"
#include "tournaments/course/ContestWindow.h"

namespace velmora {

static constexpr double secondsToAppear = 1;

// An override has to call this one and its counterpart below, or the activity misses changes or
// keeps listening after it is disabled.
void ContestActivity::OnEnabledActivity() {
    Listen<&ContestActivity::OnChanged>(Shown().OnChanged);
    ActivityBase::OnEnabledActivity();
}

void ContestActivity::OnDisabledActivity() {
    Ignore<&ContestActivity::OnChanged>(Shown().OnChanged);
    ActivityBase::OnDisabledActivity();
}

// Its beginning

bool ContestStartActivity::IsWanted() { return Shown().Phase() == ContestPhase::Announced && !Shown().IsAnnounceShown(); }

Task<> ContestStartActivity::RunActivity() {
    if (IsWanted()) co_await ShowAnnouncement();
}

// Presents on the way

void ContestPresentActivity::OnEnabledActivity() {
    // One showing per enabling: milestones can stay untaken for a while, and without the flag they
    // would open the course again and again.
    wasShown = false;
    ContestActivity::OnEnabledActivity();
}

// Only asks whether milestones wait. They are taken by ContestRacePage::CatchUp.
bool ContestPresentActivity::IsWanted() {
    return !wasShown && network.IsNetworkReachable() && Shown().Phase() == ContestPhase::Running && !Shown().MilestonesToTake().empty();
}

/// Doesn't wait for the window: a lesson may explain it.
Task<> ContestPresentActivity::RunActivity() {
    if (!IsWanted()) co_return;
    wasShown = true;
    ShowCourse();
    co_await NextFrame();
}

// Its end

void ContestEndActivity::OnEnabledActivity() {
    ContestActivity::OnEnabledActivity();
    Close();
}

void ContestEndActivity::OnChanged() {
    ContestActivity::OnChanged();
    Close();
}

/// Nobody waits for it: without an answer it is asked again with the next state.
Task<> ContestEndActivity::Close() {
    // An end not yet seen goes first; the next completed contest is finished after it.
    if (isClosing || Shown().HasUnseenEnd() || Shown().Completed().empty()) co_return;
    // Changes can arrive during the wait, and each calls Close: the flag keeps a second Finish
    // from starting beside the first.
    isClosing = true;
    co_await Shown().Finish();
    isClosing = false;
    UpdateShowStateActivity();
}

Task<> ContestEndActivity::RunActivity() {
    const std::optional<Contest::End> end = Shown().TakeUnseenEnd();
    if (!end) co_return;
    co_await ShowEnd(*end);
    if (!end->prizes.IsEmpty())
        co_await awards.GivingOutAwardAsync({.CashData = end->prizes,
                                             .TitleLocalizeKey = "Contests/End/Title",
                                             .OkButtonLocalizeKey = "Captions/Take",
                                             .AnalyticsSource = std::string(Shown().row.source)});
    // Places count from zero here and from one in LeagueAfter, so place 0 asks for LeagueAfter(1).
    // Without a place there is no league to show.
    const int place = PlaceOfMe(Shown().Rows(end->state));
    if (place >= 0) co_await ShowLeague(end->state.LeagueType(), end->state.LeagueAfter(place + 1));
}

// The lesson

void ContestTutor::OnEnabledActivity() {
    // Whether the lesson is wanted depends on the current window too, not just on the contest.
    Listen<Window_Show, &ContestTutor::UpdateShowStateActivity>();
    ContestActivity::OnEnabledActivity();
}

void ContestTutor::OnDisabledActivity() {
    Ignore<Window_Show, &ContestTutor::UpdateShowStateActivity>();
    ContestActivity::OnDisabledActivity();
}

// The two lessons exclude each other through hasTutorShown, so RunActivity can tell which one is
// due by asking for the first alone.
bool ContestTutor::IsDue(bool isFirst) const {
    const ContestSave::Last saved = *Shown().Saved().last;
    if (isFirst) return !saved.hasTutorShown;
    return saved.hasTutorShown && !saved.hasTutorShownOnTournamentRestart && Shown().HasPlayedInLast30Days();
}

bool ContestTutor::IsWanted() {
    const Ref<ContestWindow> window = windows.CurrentWindow<ContestWindow>();
    return window && &window->contest == &Shown() && !window->Over() && window->CanOpen(ContestTab::Task) && (IsDue(true) || IsDue(false));
}

Task<> ContestTutor::RunActivity() {
    const Ref<ContestWindow> window = windows.CurrentWindow<ContestWindow>();
    co_await Until([&] { return !window || !window->IsActive() || window->IsShown(); });
    // The window may have gone or changed during the wait, so everything is asked again.
    if (!window || !IsWanted()) co_return;
    const bool isFirst = IsDue(true);
    if (!isFirst && !window->IsOpen(ContestTab::Task)) co_return;   // another time
    Lesson lesson(std::string(Id()) + (isFirst ? "_main_window" : "_main_window_return"));
    for (const Step& step : Steps(isFirst)) {
        LessonStep said{.says = Format("{0}/Tutorial/Step{1}", Terms(), step.number), .stands = TalkerAnchor::Center};
        if (!step.at.empty()) {
            const LessonPlace place(step.at.c_str());
            // If the place hasn't appeared by then, the step is said all the same, so the lesson
            // can't hang here.
            const double latest = Clock::RealNow() + secondsToAppear;   // after the press before it
            co_await Until([=] { return place.Find() || Clock::RealNow() > latest; });

            said.at = {place};
            said.stands = step.stands;
        }
        said.tap = step.isPress ? LessonTap::OnIt : LessonTap::Anywhere;
        // A lesson broken off leaves here with nothing marked, and stays due.
        if (!co_await lesson.Step(said)) co_return;
    }
    const ContestSave::Last saved = *Shown().Saved().last;
    saved.hasTutorShown = saved.hasTutorShownOnTournamentRestart = true;   // the short one is for the next contest
    StateChangedEvent::Fire();
    lesson.End();
}

}
