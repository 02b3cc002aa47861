/*
 * Starts the game in one hotel and checks how its fire, lessons, snow and parcels behave over
 * time. Each test begins with Play, which sets the progress, loads the scene and starts the level,
 * because the guests, stations and waypoints are looked up in that scene afterwards. From there a
 * test works the stations directly or starts a guest's behavior, lets seconds pass with Frames,
 * and compares states or recorded events.
 */
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/TutorialEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/Pointer.h"
#include "level/boosters/GuestBoosterController.h"
#include "level/orders/OrderAsset.h"
#include "level/orders/OrderQueue.h"
#include "level/people/Freezing.h"
#include "level/people/Guest.h"
#include "level/people/PersonWalker.h"
#include "level/people/Servant.h"
#include "level/session/LevelController.h"
#include "level/stations/DeliveryStation.h"
#include "level/stations/Fireplace.h"
#include "level/stations/TimedInteractable.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/EventRecorder.h"
#include "tests/StartedGame.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/scenes/Waypoint.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

struct MountainHotel : StartedGame {
    void Play(int level) {
        ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
        // The last of the three calls decides the level: Play(7) ends at region 0, location 2,
        // level 7.
        progress.DebugSetLevel(EndOfStory(1));
        progress.SetCurrentLocation(0, 2);
        progress.DebugSetLevel({0, 2, level});
        LoadScene("Alpenglow");
        game.Get<GuestBoosterController>().SetTutorShown(GuestBoosterController::LevelTutorId);   // so that only the hotel's own lessons are given
        hotel->StartLevel();
        Frames(5);
    }
    // What Find returns is dereferenced unchecked, so the loaded scene must hold such an object.
    template <class T> T& The() { return *scenes.Stage().Find<T>(); }
};

}

TEST_F(MountainHotel, GuestsThawOnlyWhileTheFireBurnsAndTheNextOneComesInColdAgain) {
    Play(0);   // in which nobody else is cold
    Fireplace& fire = The<Fireplace>();
    Node& node = Waypoint::Get("guest-pool")->Get<ObjectPool>()->Get();
    node.SetActive(true);
    Guest& guest = *node.Get<Guest>();
    AlpsGuest& cold = *node.Get<AlpsGuest>();
    EventRecorder events;
    events.Only<Game_GuestWarmed>();
    // Both rounds use the same guest without giving him back to the pool, so the second shows that
    // coming in makes him cold again.
    for (int stay = 0; stay < 2; ++stay) {
        guest.Walker()->WarpTo(*Waypoint::Get("guest-spawn"));
        guest.RoutineBehavior->SetExternalBehavior({"ComeInFromTheCold"});
        guest.RoutineBehavior->Start();
        Frames(8);
        EXPECT_TRUE(cold.IsFrozen());
        fire.EnableWarm();
        Frames(4);
        fire.DisableWarm();
        // These 8 seconds are more than the 2 he still lacks, so he would thaw here if warmth
        // counted without the fire.
        Frames(8);
        EXPECT_TRUE(cold.IsFrozen()) << "4 of his 6 seconds are over";
        EXPECT_EQ(events.Take(), "");
        // The earlier 4 seconds still count: with 4 more he has 8, past the 6 he needs. Had he
        // lost them, he would stay frozen.
        fire.EnableWarm();
        Frames(4);
        EXPECT_FALSE(cold.IsFrozen());
        EXPECT_EQ(events.Take(), "Game_GuestWarmed");
        fire.DisableWarm();
    }
}

TEST_F(MountainHotel, EachLessonIsGivenOnceHoweverOftenItsLevelIsPlayed) {
    EventRecorder lessons;
    lessons.Only<TutorialEnd>();
    // The second round plays the same level in the same game and expects an empty record, so the
    // end noted in the first must not show up again.
    for (const char* given : {"TutorialEnd", ""}) {
        Play(1);
        game.Get<WindowManager>().HideAllWindows();
        while (!LevelController::IsPlayingToGame()) Frames(1);
        The<BoundedCamera>().SetBounds({900, 100, 300, 170});   // the player looks elsewhere
        EventManager::Fire(CustomEvent{"guest-at-the-fire"});
        for (int i = 0; i < 8; ++i) {
            Frames(1);
            TapByName(scenes.Stage(), "hole");
        }
        EXPECT_EQ(lessons.Take(), given);
    }
}

TEST_F(MountainHotel, NobodyComesInBeforeTheSnowIsGoneWhichMayTakeTwoVisits) {
    Play(15);
    Servant& bellboy = *Servant::GetServant(ServantRole::Bellboy);
    PersistentProgressTask& snow = *Waypoint::Get("snowdrift")->Get<PersistentProgressTask>();
    Guest& guest = *Waypoint::Get("guest-pool")->Get<ObjectPool>()->Get().Get<Guest>();
    guest.node->SetActive(true);
    // Starts the guest's behavior anew and gives it a second. He counts as having come in when the
    // behavior has ended by itself, and as waiting while it still runs.
    auto comesIn = [&] {
        guest.RoutineBehavior->SetExternalBehavior({"WaitForThePath"});
        guest.RoutineBehavior->Start();
        Frames(1);
        return !guest.RoutineBehavior->IsStarted();
    };
    // Works for at most that many steps of 1/120 second, or until the task stops running. The end
    // is reported as Success even when the steps ran out, so only IsDone tells whether the snow is
    // gone.
    auto shovel = [&](int frames) {
        snow.StartBy(bellboy);
        for (int i = 0; i < frames && snow.UpdateBy(bellboy) == TaskStatus::Running; ++i) Frames(1 / 120.0);
        snow.EndBy(bellboy, TaskStatus::Success);
    };
    EXPECT_FALSE(snow.CanStart(&bellboy, nullptr).IsReadyToStart) << "a level begins without";
    EXPECT_TRUE(comesIn());
    snow.ComeUp();
    EXPECT_FALSE(comesIn());
    shovel(130);   // of 240
    EXPECT_FALSE(snow.IsDone());
    // The work of the first visit is kept: 130 and 130 make 260, more than the 240 needed.
    shovel(130);
    EXPECT_TRUE(snow.IsDone());
    Frames(1);
    // This is the behavior that the failed comesIn above left running. It ends without a new start
    // once the path is free.
    EXPECT_FALSE(guest.RoutineBehavior->IsStarted());
    snow.ComeUp();
    shovel(130);
    EXPECT_FALSE(snow.IsDone()) << "new snow is all to be done";
}

TEST_F(MountainHotel, ParcelsTakeWhatTheyLackAndWaitForACourier) {
    Play(7);
    DeliveryStation& counter = The<DeliveryStation>();
    Servant& bellboy = *Servant::GetServant(ServantRole::Bellboy);
    auto give = [&](const char* thing) {
        ItemType type(thing);
        Node* made = type.Instantiate(scenes.Kept());
        made->Add<PooledObject>();
        bellboy.PickUpItem(*made);
    };
    // Asking CanStart comes first, as it also fills the HintBuffer that the checks read. A refused
    // bellboy gets EndBy with Failure and no StartBy.
    auto serve = [&] {
        const bool isReady = counter.CanStart(&bellboy, &Interactable::HintBuffer).IsReadyToStart;
        if (isReady) counter.StartBy(bellboy);
        counter.EndBy(bellboy, isReady ? TaskStatus::Success : TaskStatus::Failure);
        return isReady;
    };
    EXPECT_FALSE(serve());
    EXPECT_EQ(Interactable::HintBuffer.at(0).Hint, "no-rolls");
    EXPECT_GE(Interactable::HintBuffer.at(0).Targets.size(), 3u) << "where all that lies";
    give("edelweiss");
    EXPECT_FALSE(serve()) << "nobody sends flowers";
    // His hands must be empty again, since the loop below expects him to carry nothing after each
    // serving.
    bellboy.DropItem(0, false);

    // Which goods are lacking is asked anew before each one. The limit of 12 rounds keeps a
    // counter that never fills from hanging the test; the check after the loop then fails.
    for (int i = 0; i < 12 && !counter.AllPackageReady(); ++i)
        for (const char* thing : {"cocoa", "strudel", "chestnuts"})
            if (counter.CanConsume(std::string(thing))) {
                give(thing);
                EXPECT_TRUE(serve());
                EXPECT_EQ(bellboy.ItemsCarriedCount(), 0);
            }
    EXPECT_TRUE(counter.AllPackageReady());
    give("cocoa");
    EXPECT_FALSE(serve());
    EXPECT_TRUE(Interactable::HintBuffer.empty()) << "both are full";

    const Ref<OrderQueue> couriers = OrderQueue::Get("DeliveryOrders");
    // Only the difference is compared, so orders that already wait do no harm.
    const int before = couriers->UnReservedOrdersCount();
    counter.ProducePackage();
    EXPECT_EQ(couriers->UnReservedOrdersCount(), before + 1);
    EXPECT_TRUE(counter.HasReadyPackage());
    // One of the two parcels has left and the other is still ready, hence HasReadyPackage but not
    // AllPackageReady.
    EXPECT_FALSE(counter.AllPackageReady());
    Frames(1.6);
    EXPECT_TRUE(counter.CanConsume(std::string("cocoa")) || counter.CanConsume(std::string("strudel"))) << "another parcel has come";
    // Sends off the second full parcel, so that a ready one seen later could only be new.
    counter.ProducePackage();
    EventManager::Fire(Level_End{});
    // Nearly twice the 1.6 seconds in which a new parcel came during the level.
    Frames(3);
    EXPECT_FALSE(counter.HasReadyPackage());
    EXPECT_FALSE(counter.CanConsume(std::string("strudel"))) << "none comes after the level";
}

}
