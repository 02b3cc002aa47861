/*
 * Tests friend invitations at three levels: the short form of an invitation's id, the server's
 * rules for who counts as an invited friend, and whole games of an inviter and a guest against a
 * local server. The last test saves copies of the guest's disk at awkward moments and starts again
 * from them, to check that rewards are paid once. Games and server keep their data in temporary
 * folders, so one start finds what the earlier one left.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/network/INetworkInfoProvider.h"
#include "engine/Random.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/ui/Clipboard.h"
#include "messages/InvitesState.h"
#include "people/friends/PlayerInviteController.h"
#include "people/friends/PlayerInviteInstallerQuestController.h"
#include "people/friends/PlayerInviteInviterRewardController.h"
#include "people/friends/PlayerInviteLink.h"
#include "people/friends/PlayerInviteServerAdapter.h"
#include "people/friends/PlayerInviteWindows.h"
#include "platform/server/ServerDoor.h"
#include "platform/server/ServerWorld.h"
#include "platform/server/TestCaller.h"
#include "shop/TestShop.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/OnlinePlayer.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

TEST(Friends, KnowAnInvitationByItsShortId) {
    // An id of 16 bytes has 128 bits, and at 6 bits a character it takes 22 characters. The last
    // one carries only 2 bits, which is why the all-ones id ends in a different character.
    for (auto [guid, shortId] : {std::pair("a0a1a2a3-b0b1-c0c1-d0d1-d2d3d4d5d6d7", "o6KhoLGwwcDQ0dLT1NXW1w"),
                                 {"00000000-0000-0000-0000-000000000000", "AAAAAAAAAAAAAAAAAAAAAA"},
                                 {"ffffffff-ffff-ffff-ffff-ffffffffffff", "_____________________w"}}) {
        EXPECT_EQ(UrlFriendlyGuidShortener::TryShorten(guid), shortId);
        EXPECT_EQ(PlayerInviteShortLinkGenerator::FindInvitation(shortId), guid);
        EXPECT_EQ(PlayerInviteShortLinkGenerator::FindInvitation(Format("https://a.example/invitefriends?u={0}&hl=de", shortId)), guid);
    }
    EXPECT_EQ(UrlFriendlyGuidShortener::TryShorten("A0A1A2A3-B0B1-C0C1-D0D1-D2D3D4D5D6D7"), "o6KhoLGwwcDQ0dLT1NXW1w");
    // Besides wrong lengths and a space, this list has an ending in B, which sets bits that belong
    // to no byte; accepting it would give one invitation two spellings.
    for (const char* wrong :
         {"", "AAAAAAAAAAAAAAAAAAAAA", "AAAAAAAAAAAAAAAAAAAAAAA", "AAAAAAAAAAAAAAAAAAAAAB", "AAAAAAAAAAA AAAAAAAAAA", "u="})
        EXPECT_FALSE(PlayerInviteShortLinkGenerator::FindInvitation(wrong)) << wrong;
    for (const char* wrong :
         {"", "a0a1a2a3-b0b1-c0c1-d0d1-d2d3d4d5d6", "a0a1a2a3-b0b1-c0c1-d0d1-d2d3d4d5d6dx", "a0a1a2a3b0b1-c0c1-d0d1-d2d3d4d5d6d7--"})
        EXPECT_FALSE(UrlFriendlyGuidShortener::TryShorten(wrong)) << wrong;
}

TEST(Friends, AreCountedOnceAndOnlyForWhoeverInvitedThem) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    constexpr std::int64_t day = 86400;
    std::int64_t now = 0;
    // The clock is captured by reference, so moving now shifts the time that later calls of all
    // three helpers see.
    const auto call = [&](const std::string& who, const std::string& name, const std::string& link) {
        return TestCaller(server, who, now).Try(name, PlayerInviteNotifyPayload{link});
    };
    const auto linkOf = [&](const std::string& who) {
        return TestCaller(server, who, now).Ask<PlayerInviteCreatePlayerLinkResponse>("create_unique_friend_invites_link").LinkId;
    };
    const auto friendsOf = [&](const std::string& who) {
        return TestCaller(server, who, now).Ask<PlayerInviteCountCompletedPlayerInvitesResponse>("count_completed_friend_invites").Count;
    };
    // Asking for a link makes both of them known to the server as inviters, which a later row
    // relies on.
    const std::string ada = linkOf("Ada"), eve = linkOf("Eve");
    EXPECT_EQ(linkOf("Ada"), ada);
    // Called for its side effect: it makes this player known on day 0, so that by day 30 he is no
    // longer new enough to be invited.
    friendsOf("Old");   // he begins to play

    constexpr const char *comes = "notify_game_installation_by_friend_invite_link", *wins = "notify_friend_invite_completed";
    // The rows run in order on one server and build on each other. The guest's completion is
    // refused on day 0 and accepted on day 30, and repeating it leaves the count at 1.
    struct {
        std::int64_t day;
        const char *who, *name;
        std::string link;
        RpcStatus status;
        int friendsOfAda;
    } calls[] = {
        {0, "Bob", wins, ada, RpcStatus::NotFound, 0},   // he never came
        {0, "Bob", comes, ada, RpcStatus::OK, 0},
        {0, "Bob", comes, ada, RpcStatus::OK, 0},   // the answer was lost
        {0, "Bob", comes, eve, RpcStatus::AlreadyExists, 0},
        {0, "Bob", wins, eve, RpcStatus::NotFound, 0},
        {0, "Ada", comes, ada, RpcStatus::InvalidArgument, 0},
        {0, "Eve", comes, ada, RpcStatus::FailedPrecondition, 0},   // she invites others herself
        {0, "Bob", wins, ada, RpcStatus::FailedPrecondition, 0},    // five levels within no time
        {0, "Cat", comes, "a0a1a2a3-b0b1-c0c1-d0d1-d2d3d4d5d6d7", RpcStatus::NotFound, 0},
        {30, "Old", comes, ada, RpcStatus::FailedPrecondition, 0},
        {30, "Bob", wins, ada, RpcStatus::OK, 1},
        {30, "Bob", wins, ada, RpcStatus::OK, 1},
    };
    for (const auto& [when, who, name, link, status, friendsOfAda] : calls) {
        now = when * day;
        EXPECT_EQ(call(who, name, link), status) << who << " " << name;
        EXPECT_EQ(friendsOf("Ada"), friendsOfAda) << who << " " << name;
    }
}

namespace {

// Sets the count directly, so the sample does not need friends counted by a server.
const PreparedSample<PlayerInviteInviterWindow> withFriends("four friends", [] {
    PlayerInviteInviterRewardController& friends = Inject();
    friends.DebugSetServerCount(4);
});

/// A start of the game, with what earlier ones have left.
struct FriendsGame : OnlinePlayer {
    FriendsGame(const std::string& saves, const std::string& server) : OnlinePlayer(saves, server) {
        game->Get<DependenciesOfOptionalFeatures>().Prepare();
    }
    /// What is left when the game is killed afterwards.
    Disk Save() {
        OnlinePlayer::Save();
        return ReadDisk();
    }
    void GoOffline() { game->Get<INetworkInfoProvider>().SetOverride(OverrideNetworkReachabilityState::NetworkDisabled); }
    void Win(int levels) { game->Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, levels}); }
    bool TapInvite() {
        Node& stage = game->Get<Scenes>().Stage();
        // The stage is laid out before the tap, as the button's place has to be known to hit it.
        // The result is false while the tap finds no button, which lets Invite repeat the call
        // until it succeeds.
        Layout::Arrange(stage, {0, 0, 1920, 1080});
        return TapByName(stage, "inviteLinkButton");
    }
    /// What the button of the bus copies.
    std::string Invite() {
        WaitUntil([this] { return Invites().CanInvite(); });
        game->Get<WindowManager>().ShowWindow<PlayerInviteInviterWindow>("test");
        WaitUntil([this] { return TapInvite(); });
        // The link may reach the clipboard some time after the tap, so Invite waits for one that
        // can be read.
        WaitUntil([] { return PlayerInviteShortLinkGenerator::FindInvitation(Clipboard::Paste()).has_value(); });
        return PlayerInviteShortLinkGenerator::FindInvitation(Clipboard::Paste()).value_or("");
    }
    int Crystals() { return game->Get<WalletController>().Commons.CurrentCrystals(); }

    PlayerInviteController& Invites() { return game->Get<PlayerInviteController>(); }
    PlayerInviteInstallerQuestController& Quest() { return game->Get<PlayerInviteInstallerQuestController>(); }
    PlayerInviteInviterRewardController& Friends() { return game->Get<PlayerInviteInviterRewardController>(); }
};

}

TEST(Friends, AndWhoeverInvitedThemArePaidOnceHoweverTheGamesAreKilled) {
    TemporaryFolder world, ada, bob;
    GameServer server(GameServer::FileIn(world / ""));
    ServerDoor door(server, 0);
    const std::string host = Format("localhost:{0}", door.Port());
    LogRecorder log;
    std::string invitation;
    {
        FriendsGame game(ada / "", host);
        game.Win(5);
        invitation = game.Invite();
        game.Quest().TakeInvitation(invitation);
        EXPECT_EQ(game.Invites().Saved().referrerId, "") << "nobody invites himself";
        game.Save();
    }
    ASSERT_NE(invitation, "");

    int crystals = 0;
    Disk unpaid, unreported;
    {
        Folders::SetPersistent(bob / "");
        GameServices closedAtTheAgreement;
        // Only keeps the invitation, without going on into a game; the next start has to find it
        // on disk.
        closedAtTheAgreement.Get<PlayerInviteReferrerIdParser>().Keep(invitation);
    }
    {
        FriendsGame game(bob / "", host);
        EXPECT_TRUE(game.WaitUntil([&] { return game.Invites().IsInvitedPlayer(); }));
        game.Quest().TakeInvitation(DrawId());
        EXPECT_EQ(game.Invites().Saved().referrerId, invitation) << "the first friend stays";
        game.Quest().ApplyInstallerQuestReward();
        crystals = game.Crystals();
        game.Win(5);
        // This copy has the levels won but the reward not yet asked for again; the one below has
        // the reward but, being offline, no report to the server.
        unpaid = game.Save();
        game.GoOffline();
        for (int press = 0; press < 2; ++press) game.Quest().ApplyInstallerQuestReward();
        EXPECT_EQ(game.Crystals(), crystals + 20);
        unreported = game.Save();
    }
    ServerWorld(GameServer::FileIn(world / "")).Do("UPDATE player SET since = since - 3600");   // his levels have taken their time
    // The first copy must still be paid, the others must not be paid again. The third start
    // repeats the second as if the game had died after telling the server but before saving, so
    // the server hears of the same friend more than once.
    for (const Disk& killed : {unpaid, unreported, unreported}) {
        WriteDisk(killed);
        FriendsGame game(bob / "", host);
        EXPECT_TRUE(game.WaitUntil([&] { return game.Invites().IsAtLeastSoftActive(); }));
        game.Quest().ApplyInstallerQuestReward();
        EXPECT_EQ(game.Crystals(), crystals + 20);
        EXPECT_TRUE(game.WaitUntil([&] { return game.Invites().Saved().isServerNotifiedThatInstallerCompletedInvitation; }));
    }

    // The first start collects 15 for one friend. The later ones load that save and must stay at
    // the same sum, which is why the baseline is read only once.
    for (int start = 0; start < 3; ++start) {
        FriendsGame game(ada / "", host);
        EXPECT_TRUE(game.WaitUntil([&] { return game.Friends().Score() == 1; }));
        if (start == 0) crystals = game.Crystals();
        game.Friends().SaveInviteCountAndApplyReward();
        EXPECT_EQ(game.Crystals(), crystals + 15);
        game.Save();
    }
    EXPECT_EQ(log.errors, 0) << log.faults;
}

}
