/*
 * Drives the page as a tester would, by writing into its rows, and runs the loop in frames of 0.1
 * seconds. It checks that a chosen animation repeats, that a new guest starts idle and that
 * walking turns at the edges.
 */
#include "debug/MeetTheCharacter.h"
#include "engine/Loop.h"
#include "engine/animator/Animator.h"
#include "tests/StartedGame.h"
#include "ui/people/Person.h"

using namespace velmora;

struct MeetTheCharacterTest : StartedGame {};

TEST_F(MeetTheCharacterTest, LetsAnybodyWalkToTheEdgeAndBack) {
    auto& page = scenes.Kept().AddChild("page").Add<MeetTheCharacter>();
    const Ref<Person> guest = page.node->Find<Person>();
    const Ref<Animator> animator = guest->node->Get<Animator>();
    auto choose = [&](const char* choice, const char* option) {
        page.Write(choice, option);
        page.Refresh();
    };
    choose("Guest", "Businessman");
    choose("Look", "businessman-brown");
    EXPECT_EQ(guest->Look().Name(), "businessman-brown");
    choose("Animation", "Happy");
    int happy = 0;
    for (int i = 0; i < 100; ++i) {
        Loop::Frame(0.1);
        happy += animator->IsIn("Happy");
    }
    EXPECT_GT(happy, 50) << "again and again";
    choose("Guest", "Lady");
    // Choosing a guest ends the repetition, so "Happy" must not return.
    EXPECT_TRUE(animator->IsIn("Idle"));

    choose("Walks", "on");
    int turns = 0;
    float farthest = 0;
    // These 40 seconds hold the turns at 12 and 36; the next would come at 60.
    for (int i = 0; i < 400; ++i) {
        const float facing = guest->node->scale.x;
        Loop::Frame(0.1);
        turns += facing != guest->node->scale.x;
        farthest = std::max(farthest, std::abs(guest->node->position.x));
    }
    EXPECT_TRUE(animator->IsIn("Walk"));
    EXPECT_EQ(turns, 2) << "after 12 seconds, and after 24 more";
    // Exact equality works because the position is clamped to the edge.
    EXPECT_EQ(farthest, 6 * 62);
}
