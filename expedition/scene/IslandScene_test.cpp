/*
 * Plays the island's scene in a started game, by taps and by calls to the scene, and checks what
 * becomes of things, energy and rewards. IslandVisit prepares the game; a test opens as much of
 * the island as it needs, enters, acts and lets frames pass before it looks. Two tests copy the
 * save files of one visit and start a second visit from them, to see that nothing is paid or given
 * twice.
 */
#include "expedition/scene/IslandScene.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandEvening.h"
#include "expedition/scene/IslandPictureFiles.h"
#include "expedition/scene/TransitionButtonView.h"
#include "expedition/scripts/ExpeditionScripts.h"
#include "state/GameState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// Somebody who has just set foot on the island. With SHOTS=FOLDER pictures stay there.
struct IslandVisit : StartedGame {
    explicit IslandVisit(const std::string& savesOf = "") : StartedGame(savesOf) {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
        CloseCalendar();
        Frames(3);
    }
    // The scripts are marked as played before the scene loads; afterwards windows are hidden and
    // waiting dialogs ended, so that they do not get in the way of the taps.
    void Enter() {
        ExpeditionScripts::SetAllPlayed(game.Get<Expeditions>().main);
        LoadScene("RoomOne");
        Frames(1);
        game.Get<WindowManager>().HideAllWindows();
        while (const IslandDialog* dialog = Here().story.NextDialog()) Here().story.EndDialog(dialog->Id);
        Frames(1);
    }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }
    void Tap(std::string_view name) { EXPECT_TRUE(TapByName(scenes.Stage(), name)) << name; }
    Island& Here() { return *game.Get<Expeditions>().InPlay().TheIsland(); }
    /// All is done that lets the clouds lift up to there, and half of the bushes are gone.
    void OpenUpTo(const std::string& region) {
        // Each round finishes what opens further zones, as far as it stands in zones already open,
        // so a distant region takes several rounds. The limit of 20 ends the loop if the region
        // cannot be reached, and callers are not told. Once the region is open, the inner test
        // leaves the remaining things as they are.
        for (int round = 0; round < 20 && !Here().IsRegionOpen(region); ++round)
            for (const auto& [letter, zone] : Here().map.Zones())
                for (const ZoneData::Way& way : zone.ways)
                    for (const std::string& name : way.of)
                        for (const Thing* thing : Here().map.Named(name))
                            if (!Here().IsRegionOpen(region) && Here().Status(thing->zone) == MapObjectStatusEnum::Open)
                                Here().SetLook(*thing, thing->Steps());
        for (const Thing& thing : Here().map.Things())
            if (thing.kind->is == ThingType::bush && thing.id % 2 && Here().Status(thing.zone) == MapObjectStatusEnum::Open)
                Here().SetLook(thing, thing.Steps());
    }
    void LookAt(Cell cell, float height) {
        const Ref<IslandScene> scene = game.Get<IslandStage>().Scene();
        scene->LookAt(scene->PlaceOf(cell), 0, height);
        Frames(0.3);
    }
    const Thing& At(std::uint64_t id) { return *Here().map.Find(id); }

    Screen screen{false, 1280, 720};
};

}

TEST_F(IslandVisit, ShowsHerDigging) {
    ASSERT_TRUE(game.Get<Expeditions>().InPlay().TheIsland());
    Enter();
    Shoot("island-1");
    Tap("bush_2006");
    Frames(2.7);
    Shoot("island-2");
    Frames(0.6);
    Shoot("island-2b");
    Frames(5);
    Shoot("island-3");
    LookAt({15, 12}, 6);
    Shoot("island-4-finder");
    Tap("moveCameraToCharacter");
    Frames(1);
    EXPECT_TRUE(Here().IsFinished(At(2006)));
    game.Get<Pointer>().BackKey();
    Frames(1);
    EXPECT_TRUE(hotel) << "back in the hotel";
}

TEST_F(IslandVisit, ReachesWhatStandsBehindAThingThatIsDone) {
    // Done before Enter, so that the scene is built with the region already open and the balloon
    // finished.
    OpenUpTo("region_5");
    const Thing &balloon = *Here().map.Named("balloon")[0], &flower = At(1121);
    Here().SetLook(balloon, balloon.Steps());
    Here().SetLook(flower, 0);
    Enter();
    game.Get<WalletController>().Payroll({{ItemIds::ExpeditionEnergy, 10}}, {"test"});
    LookAt(flower.cells[0], 6);
    const Ref<IslandScene> scene = game.Get<IslandStage>().Scene();
    const Vec2 place = Layout::OnScreen(*scene->NodeOf(flower)).Centre();
    // Makes sure that the finished balloon really takes the pointer at the flower's middle.
    // Otherwise the tap would reach the flower directly and the test would show nothing.
    ASSERT_EQ(&*Pointer::NodeAt(scenes.Stage(), place), &*scene->NodeOf(balloon));
    Pointer& finger = game.Get<Pointer>();
    finger.Down(place);
    finger.Up(place);
    Frames(0.1);
    EXPECT_TRUE(scene->IsBusy()) << "she is on her way to the flower";
}

TEST_F(IslandVisit, PaysNothingForATapOnTheGroundAboveABush) {
    Enter();
    game.Get<WalletController>().Payroll({{ItemIds::ExpeditionEnergy, 10}}, {"test"});
    const Ref<IslandScene> scene = game.Get<IslandStage>().Scene();
    const Rect bush = Layout::OnScreen(*scene->NodeOf(At(2006)));
    Pointer& finger = game.Get<Pointer>();
    // Both places hit the bush's node, so the node alone cannot decide. The place near the upper
    // edge comes first, because after the tap in the middle she would be busy anyway.
    for (const bool isSeen : {false, true}) {
        const Vec2 place{bush.Centre().x, isSeen ? bush.Centre().y : bush.y + 5};
        ASSERT_EQ(&*Pointer::NodeAt(scenes.Stage(), place), &*scene->NodeOf(At(2006)));
        finger.Down(place);
        finger.Up(place);
        Frames(0.1);
        EXPECT_EQ(scene->IsBusy(), isSeen);
    }
}

TEST_F(IslandVisit, LeadsHomeWhenAnotherSaveComesWhileSheWalks) {
    // Taken before she sets out, so this state knows nothing of the bush or its price.
    const PlayerState before = game.Get<IStateProvider>().State();
    const int energy = game.Get<WalletController>().GetItemCount(ItemIds::ExpeditionEnergy);
    Enter();
    Tap("bush_2006");
    Frames(0.3);
    // The task is kept in a variable while the frames below run.
    Task<bool> taking = game.Get<GameState>().TakeOver(before);
    // Taps on another bush go on for 60 frames of 0.02, so that they also fall into the change
    // from one state to the other.
    for (int frame = 0; frame < 60; ++frame) {
        TapByName(scenes.Stage(), "bush_2005");
        Frames(0.02);
    }
    Frames(3);
    EXPECT_TRUE(hotel);
    EXPECT_EQ(log.text.find("missing"), std::string::npos);
    EXPECT_EQ(game.Get<WalletController>().GetItemCount(ItemIds::ExpeditionEnergy), energy) << "nothing comes back that was never paid";
}

TEST_F(IslandVisit, IsBeautifulByDayAndInTheEvening) {
    OpenUpTo("region_2_1");
    Enter();
    Frames(4);
    const SceneSingleton<IslandEvening> evening;
    for (const bool isLate : {false, true}) {
        // Holds day or evening, so that the pictures do not depend on the hour of the test.
        evening->Hold(isLate);
        LookAt({9, 17}, 7);
        Frames(3);
        Shoot(isLate ? "first-evening" : "first-day");
        LookAt({15, 17}, 7);
        Shoot(isLate ? "bridge-evening" : "bridge-day");
    }
    // Opened while the scene is on the screen, unlike the first region, so the frames that follow
    // give the scene time to show it.
    OpenUpTo("region_5");
    Frames(6);
    for (const bool isLate : {false, true}) {
        evening->Hold(isLate);
        Frames(3);
        LookAt({14, 12}, 16);
        Shoot(isLate ? "whole-evening" : "whole-day");
        LookAt({20, 15}, 7);
        Shoot(isLate ? "meadow-evening" : "meadow-day");
        LookAt({13, 4}, 7);
        Shoot(isLate ? "field-evening" : "field-day");
    }
    // The one thing that is asserted; the rest is for whoever looks at the pictures.
    EXPECT_TRUE(Here().IsRegionOpen("region_5"));
}

TEST(IslandPictures, EveryLookOfTheOtherIslandsIsDrawn) {
    for (const char* skin : {"RoomOne", "LateArrival", "Sandbank"}) {
        const IslandMap map(skin);
        for (const Thing& thing : map.Things())
            for (const std::string& look : thing.looks) EXPECT_FALSE(IslandPicture(look).empty()) << skin << " has no picture of " << look;
    }
}

/// A visit that is one of several in a test.
struct OneVisit : IslandVisit {
    using IslandVisit::IslandVisit;
    // GoogleTest leaves TestBody pure virtual, so a fixture that is created by hand needs one of
    // its own.
    void TestBody() override {}
    int Count(std::string_view item) { return game.Get<WalletController>().GetItemCount(item); }
};

// The first visit is cut off between paying and finishing: its files are copied while she walks,
// and a second visit begins with the copy. The work must then be finished without a new payment,
// and its reward must come once, at five times.
TEST(IslandAfterAKill, AsksNothingTwiceAndPaysFiveTimes) {
    TemporaryFolder left;
    std::uint64_t bush = 0;
    int energy = 0, found = 0;
    CashData reward;
    {
        OneVisit visit;
        visit.Enter();
        visit.Tap("bush_2006");
        visit.Frames(6);
        ASSERT_TRUE(visit.Here().IsRegionOpen("region_01"));
        while (visit.Here().Multiplier() != 5) visit.Here().NextMultiplier();
        // Looks for the fern with the longest way, so that she is still walking when the files are
        // copied; more than three steps are needed for that.
        std::size_t farthest = 0;
        for (const Thing& thing : visit.Here().map.Things())
            if (const std::size_t way = visit.Here().Ways().PathTo(thing).size();
                thing.key == "fern" && visit.Here().DeedFor(thing) == Deed::Work && way > farthest)
                farthest = way, bush = thing.id;
        ASSERT_GT(farthest, 3u);
        const Thing& fern = visit.At(bush);
        // What must be left after the payment: the multiplier of 5 makes the fern cost 5. It is
        // counted before Use, because Use pays at once and not when she arrives.
        energy = visit.Count(ItemIds::ExpeditionEnergy) - 5;
        found = visit.Count("grass");
        visit.game.Get<IslandStage>().Scene()->Use(fern);
        reward = visit.Here().RewardOf(fern);
        EXPECT_EQ(reward.GetItemAmount("grass"), 15);
        EXPECT_EQ(visit.Count(ItemIds::ExpeditionEnergy), energy);
        visit.Frames(1.2);
        ASSERT_FALSE(visit.Here().IsFinished(fern)) << "she is still on her way";
        // Copied while the visit still lives, so that nothing it may write at its end gets into
        // the copy.
        for (const std::string& file : FilesIn(visit.folder / "")) WriteWhole(left / file, ReadWhole(visit.folder / file).value());
    }
    OneVisit visit(left / "");
    EXPECT_TRUE(visit.Here().IsRegionOpen("region_01"));
    visit.Enter();
    EXPECT_EQ(visit.Count(ItemIds::ExpeditionEnergy), energy);
    // The same fern again: this takes up the work that was paid for, so the energy below stays the
    // same and the grass grows by 15 only once.
    visit.game.Get<IslandStage>().Scene()->Use(visit.At(bush));
    visit.Frames(6);
    EXPECT_TRUE(visit.Here().IsFinished(visit.At(bush)));
    EXPECT_EQ(visit.Count(ItemIds::ExpeditionEnergy), energy);
    EXPECT_EQ(visit.Count("grass"), found + 15);
}

TEST(IslandAfterAKill, HasPaidForItsGiftOnce) {
    TemporaryFolder left;
    int energy = 0;
    {
        OneVisit visit;
        // The region is opened and every bush finished before Enter, so that nothing bars the way
        // to the gift.
        visit.OpenUpTo("region_2_1");
        for (const Thing& thing : visit.Here().map.Things())
            if (thing.kind->is == ThingType::bush) visit.Here().SetLook(thing, thing.Steps());
        visit.Enter();
        const Thing& gift = *visit.Here().map.Named("gift_box")[0];
        const Ref<IslandScene> scene = visit.game.Get<IslandStage>().Scene();
        visit.LookAt(gift.cells[0], 4);
        ASSERT_TRUE(scene->NodeOf(gift));
        // What must be there once the gift is open, as it gives 5. Until then the count stays at
        // `energy - 5`.
        energy = visit.Count(ItemIds::ExpeditionEnergy) + 5;
        scene->Use(gift);
        visit.Frames(1);
        visit.Shoot("gift");
        const Ref<TransitionButtonView> film = visit.scenes.Stage().Find<TransitionButtonView>();
        ASSERT_TRUE(film);
        for (int tap = 0; tap < 2; ++tap) TapByName(*film->node, "button");
        // Waits at most 1000 frames of 0.02, and checks before each one that the gift has not paid
        // too early. Closing windows on the way keeps the opening from waiting for a tap.
        for (int frame = 0; frame < 1000 && !visit.Here().IsFinished(gift); ++frame) {
            EXPECT_EQ(visit.Count(ItemIds::ExpeditionEnergy), energy - 5) << "not before it is open";
            visit.Frames(0.02);
            TapByName(visit.scenes.Stage(), "closeButton");
        }
        EXPECT_EQ(visit.Count(ItemIds::ExpeditionEnergy), energy);
        visit.Frames(1.5);
        visit.Shoot("gift-open");
        EXPECT_FALSE(scene->NodeOf(gift));
        for (const std::string& file : FilesIn(visit.folder / "")) WriteWhole(left / file, ReadWhole(visit.folder / file).value());
    }
    OneVisit visit(left / "");
    visit.Enter();
    const Thing& gift = *visit.Here().map.Named("gift_box")[0];
    EXPECT_EQ(visit.Count(ItemIds::ExpeditionEnergy), energy);
    // After the restart the gift offers nothing more to do, so it cannot be opened for a second
    // reward.
    EXPECT_EQ(visit.Here().DeedFor(gift), Deed::Nothing);
    EXPECT_FALSE(visit.game.Get<IslandStage>().Scene()->NodeOf(gift));
}

}
