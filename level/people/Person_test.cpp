/*
 * Checks the person template as a whole: its animator, the pictures on its body parts and the look
 * files that dress it. The fixture makes one person and moves time by hand, so the tests set
 * animator parameters or a mood, let some seconds pass, and then read states, turns of limbs and
 * picture names. The last test needs no person and goes through the look files on disk.
 */
#include "level/people/Person.h"
#include "engine/animator/Animator.h"
#include "engine/draw/Pictures.h"
#include "engine/file/Folders.h"
#include "engine/object/NodeHooks.h"
#include "engine/object/Scenes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Templates.h"
#include "level/people/BodyPart.h"
#include <filesystem>
#include <gtest/gtest.h>

using namespace velmora;

namespace {

struct PersonTest : testing::Test {
    PersonTest() { person->Get<Person>()->SetLook({"lady"}); }
    void Pass(double seconds) {
        // Small steps let transitions and tweens run as they would over many frames. The clock
        // moves first, because what follows in the step works with the new time.
        for (; seconds > 0; seconds -= 0.05) {
            Clock::Advance(0.05);
            NodeHooks::Start();
            Tweens::Update();
            NodeHooks::LateUpdate();
        }
    }
    /// The picture that a part of the body shows on top.
    std::string Shown(std::string_view part) { return person->FindNode(part)->Get<BodyPart>()->Top(); }

    // The order of these members matters: the person is made inside the scenes, and the animator
    // is taken from the person.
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
        // Each change of sign of the leg's turn counts as one swing, over 60 steps or 3 seconds.
        // Where in a swing the count begins is open, hence the tolerance of 2 when the speeds are
        // compared.
        for (int i = 0; i < 60; ++i) {
            Pass(0.05);
            turns += (leg->turn > 0) != (std::exchange(last, leg->turn) > 0);
        }
        return turns;
    };
    const int slow = swings(1.5f);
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
    // A mood set during the outburst must not show yet, but must be the one that shows when it is
    // over.
    EXPECT_EQ(Shown("mouth"), "pictures/people/mouth-angry");
    Pass(2);
    EXPECT_TRUE(animator.IsIn("Idle"));
    EXPECT_EQ(Shown("mouth"), "pictures/people/mouth-calm");
}

TEST_F(PersonTest, RaisesAHandForEachThingCarriedUnlessItIsBusy) {
    Ref<Node> front = person->FindNode("frontGrip"), back = person->FindNode("backGrip");
    auto raised = [&] { return std::pair(front->turn > 30, back->turn < -30); };
    animator.SetInt("Items", 1);
    Pass(0.4);
    EXPECT_EQ(raised(), std::pair(true, false));
    animator.SetInt("Items", 2);
    Pass(0.4);
    EXPECT_EQ(raised(), std::pair(true, true));
    // The item count stays 2 throughout, so both hands have to come up again without being told.
    animator.SetTrigger("Happy");
    Pass(0.4);
    EXPECT_EQ(raised(), std::pair(false, false));
    EXPECT_FALSE(person->FindNode("itemSlot")->IsActive());
    Pass(2);
    EXPECT_EQ(raised(), std::pair(true, true));
    EXPECT_TRUE(person->FindNode("itemSlot")->IsActive());
}

TEST(PersonLook, EveryoneWearsOnlyPicturesThatExist) {
    for (const auto& file : std::filesystem::directory_iterator(Folders::AssetFile("people"))) {
        DataFile<PersonLook> look(file.path().stem());
        ASSERT_TRUE(look) << file.path();
        for (const auto& [place, pieces] : look->wears)
            for (const Piece& piece : pieces)
                EXPECT_GT(Pictures::SizeOf("pictures/people/" + piece.picture).x, 0) << look.Name() << " wears " << piece.picture;
    }
}
