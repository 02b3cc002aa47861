/*
 * Plays the expedition scripts in a running game and checks that nothing stays locked afterwards.
 * ScriptedPlayer goes over a bare island of boxes frame by frame, answers what a lesson or window
 * shows and else does random work, while FirstVisit goes through the loaded scene and can take
 * pictures. Progress is read from the flags that scripts leave on the expedition. The loops that
 * wait for a script are bounded by a number of rounds, so one that hangs makes its test fail
 * instead of running forever.
 */
#include "core/SceneSingleton.h"
#include "engine/Random.h"
#include "engine/draw/Screen.h"
#include "engine/file/File.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include "expedition/TestIsland.h"
#include "expedition/scene/IslandScene.h"
#include "expedition/scripts/ExpeditionTutorialController.h"
#include "expedition/scripts/ExpeditionTutorialsRegistrar.h"
#include "expedition/windows/ExpeditionCraftWindow.h"
#include "expedition/windows/ExpeditionUpgradeWindow.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorScreen.h"
#include "shop/TestShop.h"
#include "state/files/StateSaveBlockHolder.h"
#include "tests/LiveEvents.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// An island without pictures: each thing is a box, and whatever one taps is done in half a second.
class PlainIsland : public IslandScene {
public:
    Island& TheIsland() const override { return *island; }
    Ref<Node> NodeOf(const Thing& thing) const override {
        // Open makes the box once, but a thing whose look is empty right now gives no node, as if
        // it weren't there.
        const auto found = nodes.find(&thing);
        return found == nodes.end() || island->Look(thing).empty() ? Ref<Node>() : found->second;
    }
    Ref<Node> Character() const override { return node; }
    Vec2 PlaceOf(Cell cell) const override { return {cell.x * 40.f, cell.y * 40.f}; }
    std::string PictureOf(const Thing&, const std::string&) const override { return ""; }
    Task<> LookAt(Vec2, float seconds, float) override { return Move(seconds); }
    Task<> LookAt(const Thing&, float seconds, float) override { return Move(seconds); }
    void PointOut(const Thing&) override {}
    Task<bool> Go(Cell cell) override {
        co_await Seconds(0.3);
        island->StandAt(cell);
        co_return true;
    }
    bool IsBusy() const override { return !working.IsDone(); }
    void Use(const Thing& thing) override {
        // Listeners hear of the tap before the work begins; IsBusy then stays true until Work has
        // finished.
        OnTapped(&thing);
        working = Work(thing.id);
    }
    void Select(const Thing&) override {}
    void Allow(std::vector<const Thing*> only) override { allowed = std::move(only); }
    void SetInterfaceShown(bool shown) override { isInterfaceShown = shown; }

    void Open(Island& shown) {
        island = &shown;
        for (const Thing& thing : shown.map.Things()) {
            Node& box = node->AddChild(thing.key);
            box.box.size = {40, 40};
            // Keyed by address, so the things must stay where they are in memory as long as this
            // scene shows them.
            nodes[&thing] = &box;
        }
    }
    // An empty list means no restriction, not that nothing may be tapped.
    bool MayTap(const Thing& thing) const { return allowed.empty() || std::ranges::count(allowed, &thing) > 0; }

    std::vector<const Thing*> allowed;
    bool isInterfaceShown = true;

private:
    void OnCreate() override {}
    void OnUpdate() override {}
    Task<> Move(float seconds) { co_await Seconds(seconds); }
    // Takes the id by value, which the coroutine keeps in its own frame across the waits. Work
    // that can't be paid ends without a change.
    Task<> Work(std::uint64_t id) {
        const Thing& thing = *island->map.Find(id);
        if (island->DeedFor(thing) == Deed::Craft) co_await windows.ShowWindowCoroutine<ExpeditionCraftWindow>("test", id);
        if (island->DeedFor(thing) == Deed::Upgrade) co_await windows.ShowWindowCoroutine<ExpeditionUpgradeWindow>("test", id);
        if (!island || !island->Pay(thing)) co_return;
        co_await Seconds(0.5);
        // The island can go away during the half second, and then the change is left out.
        if (island) island->Change(thing);
    }

    Ref<Island> island;
    std::map<const Thing*, Ref<Node>> nodes;
    Task<> working;
    WindowManager& windows = Inject();
};

/// Somebody who does what he is shown, and else whatever comes to his mind.
struct ScriptedPlayer {
    ScriptedPlayer(const std::string& saves, const ExpeditionListDataSet& list) : given(list), player(saves) {
        screen = Templates::Make("tutorial/TutorScreen", stage).Get<TutorScreen>();
        stage.box.flow = Flow::Stack;
        player.game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 2, 12});
        player.Play(1.5);
        player.Pay({{ItemIds::ExpeditionEnergy, 500}});
        Enter();
    }
    // Also used to come back after Leave. The scene is opened and handed to IslandStage before the
    // controller is added, so that the scripts find an island when they start. The new node is
    // added after the lesson screen, which is therefore brought to the front again at the end.
    void Enter() {
        Node& place = stage.AddChild("island");
        place.box.flow = Flow::Free;
        scene = &place.Add<PlainIsland>();
        scene->Open(player.Here());
        player.game.Get<IslandStage>().SetScene(&*scene);
        Templates::Make("widgets/IslandHud", place);
        scripts = &place.Add<ExpeditionTutorialController>();
        screen->node->BringToFront();
    }
    // The controller of the scripts sits on the same node as the scene, so this cuts off whatever
    // script is running.
    void Leave() { scene->node->Destroy(); }

    void Frame() {
        // Background work is finished first, so that what a frame does doesn't depend on the speed
        // of threads.
        Background::WaitForAll();
        Loop::Frame(0.25);
        player.game.Get<GameState>().Update();
        if (screen->IsShown() || windows.IsBusy()) Layout::Arrange(stage, {0, 0, 1920, 1080});
    }
    /// False: nobody has shown him anything.
    bool DoAsShown() {
        if (screen && screen->IsShown()) {
            if (!TapByName(stage, "hole")) screen->Click();
            return true;
        }
        const Ref<WindowController> window = windows.CurrentWindow();
        if (!window) return false;
        // Only a shown window counts a look, and he acts on every fourth: looks 1 to 3 return
        // true, which keeps the caller from doing other work, and the 4th presses the first button
        // that can be tapped or else hides the window.
        if (!window->IsShown() || ++looks % 4 != 0) return true;
        for (const char* button : {"buttonNext", "payButton", "makeButton"})
            if (TapByName(*window->node, button)) return true;
        window->Hide();
        return true;
    }
    /// There is a lesson for this, too.
    bool IsTired() {
        Expedition& here = player.Main();
        if (!here.GetFlag("OpeningNewZoneCutscene") || here.GetFlag("ExpeditionTutorialExitInLobby")) return false;
        // Empties the energy between two points of the story. True also tells the caller to do
        // nothing else in this round, and that goes on until the exit lesson has set its flag.
        player.wallet.Debit({{ItemIds::ExpeditionEnergy, player.Count(ItemIds::ExpeditionEnergy)}}, {"test"});
        return true;
    }
    /// Until this script runs. He does all that he is shown before.
    void Until(const std::string& script) {
        const auto& running = player.game.Get<ExpeditionTutorialsRegistrar>();
        for (int i = 0; i < 400 && !running.ContainsActiveTutorial(script); ++i) {
            Frame();
            // Asked straight after the frame and before DoAsShown, so the script is caught before
            // he answers anything it shows.
            if (running.ContainsActiveTutorial(script)) return;
            DoAsShown();
            player.Listen();
        }
        ADD_FAILURE() << script << " hasn't come";
    }
    void DoAnything() {
        Island& island = player.Here();
        std::vector<const Thing*> work;
        for (const Thing& thing : island.map.Things()) {
            const Deed deed = island.DeedFor(thing);
            if (!scene->MayTap(thing)) continue;
            if (deed == Deed::Work || deed == Deed::Upgrade) work.push_back(&thing);
            if (deed == Deed::Read) island.Read(thing);
            if (deed == Deed::Collect) island.Collect(thing);
            if (deed == Deed::Craft) Craft(thing);
        }
        if (work.empty()) return;
        for (int i = 0; i < 4; ++i) {   // quicker than she could walk
            // The same thing may be drawn twice. What is missing for its price is paid in first,
            // and where Pay still refuses, nothing changes.
            const Thing& next = *random.ElementOf(work);
            player.Pay(player.game.Get<ExpeditionStock>().Missing(island.PriceOf(next)));
            if (island.Pay(next)) island.Change(next);
        }
    }
    void Craft(const Thing& station) {
        if (random.Int(0, 5) > 0) return;
        Island& island = player.Here();
        for (const CraftData* recipe : island.Recipes(station)) {
            player.Pay(player.game.Get<ExpeditionStock>().Missing(island.PriceOf(*recipe)));
            island.Start(station, *recipe);
        }
        island.isHurryFree = true;
        // Take is tried only where Hurry has returned false, and the loop ends when both do.
        while (island.Hurry(station, 0) || island.Take(station, 0)) {}
        island.isHurryFree = false;
    }
    void ExpectAllIsFree() const {
        EXPECT_FALSE(ScreenLock::IsAny());
        EXPECT_FALSE(screen->IsShown());
        EXPECT_TRUE(scene->isInterfaceShown);
        EXPECT_TRUE(scene->allowed.empty());
        EXPECT_EQ(player.game.Get<ActivityBlockers>().ids, std::vector<std::string>());
        EXPECT_FALSE(player.game.Get<StateSaveBlockHolder>().IsLocked());
    }

    // The order of these members matters, as they are built from top to bottom: the data come
    // before the player who starts the game, and stage and windows are then taken from that game.
    // The player is mutable because the const ExpectAllIsFree has to reach into it.
    GivenData<ExpeditionListDataSet> given;
    mutable IslandPlayer player;
    Node& stage = player.game.Get<Scenes>().Stage();
    WindowManager& windows = player.game.Get<WindowManager>();
    Ref<TutorScreen> screen;
    Ref<PlainIsland> scene;
    Ref<ExpeditionTutorialController> scripts;
    // A fixed seed, so that his choices can be repeated from run to run.
    Random random{1};
    int looks = 0;
};

ExpeditionListDataSet Only(const std::string& file, const std::string& event) {
    ExpeditionListDataSet list;
    // For example, RoomOne gives Configs/ExpeditionRoomOne.
    list.expeditionMainInfos.push_back({.ConfigPath = "Configs/Expedition" + file, .EventId = event});
    return list;
}

}

TEST(IslandScripts, AllPlayToTheirEnd) {
    for (const auto& [file, event] : {std::pair("RoomOne", "room_one"), {"LateArrival", "late_arrival"}, {"Sandbank", "sandbank"}}) {
        SCOPED_TRACE(file);
        if (!IsThere(Folders::Assets() + "/scenes/" + file + ".json")) continue;   // nobody can go there yet
        TemporaryFolder folder;
        ScriptedPlayer him(folder / "", Only(file, event));
        ASSERT_TRUE(him.player.Main().TheIsland());
        const DataFile<ExpeditionScripts> scripts(file);
        ASSERT_TRUE(scripts);
        const auto isPlayed = [&](const ExpeditionScript& each) {
            const bool isOfTasks = each.id == "ExpeditionTutorialCompendium" || each.id == "ExpeditionTutorialBattlePass";
            return him.player.Main().GetFlag(each.id) || isOfTasks;   // an island has a list of them or a logbook
        };
        for (int i = 0; i < 3000 && !std::ranges::all_of(scripts->scripts, isPlayed); ++i) {
            him.Frame();
            // DoAsShown comes first because it answers what is on the screen, IsTired last because
            // it spends the energy and may do so only when nothing else is going on.
            if (him.DoAsShown() || him.scene->IsBusy() || ScreenLock::IsAny() || him.IsTired()) continue;
            him.player.Listen();
            him.DoAnything();
        }
        for (const ExpeditionScript& each : scripts->scripts) EXPECT_TRUE(isPlayed(each)) << each.id;
        // Gives the last script time to let go of its locks before they are checked.
        for (int i = 0; i < 20; ++i) him.Frame();
        him.ExpectAllIsFree();
    }
}

TEST(IslandScripts, LeaveNothingLockedWhenTheyAreCutOffAndComeAgain) {
    TemporaryFolder folder;
    {
        // This player lives only in the inner block, so his game is torn down before the next one
        // opens the same folder.
        ScriptedPlayer him(folder / "", Only("RoomOne", "room_one"));
        him.Until("ExpeditionDestructionObject");
        EXPECT_TRUE(ScreenLock::IsAny());
        EXPECT_TRUE(him.player.game.Get<StateSaveBlockHolder>().IsLocked());
        him.Leave();
        him.Frame();
        him.Enter();
        him.ExpectAllIsFree();
        EXPECT_FALSE(him.player.Main().GetFlag("ExpeditionDestructionObject"));

        him.Until("ExpeditionDestructionObject");
        // Only frames pass here and no lesson is answered, so the save lock has to go without the
        // player's help.
        for (double end = Clock::RealNow() + 301; Clock::RealNow() < end;) him.Frame();
        EXPECT_FALSE(him.player.game.Get<StateSaveBlockHolder>().IsLocked()) << "he has gone for lunch";
        // The bush goes while the script has not set its flag, so the next game starts with the
        // work done and the flag missing.
        him.player.Work(2006);   // the bush that it is about
        him.player.Play(1.5);
    }
    ScriptedPlayer him(folder / "", Only("RoomOne", "room_one"));
    ASSERT_FALSE(him.player.Main().GetFlag("ExpeditionDestructionObject")) << "the game was killed";
    him.Until("OpeningFirstZoneCutscene");
    EXPECT_TRUE(him.player.Main().GetFlag("ExpeditionDestructionObject")) << "its bush is gone, and the story goes on";
    EXPECT_TRUE(him.player.Main().GetFlag("EnergyBarActive")) << "what the others rely on";
}

namespace {

/// A new player on the real island. With SHOTS=FOLDER a picture of each step stays there.
struct FirstVisit : StartedGame {
    FirstVisit() {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
        CloseCalendar();
        Frames(3);
        LoadScene("RoomOne");
    }
    void Shoot() {
        // Numbers start at 100, so that the names sort in the order of play: visit-100, then
        // visit-101.
        if (const char* folder = std::getenv("SHOTS"))
            picture.SaveScreenshot(scenes.Stage(), Format("{0}/visit-{1}.png", folder, 100 + shots++));
    }
    /// He does what he is shown, until this script is over.
    void PlayTo(const std::string& script) {
        for (int i = 0; i < 200 && !Here().GetFlag(script); ++i) {
            Frames(0.5);
            const bool isShown = screen && screen->IsShown();
            if (isShown || windows.CurrentWindow()) Shoot();
            // The else is also reached when the hole was tapped, so it asks for !isShown again;
            // otherwise one round could answer both the lesson and a window.
            if (isShown && !TapByName(scenes.Stage(), "hole")) screen->Click();
            else if (!isShown && windows.CurrentWindow()) TapByName(scenes.Stage(), "buttonNext");
        }
        EXPECT_TRUE(Here().GetFlag(script));
    }
    Expedition& Here() { return game.Get<Expeditions>().main; }

    WindowManager& windows = game.Get<WindowManager>();
    SceneSingleton<TutorScreen> screen;
    Screen picture{false, 1280, 720};
    int shots = 0;
};

}

TEST_F(FirstVisit, BeginsWithABush) {
    PlayTo("ExpeditionDestructionObject");
    EXPECT_TRUE(Here().TheIsland()->IsRegionOpen("region_01"));
    PlayTo("ExpeditionCraft");
    if (!std::getenv("SHOTS")) return;
    Here().SetFlag("HintCutDownBushCutscene");
    Here().SetFlag("OpeningNewZoneCutscene");
    game.Get<WalletController>().Payroll({{"grass", 200}, {"stick", 200}}, {"test"});
    PlayTo("ExpeditionTutorialBattlePass");
}

/// On another device the player had not been here yet.
TEST_F(FirstVisit, LeavesNothingLockedWhenAnotherSaveComes) {
    // A copy taken before anything is played, so it still holds the early state when it is handed
    // to TakeOver.
    const PlayerState before = game.Get<IStateProvider>().State();
    PlayTo("FirstCutscene");
    for (int i = 0; i < 60 && !(screen && screen->IsShown()); ++i) {
        Frames(0.5);
        if (windows.CurrentWindow()) TapByName(scenes.Stage(), "buttonNext");
    }
    ASSERT_TRUE(screen->IsShown()) << "the first arrow";
    Task<bool> taking = game.Get<GameState>().TakeOver(before);
    Frames(3);
    ASSERT_TRUE(taking.IsDone());
    EXPECT_FALSE(game.Get<ExpeditionTutorialsRegistrar>().IsActiveAnyTutorial());
    EXPECT_FALSE(Here().GetFlag("ExpeditionDestructionObject")) << "the other save knows nothing of it";
}

namespace {

/// Nothing else shows in the lobby.
struct IslandPostcard : QuietLobby, StartedGame {
    // QuietLobby stands first among the bases, so it is set up before StartedGame is.
    IslandPostcard() : QuietLobby({"LevelStarter"}) {}
};

}

/// It is forty years late.
TEST_F(IslandPostcard, ShowsTheWayToTheIslandOnce) {
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
    Frames(3);
    SceneSingleton<ExpeditionMainLobbyTutorial> lesson;
    SceneSingleton<TutorScreen> screen;
    ASSERT_TRUE(lesson);
    // The first round must show something and the second must end without showing anything. The
    // second is left out when the first has led away and the lesson is gone.
    for (const bool isNew : {true, false}) {
        Task<> postcard = lesson->Play();
        int heard = 0;
        for (int i = 0; i < 40 && !postcard.IsDone(); ++i) {
            Frames(0.5);
            if (!screen->IsShown()) continue;
            ++heard;
            if (const char* folder = std::getenv("SHOTS"))
                Screen(false, 1280, 720).SaveScreenshot(scenes.Stage(), Format("{0}/postcard-{1}.png", folder, heard));
            if (!TapByName(scenes.Stage(), "hole")) screen->Click();
        }
        EXPECT_TRUE(postcard.IsDone());
        EXPECT_EQ(heard > 0, isNew);
        Frames(3);
        if (!lesson) break;   // he is on the island
    }
    EXPECT_TRUE(game.Get<Expeditions>().main.GetFlag("ExpeditionMapStartEventTutorial_room_one"));
}

}
