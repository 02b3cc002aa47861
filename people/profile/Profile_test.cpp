#include "app/GameServices.h"
#include "core/IStateProvider.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"
#include "messages/PlayerState.h"
#include "messages/ProfileState.h"
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "people/profile/GameServerConnectionProvider.h"
#include "people/profile/IconAvatarDataProvider.h"
#include "people/profile/IconConfigDataSet.h"
#include "people/profile/InventedPlayers.h"
#include "people/profile/ProfileController.h"
#include "platform/accounts/CloudAccounts.h"
#include "platform/cloud/FolderSaveServer.h"
#include "platform/server/TestCaller.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletController.h"
#include "tests/AnalyticsRecorder.h"
#include "tests/LoadGameState.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"
#include <gtest/gtest.h>
#include <set>

namespace velmora {

class ProfileRedactorWindow;

namespace {

// A sample of the reward window that holds an avatar next to an ordinary currency.
const WindowSample<PurchaseSuccessPresentWindow> withFace("face", RewardDisplayingModel{
                                                                      .CashData = CashData{{"AvatarFilmStar", 1}, {"CrystalCurrency", 12}},
                                                                      .NeedSkipChest = true});

/// A start of the game with what earlier ones have left.
struct Start {
    Start() {
        game.Get<Scenes>().Stage().rect = {0, 0, 1920, 1080};
        LoadGameState(game);
    }
    void Run(double seconds = 1) {
        // The end is measured on the real clock, while each frame tells the game that a sixtieth
        // of a second has passed. Background work is awaited before each frame, so its results can
        // be taken up in that frame.
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
        }
    }
    void Open() {
        // Marked as done first, or the window would start its lesson when shown.
        Profile().TutorIsComplete();
        game.Get<WindowManager>().ShowWindow(windowType<ProfileRedactorWindow>);
        Run();
    }
    bool Tap(std::string_view button) {
        const bool isTapped = TapByName(game.Get<Scenes>().Stage(), button);
        Run();
        // Tells whether the tap found its button, as it was before the frames in Run.
        return isTapped;
    }
    ProfileController& Profile() { return game.Get<ProfileController>(); }
    Node& Stage() { return game.Get<Scenes>().Stage(); }

    GameServices game;
    // Stands after game because it is built on it; members go in reverse order, so the recorder
    // ends first.
    AnalyticsRecorder told{game};
};

}

TEST(Profile, KeepsANameAtOnceAndAFaceOnlyWhenItIsSaved) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    {
        // The block ends the first game before the second one reads the same folder.
        Start first;
        ProfileController& profile = first.Profile();
        Pointer& pointer = first.game.Get<Pointer>();
        EXPECT_TRUE(profile.UserName().starts_with("Boss_"));
        // The check comes before the win, so it covers zero to five won levels. Only the sixth win
        // opens a face.
        for (int level = 0; level < 6; ++level) {
            EXPECT_FALSE(profile.IsNewAvatar()) << level;
            first.game.Get<ProgressControllerFacade>().CurrentProgress().CompleteLevel(true);
        }
        EXPECT_TRUE(profile.IsNewAvatar("AvatarGrandpa"));

        first.Open();
        first.Tap("AvatarMusician");   // a later level brings it
        // A tap on a locked face shows its tooltip and chooses nothing, so the default stays.
        EXPECT_EQ(profile.AvatarId(), "AvatarHostess");
        EXPECT_TRUE(first.Tap("AvatarGrandpa"));
        EXPECT_EQ(profile.AvatarId(), "AvatarGrandpa");
        // Empties the record, so that the search below sees only what closing the window has told.
        first.told.Take();
        pointer.BackKey();
        first.Run();
        EXPECT_EQ(profile.AvatarId(), "AvatarHostess");
        EXPECT_FALSE(profile.IsNewAvatar());
        // AvatarGrandpa was tried on but not saved, so it counts as no change, and name and
        // priority are told as Null.
        EXPECT_NE(first.told.Take().find(R"("name_changed":false,"ava_changed":false,"name":"Null","priority":"Null")"), std::string::npos);

        first.Open();
        first.Tap("AvatarLady");
        first.Tap("enterUserNameButton");
        Ref<InputField> field = first.Stage().Find<InputField>();
        while (!field->GetText().empty()) pointer.Erase();
        // With an empty field, and below with a name that is refused, there is no save button to
        // tap.
        EXPECT_FALSE(first.Tap("saveButton"));
        pointer.Type("Bit.ch");
        EXPECT_FALSE(first.Tap("saveButton"));
        pointer.Enter();
        EXPECT_TRUE(profile.UserName().starts_with("Boss_"));
        field->Focus();
        // Six letters to erase, as many as were typed in the refused name, which Enter has left in
        // the field.
        for (int i = 0; i < 6; ++i) pointer.Erase();
        // The @ is dropped, and so is everything from the line break on. Anna-Lena has 9
        // characters, so of the ten digits 7 still fit into the limit of 16.
        for (const char* typed : {"Anna", "@", "-Lena\nand what stood below it", "1234567890"}) pointer.Type(typed);
        pointer.Enter();
        EXPECT_EQ(profile.UserName(), "Anna-Lena1234567");
        first.Run();
        first.told.Take();
        EXPECT_TRUE(first.Tap("saveProfileWindowButton"));
        EXPECT_NE(first.told.Take().find(R"("name_changed":true,"ava_changed":true,"name":"AvatarLady","priority":"3")"),
                  std::string::npos);

        auto& wallet = first.game.Get<WalletController>();
        EXPECT_EQ(wallet.GetItemCount("AvatarFilmStar"), 0);
        // Paid out twice, yet the second game must count one: ApplyAvatarReward ignores a face
        // that he already has.
        for (int i = 0; i < 2; ++i) wallet.Payroll(CashData{{"AvatarFilmStar", 1}}, {"test", "test"});
        EXPECT_TRUE(profile.IsNewAvatar("AvatarFilmStar"));
        const auto shown = first.game.Get<UICashDataProvider>().GetItemsVisualData(CashData{{"AvatarFilmStar", 1}});
        EXPECT_EQ(shown.at(0).SpriteBig, "pictures/avatars/film-star");
        first.game.Get<GameState>().ForceSavePlayerState();
        first.Run();
    }
    Start second;
    EXPECT_EQ(second.Profile().UserName(), "Anna-Lena1234567");
    EXPECT_EQ(second.Profile().AvatarId(), "AvatarLady");
    EXPECT_EQ(second.game.Get<WalletController>().GetItemCount("AvatarFilmStar"), 1);
    EXPECT_EQ(second.game.Get<IStateProvider>().State().profile->boughtAvatars.size(), 1u);
    second.Open();
    // A face that can only be won enters the list once it is in boughtAvatars, so finding its
    // button shows that the reward has survived the restart.
    EXPECT_TRUE(second.Tap("AvatarFilmStar"));
}

/// One red pixel is enough.
TEST(Profile, MayHaveThePictureBesideTheHotelInHisCloudButOthersSeeAFaceOfTheGame) {
    TemporaryFolder folder, cloud;
    Folders::SetPersistent(folder / "");
    std::string picture;
    // Each pair of hex digits becomes one byte of the file.
    for (std::string_view digits =
             "89504e470d0a1a0a0000000d4948445200000001000000010802000000907753de0000000c49444154789c63f8dfe0000004"
             "4101c00cd1ed910000000049454e44ae426082";
         !digits.empty(); digits.remove_prefix(2))
        picture += char(std::stoi(std::string(digits.substr(0, 2)), nullptr, 16));
    const std::string own(IconAvatarDataProvider::OwnPictureId);
    // The damaged file comes first, while no good picture has yet been stored in the persistent
    // folder that both passes share.
    for (const bool isWhole : {false, true}) {
        // The first pass cuts off the last 5 bytes. Such a picture must not appear in the list, so
        // the tap fails and the default face remains.
        WriteWhole(cloud / "velmora.png", std::string_view(picture).substr(0, picture.size() - (isWhole ? 0 : 5)));
        Start start;
        FolderSaveServer::Choose(cloud / "", start.game.Get<Preferences>());
        start.game.Get<CloudAccounts>()["GameServices"].TryLogin("test", true);
        start.Run();
        start.Open();
        EXPECT_EQ(start.Tap(own), isWhole);
        start.Tap("saveProfileWindowButton");
        EXPECT_EQ(start.Profile().AvatarId(), isWhole ? own : "AvatarHostess");
        // The same in both passes: even when he wears his own picture, others are given the game's
        // face.
        EXPECT_EQ(start.Profile().CreateAvatarInfo(), AvatarInfo::Local("AvatarHostess"));
        start.game.Get<GameState>().ForceSavePlayerState();
        start.Run();
    }
    // With the file gone from the cloud, the next start must still find the picture among what the
    // earlier one has kept.
    DeleteFile(cloud / "velmora.png");
    Start later;
    EXPECT_EQ(later.Profile().AvatarId(), own);
}

/// One picture that is missing must not keep all events away.
TEST(Avatars, WithoutAPictureAreLeftOutAndSomebodyStandsIn) {
    LogRecorder log;
    TemporaryAssets folder;
    WriteWhole(folder / "avatars/AvatarSetLocal.json", R"({"DefaultAvatarId": "Ann", "avatarsAvatarsConfigs": {
        "Ann": {"iconSpriteRef": "pictures/ann"}, "Bob": {"iconSpriteRef": "pictures/bob"}, "Gone": {"iconSpriteRef": "pictures/gone"}}})");
    // Both sets know Ann, with different pictures. The local one is expected to win below.
    WriteWhole(folder / "avatars/AvatarSetRemote.json", R"({"avatarsAvatarsConfigs": {"Ann": {"iconSpriteRef": "pictures/bob"}}})");
    for (const char* picture : {"ann", "bob"}) WriteWhole(folder / Format("pictures/{0}.json", picture), "{}");
    Container container;
    container.Single<Assets>();
    IconConfigDataSet icons;
    icons.iconProfileMetaDatas = {{.Name = "Ann"}, {.Name = "Bob"}, {.Name = "Gone"}};
    ApplicationConfig<IconConfigDataSet> config(icons);
    container.Single(config);
    container.Single<IconAvatarDataProvider>();
    auto& avatars = container.Get<IconAvatarDataProvider>();
    while (!avatars.AllAvatarsReady()) {
        Background::WaitForAll();
        Loop::Frame(1 / 60.0);
    }
    // Gone is named in the config and in the set, but its picture was never written: it is logged
    // and left out, and loading still comes to an end.
    EXPECT_NE(log.text.find("avatarSet AvatarSetLocal -> sprites for avatar Gone dont loaded"), std::string::npos);
    EXPECT_FALSE(avatars.CheckAvatarIdExists("Gone"));
    EXPECT_EQ(avatars.GetPicture(AvatarInfo::Local("Ann")), "pictures/ann");

    EXPECT_EQ(avatars.GetPicture({AvatarSource::Facebook, {"6"}}), "pictures/ann");   // the same on every device
    EXPECT_EQ(avatars.GetPicture({AvatarSource::Local, {"6"}}), "pictures/bob");
    EXPECT_EQ(avatars.GetPicture({}), "");
}

TEST(Profile, HasNoNameOnTheServerThatNobodyCouldRead) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    TestCaller ada(server, "Ada");
    EXPECT_EQ(ada.Try("common_update_user", UpdateUserPayload{"Ada", "", "en"}), RpcStatus::OK);
    // Blank, invisible, too long or on two lines: each is refused, and the last check makes sure
    // that none of them has replaced the good name.
    for (const char* name : {" ", "\u200b", "\u3000 ", "a name of far more than sixteen letters", "two\nlines"})
        EXPECT_EQ(ada.Try("common_update_user", UpdateUserPayload{name, "", "en"}), RpcStatus::InvalidArgument) << name;
    EXPECT_EQ(ada.Ask<UserInfo>("common_get_user").DisplayName, "Ada");
}

TEST(AvatarInfo, IsKnownToServersAsText) {
    EXPECT_EQ(ProfileAvatarsUtils::GetJson(AvatarInfo::Local("Ann")), R"({"Source":1,"Details":{"Id":"Ann"}})");
    EXPECT_EQ(ProfileAvatarsUtils::GetAvatarInfo(R"({"Source":2,"Details":{"Id":"77"}})"), (AvatarInfo{AvatarSource::Facebook, {"77"}}));
    // Text that cannot be read gives the empty info instead of an error. That includes a blank
    // before the brace and a source number that does not exist.
    for (const char* text : {"", "Ann", " {}", "{", R"({"Source":9})"})
        EXPECT_EQ(ProfileAvatarsUtils::GetAvatarInfo(text), AvatarInfo()) << text;
}

TEST(Profile, OtherPlayersWhoDoNotExistShareNeitherNameNorFaceWithAnybody) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    Start start;
    start.Run();
    start.Profile().SetUserName("Anna", true);
    const int faces = int(start.game.Get<IconAvatarDataProvider>().ReadyAvatarsIds().size());
    ASSERT_GT(faces, 4);
    // Both sets start with the player's own name and face, so an invented player who repeats him
    // fails just like one who repeats another.
    std::set<std::string> names{"Anna"}, avatars{start.Profile().AvatarId()};
    // One face is already taken by the player: with 10 ready faces, 9 invented players can each
    // have their own.
    for (const InventedPlayer& player : InventPlayers(faces - 1)) {
        EXPECT_TRUE(names.insert(player.name).second) << player.name;
        EXPECT_TRUE(avatars.insert(player.avatarId).second) << player.avatarId;
    }
    // Here only the number is checked, since so many cannot all differ.
    EXPECT_EQ(InventPlayers(200).size(), 200u);   // more than there are names
}

}
