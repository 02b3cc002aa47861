/*
 * Drives tweens on a node with a clock moved by hand. Callbacks and ended waits each add a letter
 * to one string, so comparing it checks which ran, in what order and how often. The letter x marks
 * what must not run.
 */
#include "engine/tween/Tween.h"
#include "engine/object/Component.h"
#include "engine/object/Owned.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

struct TweenTest : testing::Test {
    // The playing list outlives a test, so what still runs is killed before the coin goes.
    ~TweenTest() override {
        Tweens::KillAll();
        Clock::SetScale(1);
        Object::Destroy(coin);
    }
    // Tasks come before tweens, so a wait notices a tween's completion only in the frame after it.
    void Pass(double seconds, int frames = 1) {
        while (frames--) {
            Clock::Advance(seconds);
            Tasks::Update();
            Tweens::Update();
            Tweens::LateUpdate();
        }
    }
    auto Say(char what) {
        return [this, what] { heard += what; };
    }
    Node* coin = new Node("coin");
    std::string heard;
};

struct Counter : Object {
    float shown = 0;
    std::string* heard;
    Task<> Tell(Tween tween) {
        co_await tween.Ended();
        *heard += 'E';
    }
};

}

TEST_F(TweenTest, MovesFromWhereItsTargetIsWhenItStarts) {
    Tween move = Tween::Move(coin, {100, 50}, 1).Ease(Ease::Linear).OnComplete(Say('c'));
    Pass(1);
    EXPECT_EQ(coin->position, Vec2{});
    coin->position = {20, 50};
    move.Play();
    EXPECT_EQ(coin->position, (Vec2{20, 50}));
    Pass(0.5);
    EXPECT_EQ(coin->position, (Vec2{60, 50}));
    Pass(0.6);
    EXPECT_EQ(coin->position, (Vec2{100, 50}));
    EXPECT_TRUE(move.IsComplete() && !move.IsActive());
    EXPECT_EQ(heard, "c");
}

TEST_F(TweenTest, StandsStillInAPausedGameOnlyWhenScaled) {
    Clock::SetScale(0);
    Tween::Fade(coin, 0, 1).Play();
    Tween::Fill(coin, 0, 1).Scaled().Play();
    Pass(2);
    EXPECT_EQ(coin->alpha, 0);
    EXPECT_EQ(coin->box.fill, 1);
}

TEST_F(TweenTest, EveryEaseLeadsFromStartToEnd) {
    for (int ease = 0; ease <= int(Ease::InOutFlash); ++ease) {
        float before = Eased(Ease(ease), 0.001f), after = Eased(Ease(ease), 0.999f);
        EXPECT_NEAR(before, 0, 0.02) << ToText(Ease(ease));
        EXPECT_NEAR(after, 1, 0.02) << ToText(Ease(ease));
    }
    EXPECT_FLOAT_EQ(Eased(Ease::OutQuad, 0.5f), 0.75f);
    EXPECT_GT(Eased(Ease::OutBack, 0.7f), 1);
    // The first arc ends here: 11 * (4 / 11) is 4, and (16 - 16) / 16 is 0, which Out mirrors to
    // 1.
    EXPECT_FLOAT_EQ(Eased(Ease::OutBounce, 4 / 11.0f), 1);
}

TEST_F(TweenTest, TurnsTheShortWayAndComesBackFromPunchesAndJumps) {
    coin->turn = 350;
    Tween::Turn(coin, 10, 1).Ease(Ease::Linear).Play();
    Tween::Punch(coin, 0.3f, 1).Play();
    Tween::Jump(coin, {100, 0}, 40, 2, 1).Play();
    Pass(0.125);
    // An eighth of the time is the top of the first of 4 swings: 1 + 0.3 * 0.875 is 1.2625.
    EXPECT_GT(coin->scale.x, 1.2f);
    Pass(0.125);
    // The way is 20 degrees up, a quarter of it 5; so the end is 370, not 10.
    EXPECT_FLOAT_EQ(coin->turn, 355);
    EXPECT_EQ(coin->position, (Vec2{25, -40}));
    Pass(1);
    EXPECT_FLOAT_EQ(coin->turn, 370);
    EXPECT_EQ(coin->scale, (Vec2{1, 1}));
    EXPECT_EQ(coin->position, (Vec2{100, 0}));
}

TEST_F(TweenTest, APunchDuringAPunchSwingsAroundTheSameRest) {
    for (int tap = 0; tap < 10; ++tap) {
        // Each new punch first ends the one before and puts the scale back, so the ten share one
        // rest of exactly 1.
        Tween::Punch(coin, 0.3f, 1).Play();
        Pass(0.125);
    }
    Pass(1);
    EXPECT_EQ(coin->scale, (Vec2{1, 1}));
}

TEST_F(TweenTest, SequencePlaysItsPartsInTheirTime) {
    auto scale = [&](float to) { return Tween::Scale(coin, to, 0.25f).Ease(Ease::Linear); };
    Sequence pulse;
    // Both first parts start at 0, a and the second scale at 0.25, b at 1 after the gap from 0.5.
    pulse.Append(scale(2)).Join(Tween::Fade(coin, 0, 0.25f)).Call(Say('a')).Append(scale(1)).Interval(0.5f).Call(Say('b'));
    pulse.Insert(0.1f, Say('i')).OnComplete(Say('c')).Play();
    EXPECT_EQ(heard, "");
    Pass(0.25);
    EXPECT_EQ(coin->scale.x, 2);
    EXPECT_EQ(coin->alpha, 0);
    // i was added last but stands at 0.1, before a.
    EXPECT_EQ(heard, "ia");
    Pass(0.125);
    EXPECT_EQ(coin->scale.x, 1.5f);
    Pass(0.5);
    EXPECT_EQ(heard, "ia");
    Pass(0.125);
    EXPECT_EQ(heard, "iabc");
}

TEST_F(TweenTest, EmptySequenceCallsInTheNextUpdate) {
    Sequence().Call(Say('a')).OnComplete(Say('c')).Play();
    EXPECT_EQ(heard, "");
    // A total of 0 is reached at time 0, so a frame without length is enough.
    Pass(0);
    EXPECT_EQ(heard, "ac");
}

TEST_F(TweenTest, CompletesAtOnceWithoutInnerCallbacksAndKillsSilently) {
    auto flight = [&] {
        coin->position = {};
        return Sequence().Append(Tween::Move(coin, {9, 0}, 1)).Call(Say('i')).Append(Tween::Move(coin, {5, 0}, 1)).OnComplete(Say('c'));
    };
    Tween completed = flight().Play();
    Pass(0.1);
    // The second move starts from the 9 that the first one left, and i is left out.
    completed.Complete();
    completed.Complete();
    EXPECT_EQ(coin->position.x, 5);
    EXPECT_EQ(heard, "c");

    Tween slot = flight().Play();
    Pass(0.5);
    slot.Replace(Tween::Fade(coin, 0, 1));
    float stopped = coin->position.x;
    Tweens::Kill(*coin);
    EXPECT_FALSE(slot.IsActive());
    Pass(3);
    EXPECT_EQ(coin->position.x, stopped);
    EXPECT_EQ(coin->alpha, 1);
    EXPECT_EQ(heard, "c");
}

TEST_F(TweenTest, RepeatsAndGoesBack) {
    Tween::Move(coin, {10, 0}, 1).Ease(Ease::Linear).Repeat().BackAndForth().Play();
    Sequence beats;
    beats.Append(Tween::Scale(coin, 3, 0.5f).Ease(Ease::Linear)).Call(Say('b')).Repeat(2).OnComplete(Say('c')).Play();
    Pass(0.75);
    EXPECT_EQ(coin->position.x, 7.5f);
    // The second lap is half over and again starts from 1, not from the 3 where the first ended.
    EXPECT_EQ(coin->scale.x, 2);
    EXPECT_EQ(heard, "b");
    Pass(0.5);
    EXPECT_EQ(coin->position.x, 7.5f);
    EXPECT_EQ(heard, "bbc");
    Pass(1);
    EXPECT_EQ(coin->position.x, 2.5f);
}

TEST_F(TweenTest, WaitsEndWithEachEndOfATween) {
    auto counter = Make<Counter>();
    counter->heard = &heard;
    auto* other = new Node;
    Tween done = Tween::Fade(coin, 0, 0.1f).Play(), killed = Tween::Fade(coin, 0, 9),
          lost = Tween::Fade(other, 0, 9).OnComplete(Say('x')).Play();
    // The empty tween is never active, so its wait ends at once: the first E.
    for (const Tween& tween : {done, killed, lost, Tween()}) counter->Tell(tween);
    EXPECT_EQ(heard, "E");
    Pass(0.2, 2);
    EXPECT_EQ(heard, "EE");
    killed.Kill();
    Object::Destroy(other);
    Pass(0.2);
    EXPECT_EQ(heard, "EEEE");
}

TEST_F(TweenTest, CallbacksMayEndAnything) {
    auto counter = Make<Counter>();
    Tween counting = Tween::To(&*counter, counter->shown, 100, 1);
    // Destroys the target during its own tween, which the next Advance finds lost.
    counting.OnUpdate([&] { counter.reset(); }).Play();
    Tween stepping;
    // The step asks for completion again inside that completion; isCompleting stops the circle,
    // and c comes once.
    stepping = Tween::Value(0, 1, 1, [&](float) { stepping.Complete(); }).OnComplete(Say('c'));
    stepping.Play();
    Sequence chain;
    // The throw doesn't stop the second call, which ends the chain itself and the tween below
    // before its first step.
    chain.Call([&] { throw std::runtime_error("no coin"); }).Call([&] { Tweens::KillAll(); }).Call(Say('x')).OnComplete(Say('x')).Play();
    Tween::Value(0, 1, 1, [&](float) { heard += 'x'; }).Play();
    Pass(0.5, 3);
    EXPECT_EQ(heard, "c");
    EXPECT_FALSE(counting.IsActive());
}

TEST_F(TweenTest, SequenceGoesOnWhenWhatItHasMovedIsGone) {
    Sequence()
        .Append(Tween::Fade(coin, 0, 0.5f))
        .Call([&] { Object::Destroy(std::exchange(coin, nullptr)); })
        .Interval(0.5f)
        .Call(Say('p'))
        .Play();
    // The fade is over when the coin goes, so nothing is left that could be lost.
    Pass(0.5, 2);
    EXPECT_EQ(heard, "p");
}
