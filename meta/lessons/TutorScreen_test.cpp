#include "core/time/PauseController.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "level/hud/BarkController.h"
#include "level/hud/TestStage.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorHighlightView.h"
#include "meta/lessons/TutorSaveBlockerator.h"
#include "state/files/StateSaveBlockHolder.h"
#include "ui/widgets/RoundScrollView.h"

using namespace velmora;

struct Tutor : TestStage {
    Tutor() { Templates::Make("tutorial/TutorScreen", scenes.Stage()); }
    void TapAt(Vec2 place) {
        container.Get<Pointer>().Down(place);
        container.Get<Pointer>().Up(place);
    }
    SceneSingleton<TutorScreen> tutor;
};

TEST_F(Tutor, PointsAtSomethingUntilItIsTapped) {
    Node& button = Make(R"({"name": "juice", "skin": "green", "size": [150, 150], "text": "Juice", "components": {"Button": {}}})");
    button.SetParent(hotel);
    button.position = {400, -100};
    Frame();
    struct Taps : Object {
        Taps(Button& button) { Listen<&Taps::OnClick>(button.OnClick); }
        void OnClick() { ++count; }
        int count = 0;
    } taps(*button.Get<Button>());

    Task<> lesson =
        tutor->PlayAsync({.Targets = {{&button}}, .TalkerDates = {{.Term = "Tutor/FirstLevel/Juice", .ShowTapToContinue = false}}});
    Run(1);
    EXPECT_TRUE(container.Get<PauseController>().IsPaused());
    TapAt({100, 300});   // beside it: only grows dark
    Run(0.6);
    SavePicture("tutor");
    EXPECT_TRUE(tutor->IsShown());
    const Rect place = Layout::OnScreen(button);
    TapAt(place.Centre());
    TapAt(place.Centre());
    EXPECT_EQ(taps.count, 1);
    Run(1);
    EXPECT_TRUE(lesson.IsDone());
    EXPECT_FALSE(tutor->IsActive());
    EXPECT_FALSE(container.Get<PauseController>().IsPaused());
}

TEST_F(Tutor, NobodyStandsBeforeWhatHeShows) {
    Node& card = Make(R"({"skin": "green", "size": [300, 240]})");
    card.SetParent(hotel);
    card.box.isFloating = true;
    for (const Vec2 place : {Vec2{-700, 300}, {700, 300}, {-700, -300}, {0, 0}}) {
        card.box.shift = place;   // it comes there in this very moment, as a tile does from its drawer
        for (const TalkerAnchor wanted : {TalkerAnchor::BottomLeft, TalkerAnchor::Right, TalkerAnchor::TopLeft, TalkerAnchor::Center}) {
            Task<> lesson = tutor->PlayAsync({.Targets = {{.target = &card, .size = {}}},
                                              .TalkerDates = {{.Term = "Tokens/Tutor/2", .Anchor = wanted}},
                                              .NoFingers = true});
            Run(1);
            const Ref<Talker> talker = tutor->node->Find<Talker>(false);
            for (const char* part : {"portrait", "speechFrame"})
                EXPECT_FALSE(Layout::OnScreen(*talker->node->FindNode(part)).Touches(Layout::OnScreen(card)))
                    << part << " from " << int(wanted) << ", with the card at " << place.x << ", " << place.y;
            tutor->Click();
            Run(1);
        }
    }
}

TEST_F(Tutor, IsOverWhenItIsTappedInItsFirstMoment) {
    Task<> lesson = tutor->PlayAsync({.Targets = {{&hotel}}, .TalkerDates = {{.Term = "Tutor/FirstLevel/Juice"}}, .NoFingers = true});
    tutor->Click();
    Run(1);
    EXPECT_TRUE(lesson.IsDone());
}

TEST_F(Tutor, ShowsWhatToDragAndEndsWhereItIsDropped) {
    Node& shelf = hotel.AddChild("shelf");
    shelf.position = {500, 0};
    Node& strip = Make(R"({"size": [200, 120], "flow": "Free", "components": {"RoundScrollView": {"itemWidth": 100}}})");
    strip.SetParent(hotel);
    strip.position = {-300, 0};
    Frame();
    Task<> lesson = tutor->PlayAsync({.Targets = {{.target = &strip, .HighlightParams = HighlightParams{.MoveEndPoint = &shelf}}},
                                      .TalkerDates = {{.Term = "Tutor/FirstLevel/Juice"}}});
    Run(1.2);
    SavePicture("drag");
    const Vec2 from = Layout::OnScreen(strip).Centre();
    TapAt(from);
    EXPECT_TRUE(tutor->IsShown());   // a tap is not enough
    Pointer& pointer = container.Get<Pointer>();
    pointer.Down(from);
    for (int i = 1; i <= 10; ++i) pointer.Move(from + Vec2{float(i) * 40, 0}), Frame();
    EXPECT_TRUE(strip.Get<RoundScrollView>()->IsDragging());
    EXPECT_FALSE(lesson.IsDone());
    pointer.Up(from + Vec2{400, 0});
    EXPECT_FALSE(strip.Get<RoundScrollView>()->IsDragging());
    Run(1);
    EXPECT_TRUE(lesson.IsDone());
}

TEST_F(Tutor, BarksWaitForOneTapEach) {
    Begin({.Gold = 30});
    SceneSingleton<BarkController> barks;
    std::vector<Ref<BarkBubble>> said;
    for (float x : {-930.f, 0.f, 300.f}) {
        Guest& guest = AddGuest({x, 100});
        Frame();
        said.push_back(barks->Play(guest.bubblePin, {.term = "Tutor/FirstLevel/Juice", .hideAction = BarkHideAction::TapScreen}));
    }
    Run(0.6);
    SavePicture("barks");
    EXPECT_GE(Layout::OnScreen(*said[0]->node->FindNode("speechFrame")).x, -1);
    for (std::size_t i = 0; i < said.size(); ++i) {
        EXPECT_TRUE(said[i]->IsActive());
        TapAt({960, 900});
        Run(0.6);
        EXPECT_FALSE(said[i]->IsActive());
    }
}

TEST_F(Tutor, LeavesNothingLockedHoweverItsTreeEnds) {
    auto& tree = container.Get<Scenes>().Stage().AddChild("lesson").Add<BehaviorTree>();
    {
        TemporaryAssets assets;
        WriteWhole(assets / "trees/Lesson.json", R"({"root": {"Sequence": [
            {"EnableTutor": "juice"}, {"StepTutor": "juice", "step": 2}, {"Wait": 1}, {"DisableTutor": "juice"}, "Idle"]}})");
        tree.SetExternalBehavior({"Lesson"});
        tree.Has("self");   // reads it now
    }
    auto& saves = container.Get<StateSaveBlockHolder>();
    for (bool isStopped : {false, true}) {
        tree.Start();
        Run(0.5);
        EXPECT_TRUE(ScreenLock::IsAny() && saves.IsLocked());
        if (isStopped) tree.Stop();
        else Run(1);
        EXPECT_FALSE(ScreenLock::IsAny() || saves.IsLocked());
        tree.Stop();
    }
}

TEST_F(Tutor, GoesOnWithATapWhereWhatItPointsAtIsMissing) {
    auto& tree = container.Get<Scenes>().Stage().AddChild("lesson").Add<BehaviorTree>();
    {
        TemporaryAssets assets;
        WriteWhole(assets / "trees/Lesson.json", R"({"root": {"Tutor": "Tutor/TapToContinue", "targets": [{"target": "nowhere"}]}})");
        tree.SetExternalBehavior({"Lesson"});
        tree.Has("self");
    }
    tree.Start();
    Run(1);
    EXPECT_TRUE(tutor->IsShown());
    TapAt({960, 900});
    Run(1);
    EXPECT_EQ(tree.Status(), TaskStatus::Success);
    EXPECT_FALSE(container.Get<PauseController>().IsPaused());
}

TEST_F(Tutor, HoldsBackTheSavesOnceForEachLesson) {
    auto& lessons = container.Get<TutorSaveBlockerator>();
    auto& saves = container.Get<StateSaveBlockHolder>();
    lessons.ClearBlocker("juice");
    lessons.AddBlocker("juice");
    lessons.AddBlocker("juice");
    lessons.AddBlocker("towel");
    lessons.RemoveBlocker("juice");
    EXPECT_TRUE(saves.IsLocked());
    lessons.ClearBlocker("towel");
    EXPECT_FALSE(saves.IsLocked());
}
