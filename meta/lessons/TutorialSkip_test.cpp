#include "meta/lessons/TutorialSkip.h"
#include "core/EventManager.h"
#include "core/events/SceneEvents.h"
#include "people/profile/ProfileController.h"
#include "tests/StartedGame.h"

namespace velmora {

static int skips = 0;
static bool runs = false;
static bool Fail() { throw std::runtime_error("no"); }
static bool Count() { return ++skips > 0; }
static const TutorialSkip broken("broken", {.level = &LevelAt<0, 0, 1>, .skip = &Fail}),
    atTwo("at two", {.level = &LevelAt<0, 0, 2>, .tutors = {"SoapUpgradeTutor"}, .skip = &Count}),
    sleeping("sleeping", {.level = &LevelAt<0, 0, 2>, .skip = [] { return runs && Count(); }});

struct TutorialSkipping : StartedGame {
    TutorialSkipping() { skips = 0, runs = false; }
    TutorialSkipController& lessons = game.Get<TutorialSkipController>();
};

TEST_F(TutorialSkipping, LeavesOutWhatOpensBeforeTheLevel) {
    lessons.Skip({0, 0, 2});
    EXPECT_EQ(skips, 0);
    EXPECT_FALSE(game.Get<ProfileController>().IsTutorShown());
    lessons.Skip({0, 1, 0});
    EXPECT_EQ(skips, 1) << "whatever becomes of the others";
    EXPECT_TRUE(game.Get<ProfileController>().IsTutorShown());
}

TEST_F(TutorialSkipping, WaitsForAFeatureUntilTenSecondsAfterTheNextHotelHasAppeared) {
    for (const bool isInTime : {true, false}) {
        skips = 0, runs = false;
        lessons.Skip({0, 0, 3});
        Frames(20);
        EventManager::Fire(LoadingHotelComplete{});
        Frames(isInTime ? 8 : 11);
        runs = true;
        Frames(1);
        EXPECT_EQ(skips, isInTime ? 2 : 1);
    }
}

TEST_F(TutorialSkipping, KnowsWhatTheLevelsTeach) {
    lessons.Jump({0, 0, 3}, false);
    EXPECT_EQ(skips, 0) << "he hasn't come so far";
    lessons.Jump({0, 0, 3}, true);
    EXPECT_EQ(skips, 1);
}

}
