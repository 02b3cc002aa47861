/*
 * Tries the animator on a room with one panel, mostly with the small controller `lobby`, and
 * checks that the shipped controllers load. Time moves only through Pass, which advances the
 * clock, updates tasks and then runs the late updates. Hooks and called methods append their marks
 * to `heard`, so one string shows what was told and in which order.
 */
#include "engine/animator/Animator.h"
#include "engine/LogRecorder.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/AnimatorController.h"
#include "engine/animator/StateHook.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/NodeHooks.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Parts.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

// Shared by all tests, so the fixture empties it before each one.
std::string heard;

class Chest : public Component {
public:
    void Open() { heard += 'o'; }
    void Sound(const std::string& name) { heard += name; }
};

struct SaysTo : StateHook {
    std::string text;
    void Describe(Fields& f) override { f(FIELDS(text)); }
    void OnEnter(Animator&) override { heard += "+" + text; }
    void OnExit(Animator&) override { heard += "-" + text; }
};

// Made for easy sums: Steps moves X by 10 in a second and loops, and Hide takes the panel's alpha
// from 1 to 0 in a second and changes its sprite halfway. Shown comes first, so it is the state to
// begin with.
constexpr std::string_view lobby = R"({
    "bools": ["IsHidden"], "triggers": ["Tap"], "ints": ["state"], "floats": ["Speed"],
    "states": [
        {"name": "Shown", "hooks": [{"type": "SaysTo", "text": "S"}],
         "transitions": [{"to": "Hiding", "when": ["IsHidden", "Speed > 0.5"]}, {"to": "Walk", "when": ["state == 2"], "fade": 1}]},
        {"name": "Walk", "clip": "Steps", "onExit": ["Chest.Open"]},
        {"name": "Hiding", "clip": "Hide", "transitions": [{"to": "Hidden"}]},
        {"name": "Hidden", "onEnter": ["Deactivate"]}
    ],
    "transitions": [{"to": "Walk", "when": ["Tap"]}],
    "clips": [
        {"name": "Steps", "isLooping": true, "tracks": [{"change": "X", "at": [0, 1], "to": [0, 10], "ease": ["Linear"]}],
         "events": [{"at": 0.5, "call": "Chest.Sound", "with": "t"}]},
        {"name": "Hide", "tracks": [
            {"node": "panel", "change": "Alpha", "at": [0, 1], "to": [1, 0], "ease": ["Linear"]},
            {"node": "panel", "change": "Sprite", "at": [0, 0.5], "sprites": ["open", "closed"]}],
         "events": [{"at": 1, "call": "Chest.Open"}]}
    ]})";

struct AnimatorTest : testing::Test {
    AnimatorTest() {
        heard.clear();
        AnimationEvents::Add<&Chest::Open, &Chest::Sound>();
        StateHooks::Add<SaysTo>();
        room.Add<Chest>();
        // Read while the room is inactive: once the animator has looked up its data, reading no
        // longer replaces what it plays.
        FromJson(lobby, animator);
        room.SetActive(true);
    }
    void Pass(double seconds) {
        Clock::Advance(seconds);
        // Tasks come before the late updates, so a wait notices what the animator did only in the
        // next Pass.
        Tasks::Update();
        NodeHooks::LateUpdate();
    }
    static Node& Inactive(Node& node) {
        node.SetActive(false);
        return node;
    }
    AnyTask Wait(Ref<Animator> waited, std::string state) { return waiter.ToEnd(waited, state); }

    struct Waiter : Object {
        Task<> ToEnd(Ref<Animator> waited, std::string state) { co_await Animator::PlayToEnd(waited, state); }
    } waiter;
    Scenes scenes;
    // The order of these members matters, as each one is built from those above it.
    Node& room = Inactive(scenes.Kept().AddChild("room"));
    Node& panel = room.AddChild("panel");
    Animator& animator = room.Add<Animator>();
};

}

TEST_F(AnimatorTest, HidesThroughItsStatesAndDeactivatesTheNode) {
    Pass(0.1);
    EXPECT_EQ(heard, "+S");
    animator.SetBool("IsHidden", true);
    // Speed is still 0, and both conditions must hold.
    Pass(0.1);
    EXPECT_TRUE(animator.IsIn("Shown"));
    animator.SetFloat("Speed", 1);
    // Set before Hiding takes its first pose, so this is the sprite that has to come back.
    panel.box.sprite = "old";
    Pass(0.1);
    EXPECT_TRUE(animator.IsIn("Hiding"));
    Pass(0.5);
    EXPECT_EQ(panel.alpha, 0.5f);
    EXPECT_EQ(panel.box.sprite, "closed");
    // The time comes to 1: the event there adds the "o", the clip is over, and Hidden deactivates
    // the node before another pose is taken.
    Pass(0.5);
    EXPECT_FALSE(room.IsActive());
    EXPECT_EQ(heard, "+S-So");
    animator.SetBool("IsHidden", false);
    // Coming back enters Shown anew and poses at once. Shown has no tracks, so the panel's
    // channels are released to alpha 1 and "old".
    room.SetActive(true);
    EXPECT_TRUE(animator.IsIn("Shown"));
    EXPECT_EQ(panel.alpha, 1);
    EXPECT_EQ(panel.box.sprite, "old");
}

TEST_F(AnimatorTest, LoopsWithEventsAndAddsToWhereTheNodeStands) {
    room.position.x = 100;
    animator.SetTrigger("Tap");
    // This pass ends with the step into Walk at time 0; only the next one moves the node, by 2.5.
    Pass(0.25);
    Pass(0.25);
    EXPECT_EQ(room.position.x, 102.5f);
    // A move from outside must survive. At 2.25 seconds the loop is at 0.25 again and adds the
    // same 2.5, having passed the event at 0.5 and at 1.5.
    room.position.x += 100;
    Pass(2);
    EXPECT_EQ(room.position.x, 202.5f);
    EXPECT_EQ(animator.NormalizedTime(), 2.25f);
    EXPECT_EQ(heard, "+S-Stt");
    // The pose follows at once and takes the 2.5 back, but Walk's exit and Shown's hook are heard
    // only in the next pass.
    animator.Play("Shown");
    EXPECT_EQ(room.position.x, 200);
    Pass(0.1);
    EXPECT_EQ(heard, "+S-Stto+S");
}

TEST_F(AnimatorTest, AStateForgetsWhatWasTriggeredBefore) {
    Node& cat = Inactive(room.AddChild());
    Animator& sleepy = cat.Add<Animator>();
    FromJson(R"({"triggers": ["Tap"], "states": [
        {"name": "Sleep", "hooks": [{"type": "ClearTrigger", "trigger": "Tap"}], "transitions": [{"to": "Wake", "when": ["Tap"]}]},
        {"name": "Wake"}]})",
             sleepy);
    cat.SetActive(true);
    // Sleep is entered already, but its hooks have not yet been told. They run at the start of the
    // next pass, before transitions are looked at, so this trigger is lost and the second one
    // counts.
    sleepy.SetTrigger("Tap");
    Pass(0.1);
    EXPECT_TRUE(sleepy.IsIn("Sleep")) << "it was triggered before";
    sleepy.SetTrigger("Tap");
    Pass(0.1);
    EXPECT_TRUE(sleepy.IsIn("Wake"));
}

TEST_F(AnimatorTest, WaitsForAStateAndThenForSomeTime) {
    LogRecorder log;
    Task<> delayed = Animator::WaitChangeStateAndDelay(&animator, "Walk", 1, true);
    Task<> atOnce = Animator::WaitChangeStateAndDelay(&animator, "Shown", 0, false);
    EXPECT_TRUE(atOnce.IsDone());
    // However much time passes, the delay can't begin before Walk does.
    Pass(2);
    EXPECT_FALSE(delayed.IsDone());
    animator.Play("Walk");
    Clock::SetScale(0);
    // The task sees Walk here and begins its second; 0.9 more is too little, and another 0.2 is
    // enough. The scale of 0 doesn't hold it up, because the delay is unscaled.
    Pass(0.1);
    Pass(0.9);
    EXPECT_FALSE(delayed.IsDone());
    Pass(0.2);
    EXPECT_TRUE(delayed.IsDone());
    Clock::SetScale(1);
    EXPECT_EQ(log.warnings + log.errors, 0);

    // An unknown state gives a warning, and the wait ends without any pass.
    EXPECT_TRUE(Wait(&animator, "Flying").IsDone());
    EXPECT_EQ(log.warnings, 1);
    room.SetActive(false);
    Animator::WaitChangeStateAndDelay(&animator, "Walk", 1, true);
    EXPECT_EQ(log.text.substr(log.text.find("Trying")), "Trying to wait for an inactive animator: " + room.Path() + "!\n");
}

TEST_F(AnimatorTest, FadesFromStateToState) {
    animator.Play("Walk", 0.8f);
    EXPECT_EQ(room.position.x, 8);
    animator.CrossFade("Shown", 1);
    // A quarter of the fade has passed: Walk stands still at 8, Shown has no track and counts as
    // 0, so 8 + (0 - 8) * 0.25 = 6.
    Pass(0.25);
    EXPECT_EQ(room.position.x, 6);
    EXPECT_TRUE(animator.IsFading());
    Pass(0.75);
    EXPECT_EQ(room.position.x, 0);
    EXPECT_FALSE(animator.IsFading());
}

TEST_F(AnimatorTest, WalksAsFastAsItsParameterSays) {
    Animator& walker = Inactive(panel).Add<Animator>();
    FromJson(R"({"floats": ["Speed"], "states": [{"name": "Walk", "speed": 0.5, "speedBy": "Speed"}],
                 "clips": [{"name": "Walk", "isLooping": true, "tracks": [{"change": "X", "at": [0, 1], "to": [0, 10], "ease": ["Linear"]}]}]})",
             walker);
    panel.SetActive(true);
    // Speed is 0 until it is set, and as a factor it holds the clip at its start.
    Pass(0.5);
    EXPECT_EQ(walker.NormalizedTime(), 0);
    walker.SetFloat("Speed", 3);
    Pass(0.5);
    // 0.5 seconds * 0.5 of the state * 3 of the parameter = 0.75.
    EXPECT_EQ(walker.NormalizedTime(), 0.75f);
}

TEST_F(AnimatorTest, IgnoresWhatItsControllerLacks) {
    animator.SetInt("Emotion", 3);
    animator.Play("Dance");
    EXPECT_TRUE(animator.IsIn("Shown"));
    EXPECT_EQ(animator.GetInt("Emotion"), 0);
    EXPECT_TRUE(animator.HasParameter("state", AnimatorParameter::Int));
    // Names are compared by hash, so upper and lower case differ.
    EXPECT_FALSE(animator.HasParameter("State", AnimatorParameter::Int));
    EXPECT_FALSE(animator.HasParameter("state", AnimatorParameter::Float));
    // No such file gives an empty controller: there is no state to be in, and the time counts as
    // 1.
    animator.SetController("nowhere");
    Pass(0.1);
    EXPECT_FALSE(animator.HasState("Shown"));
    EXPECT_EQ(animator.NormalizedTime(), 1);
}

TEST_F(AnimatorTest, WaitsAlwaysEnd) {
    EXPECT_TRUE(Wait({}, "Hiding").IsDone());
    EXPECT_TRUE(Wait(&animator, "Dance").IsDone());
    AnyTask ended = Wait(&animator, "Hiding");
    Pass(0.9);
    EXPECT_FALSE(ended.IsDone());
    Pass(0.2);
    // Hiding ends in the late update of the pass before, which deactivates the room; the task
    // learns of it here.
    Pass(0);
    EXPECT_TRUE(ended.IsDone());

    // Three ways to cut Walk short: the animator is switched off, another state is played, the
    // node is deactivated. The plus signs make plain function pointers of the lambdas, so that the
    // list has a single type.
    for (auto end :
         {+[](Animator& a) { a.SetEnabled(false); }, +[](Animator& a) { a.Play("Shown"); }, +[](Animator& a) { a.SetActive(false); }}) {
        room.SetActive(true);
        animator.SetEnabled(true);
        AnyTask waiting = Wait(&animator, "Walk");
        Pass(0.1);
        EXPECT_FALSE(waiting.IsDone());
        end(animator);
        Pass(0.1);
        EXPECT_TRUE(waiting.IsDone());
    }
}

// In turn: an unknown clip, state and parameter, a condition without its number, an unknown hook
// type, and two times with one value.
TEST_F(AnimatorTest, RefusesDataThatNamesNothing) {
    for (const char* wrong : {R"({"states": [{"name": "a", "clip": "b"}]})", R"({"states": [{"name": "a", "transitions": [{"to": "b"}]}]})",
                              R"({"states": [{"name": "a", "transitions": [{"to": "a", "when": ["b"]}]}]})",
                              R"({"ints": ["b"], "states": [{"name": "a", "transitions": [{"to": "a", "when": ["b > "]}]}]})",
                              R"({"states": [{"name": "a", "hooks": [{"type": "b"}]}]})",
                              R"({"states": [{"name": "a"}], "clips": [{"name": "a", "tracks": [{"at": [0, 1], "to": [1]}]}]})"}) {
        Animator fresh;
        EXPECT_THROW(FromJson(wrong, fresh), std::runtime_error) << wrong;
    }
}

TEST(AnimatorData, EveryControllerCanBePlayed) {
    std::vector<std::string> files = FilesIn(Folders::Assets() + "/animators");
    EXPECT_FALSE(files.empty());
    for (const std::string& file : files) {
        const AnimatorController& data = AnimatorController::Named(file.substr(0, file.rfind('.')));
        // A file that is missing or wrong gives an empty controller, so having states shows that
        // it was read and linked.
        EXPECT_FALSE(data.states.empty()) << file;
        for (const AnimatorController::Clip& clip : data.clips)
            for (const AnimatorController::Event& event : clip.events) EXPECT_TRUE(AnimationEvents::Has(event.call)) << file << event.call;
    }
}

TEST_F(AnimatorTest, ReadyClipsLeaveNodesAsTheyWere) {
    animator.SetController("ready");
    // PoseChannel takes a resting scale of 0 as 1, which is why the room is expected at full size
    // in the end.
    room.scale = {};
    for (const AnimatorController::State& state : AnimatorController::Named("ready").states) {
        animator.Play(state.name);
        for (int i = 0; i < 10; ++i) Pass(0.1);
    }
    animator.Play("idle");
    EXPECT_EQ(room.scale, (Vec2{1, 1}));
    EXPECT_EQ(room.alpha, 1);
    // Offsets are added and taken away again as floats, which may leave a tiny rest.
    EXPECT_NEAR(room.position.x, 0, 1e-4);
    EXPECT_NEAR(room.turn, 0, 1e-4);
}
