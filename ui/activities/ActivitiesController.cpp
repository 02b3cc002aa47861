/*
 * Decides what the lobby shows, and when. Entering a place pairs its configured rows with the
 * known steps; from then on each lobby tick asks the steps whether they want to show. Steps that
 * move start at once and side by side, while of the others one runs at a time, held in running.
 * The visit limits what may still come, and notWanted counts the steps asked since the last
 * change: when all have declined, the round is complete. A press on a door picks a step directly,
 * outside this queue.
 */
#include "ui/activities/ActivitiesController.h"
#include "core/time/Ticker.h"
#include "core/utils/ApplicationDisabler.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/activities/IActivitiesDisplayPlaceProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"
#include <algorithm>

namespace velmora {

static constexpr std::size_t askedInAFrame = 5;   // while nothing happens
static constexpr double longestFlight =
    0.5;   // seconds for which windows wait that nobody has called for: less than he needs to press Play

ActivitiesController::ActivitiesController() { Listen<&ActivitiesController::Update>(ticker.OnTickOnlyLobby); }

Task<> ActivitiesController::OnEnterToLobby(MainMenuType menu) {
    // An entry still under way is given up, so the latest menu wins. Update does nothing until the
    // new one is done.
    entering.Stop();
    return entering = Enter(menu);
}

Task<> ActivitiesController::Enter(MainMenuType menu) {
    co_await visit.Prepare();
    const PlaceActivitiesConfig* entered = config.DataSet().Find(ToText(menu));
    // A provider that supports this menu can put its own place before the menu's. Of several the
    // last one with a configuration counts; one without leaves the choice as it was.
    for (const IActivitiesDisplayPlaceProvider& other : All<IActivitiesDisplayPlaceProvider>(Inject()))
        if (other.IsSupportMenu(menu))
            if (const PlaceActivitiesConfig* own = config.DataSet().Find(other.GetDisplayPlace())) entered = own;
    if (!entered) Log::Error("Nothing is configured for the lobby {0}", menu);
    // Coming back to the same place keeps its steps, without OnLeave and OnEnter. Leaving makes
    // place null, which is what lets EnterPlace run below.
    if (place != entered) LeavePlace();
    if (!entered) co_return;
    visit.Begin(*entered);
    if (!place) EnterPlace(*entered);
    notWanted = 0;
    isComplete = false;
}

void ActivitiesController::EnterPlace(const PlaceActivitiesConfig& entered) {
    Log::Info("[Activity] The player enters {0}", entered.PlaceId);
    place = &entered;
    const All<LobbyStep> known = Inject();
    // The configuration's order becomes the order of the steps, and FindFirst relies on it. Rows
    // for entry only start as not due, until StartEnableActivity has asked them.
    for (const ActivityConfig& row : entered.ActivityConfigs)
        for (LobbyStep& step : known)
            if (step.ActivityId() == row.ActivityId && (tested.empty() || Contains(tested, row.ActivityId)))
                steps.push_back({&step, &row, !row.OnlyOnEntry});
    for (const Step& each : steps) Log::Guarded([&] { each.step->OnEnter(); });
}

void ActivitiesController::LeavePlace() {
    // Must come first: running points into steps, which is emptied below.
    StopShowingActivity();
    place = nullptr;
    // The list is emptied before the calls, so a step that asks something of this controller in
    // OnLeave finds no steps left.
    for (const Step& each : std::exchange(steps, {})) Log::Guarded([&] { each.step->OnLeave(); });
}

Task<> ActivitiesController::StartEnableActivity() {
    co_await Until([this] { return entering.IsDone() && windows.IsFree(); });   // behind a window few want to show
    // Steps for entry only get their answer here, once; who doesn't want to now isn't asked by
    // Update later.
    for (Step& each : steps)
        if (each.row->OnlyOnEntry) Log::Guarded([&] { each.isDue = each.step->IsWanted(); });
}

void ActivitiesController::SetPause(bool pause) {
    if (!ApplicationDisabler::IsQuitting()) isPaused = pause;
}

void ActivitiesController::StopShowingActivity() {
    if (running) Log::Info("[Activity] {0} is stopped", running->row->ActivityId);
    showing.Stop();
    for (Step& each : steps) each.moving.Stop();
    // The stopped Show doesn't reach its own end, so running is cleared here.
    SetRunning(nullptr);
}

void ActivitiesController::DestroyAllActivities() {
    entering.Stop();
    LeavePlace();
}

void ActivitiesController::Update() {
    if (isPaused || isPressed || running || !place || !entering.IsDone()) return;
    if (IsAnyoneWaiting()) {
        // The step that said yes only proves that there is one; FindFirst chooses which goes
        // first. It may find none while something flies, and then all are asked again in the next
        // frame.
        if (const Step* first = FindFirst()) showing = Show(std::size_t(first - steps.data()));
        else notWanted = 0;   // its turn comes as soon as nothing flies
    } else if (notWanted >= steps.size() && !isComplete && windows.IsFree()) Complete();
}

/// All are asked when something has just changed; after that a few in each frame.
bool ActivitiesController::IsAnyoneWaiting() {
    // With 12 steps, the first frame asks all 12 and the next ones ask 0 to 4, 5 to 9, then 10,
    // 11, 0, 1 and 2.
    const std::size_t count = notWanted == 0 ? steps.size() : std::min(askedInAFrame, steps.size());
    if (notWanted == 0) asked = steps.size() - 1;   // from the first on
    for (std::size_t i = 0; i < count; ++i) {
        asked = (asked + 1) % steps.size();
        ++notWanted;
        if (!Wants(steps[asked])) continue;
        // A step that doesn't move ends the search, since only one can show. Moving ones are
        // started below and the search goes on.
        if (!steps[asked].row->Moves) return true;
        steps[asked].moving = Move(asked);
        lastMove = Clock::RealNow();
    }
    return false;
}

bool ActivitiesController::Wants(const Step& each) const {
    bool isWanted = false;
    try {
        // A step whose last move isn't done can't start a second one. If any of these questions
        // throws, the answer is no and the visit lets the step rest, so it doesn't throw again in
        // each frame.
        isWanted = each.isDue && each.moving.IsDone() && each.step->MayBegin() && visit.MayShow(*each.row) && each.step->IsWanted();
    } catch (const std::exception&) {
        Log::Exception();
        visit.Rest(*each.row);
    }
    return isWanted;
}

bool ActivitiesController::IsAnythingMoving() const {
    // Counted from the latest start: a flight that takes 2 seconds holds windows back for the
    // first 0.5 only.
    return Clock::RealNow() < lastMove + longestFlight &&
           std::ranges::any_of(steps, [](const Step& each) { return !each.moving.IsDone(); });
}

// The first willing step in the configured order wins, except among news, where the one that ends
// soonest does. With news for 3 days, then a lesson, then news for 1 day, the last is chosen; with
// the lesson in front, the lesson. While something flies, only steps that are called for come into
// question.
const ActivitiesController::Step* ActivitiesController::FindFirst() const {
    const bool mustWait = IsAnythingMoving();
    const Step* first = nullptr;
    for (const Step& each : steps) {
        if (each.row->Moves || (mustWait && !each.step->IsCalledFor())) continue;
        if (first && (first->row->Kind != ActivityKind::News || each.row->Kind != ActivityKind::News)) continue;
        if (Wants(each) && (!first || each.step->Ends() < first->step->Ends())) first = &each;
    }
    return first;
}

static bool IsStory(const ActivityConfig& row) { return row.Kind != ActivityKind::Present && row.Kind != ActivityKind::Result; }

// Takes the first willing step at this door, but a story goes before a present or a result
// wherever it stands. Neither isDue nor the visit's room is asked here, only whether the step is
// resting. An empty door leads to nothing.
const ActivitiesController::Step* ActivitiesController::FindBehind(std::string_view door) const {
    const Step* first = nullptr;
    for (const Step& each : steps)
        if (each.row->Door == door && !door.empty() && (!first || (IsStory(*each.row) && !IsStory(*first->row))) &&
            !visit.IsResting(*each.row) && each.step->IsWanted())
            first = &each;
    return first;
}

bool ActivitiesController::HasNewsBehind(std::string_view door) const {
    const Step* const first = FindBehind(door);
    return first && IsStory(*first->row);
}

/// A lesson may wait for just this press; a present doesn't.
Task<bool> ActivitiesController::ShowNewsBehind(std::string door) {
    // A present or result is on the screen and a story lies behind the door, so the press waits
    // for its end. Meanwhile isPressed keeps Update from starting something else in between.
    if (running && !isPaused && !IsStory(*running->row) && HasNewsBehind(door)) {
        // A second press during the wait is answered by the first.
        if (std::exchange(isPressed, true)) co_return true;
        AtEnd answered([this] { isPressed = false; });
        co_await Until([this] { return !running || isPaused; });
        if (isPaused || windows.IsBusy()) co_return true;   // he has gone elsewhere meanwhile
    }
    const Step* const first = FindBehind(door);
    if (!first || running) co_return false;
    // Set before Show, which only adds to it and passes it on to the visit at the end.
    isCalledFor = true;
    co_return co_await (showing = Show(std::size_t(first - steps.data())));
}

void ActivitiesController::Complete() {
    std::vector<const ActivityConfig*> refused;
    for (const Step& each : steps)
        Log::Guarded([&] {
            // These are the questions of Wants without the visit's, so what is found here was held
            // back by the visit alone. If InviteOthers makes room, all are asked again.
            if (each.isDue && each.step->MayBegin() && each.step->IsWanted()) refused.push_back(each.row);
        });
    if (visit.InviteOthers(refused)) notWanted = 0;
    else {
        isComplete = true;
        Log::Info("[Activity] All has been shown");
        visit.OnAllShown();
    }
}

/// All that moves does so at once.
Task<> ActivitiesController::Move(std::size_t number) {
    const Step& moved = steps[number];
    try {
        co_await moved.step->Show();
    } catch (const AwaitedTaskStopped&) {   // the tile that it moves has gone
    } catch (const std::exception&) { Log::Exception(); }
    // Also reached when the step has failed or its target has gone, so the visit hears of the end
    // in each of these cases.
    visit.OnMoved(*moved.row);
}

Task<bool> ActivitiesController::Show(std::size_t number) {
    Step& next = steps[number];
    SetRunning(&next);
    isCalledFor |= !windows.IsFree();   // a lesson in a window that he has opened
    const ActivityConfig& row = *next.row;
    // Used up before it shows, so a failure doesn't bring it back either.
    if (row.OnlyOnEntry) next.isDue = false;
    Log::Info("[Activity] Start activity with id: {0}", row.ActivityId);
    visit.OnShow(row);
    try {
        co_await next.step->Show();
    } catch (const AwaitedTaskStopped&) {   // what it shows has gone, and it is over
    } catch (const std::exception&) { Log::Exception(); }
    // The step's task may end while its window is still loading; without this wait the next step
    // could start underneath it.
    co_await Until([this] { return visit.HasShownWindow() || !IsWindowOnItsWay(); });   // some only open theirs
    Log::Info("[Activity] End activity with id: {0}", row.ActivityId);
    // IsCalledFor needs running and the flag, so the visit is told before both are cleared.
    visit.OnShown(row, IsCalledFor());
    notWanted = 0;
    isComplete = isCalledFor = false;
    const bool hasShownWindow = visit.HasShownWindow();   // by now: the next may begin at once
    SetRunning(nullptr);
    co_return hasShownWindow;
}

bool ActivitiesController::IsWindowOnItsWay() const {
    const Ref<WindowController> top = windows.CurrentWindow();
    return windows.HasWindowLoadingInCoroutine() || (top && !top->IsShown());
}

void ActivitiesController::SetRunning(const Step* step) {
    // Going from one step to another raises no event; only the change between none and some does,
    // and listeners already see the new state.
    const bool hasChanged = bool(running) != bool(step);
    running = step;
    if (hasChanged) OnRunningActivityChangedEvent(IsActivityRunning());
}

bool ActivitiesController::IsCalledFor() const { return running && (isCalledFor || running->step->IsCalledFor()); }
bool ActivitiesController::IsTeaching() const { return running && running->row->Kind == ActivityKind::Lesson; }
std::string_view ActivitiesController::WhatHoldsPlay() const { return running ? running->row->ActivityId : std::string_view(); }

// Lists what is due and willing, and marks what the visit has no room for, as in "lesson, not in
// this visit".
std::vector<std::string> ActivitiesController::Waiting() const {
    std::vector<std::string> waiting;
    for (const Step& each : steps)
        if (each.isDue && each.step->IsWanted())
            waiting.push_back(each.row->ActivityId + (visit.MayShow(*each.row) ? "" : ", not in this visit"));
    return waiting;
}

// Names the first obstacle that holds, from the whole lobby down to the single step, so an answer
// about the lobby says nothing yet about the step.
std::string ActivitiesController::WhyNotShown(std::string_view activityId) const {
    if (!entering.IsDone()) return "the remote settings have not come yet";
    if (!place) return "no lobby was entered, or it is not configured";
    if (running) return running->row->ActivityId + " is being shown";
    if (isPaused) return "the lobby's activities are paused";
    const auto it = std::ranges::find(steps, activityId, [](const Step& each) -> std::string_view { return each.row->ActivityId; });
    if (it == steps.end()) return "this lobby does not name it";
    if (!visit.MayShow(*it->row)) return "the visit has no room for it";
    return it->step->MayBegin() ? "it does not want to show" : "something is in its way";
}

}
