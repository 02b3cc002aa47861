/*
 * Plays whole levels to follow the forgetful guest's lesson through its life: silent while it
 * waits, cut off by the level's end, given again and completed, then never given once more. The
 * recorder listens only to the start and end of tutorials, and each Take empties it, so every
 * expectation covers just what came since the last one.
 */
#include "core/events/TutorialEvents.h"
#include "engine/ui/Templates.h"
#include "level/orders/OrderAsset.h"
#include "level/orders/OrderModifiers.h"
#include "level/people/Guest.h"
#include "level/session/LevelController.h"
#include "level/tutorial/LevelTutorialController.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorScreen.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"

namespace velmora {

/// Belongs to the level: it ends with it, and comes again in the next one until the player has seen it.
TEST_F(PlayedLevel, ExplainsTheFirstForgetfulGuest) {
    EventRecorder lessons;
    lessons.Only<TutorialStart, TutorialEnd>();
    lessons.Show<&TutorialStart::Id>();
    SceneSingleton<LevelController> level;
    SceneSingleton<TutorScreen> screen;
    LevelTutorialController& tutorials = game.Get<LevelTutorialController>();
    // Puts a new guest beside the first one with a servable juice order that carries the forgotten
    // modifier, then lets frames pass so that the waiting lesson can find him.
    auto forget = [&] {
        Guest& guest = *Templates::Make("hotels/guest", *Guest::AllGuests().front()->node->Parent()).Get<Guest>();
        guest.SetOrder(level->GetOrderAsset("OrderJuice")->CreateOrder(guest));
        guest.Order()->Attach(Make<ForgottenOrderModifier>(*guest.Order(), ForgottenOrderTimeData{0.5f, 5}));
        guest.SetOrderState(Order_State::SERVABLE);
        Frames(1.5);
    };
    Frames(6);
    EXPECT_EQ(lessons.Take(), "");
    EXPECT_FALSE(tutorials.IsAnyTutorialsInProgress());
    forget();
    EXPECT_EQ(lessons.Take(), "TutorialStart(forgetful_guest)");
    EXPECT_TRUE(screen->IsShown() && tutorials.IsAnyTutorialsInProgress());
    // Nobody has tapped yet, so the level's end stops the lesson midway: it must leave neither a
    // lock nor a speaker behind, and must not count as seen.
    level->GameEnd(false);
    EXPECT_FALSE(ScreenLock::IsAny() || tutorials.IsAnyTutorialsInProgress());
    lessons.Take();

    // In the first round the click completes the lesson, so start and end are heard; in the second
    // the stored key keeps it from being played.
    for (const char* heard : {"TutorialStart(forgetful_guest), TutorialEnd", ""}) {
        windows.HideAllWindows();
        hotel->StartMenu();
        Frames(1);
        hotel->StartLevel();
        Frames(8);
        forget();
        screen->Click();
        Frames(1);
        EXPECT_EQ(lessons.Take(), heard);
        level->GameEnd(false);
    }
}

}
