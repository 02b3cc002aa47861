/*
 * Plays with the pet in a started game and checks the order of things in the scene files. The
 * fixture unlocks the feature and grants two pets but chooses none, so a test begins without a pet
 * on the stage. From there it is steered through Pets, as PetHome listens to it.
 */
#include "level/people/Pet.h"
#include "engine/animator/Animator.h"
#include "engine/ui/Pointer.h"
#include "level/people/PersonWalker.h"
#include "people/pets/PetView.h"
#include "people/pets/Pets.h"
#include "tests/StartedGame.h"

namespace velmora {

namespace {

struct PetInHotel : StartedGame {
    PetInHotel() {
        Frames(2);   // until the loading screen has gone
        pets.SetUnlocked(true);
        for (const char* pet : {"PetCorgi", "PetCat"}) pets.SetPetReceived(pet);
    }
    Ref<Pet> Find() { return scenes.Stage().Find<Pet>(); }
    std::string State() { return std::string(Find()->Animator()->CurrentStateName()); }
    Pets& pets = game.Get<Pets>();
};

}

TEST_F(PetInHotel, WalksThroughItAndIsHappyAtATap) {
    EXPECT_FALSE(Find());
    pets.Choose("PetCorgi");
    Frames(0.1);
    ASSERT_TRUE(Find());
    Find()->Walker()->WarpTo(*scenes.Stage().Find<PetHome>()->node->Children().front());   // nobody stands there
    Frames(0.1);
    EXPECT_TRUE(TapNode(scenes.Stage(), *Find()->node->Find<PetView>()->node));
    Frames(0.2);
    EXPECT_EQ(State(), "Happy");
    const Vec2 before = Find()->Walker()->Spot();
    // The pet may rest a while before it strolls on, so it gets up to 60 seconds, and the loop
    // ends as soon as it has moved.
    for (int second = 0; second < 60 && Find()->Walker()->Spot() == before; ++second) Frames(1);
    EXPECT_NE(Find()->Walker()->Spot(), before);

    pets.Choose("PetCat");
    // No frame passes in between: the exchange happens within Choose.
    EXPECT_EQ(Find()->PetId, "PetCat");
    for (bool isShown : {false, true}) {
        pets.SetUnlocked(isShown);
        Frames(0.1);
        EXPECT_EQ(bool(Find()), isShown);
    }
    pets.Choose("");
    Frames(0.1);
    EXPECT_FALSE(Find());
}

/// It walks behind all that wants a tap, in each hotel.
TEST(Pet, NeverLiesInTheWayOfAFinger) {
    int hotels = 0;
    for (const std::string& file : FilesIn(Folders::Assets() + "/scenes")) {
        const std::string scene = ReadWhole(Folders::Assets() + "/scenes/" + file).value();
        if (scene.find("\"HotelMap\"") == std::string::npos) continue;
        ++hotels;
        // The order in the file stands for the order of drawing and tapping. A scene without a
        // PetHome fails here too, as npos is less than nothing.
        EXPECT_LT(scene.find("\"PetHome\""), scene.find("\"LevelTaps\"")) << file;
    }
    // Guards against a loop that passes because it found no hotels.
    EXPECT_GE(hotels, 6);
}

}
