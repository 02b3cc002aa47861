/*
 * Plays lessons, talks and window lessons on a test stage and checks what the player could do
 * meanwhile. The fixture builds a list of day buttons, an ear for their clicks and a recorder for
 * the tutorial events. Each test starts a task, steps time on with Run, and taps either the lit
 * hole, which passes the tap to the button, or the screen, which only goes on. Then it compares
 * the clicks heard, the scroll position and the events.
 */
#include "meta/lessons/Lesson.h"
#include "core/events/TutorialEvents.h"
#include "engine/LogRecorder.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "level/hud/TestStage.h"
#include "meta/lessons/PlayWindowExternalTutorial.h"
#include "meta/lessons/Talk.h"
#include "meta/lessons/TutorScreen.h"
#include "tests/EventRecorder.h"

namespace velmora {

// Declared and no more, as windowType asks for nothing but the name. No such window is ever opened
// here, so a step that waits for it has to give up.
class JournalWindow;

// Eight days of 120 with no gap make 960 in a box of 300. So day0 is in view from the start, while
// day6 begins at 720 and has to be scrolled to.
struct LessonTest : TestStage {
    LessonTest() {
        Templates::Make("tutorial/TutorScreen", scenes.Stage());
        for (int day = 0; day < 8; ++day) {
            const std::string plan = Format(
                R"({"name": "day{0}", "skin": "green", "size": [300, 120], "components": {"Button": {}, "Waypoint": {"tag": "day{0}"}}})",
                day);
            days.push_back(&Make(plan));
        }
        calendar = &Make(R"({"size": [300, 300], "maxHeight": 300, "gap": 0})");
        calendar->SetParent(hotel);
        for (const Ref<Node>& day : days) day->SetParent(*calendar), Listen(*day->Get<Button>());
        Frame();
        // Throws away whatever the setting up has fired, so that a test compares only what its own
        // lessons did. Steps are recorded with their number.
        events.Take();
        events.Only<TutorialStart, TutorialStep, TutorialEnd>();
        events.Show<&TutorialStep::Step>();
    }
    void Listen(Button& button) { ears.Listen(button); }

    // Counts the clicks that reach a button, whichever day it belongs to.
    struct Ears : Object {
        void Listen(Button& button) { Object::Listen<&Ears::OnClick>(button.OnClick); }
        void OnClick() {
            ++taps;
            if (onTap) onTap();
        }
        int taps = 0;
        // Runs inside the click itself, so a test can destroy a lesson while its tap is still
        // being handed on.
        std::function<void()> onTap;
    } ears;
    std::vector<Ref<Node>> days;
    Ref<Node> calendar;
    SceneSingleton<TutorScreen> screen;
    EventRecorder events;
};

TEST_F(LessonTest, GoesToWhatIsThereAndPressesWhatItShowed) {
    Lesson lesson("calendar");
    // The step in the middle points at nothing that exists and may be missing. It takes no number
    // either: day6 is reported as step 2, not 3.
    Task<bool> all = lesson.Play({{.says = "Tutor/Forgetful", .at = {"day0"}},
                                  {.says = "Tutor/Forgetful", .at = {"yesterday"}, .mayBeMissing = true},
                                  {.says = "Tutor/Forgetful", .at = {"day6", "day7"}, .tap = LessonTap::PressesIt}});
    Run(1);
    EXPECT_TRUE(TapByName(scenes.Stage(), "hole"));
    EXPECT_EQ(ears.taps, 1);
    EXPECT_EQ(calendar->scroll.y, 0);
    Run(3);
    EXPECT_GT(calendar->scroll.y, 300) << "the list scrolls there";
    SavePicture("lesson");
    calendar->scroll.y = 0;
    Run(2);
    EXPECT_GT(calendar->scroll.y, 300) << "also when the player's own push had still moved it";
    // This tap is on the screen, not in the hole. The game then presses the button itself, a
    // moment later, which is why the task isn't done at once.
    screen->Click();
    EXPECT_FALSE(all.IsDone());
    Run(1);
    EXPECT_TRUE(all.IsDone());
    // One click came through the hole on day0, the other is the game's own. Two places were named
    // in the last step, yet it adds only one press.
    EXPECT_EQ(ears.taps, 2);
    lesson.End();
    EXPECT_EQ(events.Take(), "TutorialStart, TutorialStep(1), TutorialStep(2), TutorialEnd");
}

// Both answers finish the step; only the tap in the hole is heard by the button. The expected
// count is the bool itself, 1 or 0.
TEST_F(LessonTest, InvitesToWhatATapMayPress) {
    Lesson lesson("map");
    for (const bool isAccepted : {true, false}) {
        ears.taps = 0;
        Task<bool> invitation = lesson.Step({.says = "Tutor/Forgetful", .at = {"day0"}, .tap = LessonTap::MayPressIt});
        Run(1.5);
        if (isAccepted) EXPECT_TRUE(TapByName(scenes.Stage(), "hole"));
        else screen->Click();
        Run(1);
        EXPECT_TRUE(invitation.IsDone());
        EXPECT_EQ(ears.taps, isAccepted);
    }
}

TEST_F(LessonTest, HoldsNobodyWhereItCanNotGoOn) {
    // On the heap, so that it can be destroyed below while a step still waits.
    auto lesson = std::make_unique<Lesson>("calendar");
    Task<bool> noWindow = lesson->Step({.says = "Tutor/Forgetful", .window = windowType<JournalWindow>});
    Run(11);
    EXPECT_TRUE(noWindow.IsDone());
    Task<bool> gone = lesson->Step({.says = "Tutor/Forgetful", .at = {"day1"}});
    Run(1);
    EXPECT_TRUE(screen->IsShown());
    calendar->SetActive(false);
    Run(1);
    EXPECT_TRUE(gone.IsDone());
    EXPECT_FALSE(screen->IsShown());

    calendar->SetActive(true);
    Task<bool> ended = lesson->Step({.says = "Tutor/Forgetful", .at = {"day7"}});
    // Long enough for the scrolling to have begun, too short for anything to be said: day7 is
    // destroyed on the way to it.
    Run(0.2);
    EXPECT_GT(calendar->scroll.y, 0);
    days[7]->Destroy();
    Run(1);
    EXPECT_TRUE(ended.IsDone());
    // Three steps were asked for, but just one was counted, and there is no TutorialEnd as nobody
    // called End.
    EXPECT_EQ(events.Take(), "TutorialStart, TutorialStep(1)") << "nobody explains what has just gone";

    Task<bool> brokenOff = lesson->Step({.says = "Tutor/Forgetful"});
    Run(1);
    // It plays no step, yet holds a lock of its own from the start. So the screen stays locked
    // after the first lesson has gone, until this one lets the player act.
    Lesson other("streak");
    lesson.reset();
    Run(1);
    EXPECT_TRUE(brokenOff.IsDone());
    EXPECT_FALSE(screen->IsShown());
    EXPECT_TRUE(ScreenLock::IsAny()) << "the other lesson goes on";
    other.LetPlayerAct(true);
    EXPECT_FALSE(ScreenLock::IsAny());
}

TEST_F(LessonTest, EndsWithItsLastTapAlsoWhereThatLeadsAway) {
    auto lesson = std::make_unique<Lesson>("house");
    // The button's own click destroys the lesson in the middle of its last step, as a button that
    // closes the window would. TutorialEnd must still come, though End is never called.
    ears.onTap = [&lesson] { lesson.reset(); };
    Task<bool> last = lesson->Step({.at = {"day0"}, .isLast = true});
    Run(1);
    EXPECT_TRUE(TapByName(scenes.Stage(), "hole"));
    EXPECT_EQ(events.Take(), "TutorialStart, TutorialStep(1), TutorialEnd");
}

TEST_F(LessonTest, IsNotLearnedWithoutWhatItPointsAtAndRestsForAWhile) {
    const LogRecorder log;
    // Its lesson lives inside the coroutine and goes with it. The flag starts as true, so only an
    // answer from Step can make it false.
    struct Pupil : Object {
        Task<> Learn(std::string at) {
            Lesson lesson("lost");
            hasLearned = co_await lesson.Step({.says = "Tutor/Forgetful", .at = {at}, .tap = LessonTap::Anywhere});
        }
        bool hasLearned = true;
    } pupil;
    Task<> lost = pupil.Learn("yesterday");
    Run(2.2);
    EXPECT_TRUE(lost.IsDone());
    EXPECT_FALSE(pupil.hasLearned);
    EXPECT_NE(log.faults.find("The lesson lost finds nothing to point at: yesterday"), std::string::npos) << log.faults;
    pupil.hasLearned = true;
    // day1 does exist, but the lesson of this name has just failed and rests. Step answers false
    // without waiting for anything.
    EXPECT_TRUE(pupil.Learn("day1").IsDone()) << "the player is not held up again";
    EXPECT_FALSE(pupil.hasLearned);

    // Outlasts the rest, so the next try is a real one.
    Run(200);
    days[1]->SetActive(false);
    Task<> late = pupil.Learn("day1");
    // Still within the time for which a missing place is looked for: the first try above was given
    // 2.2.
    Run(1.5);
    days[1]->SetActive(true);   // it comes a moment late
    Run(0.5);
    EXPECT_TRUE(screen->IsShown());
    // The words have stood for less than 0.5, so this tap is swallowed. The next one, after
    // another 1, counts.
    screen->Click();
    Run(1);
    EXPECT_FALSE(late.IsDone()) << "that tap meant the lobby: nobody had read a word";
    screen->Click();
    Run(1);
    EXPECT_TRUE(late.IsDone() && pupil.hasLearned);
}

TEST_F(LessonTest, TwoTalkInTurnUntilNobodyHasAnythingLeftToSay) {
    const std::string three = "Monetization/Title/joy_", two = "Monetization/Title/micro_";
    Task<> talk = Talk({{three, TalkerPortrait::Riruzo}, {two, TalkerPortrait::Elizabeth, TalkerAnchor::BottomRight}});
    Texts& texts = container.Get<Texts>();
    // One has three lines and the other two, so the last line follows with no answer in between.
    for (const std::string& line : {three + "0", two + "0", three + "1", two + "1", three + "2"}) {
        Run(1);
        EXPECT_FALSE(talk.IsDone());
        const std::vector<Ref<Text>> shown = screen->node->FindAll<Text>(false);
        EXPECT_TRUE(std::ranges::any_of(shown, [&](const Ref<Text>& text) { return text->GetText() == texts.Get(line); })) << line;
        if (line.ends_with("_1")) SavePicture("talk");
        screen->Click();
    }
    Run(1);
    EXPECT_TRUE(talk.IsDone());
}

// Is willing whenever it is asked, and counts the call before it may throw.
struct WindowLesson : PlayWindowExternalTutorialBase {
    bool CheckCanBeShowed() override { return true; }
    Task<> Play() override {
        ++played;
        if (isBroken) throw std::runtime_error("its button is gone");
        co_return;
    }
    int played = 0;
    bool isBroken = false;
};

TEST_F(LessonTest, BeforeALevelABrokenOneLeavesTheOthersTheirTurn) {
    Node& window = scenes.Stage().AddChild("Window");
    // The broken one is added first, so the other gets its turn only if the exception is caught on
    // the way.
    auto &broken = window.AddChild("first").Add<WindowLesson>(), &next = window.AddChild("second").Add<WindowLesson>();
    broken.isBroken = true;
    window.Add<PlayWindowExternalTutorialController>();
    Run(0.1);
    EXPECT_EQ(next.played, 1);
    EventManager::Fire(TutorialEnd());
    Run(0.1);
    EXPECT_EQ(next.played, 2) << "and again whenever one has ended";
}

}
