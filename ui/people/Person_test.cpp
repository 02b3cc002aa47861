/*
 * Tests the person template as a whole: its animator gets speeds, flags and triggers, time is
 * moved on by hand, and then the angles, pictures and active nodes are read. Two tests also put
 * the person below a guest with a behaviour tree, to see what passes between the animator and the
 * tree. The last test needs no scene and goes through the look files themselves.
 */
#include "ui/people/Person.h"
#include "engine/animator/Animator.h"
#include "engine/draw/Pictures.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Container.h"
#include "engine/object/NodeHooks.h"
#include "engine/object/Scenes.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Templates.h"
#include "level/people/BaseCharacter.h"
#include "ui/people/BodyPart.h"
#include <algorithm>
#include <filesystem>
#include <gtest/gtest.h>

using namespace velmora;

namespace {

/// What a character's tree is told.
struct HearsEmotes : TreeTask {
    void OnStart() override { Hear<&HearsEmotes::OnEmoteEnd>("emote-end"); }
    TaskStatus OnUpdate() override { return TaskStatus::Running; }
    void OnEmoteEnd(const Emote& emote) { heard.push_back(emote); }
    // Static, so that the test can read it without holding the task; it therefore keeps its
    // contents until somebody clears it.
    static inline std::vector<Emote> heard;
};
// The comma lets a constant's initializer register the task before any test runs, so that a tree's
// file can name it.
const bool personTestIsKnown = (TreeTasks::Add<HearsEmotes>(), true);

struct PersonTest : testing::Test {
    PersonTest() { person->Get<Person>()->SetLook({"lady"}); }
    void Pass(double seconds) {
        // Time goes in steps of 0.05 seconds, and each step starts new components, then moves the
        // tweens, then does the late updates. One big step would skip the states between.
        for (; seconds > 0; seconds -= 0.05) {
            Clock::Advance(0.05);
            NodeHooks::Start();
            Tweens::Update();
            NodeHooks::LateUpdate();
        }
    }
    /// The picture that a part of the body shows on top.
    std::string Shown(std::string_view part) { return person->FindNode(part)->Get<BodyPart>()->Top(); }

    // Members are made in this order: the scenes come after the container, the person is made in a
    // scene, and the animator is taken from the person.
    Container container;
    Scenes scenes;
    Ref<Node> person = &Templates::Make("widgets/Person", scenes.Kept());
    Animator& animator = *person->Get<Animator>();
};

}

TEST_F(PersonTest, WalksWithFasterLegsTheFasterItGoesAndStandsAgain) {
    auto swings = [&](float speed) {
        animator.SetFloat("Speed", speed);
        Pass(0.4);
        EXPECT_TRUE(animator.IsIn("Walk"));
        Ref<Node> leg = person->FindNode("frontLeg");
        int turns = 0;
        float last = leg->turn;
        for (int i = 0; i < 60; ++i) {
            Pass(0.05);
            // Counts how often the leg passes through zero; the exchange keeps this step's angle
            // for the next comparison.
            turns += (leg->turn > 0) != (std::exchange(last, leg->turn) > 0);
        }
        return turns;
    };
    const int slow = swings(1.5f);
    // Both counts span 60 steps, about three seconds, so twice the speed should give twice the
    // passes; 2 more or fewer are allowed as a swing may be cut at either end.
    EXPECT_NEAR(swings(3), 2 * slow, 2);
    animator.SetFloat("Speed", 0);
    Pass(0.5);
    EXPECT_TRUE(animator.IsIn("Idle"));
    EXPECT_NEAR(person->FindNode("frontLeg")->turn, 0, 0.01f);
}

TEST_F(PersonTest, GetsAngryFromAnyMoodAndLooksAsBeforeAfterIt) {
    person->Get<Person>()->SetMood("waiting");
    animator.SetTrigger("Angry");
    Pass(0.2);
    EXPECT_EQ(Shown("mouth"), "pictures/people/mouth-angry");
    person->Get<Person>()->SetMood("calm");
    // The new mood is kept but stays hidden while the angry face lies over it; it shows below,
    // once the animator is idle again.
    EXPECT_EQ(Shown("mouth"), "pictures/people/mouth-angry");
    Pass(2);
    EXPECT_TRUE(animator.IsIn("Idle"));
    EXPECT_EQ(Shown("mouth"), "pictures/people/mouth-calm");
}

/// A tree that waits for an answer would wait for ever.
TEST_F(PersonTest, AnswersEachEmoteStandingSittingAndWalking) {
    Node& guest = scenes.Kept().AddChild("guest");
    guest.Add<Character>();
    BehaviorTree& logic = guest.Add<BehaviorTree>();
    {
        // The assets live only in this block, so the tree is set, started and updated once before
        // it ends.
        TemporaryAssets assets;
        WriteWhole(assets / "trees/Hearing.json", R"({"root": "HearsEmotes"})");
        logic.SetExternalBehavior({"Hearing"});
        logic.Start();
        BehaviorTree::UpdateAll();
    }
    person->SetParent(guest);
    for (float speed : {0.f, 3.f})
        for (bool sits : {false, true})
            for (int i = 0; i < int(Emote::Baggage) + 1; ++i) {
                // The numbers run from 0 up to and including Baggage, so an emote placed after
                // that one would not be tried here.
                const Emote emote = Emote(i);
                // Someone who sits already is not asked to sit down.
                if (sits && emote == Emote::SitDown) continue;
                animator.SetFloat("Speed", speed);
                animator.SetBool("SitDown", sits);
                Pass(0.8);
                // Cleared only after the pose has settled, so that neither an earlier round nor
                // the change of pose can count as the answer.
                HearsEmotes::heard.clear();
                animator.SetTrigger(std::string(ToText(emote)));
                Pass(0.3);
                // Operating is ended by a trigger of its own, the others by the common one.
                animator.SetTrigger(emote == Emote::Operating ? "OperatingOff" : "EmoteEnd");
                Pass(4);
                // One answer is enough; several pass as well.
                EXPECT_TRUE(std::ranges::count(HearsEmotes::heard, emote)) << ToText(emote) << " sits " << sits << " walks " << speed;
            }
}

TEST_F(PersonTest, GoesOnWithoutAnEmoteThatIsSuppressed) {
    Node& guest = scenes.Kept().AddChild("guest");
    BehaviorTree& logic = guest.Add<BehaviorTree>();
    TemporaryAssets assets;
    WriteWhole(assets / "trees/Cheering.json", R"({"root": {"PlayEmote": "Happy"}})");
    person->SetParent(guest);
    animator.SetBool("SuppressEmote", true);
    logic.SetExternalBehavior({"Cheering"});
    logic.Start();
    for (int i = 0; i < 4; ++i) BehaviorTree::UpdateAll(), Pass(0.05);
    // The tree has ended within four updates, although the emote was not allowed to play.
    EXPECT_FALSE(logic.IsStarted());
    animator.SetBool("SuppressEmote", false);
    // With the flag gone, an emote that had merely been put off would now begin.
    Pass(0.1);
    EXPECT_TRUE(animator.IsIn("Idle")) << "it does not come later";
}

TEST_F(PersonTest, RaisesAHandForEachThingCarriedUnlessItIsBusy) {
    Ref<Node> front = person->FindNode("frontGrip"), back = person->FindNode("backGrip");
    // The arms turn in opposite directions, hence the two signs. The limit of 30 degrees lies well
    // below the full 66, so an arm need not have arrived exactly.
    auto raised = [&] { return std::pair(front->turn > 30, back->turn < -30); };
    animator.SetInt("Items", 1);
    Pass(0.4);
    EXPECT_EQ(raised(), std::pair(true, false));
    animator.SetInt("Items", 2);
    Pass(0.4);
    EXPECT_EQ(raised(), std::pair(true, true));
    animator.SetTrigger("Happy");
    Pass(0.4);
    // Cheering needs the hands: both arms go down and the carried things are hidden, though the
    // number of items is still 2. Afterwards both come back without a new call.
    EXPECT_EQ(raised(), std::pair(false, false));
    EXPECT_FALSE(person->FindNode("itemSlot")->IsActive());
    Pass(2);
    EXPECT_EQ(raised(), std::pair(true, true));
    EXPECT_TRUE(person->FindNode("itemSlot")->IsActive());
}

TEST(PersonLook, EveryoneWearsOnlyPicturesThatExist) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folders::AssetFile("people"))) {
        if (file.is_directory()) continue;
        // The name is the path below the folder without its ending: "guests/lady.json" would be
        // loaded as "guests/lady".
        DataFile<PersonLook> look(std::filesystem::relative(file.path(), Folders::AssetFile("people")).replace_extension());
        // Ends the test here, as the look is dereferenced below.
        ASSERT_TRUE(look) << file.path();
        for (const auto& [place, pieces] : look->wears)
            for (const Piece& piece : pieces) {
                // These names do not belong to the people's pictures, so the path built below
                // would not fit them.
                if (piece.picture.starts_with("things/")) continue;
                EXPECT_GT(Pictures::SizeOf("pictures/people/" + piece.picture).x, 0) << look.Name() << " wears " << piece.picture;
            }
    }
}
