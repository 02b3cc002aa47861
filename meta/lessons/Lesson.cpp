/*
 * Leads the player through steps that point at things on the screen, speak a line, or both. Lesson
 * is a handle that holds the player's lock and passes steps to its Course, which does the work and
 * can finish a step after the handle has gone. For each step the Course waits for the tutor
 * screen, the window and the thing, brings the thing into sight, then watches it frame by frame
 * until the tutor closes. Destroying the Lesson sets isOver, which the waits check. Events report
 * the start, the counted steps and the end.
 */
#include "meta/lessons/Lesson.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/TutorialEvents.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "engine/ui/Layout.h"
#include "engine/ui/PointerTarget.h"
#include "meta/lessons/TutorScreen.h"
#include "ui/lobby/GameController.h"
#include "ui/scenes/Waypoint.h"
#include "ui/widgets/ItemsDisplayLimiter.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/widgets/TileDrawer.h"
#include "ui/windows/WindowController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <map>

namespace velmora {

static constexpr double windowWait = 10, thingWait = 2;   // seconds, at most
static constexpr double restTime = 180;                   // of a lesson that has found nothing
static constexpr float scrollTime = 0.4f;
static constexpr int stillFrames = 3;
static constexpr float glance = 0.5f;   // seconds in which nobody has read it: he taps on, and means what was there before
static constexpr float surprise = 1;    // the same for the first words that come by themselves

/// When each has last found nothing, in real time. Whoever wants to give it may ask again at once, but the player doesn't wait for the same
/// thing twice.
struct LostLessons : Object {
    bool IsResting(const std::string& id) const {
        const auto lost = lostAt.find(id);
        // A lesson lost at second 100 rests until second 280.
        return lost != lostAt.end() && Clock::RealNow() < lost->second + restTime;
    }
    std::map<std::string, double> lostAt;
};
static const Installer lostLessons("LostLessons", [](Container& c) { c.Single<LostLessons>(); });

// Each part of the path may lie at any depth below the one before: "Shop/Buy" finds a Buy anywhere
// under a Shop. Direct children are tried before deeper ones, and whatever is inactive is skipped
// with all that it holds.
static Ref<Node> FindInSight(const Node& above, std::string_view path) {
    // The min keeps substr in range for the last part: "Buy" has no slash, so the rest starts at 3
    // and is empty.
    const std::string_view first = path.substr(0, path.find('/')), rest = path.substr(std::min(first.size() + 1, path.size()));
    for (const bool isHere : {true, false})
        for (Node* child : above.Children()) {
            if (!child->IsActive() || (isHere && child->name != first)) continue;
            if (isHere && rest.empty()) return child;
            if (const Ref<Node> found = FindInSight(*child, isHere ? rest : path)) return found;
        }
    return {};
}

// Without a name the given node itself is meant. A name is sought in the current window first, and
// only then among the waypoints, of which the first wins.
Ref<Node> LessonPlace::Find() const {
    if (name.empty()) return node && node->IsActive() ? node : Ref<Node>();
    WindowManager& windows = Inject();
    const Ref<WindowController> top = windows.CurrentWindow();
    if (const Ref<Node> part = top ? FindInSight(*top->node, name) : Ref<Node>()) return part;
    const std::vector<Ref<Node>> marked = Waypoint::GetAll(name);
    return marked.empty() ? Ref<Node>() : marked.front();
}

/// What goes on of a lesson. It outlives the lesson until its step has left the screen.
class Lesson::Course : public Object {
public:
    // The parameter has been moved from, hence this->id. The order of the members matters as well:
    // lost and id must be ready before isOver, and isOver before hasEnded. A resting lesson is
    // born over and ended, so it announces neither a start nor an end.
    explicit Course(std::string id) : id(std::move(id)), isOver(lost.IsResting(this->id)), hasEnded(isOver) {
        if (!isOver) EventManager::Fire(TutorialStart{this->id});
    }

    Task<bool> Play(std::vector<LessonStep> steps, bool areCounted) {
        for (const LessonStep& step : steps)
            if (!co_await Show(step, areCounted)) co_return false;
        co_return true;
    }
    void BeginStep(int known = 0) {
        // A known number also moves the counter: after a step numbered 5 the next one without a
        // number is 6.
        number = known > 0 ? known : number + 1;
        EventManager::Fire(TutorialStep{id, number});
    }
    void End() {
        if (!std::exchange(hasEnded, true)) EventManager::Fire(TutorialEnd{id});
    }
    void BreakOff() { isOver = true; }
    bool IsOver() const { return isOver; }

private:
    bool Miss(const LessonStep& step, bool isFault);
    Task<bool> Show(LessonStep step, bool isCounted);
    Task<> BringIntoSight(Ref<Node> thing);
    TutorScreenArgs ArgsOf(const LessonStep& step, std::vector<HoleTarget> holes);

    LostLessons& lost = Inject();
    const std::string id;
    int number = 0;
    bool isOver, hasEnded, hasSpoken = false;
    WindowManager& windows = Inject();
    SceneSingleton<TutorScreen> screen;
};

static std::vector<HoleTarget> HolesOf(const LessonStep& step) {
    std::vector<HoleTarget> holes;
    // Places that aren't found are left out, so there may be fewer holes than places.
    for (const LessonPlace& place : step.at)
        if (const Ref<Node> thing = place.Find()) holes.push_back({.target = thing, .size = place.hole});
    return holes;
}

static Ref<Node> ListThatHides(const Node& thing) {
    // Finds the nearest scrollable list that doesn't hold the thing completely; one cut off at the
    // edge counts as hidden.
    for (Ref<Node> list = thing.Parent(); list; list = list->Parent())
        if (list->scrollRange != Vec2{} && !Layout::Holds(Layout::OnScreen(*list), Layout::OnScreen(thing))) return list;
    return {};
}

/// The player had just pushed the list when the lesson began.
static bool IsScrolledAway(const Ref<Node>& thing) {
    const Ref<Node> list = thing ? ListThatHides(*thing) : Ref<Node>();
    // Milder than ListThatHides: a thing whose centre is still in the list is left where the
    // player has scrolled it.
    return list && !Layout::OnScreen(*list).Contains(Layout::OnScreen(*thing).Centre());
}

static bool CanBeSeen(const HoleTarget& hole) { return hole.target && hole.target->IsActive(); }

/// As a finger would.
static void Press(const Ref<Node>& thing) {
    const Ref<PointerTarget> hears = thing ? thing->Find<PointerTarget>(false) : Ref<PointerTarget>();
    if (!hears) return;
    const Vec2 place = Layout::OnScreen(*thing).Centre();
    hears->Press(place);
    // Each call may destroy the target, so it is checked again before the next.
    if (hears) hears->Release(place);
    if (hears) hears->Click();
}

/// Whether the lesson goes on without it. That it went with its window is no fault.
bool Lesson::Course::Miss(const LessonStep& step, bool isFault) {
    // A step that may be missing lets the lesson go on. A thing that went with its window ends it
    // quietly; only a real miss is logged and starts the rest time.
    if (step.mayBeMissing || !isFault) return step.mayBeMissing;
    const std::string& name = step.at.front().name;
    Log::Warning("The lesson {0} finds nothing to point at: {1}, for {2}", id, name.empty() ? "a node" : name, step.says);
    lost.lostAt[id] = Clock::RealNow();
    return false;
}

Task<bool> Lesson::Course::Show(LessonStep step, bool isCounted) {
    co_await Until([this] { return isOver || !screen || !screen->IsShown(); });   // another lesson speaks
    const auto isThere = [&] { return !step.window || windows.IsWindowOpenedAndShown(step.window); };
    const double windowEnd = Clock::RealNow() + windowWait;
    co_await Until([&] { return isOver || isThere() || Clock::RealNow() > windowEnd; });
    if (isOver || !screen || !isThere()) co_return false;

    std::vector<HoleTarget> holes = HolesOf(step);
    // Remembered so that Miss can tell a thing that isn't there from a window that has changed
    // meanwhile.
    const Ref<WindowController> top = windows.CurrentWindow();
    // A step that may be missing holds the player up for half a second at most, others for two.
    const double thingEnd = Clock::RealNow() + (step.mayBeMissing ? 0.5 : thingWait);
    // The condition itself looks again each time it is asked and keeps what it finds. One hole is
    // enough to end the wait.
    co_await Until(
        [&] { return isOver || !holes.empty() || step.at.empty() || Clock::RealNow() > thingEnd || !(holes = HolesOf(step)).empty(); });
    if (isOver) co_return false;
    if (holes.empty() && !step.at.empty()) co_return Miss(step, top == windows.CurrentWindow());
    if (!holes.empty()) co_await BringIntoSight(holes.front().target);
    // Scrolling takes time, in which the lesson may have been broken off or the thing have
    // vanished.
    if (isOver || !screen || (!holes.empty() && !CanBeSeen(holes.front()))) co_return false;

    // Counted only now, so a step that was never shown fires no TutorialStep.
    if (isCounted) BeginStep(step.number);
    screen->Play(ArgsOf(step, holes));
    {
        // Hides the tutor whichever way the loop ends, also when the things are gone or the lesson
        // is over.
        AtEnd hidden([this] {
            if (screen && screen->IsShown()) screen->HideTutor();
        });
        const auto isGone = [&] { return !holes.empty() && std::ranges::none_of(holes, CanBeSeen); };
        for (; !isOver && screen && screen->IsShown() && !isGone(); co_await NextFrame())
            if (!holes.empty() && IsScrolledAway(holes.front().target)) co_await BringIntoSight(holes.front().target);
    }
    // The block above has ended, so the tutor is already hidden when the press opens something.
    if (step.tap == LessonTap::PressesIt && !isOver && !holes.empty()) Press(holes.front().target);
    co_return !isOver;
}

/// Who speaks looks where it is, so as not to cover it.
static Task<> StandsStill(Ref<Node> thing) {
    int still = 0;
    const double end = Clock::RealNow() + thingWait;
    co_await NextFrame();
    // The first reading is compared with an empty rectangle, so a thing at rest usually takes four
    // readings to give three equal pairs. After two seconds it goes on regardless.
    for (Rect before; thing && still < stillFrames && Clock::RealNow() < end; co_await NextFrame()) {
        const Rect now = Layout::OnScreen(*thing);
        still = now == before ? still + 1 : 0;
        before = now;
    }
}

/// Where a list holds it, that scrolls there; from a drawer it comes out.
Task<> Lesson::Course::BringIntoSight(Ref<Node> thing) {
    const double settledBy = Clock::RealNow() + thingWait;   // until then nobody knows who lies in the drawer
    const Ref<TileDrawer> hides = thing->FindAbove<TileDrawer>();
    co_await Until([column = hides ? hides->column : thing->FindAbove<ItemsDisplayLimiter>(), settledBy] {
        return !column || column->HasSettled() || Clock::RealNow() > settledBy;
    });
    if (!thing) co_return;
    // Looked up again, because the column may have rearranged itself during the wait.
    if (const Ref<TileDrawer> drawer = thing->FindAbove<TileDrawer>()) {
        drawer->column->BringOut(*thing);
        co_await StandsStill(thing);
        if (!thing) co_return;
    }
    // Judged after the drawer has let it out, when its place is final.
    if (const Ref<Node> list = ListThatHides(*thing)) co_await ScrollHelper::CentredOnChildByTime(*list, *thing, scrollTime).Ended();
}

TutorScreenArgs Lesson::Course::ArgsOf(const LessonStep& step, std::vector<HoleTarget> holes) {
    // A drag needs both its ends. If only one was found, the step is treated like one that any tap
    // leads on from.
    const bool isDrag = step.tap == LessonTap::DragsIt && holes.size() == 2;
    // Relies on TalkerAnchor listing its values in threes with the right-hand one last: 5 % 3 is
    // 2, so that speaker faces left, while 4 gives 1 and faces right.
    const bool anyTap = holes.empty() || (step.tap != LessonTap::OnIt && !isDrag), isAtRight = int(step.stands) % 3 == 2;
    if (isDrag) {
        holes[0].HighlightParams = {.MoveEndPoint = holes[1].target};
        holes[1].HighlightParams.emplace();   // there is nothing to tap
    }
    TutorScreenArgs args{.Targets = std::move(holes), .Fade = step.isDark, .NoFingers = anyTap, .ForceHideOnTap = isDrag};
    if (!step.says.empty())
        args.TalkerDates = {{.Term = step.says,
                             .Portrait = step.who,
                             .Anchor = step.stands,
                             .Direction = isAtRight ? TalkerDirection::Left : TalkerDirection::Right,
                             .ShowTapToContinue = anyTap}};
    const bool comesUncalled = GameController::IsPlayingToGame() || !windows.CurrentWindow();
    // The exchange uses up the longer delay on the first step that any tap ends, even where that
    // step gets the short one because a window is open.
    if (anyTap) args.InteractionDelay = !std::exchange(hasSpoken, true) && comesUncalled ? surprise : glance;
    if (step.tap == LessonTap::MayPressIt) args.OnActionCompleted = &Press;
    if (step.isLast)
        args.OnActionCompleted = [course = Ref<Course>(this), id = id](Ref<Node>) {
            if (course) course->End();
            else EventManager::Fire(TutorialEnd{id});   // the tap has led into another scene
        };
    return args;
}

Lesson::Lesson(std::string id) : course(Make<Course>(std::move(id))) { LetPlayerAct(false); }
// The course isn't stopped by force: its waits and its loop see isOver and wind up by themselves.
Lesson::~Lesson() { course->BreakOff(); }

Task<bool> Lesson::Play(std::vector<LessonStep> steps) { return course->Play(std::move(steps), true); }
Task<bool> Lesson::Step(LessonStep step) { return course->Play({std::move(step)}, true); }
// Not counted: it fires no TutorialStep and leaves the numbering as it was.
Task<bool> Lesson::Say(LessonStep step) { return course->Play({std::move(step)}, false); }
void Lesson::BeginStep() { course->BeginStep(); }
void Lesson::End() { course->End(); }

void Lesson::LetPlayerAct(bool free) {
    // A second request to lock keeps the lock that is there, and a lesson that is over takes none,
    // so a resting one never holds the player up.
    if (free) lock.reset();
    else if (!lock && !course->IsOver()) lock.emplace();
}

}
