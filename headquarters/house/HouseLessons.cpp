/*
 * Holds the lessons of the house and chooses which one comes next. PlayHouseLesson goes through a
 * table and plays the first lesson that is open, due and allowed by the scene, one per call. A
 * lesson that returns true is stored as completed; after false it stays open for another try. The
 * player may leave during a wait, so a lesson that goes on using the scene checks its Ref again.
 * The Play functions at the end stand outside the table and store their ids themselves.
 */
#include "headquarters/house/HouseLessons.h"
#include "engine/AtEnd.h"
#include "engine/time/Clock.h"
#include "engine/ui/Templates.h"
#include "events/calendar/DailyRewardLesson.h"
#include "events/calendar/DailyRewardWindows.h"
#include "headquarters/Headquarters.h"
#include "headquarters/attic/AtticLessons.h"
#include "headquarters/house/HeadquartersWelcomeBannerView.h"
#include "headquarters/house/HouseScene.h"
#include "headquarters/wishes/DailyQuestController.h"
#include "headquarters/wishes/HQDailyQuestWindow.h"
#include "meta/lessons/Lesson.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/scenes/Waypoint.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class HeadquartersShopWindow;

static constexpr const char* welcome = "WelcomeBanner";
static constexpr const char* startLesson = "HQ_StartTutor_HQPart";
static constexpr const char* wishesLesson = "HQ_DailyQuestTutor";
static constexpr const char* decorLesson = "HQ_DecorTutor";
static constexpr const char* barPlace = "HeadquartersPrestigeBarWidgetView";
static constexpr const char* wishesPlace = "DailyQuestHQLobbyWidget";
static constexpr const char* firstWish = "TutorialQuestOpenHQ_FirstTasks_Easy";
static constexpr const char* pantry = "HQ_DecorGen_MergeEnergy";
static constexpr double untilFull = 2;   // seconds at most, until the shelves' bubble says so

static Task<bool> TeachStart(Ref<HouseScene>) {
    Lesson lesson(startLesson);
    co_await RealSeconds(1);
    const bool isSeen = co_await lesson.Play(
        {{.says = "HQ/TutorialHQ1/Riruzo/Step3"}, {.says = "HQ/TutorialHQ1/Riruzo/Step4", .at = {barPlace}, .tap = LessonTap::Anywhere}});
    // Only a lesson seen to its end is ended here. The same answer tells PlayHouseLesson whether
    // to store it.
    if (isSeen) lesson.End();
    co_return isSeen;
}

/// The first wish is a visit, and that is done already. He may want a film for more, or think twice: then the list stays open.
static Task<bool> TeachWishes(Ref<HouseScene>) {
    DailyQuestController& wishes = Inject();
    WindowManager& windows = Inject();
    // Has to come before the first step: the list he is sent to must already hold this wish, as
    // the second step points at its claim button.
    wishes.ReplaceActiveQuest(firstWish);
    Lesson lesson(wishesLesson);
    if (!co_await lesson.Step({.says = "HQ/TutorialQuestHQ/Riruzo/Step1", .at = {wishesPlace}})) co_return false;
    if (!co_await lesson.Step({.says = "HQ/TutorialQuestHQ/Riruzo/Step2",
                               .at = {"claimRewardButton"},
                               .stands = TalkerAnchor::TopLeft,
                               .window = windowType<HQDailyQuestWindow>}))
        co_return false;
    // He gets his taps back before the wait, because claiming may ask him for a choice, and
    // without them it could not go on.
    lesson.LetPlayerAct(true);
    const Ref<HQDailyQuestWindow> list = windows.CurrentWindow<HQDailyQuestWindow>();
    // Ends when the claim is over, but also when the list is closed or gone; otherwise the lesson
    // would wait for a window that no longer exists.
    co_await Until([list] { return !list || !list->IsActive() || !list->IsClaiming(); });
    // With a reward still unclaimed the list is left open for him. The lesson counts as done
    // either way.
    if (list && !wishes.HasUnclaimedReward()) {
        co_await RealSeconds(0.5);   // he sees what he has got
        windows.HideAllWindows();
    }
    lesson.End();
    co_return true;
}

/// The first shelves cost nothing, and are full at once.
static Task<bool> TeachShop(Ref<HouseScene> scene) {
    Headquarters& house = Inject();
    WindowManager& windows = Inject();
    // The pantry must be in the data, as the result is dereferenced unasked.
    const DecorData& decor = *house.data.FindDecor(pantry);
    // Stands before the early return, so the shop button is unlocked even if the shelves cannot be
    // reached.
    house.SetItemUnlocked(Headquarters::UnlockShopButtonKey);
    // True without a word spoken: the lesson is stored as done and does not stand in the way of
    // those after it.
    if (!house.IsReachable(decor)) co_return true;
    Lesson lesson(decorLesson);
    co_await scene->LookAt(pantry);
    if (!scene) co_return false;
    // On a second try the shelves may have been bought already. Then this part is left out, and
    // the lesson goes on with the bubble.
    if (house.Now(decor).stateType == DecorStateType::OpenWindow) {
        const Ref<Node> shelves = scene->node->FindNode(pantry);
        if (!co_await lesson.Play(
                {{.says = "HQ/TutorialHQ2/Riruzo/Step1", .at = {shelves}, .stands = TalkerAnchor::TopLeft},
                 {.says = "HQ/TutorialHQ2/Riruzo/Step2", .at = {"freePurchaseButton"}, .window = windowType<HeadquartersShopWindow>}}))
            co_return false;
        lesson.LetPlayerAct(true);
        co_await Until([&windows] { return windows.IsFree(); });   // he sees what he has got
        // Taken back for the camera and the last step, now that the windows are closed.
        lesson.LetPlayerAct(false);
        if (scene) co_await scene->ShowChanges();
        co_await RealSeconds(0.5);
    }
    // No generator means that nothing was bought. False leaves the lesson open for another try.
    if (house.Now(decor).stateType != DecorStateType::Generator || !scene) co_return false;
    house.ForceComplete(decor);
    const double end = Clock::RealNow() + untilFull;
    // Three ways out: the scene is gone, the bubble is there, or two seconds have passed. The last
    // keeps a bubble that does not come from holding him here.
    co_await Until([&] { return !scene || scene->BubbleOf(pantry) || Clock::RealNow() > end; });
    if (!scene) co_return false;
    const bool isTaken =
        co_await lesson.Step({.says = "HQ/TutorialHQ2/Riruzo/Step3", .at = {scene->BubbleOf(pantry)}, .stands = TalkerAnchor::TopLeft});
    if (isTaken) lesson.End();
    if (scene) co_await scene->LookAt("");
    co_return isTaken;
}

static Task<bool> CutRibbon(Ref<HouseScene> scene) {
    // The ribbon hangs on this canvas, so the scene must have a node of that name.
    const Ref<Node> canvas = scene->node->FindNode("UICanvas");
    const Ref<HeadquartersWelcomeBannerView> ribbon =
        Templates::Make("widgets/house/WelcomeBanner", *canvas).Get<HeadquartersWelcomeBannerView>();
    const AtEnd gone([ribbon] {   // also when he leaves: it hangs there only once
        Headquarters& house = Inject();
        house.SetScenarioCompleted(welcome);
        // The ribbon is asked for first, as it may have gone together with the scene before this
        // runs.
        if (ribbon) ribbon->node->Destroy();
    });
    co_await ribbon->BeCut();
    co_return true;
}

static Task<bool> TeachAttic(Ref<HouseScene>) {
    AtticLessons& attic = Inject();
    return attic.TeachStart();
}

namespace {

// An entry may leave out the last two members: it is then due at any time and has three tries.
struct HouseLesson {
    const char* id;
    Task<bool> (*teach)(Ref<HouseScene> scene);
    bool (*isDue)() = [] { return true; };
    int tries = 3;   // on one visit
};

// The order is the order of teaching, as the first entry that fits is taken. One that is not due
// is passed over and holds up nobody: without the wishes' widget in the scene, the shop's lesson
// gets its turn.
const HouseLesson lessons[] = {{welcome, &CutRibbon,
                                [] {
                                    Headquarters& house = Inject();
                                    return !house.IsScenarioCompleted(startLesson);   // who lives here already needs no ribbon
                                }},
                               {startLesson, &TeachStart},
                               {wishesLesson, &TeachWishes,
                                [] {
                                    DailyQuestController& wishes = Inject();
                                    // The lesson's first step points at this place, so it must be
                                    // there.
                                    return wishes.IsEnabled() && !Waypoint::GetAll(wishesPlace).empty();
                                }},
                               {decorLesson, &TeachShop},
                               {AtticLessons::startLesson, &TeachAttic, [] {
                                    AtticLessons& attic = Inject();
                                    return attic.IsStartDue();
                                }}};
}

// True only if a lesson was played to its end. False means that none fitted, or that one was
// broken off.
Task<bool> PlayHouseLesson(Ref<HouseScene> scene) {
    Headquarters& house = Inject();
    for (const HouseLesson& lesson : lessons) {
        // MayTeach is asked last, so only about a lesson that is open and due.
        if (house.IsScenarioCompleted(lesson.id) || !lesson.isDue() || !scene->MayTeach(lesson.id, lesson.tries)) continue;
        // Stops the whole round, so that no later lesson jumps ahead of the one broken off.
        if (!co_await lesson.teach(scene)) co_return false;
        house.SetScenarioCompleted(lesson.id);
        co_return true;
    }
    co_return false;
}

// What testers may look at

/// The calendar on the wall, with its short lesson for those who are still in their first hotel.
Task<> PlayCalendarLesson() {
    Headquarters& house = Inject();
    WindowManager& windows = Inject();
    ProgressControllerFacade& progress = Inject();
    // Stored on every way out of the coroutine, also when the lesson is not finished.
    const AtEnd told([&house] { house.SetScenarioCompleted("daily_reward_first_tutorial"); });
    co_await RealSeconds(0.5);
    // The task is kept and not awaited yet, so the lesson can run while the window is up. Awaiting
    // it at the end lets this task last as long as the window's own.
    const Task<> shown = windows.ShowWindowCoroutine<DailyRewardMainWindow>("headquarters");
    if (progress.IsLevelReached({0, 1, 0}, "Core")) co_await TeachDailyReward();
    else co_await TeachDailyRewardInShort();
    co_await shown;
}

Task<> PlayFloorLesson() {
    Headquarters& house = Inject();
    Lesson lesson("HQ_FloorTutor");
    co_await RealSeconds(0.5);
    // When broken off, it returns before anything is stored, and the id keeps its old state.
    if (!co_await lesson.Play(
            {{.says = "HQ/HQ/NewTutorial4/Step1_1/Lily", .at = {barPlace}, .who = TalkerPortrait::Lily, .tap = LessonTap::Anywhere},
             {.says = "HQ/HQ/NewTutorial4/Step1_2/Lily", .who = TalkerPortrait::Lily}}))
        co_return;
    house.SetScenarioCompleted("HQ_FloorTutor");
    lesson.End();
}

Task<> PlayStaffLesson() {
    Headquarters& house = Inject();
    Lesson lesson("HQ_StaffTutor");
    co_await RealSeconds(0.5);
    // The first step points at the shop's button, the second belongs to the shop's window. The id
    // is stored only after both.
    if (!co_await lesson.Play({{.says = "HQ/HQ/NewTutorial5/Step1/Lily", .at = {"HQ_ShopButton"}, .who = TalkerPortrait::Lily},
                               {.says = "HQ/HQ/NewTutorial5/Step2/Lily",
                                .who = TalkerPortrait::Lily,
                                .tap = LessonTap::Anywhere,
                                .window = windowType<HeadquartersShopWindow>}}))
        co_return;
    house.SetScenarioCompleted("HQ_StaffTutor");
    lesson.End();
}

}
