/*
 * Plays the game against a cloud that is a plain folder, or a small local web server, and checks
 * which hotel survives on the device and in the cloud. A Device starts the game with its own
 * folder of saves, and its frames are driven by hand; the tests win levels, so that the level
 * tells the hotels apart. Folders and some flags are shared by the whole process, so a test ends
 * one Device before it starts the next. Leave() quits in order, while a Device that is simply
 * destroyed stands for a killed game.
 */
#include "app/GameServices.h"
#include "core/BuildConfigsSettings.h"
#include "core/ISceneLoader.h"
#include "core/IStateProvider.h"
#include "core/device/DeviceInfo.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/settings/IAgreement.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/Digest.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/net/LocalServer.h"
#include "engine/object/Scenes.h"
#include "engine/record/Json.h"
#include "engine/task/Background.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "people/profile/GameServerConnectionProvider.h"
#include "platform/bonuses/BonusesController.h"
#include "platform/client/GameServerAuth.h"
#include "platform/cloud/ConflictWindows.h"
#include "platform/cloud/DownloadController.h"
#include "platform/cloud/FolderSaveServer.h"
#include "shop/OffersController.h"
#include "shop/purchases/LocalStore.h"
#include "shop/purchases/PurchasesController.h"
#include "state/GameState.h"
#include "state/configs/GeneralConfigs.h"
#include "state/files/ProtobufMessageSerialization.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <thread>

namespace velmora {

class SaveProgressWindow;

namespace {

const SaveInfo house{.OpenHotelsCount = 2,
                     .LastHotelLevelCompletedCount = 8,
                     .LastRegionCoinsCount = 12340,
                     .LastLocationName = "Alpenglow",
                     .CrystalsCount = 1280,
                     .Time = 1'767'225'600};
const WindowSample<ConflictWindow> aNewOneAndAnOldOne("", SaveInfo(), house);
// An empty function will do here, because OnConfirm() looks whether there is one before it calls
// it.
const WindowSample<ConfirmConflictWindow> sure("", std::function<void()>(), std::string("Windows/ConfirmConflict/OnDevice"));
const WindowSample<ProgressSyncFailedWindow> unreadable("", std::string("Windows/ProgressSyncFailed/Unreadable"));

int LevelOf(const std::string& file) {
    // -1 is a level that no test expects, so a save that can't be read from the disk fails the
    // comparison instead of passing for a new hotel.
    const std::optional<std::string> bytes = ReadWhole(file);
    return bytes ? GetMaxLevel(*UniversalProtobufMessageParser::Parse<PlayerState>(*bytes)).level : -1;
}

// A base of Device named before GameServices, because bases are built in that order: the folder
// has to be set before the services are there to read from it.
struct Saves {
    explicit Saves(const std::string& folder) { Folders::SetPersistent(folder); }
};

/// The game as it runs on one computer, from its menu on. It ends at once, as a killed one does, unless it was left.
struct Device : Saves, GameServices {
    Device(const std::string& saves, const std::string& cloud) : Saves(saves) {
        // Chosen before the first scene is loaded, so the game finds its cloud already named when
        // the menu comes up.
        FolderSaveServer::Choose(cloud, Get<Preferences>());
        scenes.Load("EntryPoint", true);
        Frames(3);
    }
    ~Device() {
        // Goes through a copy of the list, so that unloading a scene can't change it under the
        // loop.
        for (Node* scene : std::vector(scenes.Loaded())) scenes.Unload(scene->name);
        EventManager::isQuitting = true;
        Frames(0.05);
        Tasks::StopAll();
        // These are static and outlive the device: left as they were, they would reach the game
        // that the same test starts next.
        EventManager::isQuitting = false;
        Clock::SetScale(1);
    }
    // The argument is seconds on Clock::RealNow(), not a number of frames. How many frames fit in
    // depends on the machine, so tests that care about single frames call Frame() themselves.
    void Frames(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) Frame();
    }
    void Frame() {
        // Background work is finished before the frame begins, so what a frame finds done does not
        // hang on the speed of the threads.
        Background::WaitForAll();
        Loop::Frame(1 / 60.0);
        Get<GameState>().Update();
        Layout::Arrange(scenes.Stage(), {0, 0, 1920, 1080});
    }
    // Frames go on until the game says that it has quit, which gives the last save and its upload
    // their time. Without this call the destructor stops the tasks where they are.
    void Leave() {
        Get<ApplicationDisabler>().Quit();
        while (!Get<ApplicationDisabler>().HasQuit()) Frame();
    }

    // Finishes the levels in one go and reports the change once. The 2 seconds after it let the
    // save reach the disk and the cloud before the test looks there.
    void Win(int levels) {
        while (levels--) (*Get<ProgressControllerFacade>()["Core"]).CompleteLevel(true);
        StateChangedEvent::Fire();
        Frames(2);
    }
    // More than a getter: it declares the network reachable and the agreement accepted, asks for
    // the user and runs 2 seconds. Tests also call it just to have the player signed in.
    std::string UserId() {
        Get<INetworkInfoProvider>().SetOverride(OverrideNetworkReachabilityState::NetworkEnabled);
        Get<IAgreement>().ReportAccepted(false);
        Get<GameServerConnectionProvider>().GetUserAsync();
        Frames(2);
        return Get<GameServerAuth>().UserId();
    }
    int Level() { return GetMaxLevel(Get<IStateProvider>().State()).level; }
    int Crystals() { return Get<WalletController>().Commons.CurrentCrystals(); }

    bool IsAsked() const { return windows.IsWindowOpened<ConflictWindow>(); }
    bool IsTold(WindowType what) const { return windows.IsWindowOpened(what); }
    /// Up to the moment when the answer counts.
    void Choose(const char* button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button));
        Frames(1);
        Ref<ConfirmConflictWindow> question = windows.CurrentWindow<ConfirmConflictWindow>();
        // ASSERT leaves only this function, not the test that called it, so the test runs on and
        // may fail again further down.
        ASSERT_TRUE(question);
        const std::string text = question->node->FindNode("text")->box.text;
        Ref<InputField> input = question->node->Find<InputField>();
        // The window shows its code inside a sentence. From the first digit on, five characters
        // are the code: "Type 48213 here" gives "48213". A digit earlier in the text would break
        // this.
        input->Type(text.substr(text.find_first_of("0123456789"), 5));
        // No frame is run after the tap, so a test can still change files between the answer and
        // the frames that carry it out.
        EXPECT_TRUE(TapByName(scenes.Stage(), "confirmBtn"));
    }

    Scenes& scenes = Get<Scenes>();
    WindowManager& windows = Get<WindowManager>();
};

struct Cloud : testing::Test {
    // Stays the first member, as the paths below are made from it. Only the cloud's folder is
    // created here; a test that wants another one to exist makes it itself.
    TemporaryFolder folder;
    const std::string a = folder / "a", b = folder / "b", cloud = folder / "cloud";
    LogRecorder log;
    Cloud() { MakeFolder(cloud); }
    ~Cloud() override {
        if (HasFailure()) std::puts(log.text.c_str());
    }
    // The save comes first in the listing; the file of the small world, once there is one, comes
    // second. at() throws when the cloud is still empty.
    std::string File() const { return cloud + "/" + FilesIn(cloud).at(0); }
};

}

// Follows the hotels of two devices. The first brings level 3 to the cloud, the second takes it
// over and goes on to 5, then both play on alone, to 3 + 4 = 7 and 5 + 1 = 6, before they meet
// again.
TEST_F(Cloud, BringsTheHotelToAnotherDeviceAndAsksWhereBothHaveGoneOn) {
    std::string known;   // as the small world of the game calls him
    {
        Device first(a, cloud);
        EXPECT_FALSE(first.IsAsked());
        EXPECT_EQ(first.Crystals(), 53) << "with the present for who has signed in";
        first.Win(3);
        known = first.UserId();
        EXPECT_NE(known, "");
        first.Leave();
    }
    EXPECT_EQ(LevelOf(File()), 3);
    // The whole file is kept and not just its level: while the question is open, the other device
    // may not change a byte of it.
    const std::string kept = *ReadWhole(File());
    {
        Device killed(b, cloud);
        EXPECT_TRUE(killed.IsAsked());
        killed.Win(1);
        // Closing the question is no answer. It has to come back, and the cloud must be as it was
        // even though a level has been won meanwhile.
        killed.windows.HideAllWindows();
        killed.Frames(3);
        EXPECT_TRUE(killed.IsAsked()) << "again, until there is an answer";
    }
    EXPECT_EQ(*ReadWhole(File()), kept);
    {
        Device second(b, cloud);
        ASSERT_TRUE(second.IsAsked());
        second.Choose("keepTheirs");
        second.Frames(5);
        EXPECT_EQ(second.Level(), 3);
        EXPECT_EQ(second.Crystals(), 53);
        EXPECT_TRUE(second.IsTold(windowType<SuccessSyncWindow>));
        EXPECT_EQ(second.UserId(), known) << "his league, his club and what waits for him have come along";
        second.Win(2);
        second.Leave();
    }
    EXPECT_EQ(LevelOf(File()), 5);

    for (const auto& [saves, levels] : {std::pair(a, 4), std::pair(b, 1)}) {   // both without the network
        Device alone(saves, folder / "away");
        EXPECT_FALSE(alone.IsAsked());
        alone.Win(levels);
        alone.Leave();
    }
    {
        // The cloud still holds the level 5 that this device left there, so its 6 goes up without
        // a question.
        Device second(b, cloud);
        EXPECT_FALSE(second.IsAsked()) << "nobody else has been there";
        second.Leave();
    }
    EXPECT_EQ(LevelOf(File()), 6);
    {
        // This device last saw level 3 there and now finds 6, while it has 7 itself. Both have
        // gone on, so the player must choose.
        Device first(a, cloud);
        ASSERT_TRUE(first.IsAsked());
        first.Choose("keepOurs");
        first.Frames(3);
        EXPECT_FALSE(first.IsAsked());
        EXPECT_TRUE(first.IsTold(windowType<SuccessSyncWindow>));
        EXPECT_EQ(first.Level(), 7);
        first.Leave();
    }
    EXPECT_EQ(LevelOf(File()), 7);
    EXPECT_EQ(log.errors, 0);
}

/// In the middle of the game, from the settings.
TEST_F(Cloud, IsNamedByThePlayerAndLeftAgain) {
    // The temporary is gone at the end of the statement, before the next device sets its own
    // folder.
    Device(a, cloud).Leave();   // another device of his
    const std::string theirs = *ReadWhole(File());
    Device device(b, "");
    device.Win(2);
    // Without a cloud it is 50; the 3 more that are expected below are the present for signing in.
    EXPECT_EQ(device.Crystals(), 50);
    const auto connect = [&](const std::string& path) {
        device.windows.ShowWindow(windowType<SaveProgressWindow>, "test");
        device.Frames(1);
        device.windows.CurrentWindow()->node->Find<InputField>()->SetText(path);
        EXPECT_TRUE(TapByName(device.scenes.Stage(), "connectButton"));
        device.Frames(3);
    };
    connect(folder / "nowhere");
    EXPECT_TRUE(device.IsTold(windowType<SaveProgressWindow>)) << "there is no such folder";
    device.windows.HideAllWindows();
    connect(cloud);
    ASSERT_TRUE(device.IsAsked());
    // Naming the folder must not write to it: what lies there stays until the question is
    // answered.
    EXPECT_EQ(*ReadWhole(File()), theirs);
    device.Choose("keepOurs");
    device.Frames(3);
    EXPECT_EQ(LevelOf(File()), 2);
    EXPECT_EQ(device.Crystals(), 53);

    device.windows.HideAllWindows();
    device.windows.ShowWindow(windowType<SaveProgressWindow>, "test");
    device.Frames(1);
    EXPECT_TRUE(TapByName(device.scenes.Stage(), "disconnectButton"));
    device.windows.HideAllWindows();
    // Would make it level 3 there if the device were still connected; the cloud has to stay at 2.
    device.Win(1);
    device.Leave();
    EXPECT_EQ(LevelOf(File()), 2) << "he has moved out";
}

/// The hotel there stays whole, with its league and its club, until the player has chosen.
TEST_F(Cloud, MayBeAnotherOneWhileASaveIsOnItsWay) {
    const std::string other = folder / "other";
    MakeFolder(other);
    {
        Device first(a, other);
        // Signs the player in, so that a file of the small world is written beside the save. The
        // test needs both files.
        first.UserId();
        first.Leave();
    }
    ASSERT_EQ(FilesIn(other).size(), 2u);
    const auto read = [&](int which) { return *ReadWhole(other + "/" + FilesIn(other).at(which)); };
    const std::string save = read(0), world = read(1);
    Device device(b, "");
    device.UserId();
    const auto choose = [&](const std::string& path) {
        FolderSaveServer::Choose(path, device.Get<Preferences>());
        device.Get<DownloadController>().OnCloudChosen();
    };
    choose(cloud);
    // Stops in the frame in which the save has appeared but its companion has not, the moment at
    // which the cloud is changed. The limit of 600 frames keeps a missing save from hanging the
    // test.
    for (int frame = 0; frame < 600 && FilesIn(cloud).empty(); ++frame) {
        device.Frame();
        // Finishes what this frame has begun to write, so that the loop's condition sees the file
        // before another frame can add the second.
        Background::WaitForAll();
    }
    ASSERT_EQ(FilesIn(cloud).size(), 1u) << "the save is there, the small world follows";
    choose(other);
    device.Frames(3);
    EXPECT_TRUE(device.IsAsked());
    // Neither file may be touched by the upload that was under way to the first folder, nor before
    // there is an answer.
    EXPECT_TRUE(read(0) == save && read(1) == world);
    device.Choose("keepOurs");
    device.Frames(3);
    EXPECT_TRUE(read(0) != save && read(1) != world);
}

/// A cut-off copy, the page of a Wi-Fi that wants a password, a file that has not arrived: no reason to write over it.
TEST_F(Cloud, IsLeftAloneWhereItsCopyIsNoHotelOfThisGame) {
    Device(a, cloud).Leave();
    const std::string file = File(), whole = *ReadWhole(file);
    // damaged is copied before newer is changed, so each of them differs from the good save in one
    // thing only.
    PlayerState newer = *UniversalProtobufMessageParser::Parse<PlayerState>(whole), damaged = newer;
    newer.stateVersion = 1000;
    damaged.progress->regionsMap.OrNew(1).name = "without hotels";
    const struct {
        std::string copy;
        bool isTold;
    } cases[] = {{"<!DOCTYPE html><html><body>Please sign in</body></html>", true},
                 {whole.substr(0, whole.size() / 2), true},
                 {newer.ToBinary(), true},
                 {damaged.ToBinary(), true},
                 {"", false}};
    // The empty copy counts as not yet arrived, so the player isn't told of it, but it must not be
    // written over either.
    for (const auto& [copy, isTold] : cases) {
        WriteWhole(file, copy);
        Device device(b, cloud);
        EXPECT_FALSE(device.IsAsked()) << copy.substr(0, 20);
        EXPECT_EQ(device.IsTold(windowType<ProgressSyncFailedWindow>), isTold) << copy.substr(0, 20);
        device.Win(1);
        device.Leave();
        EXPECT_EQ(*ReadWhole(file), copy);
    }
    // The device keeps its own save through the five rounds and wins one level in each, so none of
    // the refused copies has cost it anything.
    EXPECT_EQ(LevelOf(b + "/save.dat"), 5);

    // Half a save is named as damaged. Once the whole one is there, the next look from the menu
    // must ask as usual and forget the name.
    WriteWhole(file, whole.substr(0, whole.size() / 2));
    Device device(b, cloud);
    EXPECT_EQ(device.Get<DownloadController>().DamagedFile(), file);
    WriteWhole(file, whole);   // all of it has arrived
    device.windows.HideAllWindows();
    EventManager::Fire(StartMenuLoaded());
    device.Frames(2);
    EXPECT_TRUE(device.IsAsked());
    EXPECT_EQ(device.Get<DownloadController>().DamagedFile(), "") << "he would delete a hotel";
}

// Puts a save in XML and one in JSON where the cloud's file was. Each says level 7 both for the
// progress and for its location, and 7 must come out.
TEST_F(Cloud, BringsHotelsOfOlderGames) {
    Device(a, cloud).Leave();
    const std::string file = File();
    for (const char* save : {R"(<root version="31"><progress level="7"><region><location level="7"/></region></progress></root>)",
                             R"({"stateVersion": 42, "socialGooglePlay": {}, "progress": {"levelId": {"level": 7},
                                 "regions": [{"locations": [{"levelId": {"level": 7}}]}]}})"}) {
        WriteWhole(file, save);
        // The second round needs a new device; otherwise level 7 would still be there from the
        // first and prove nothing.
        DeleteFolder(b);
        Device second(b, cloud);
        ASSERT_TRUE(second.IsAsked()) << save;
        second.Choose("keepTheirs");
        second.Frames(5);
        EXPECT_EQ(second.Level(), 7) << save;
    }
}

// Looks at both files between single frames while the other hotel moves in, as a kill could come
// after any of these frames.
TEST_F(Cloud, HoldsOneOfTheTwoHotelsWheneverTheGameIsKilled) {
    {
        Device first(a, cloud);
        first.Win(3);
        first.Leave();
    }
    Device second(b, cloud);
    second.Win(1);
    const std::string theirs = *ReadWhole(File());
    second.Choose("keepTheirs");
    bool hasMovedIn = false;
    // The frame is run in the loop's last part, so the first check comes before the answer has had
    // a frame to work.
    for (int frame = 0; frame < 300; ++frame, second.Frame()) {
        const int level = LevelOf(b + "/save.dat");
        // The file on the device may go from 1 to 3 once and not back. A moment without a file
        // would give -1 and fail too.
        EXPECT_TRUE(level == 3 || (level == 1 && !hasMovedIn)) << "frame " << frame;
        hasMovedIn |= level == 3;
        EXPECT_EQ(LevelOf(File()), 3);
        // After the move the device may save the hotel anew, so from then on only the level in the
        // cloud is compared.
        if (!hasMovedIn) EXPECT_EQ(*ReadWhole(File()), theirs);
    }
    EXPECT_TRUE(hasMovedIn);
}

TEST_F(Cloud, SeesThatAnotherDeviceHasBeenThereMeanwhile) {
    Device(a, cloud).Leave();
    const std::string other = folder / "other";
    MakeFolder(other);
    {
        Device second(b, other);
        second.Win(5);
        second.Leave();
    }
    Device first(a, cloud);
    first.Win(1);
    const std::string theirs = *ReadWhole(other + "/" + FilesIn(other).at(0));
    // Plays the part of another device that has put its level 5 over this one's level 1 while the
    // game is running.
    WriteWhole(File(), theirs);
    first.Win(1);
    // Long enough for the upload of the new level to be tried; it must notice the strange file and
    // leave it alone.
    first.Frames(40);
    EXPECT_EQ(*ReadWhole(File()), theirs);
    EXPECT_FALSE(first.IsAsked());
    EXPECT_EQ(first.Get<DownloadController>().State(), CloudState::Looking) << "the folder is there";
    // Finding the other save is not enough to interrupt the player: the question comes when the
    // main menu is active again.
    EventManager::Fire(MainMenuController_ActiveChanged{.IsActive = true});
    first.Frames(2);
    EXPECT_TRUE(first.IsAsked());
}

TEST_F(Cloud, AsksOnceThoughTheOtherDeviceSavesMeanwhile) {
    std::vector<std::string> saves;
    // Gives two saves of one hotel, at level 2 and at 2 + 1 = 3, to be exchanged in the cloud
    // while the question is open.
    for (int levels : {2, 1}) {
        Device first(a, cloud);
        first.Win(levels);
        first.Leave();
        saves.push_back(*ReadWhole(File()));
    }
    WriteWhole(File(), saves[0]);
    Device second(b, cloud);
    ASSERT_TRUE(second.IsAsked());
    // The question was about level 2 and the cloud now has 3, so "keepOurs" may not overwrite it;
    // the player has to be asked again.
    WriteWhole(File(), saves[1]);
    second.Choose("keepOurs");
    second.Frames(3);
    EXPECT_EQ(*ReadWhole(File()), saves[1]) << "he was not shown the third level";
    EventManager::Fire(StartMenuLoaded());
    second.windows.HideAllWindows();
    second.Frames(3);
    ASSERT_TRUE(second.IsAsked());
    // This time he was shown level 3 before the file went back to 2. He must get the hotel that he
    // has seen.
    WriteWhole(File(), saves[0]);
    second.Choose("keepTheirs");
    second.Frames(5);
    EXPECT_EQ(second.Level(), 3);
}

/// The other device saves on, and only half of that is here when he has chosen.
TEST_F(Cloud, TellsNobodyToDeleteWhatIsStillArriving) {
    {
        Device first(a, cloud);
        first.Win(2);
        first.Leave();
    }
    const std::string whole = *ReadWhole(File());
    Device second(b, cloud);
    ASSERT_TRUE(second.IsAsked());
    // Cut in half only after the question was shown. A game that starts with such a file reports
    // it as damaged; here it was whole a moment ago, so nothing may be said.
    WriteWhole(File(), whole.substr(0, whole.size() / 2));
    second.Choose("keepOurs");
    second.Frames(3);
    EXPECT_FALSE(second.IsTold(windowType<ProgressSyncFailedWindow>));
    EXPECT_EQ(second.Get<DownloadController>().DamagedFile(), "");
}

TEST_F(Cloud, AsksInTheLobbyWhenItComesLate) {
    {
        Device first(a, cloud);
        first.Win(9);
        first.Leave();
    }
    const std::string away = folder / "away";
    // This folder does not exist yet, so the game begins without its cloud and the player gets to
    // level 4.
    Device second(b, away);
    second.Win(4);
    // Loading goes on only while frames are run, so the loop runs them until the task is done.
    for (Task<> loading = second.Get<ISceneLoader>().LoadScene("OldNewYork"); !loading.IsDone();) second.Frame();
    // The cloud turns up under the name the game was given, in the middle of a hotel. No question
    // may come there, nor later over another open window.
    MoveFile(cloud, away);
    second.Frames(5);
    EXPECT_FALSE(second.IsAsked());
    EventManager::Fire(MainMenuController_ActiveChanged{.IsActive = true});   // he comes back from a level
    second.Frames(1);
    EXPECT_FALSE(second.IsAsked()) << "today's present is still open";
    second.windows.HideAllWindows();
    second.Frames(3);
    ASSERT_TRUE(second.IsAsked());
    second.Choose("keepTheirs");
    second.Frames(10);
    EXPECT_EQ(second.Level(), 9);
    EXPECT_TRUE(second.scenes.Find("RestartScene"));
    EXPECT_TRUE(second.IsTold(windowType<SuccessSyncWindow>));
    EXPECT_EQ(log.errors, 0) << log.faults;
}

// The same rules with a web server as the cloud. kept is what the server holds, sent the last
// request to read it, and isHere = false makes it answer with a web page instead.
TEST_F(Cloud, MayBeAServerOfThePublisher) {
    std::string kept, sent;
    bool isHere = true;
    const std::string user = "GP_" + DeviceUser();
    LocalServer server{{{"getByFbId/" + user + "?state_version=" + std::to_string(GeneralConfigs::StateVersion),
                         [&](const std::string& request) {
                             sent = request;
                             if (!isHere) return LocalServer::Reply("<html>Please sign in</html>");
                             // Nothing saved yet is answered with 404, which the game must take
                             // for an empty cloud and not for a failure, or the first save would
                             // not go up.
                             if (kept.empty()) return LocalServer::Reply("", "404 Not Found");
                             return LocalServer::Reply(R"({"status": "ok", "data": {"id": "1", "data": ")" + kept + R"("}})");
                         }},
                        {"set?state_version=" + std::to_string(GeneralConfigs::StateVersion), [&](const std::string& request) {
                             // The body begins after the empty line that ends the headers; the 4
                             // skips its two line ends.
                             const JsonDocument body(request.substr(request.find("\r\n\r\n") + 4));
                             EXPECT_EQ(body.Root()["fbId"].GetText(), user);
                             kept = body.Root()["data"].GetText();
                             return LocalServer::Reply("{}");
                         }}}};
    const auto wait = [](Device& device) {
        // The server answers over a real connection, so each frame sleeps a millisecond to leave
        // it time.
        for (double end = Clock::RealNow() + 5; Clock::RealNow() < end; device.Frame())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    };
    const auto use = [&](Device& device) {
        auto& build = device.Get<BuildConfigsSettings>();
        build.SaveURL = server / "";
        build.SaveURL.pop_back();
        build.ServerKey = "key";
        // The menu was already loaded in the constructor, before the server's address was set, so
        // the event makes the game look again.
        EventManager::Fire(StartMenuLoaded());
        wait(device);
    };
    {
        Device first(a, "");
        use(first);
        // The request must carry the MD5 of the user's name followed directly by the key, in hex.
        EXPECT_NE(sent.find("token: " + ToHex(Md5(user + "key"))), std::string::npos) << sent;
        first.Win(2);
        first.Leave();
    }
    EXPECT_EQ(GetMaxLevel(*UniversalProtobufMessageParser::ParseText<PlayerState>(kept)).level, 2);
    const std::string before = kept;
    // The page has no save in it: the device may neither ask about it nor take the server for
    // empty and upload its own hotel.
    isHere = false;
    {
        Device away(b, "");
        use(away);
        EXPECT_FALSE(away.IsAsked());
        away.Leave();
    }
    EXPECT_EQ(kept, before);
    isHere = true;
    Device second(b, "");
    use(second);
    ASSERT_TRUE(second.IsAsked());
    // The server goes away between question and answer, so the player's choice can't be carried
    // out and he must be told.
    isHere = false;
    second.Choose("keepOurs");
    wait(second);
    EXPECT_TRUE(second.IsTold(windowType<ProgressSyncFailedWindow>)) << "it is not safe there yet";
    EXPECT_EQ(kept, before);
}

/// All or nothing: where the save can't be written, the player goes on with what he had.
TEST_F(Cloud, LeavesThePlayerHisHotelWhereTheOtherCanNotMoveIn) {
    {
        Device first(a, cloud);
        first.Win(3);
        first.Leave();
    }
    Device second(b, cloud);
    second.Win(1);
    second.Choose("keepTheirs");
    DeleteFile(b + "/save.dat");
    // A folder with something in it takes the place of the save, so the file can be neither
    // written nor renamed onto it.
    MakeFolder(b + "/save.dat/in the way");
    second.Frames(5);
    EXPECT_EQ(second.Level(), 1);
    // The game has to be running again with the old hotel, not stuck halfway between the two.
    EXPECT_TRUE(second.Get<GameState>().ControllersPostLoaded());
    EXPECT_TRUE(second.IsTold(windowType<ProgressSyncFailedWindow>));
    EXPECT_EQ(LevelOf(File()), 3);
    DeleteFolder(b + "/save.dat");
    // With the way free again, level 1 + 1 = 2 is saved: the failed move has not stopped later
    // saves.
    second.Win(1);
    EXPECT_EQ(LevelOf(b + "/save.dat"), 2);
}

/// The other device never hears of the payment, nor of the gift: they come while the player is still to choose.
TEST_F(Cloud, BringsWhatIsPaidLaterAndGiftsIntoTheHotelThatStaysAndOnlyOnce) {
    for (const char* choice : {"keepTheirs", "keepOurs"}) {
        // The choice is part of the folder names, so the second round finds nothing of the first.
        const std::string mine = a + choice, others = b + choice, shared = cloud + choice;
        MakeFolder(shared);
        int price = 0;
        {
            Device first(mine, shared);
            OffersController& offers = first.Get<OffersController>();
            // Takes the first offer that costs real money and brings crystals, so the payment can
            // be read off their number. The test relies on there being one.
            const auto pack = std::ranges::find_if(
                offers.Offers(), [&](const OfferPtr& each) { return each->IsInApp() && offers.Reward(*each).GetCrystals() > 0; });
            first.Get<PurchasesController>().InitiatePurchase(*pack, {"test"});
            price = offers.Reward(**pack).GetCrystals();
            first.Frames(1);
            // Leaves the payment open. It is to arrive at a later start, when there are two hotels
            // it could go to.
            EXPECT_TRUE(TapByName(first.scenes.Stage(), "laterButton"));
            first.Frames(1);
            first.Leave();
        }
        {
            Device second(others, shared);
            // Puts a hotel into the cloud that knows nothing of the payment, which gives the first
            // device something to choose from.
            second.Choose("keepOurs");
            second.Frames(2);
            second.Leave();
        }
        {
            WriteWhole(mine + "/server_data.json", R"({"Bonuses": {"1": {"code": "I=RocketBooster", "cnt": "1"}}})");
            Device first(mine, shared);
            BonusesController& gifts = first.Get<BonusesController>();
            // The gift is taken by the hotel on this device before it is settled whether that
            // hotel stays.
            for (const auto& [window, gift] : gifts.GetBonuses(false)) gifts.GainBonus(gift);
            EXPECT_TRUE(gifts.GetBonuses(false).IsEmpty());
            first.Choose(choice);
            first.Frames(2);
            EventManager::Fire(LoadingHotelComplete());   // until then the store keeps the payment
            first.Frames(5);
            // With "keepOurs" the hotel that got the gift stays, so it is used up. With
            // "keepTheirs" that hotel is gone, and the gift must be on offer again.
            EXPECT_EQ(gifts.GetBonuses(false).IsEmpty(), choice == std::string("keepOurs")) << "else he can take it once more";
            EXPECT_EQ(first.Crystals(), 53 + price) << choice;
            EXPECT_TRUE(first.Get<LocalStore>().RestorePurchases().empty()) << choice;
            first.Leave();
        }
        // One more start must not add the price again.
        EXPECT_EQ(Device(mine, shared).Crystals(), 53 + price) << choice;
    }
}

}
