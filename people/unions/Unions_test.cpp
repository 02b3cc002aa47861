/*
 * Plays unions from two sides. An Other sends calls to the GameServer directly, while a Hotelier
 * runs a whole game that reaches the same server through a ServerDoor. The UnionServer tests use
 * the first way only; the Unions tests mix both, so that somebody can act while a player's game is
 * closed. The server's file and each player's save lie in separate temporary folders, and a second
 * Hotelier on the same folder is the same player after a restart. Resetting the door cuts the
 * games off but leaves the server working, which is how a lost answer is played.
 */
#include "engine/LogRecorder.h"
#include "engine/file/TemporaryFolder.h"
#include "people/profile/GameServerConnectionProvider.h"
#include "people/unions/InventedUnions.h"
#include "people/unions/TestUnion.h"
#include "platform/server/ServerDoor.h"
#include <gtest/gtest.h>

namespace velmora {

// One long story in which each step needs the state that the steps before it have left: requests,
// a gift, a change of leader, an invitation, and the end of the union.
TEST(UnionServer, LetsOnlyLeadersRuleAndNobodyGiveTwice) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    Other ada(server, "Ada"), bob(server, "Bob"), eve(server, "Eve");
    // With false the union is closed: a join only leaves a request in joinRequestOut, and
    // membership waits for the leader's answer.
    const std::string home = ada.Create("Porters", false).own.own.ID;
    ASSERT_FALSE(home.empty());
    for (Other* each : {&bob, &eve}) EXPECT_EQ(each->Try("union_join", JoinUnionPayload{home, 0, 5}), RpcStatus::OK);
    EXPECT_EQ(bob.State().joinRequestOut.asked.ID, home);
    EXPECT_TRUE(bob.State().own.own.ID.empty());
    // Bob is in no union yet, so he fails for want of a seat and not for want of rank. As a plain
    // member he gets PermissionDenied for the same call further down.
    EXPECT_EQ(bob.Try("union_answer_join_request", AnswerJoinRequestPayload{bob.id, true}), RpcStatus::FailedPrecondition);
    EXPECT_EQ(ada.Try("union_answer_join_request", AnswerJoinRequestPayload{bob.id, true}), RpcStatus::OK);
    // An answer uses the request up, so the same answer again finds nothing.
    EXPECT_EQ(ada.Try("union_answer_join_request", AnswerJoinRequestPayload{bob.id, true}), RpcStatus::NotFound);

    EXPECT_EQ(bob.Try("union_ask_assist", RequestAssistPayload{}), RpcStatus::OK);
    // One open request at a time: the second is refused while the first still stands.
    EXPECT_EQ(bob.Try("union_ask_assist", RequestAssistPayload{}), RpcStatus::FailedPrecondition);
    const std::string request = bob.State().unionAssists.requests.at(0).requestID;
    EXPECT_EQ(ada.Try("union_give_assist", GiveAssistPayload{request}), RpcStatus::OK);
    // A gift has an id of its own. Giving names the request, taking names the gift.
    const std::string life = bob.State().unionAssists.pendingAssists.at(0).ID;

    // The rows run from top to bottom on one server and must keep their order. Bob's list with the
    // same life twice is refused as a whole, so the life is still there for the next row, which
    // takes it; the row after that gets AlreadyExists. Once Ada has handed the union to Bob, her
    // own update and kick turn into PermissionDenied.
    struct {
        Other& who;
        std::string call, asked;
        RpcStatus status;
    } calls[] = {
        {ada, "union_give_assist", ToJson(GiveAssistPayload{request}), RpcStatus::AlreadyExists},
        {bob, "union_give_assist", ToJson(GiveAssistPayload{request}), RpcStatus::FailedPrecondition},
        {eve, "union_give_assist", ToJson(GiveAssistPayload{request}), RpcStatus::FailedPrecondition},
        {eve, "union_take_assists", ToJson(TakeAssistPayload{{life}}), RpcStatus::FailedPrecondition},
        {bob, "union_take_assists", ToJson(TakeAssistPayload{{life, life}}), RpcStatus::FailedPrecondition},
        {bob, "union_take_assists", ToJson(TakeAssistPayload{{life}}), RpcStatus::OK},
        {bob, "union_take_assists", ToJson(TakeAssistPayload{{life}}), RpcStatus::AlreadyExists},
        {bob, "union_answer_join_request", ToJson(AnswerJoinRequestPayload{eve.id, true}), RpcStatus::PermissionDenied},
        {bob, "union_users_kick", ToJson(KickGroupUsersParams{{ada.id}}), RpcStatus::PermissionDenied},
        {bob, "union_set_owner", ToJson(SetUnionOwnerPayload{bob.id}), RpcStatus::PermissionDenied},
        {bob, "union_update", ToJson(UpdateUnionPayload{"Mine", "", "sun"}), RpcStatus::PermissionDenied},
        {ada, "union_update", ToJson(UpdateUnionPayload{"My own", "", "sun"}), RpcStatus::InvalidArgument},
        {eve, "union_chat_history", ToJson(UnionChatHistoryPayload{}), RpcStatus::FailedPrecondition},
        {ada, "union_users_kick", ToJson(KickGroupUsersParams{{ada.id}}), RpcStatus::PermissionDenied},
        {ada, "union_set_owner", ToJson(SetUnionOwnerPayload{bob.id}), RpcStatus::OK},
        {ada, "union_update", ToJson(UpdateUnionPayload{"Porters", "", "sun"}), RpcStatus::PermissionDenied},   // a member as others now
        {ada, "union_users_kick", ToJson(KickGroupUsersParams{{bob.id}}), RpcStatus::PermissionDenied},
    };
    // All rows fail at this one place, so the call and its payload are printed to tell them apart.
    for (auto& [who, call, asked, status] : calls) EXPECT_EQ(who.Try(call, asked), status) << call << asked;

    // Eve has asked to join, but nobody has invited her. Her own request does not count as an
    // invitation that she could accept.
    EXPECT_EQ(eve.Try("union_answer_invite", AnswerInvitePayload{home, true}), RpcStatus::FailedPrecondition);
    EXPECT_EQ(bob.Try("union_invite", InviteToUnionPayload{eve.id}), RpcStatus::OK);
    EXPECT_EQ(eve.State().invites.at(0).sender.userID, bob.id);
    EXPECT_EQ(eve.Try("union_answer_invite", AnswerInvitePayload{home, true}), RpcStatus::OK);
    // Ada, Bob and Eve make 3. The accepted invitation brings her in without an answer to her old
    // request.
    EXPECT_EQ(eve.State().own.own.currentCount, 3);
    EXPECT_EQ(bob.Try("union_users_kick", KickGroupUsersParams{{eve.id}}), RpcStatus::OK);
    EXPECT_TRUE(eve.State().own.own.ID.empty());

    // Bob leads by now. When he goes, the lead passes to Ada, the only one left; when she goes
    // too, the union ends and its id is NotFound.
    EXPECT_EQ(bob.Try("union_leave"), RpcStatus::OK);
    EXPECT_EQ(ada.State().own.role, UserUnionRole::SuperAdmin);
    EXPECT_EQ(ada.Try("union_leave"), RpcStatus::OK);
    EXPECT_EQ(eve.Try("union_info", UnionInfoPayload{home}), RpcStatus::NotFound);
    EXPECT_TRUE(eve.State().joinRequestOut.asked.ID.empty());
}

// A reported score is believed only as far as the time that has passed allows. What is too high is
// cut down, not refused outright.
TEST(UnionServer, KeepsScoresToWhatCanBeWon) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    Other ada(server, "Ada");
    ada.Create("Porters", true);
    // Moves the clock first, then reports, then reads the score back. The status of the call is
    // not looked at; only the score that the server keeps counts.
    const auto scoreAfter = [&](int seconds, int told) {
        ada.Wait(seconds);
        ada.Try("union_set_score", SetUnionScorePayload{told});
        return ada.State().own.own.totalScore;
    };
    EXPECT_EQ(scoreAfter(60, 11), 11);
    // After another 60 seconds the 5000 is cut to 110. Told again with no time passed it stays
    // 110, so repeating the call wins nothing. A day later 130 is within bounds and is taken as
    // told.
    EXPECT_EQ(scoreAfter(60, 5000), 110);
    EXPECT_EQ(scoreAfter(0, 5000), 110) << "however often she says it";
    EXPECT_EQ(scoreAfter(86400, 130), 130);
    // 365 * 86400 is 31536000 seconds, which fits an int in either direction.
    constexpr int year = 365 * 86400;
    EXPECT_EQ(scoreAfter(year, 131), 131);
    EXPECT_EQ(ada.Try("union_ask_assist", RequestAssistPayload()), RpcStatus::OK);
    // The clock goes back by a year, so the times of the last score and the last request for lives
    // now lie in the future. Neither may lock her out until that year has passed: 132 still
    // counts, and she may ask again.
    EXPECT_EQ(scoreAfter(-year, 132), 132) << "her clock is right again";
    EXPECT_EQ(ada.Try("union_ask_assist", RequestAssistPayload()), RpcStatus::OK);
}

// Covers the invented unions: how they are listed, how their people answer as time passes, and how
// they mix with a union that a player has founded.
TEST(UnionServer, HasPeopleWhoWereThereBefore) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    Other ada(server, "Ada");
    // Each invented union needs its picture among the assets, so a new entry without one fails
    // here by name.
    for (const InventedUnion& each : InventedUnion::All())
        EXPECT_TRUE(HasFile(Folders::Assets() + "/pictures/unions/" + each.avatar + ".json")) << each.avatar;

    // Those of her language stand first, and the emptiest of them on top.
    ada.Try("common_update_user", UpdateUserPayload{"Ada", "", "en"});
    const std::vector<Union> listed = ada.Ask<UnionsList>("union_get_recommended", GetRecommendedUnionsPayload{.limit = 49}).unions;
    // The result of find is used unchecked. That holds because nobody has founded a union in this
    // world yet, so each listed id is an invented one.
    const auto isForeign = [](const Union& each) {
        return std::ranges::find(InventedUnion::All(), each.ID, &InventedUnion::id)->lang != "en";
    };
    // Without a foreign union in the list, the check of the order would say nothing about
    // languages.
    EXPECT_GT(std::ranges::count_if(listed, isForeign), 0);
    // The pairs compare the language first, and false sorts before true: (false, 4), (false, 9),
    // (true, 2) is in order, although the last union is the emptiest.
    EXPECT_TRUE(std::ranges::is_sorted(listed, {}, [&](const Union& each) { return std::pair(isForeign(each), each.currentCount); }));

    // A closed one lets her in some minutes later, and its people give her lives. They ask for some, too.
    ASSERT_EQ(ada.Try("union_join", JoinUnionPayload{"keys", 0, 20}), RpcStatus::OK);
    // Right after the call she has only asked. The answer shows once the clock has moved on by 600
    // seconds and the state is read again.
    EXPECT_TRUE(ada.State().own.own.ID.empty());
    ada.Wait(600);
    ASSERT_EQ(ada.State().own.own.ID, "keys");
    ASSERT_EQ(ada.Try("union_ask_assist", RequestAssistPayload{}), RpcStatus::OK);
    EXPECT_EQ(ada.State().unionAssists.pendingAssists.size(), 0u);
    ada.Wait(3600);
    EXPECT_EQ(ada.State().unionAssists.pendingAssists.size(), 5u);
    const auto requests = ada.State().unionAssists.requests;
    // Her own request stands in the same list, and she cannot give to herself, so one of somebody
    // else is looked for. The ASSERT guards the iterator that is used next.
    const auto theirs = std::ranges::find_if(requests, [&](const AssistRequest& each) { return each.userID != ada.id; });
    ASSERT_NE(theirs, requests.end());
    EXPECT_EQ(ada.Try("union_give_assist", GiveAssistPayload{theirs->requestID}), RpcStatus::OK);

    // Who founds one of her own can invite them. They keep their score and are missing at home.
    const std::string guest = ada.State().unionPlayers.players.back().userID;
    // The guest had to be picked before this, while her state still listed the people of the old
    // union.
    ada.Try("union_leave");
    const std::string home = ada.Create("Porters", true).own.own.ID;
    ASSERT_EQ(ada.Try("union_invite", InviteToUnionPayload{guest}), RpcStatus::OK);
    ada.Wait(600);
    // Ada and the guest: the invitation was accepted within the 600 seconds.
    EXPECT_EQ(ada.State().own.own.currentCount, 2);
    const UnionsStateLeaderboards ratings = ada.Ask<GetUnionLeaderboardsResponse>("union_get_leaderboards").leaderboards;
    // The one more is the union that she has just founded, ranked among the invented ones.
    EXPECT_EQ(ratings.worldUnionsLeaderboard.firstRecords.size(), InventedUnion::All().size() + 1);
    EXPECT_EQ(ratings.worldPlayersLeaderboard.firstRecords.size(), 50u);
    EXPECT_GT(ratings.worldPlayersLeaderboard.aroundRecords.size(), 3u);
    // Leaving must also work for a leader who leaves only an invented member behind.
    EXPECT_EQ(ada.Try("union_leave"), RpcStatus::OK);
}

// Four starts of Bob's game on one folder. He asks to join and closes; he is let in meanwhile and
// is paid; he takes a life whose answer is lost; then two more starts must show that neither the
// crystals nor the life comes twice.
TEST(Unions, GoOnWhileTheGameIsClosedAndPayOnce) {
    TemporaryFolder world, folder;
    GameServer server(GameServer::FileIn(world / ""));
    auto door = std::make_unique<ServerDoor>(server, 0);
    // Kept because the door is opened again later on the same port, where Bob's game looks for it.
    const int port = door->Port();
    LogRecorder log;
    Other ada(server, "Ada");
    const std::string home = ada.Create("Porters", false).own.own.ID;
    std::string id;
    int crystals = 0;
    {
        Hotelier bob(folder / "", port);
        id = bob.unions.UserId();
        crystals = bob.Crystals();
        const Opt<Union> found = bob.Wait(bob.unions.FindUnionByIdAsync(home));
        ASSERT_TRUE(found);
        EXPECT_TRUE(bob.Wait(bob.unions.JoinUnionAsync(*found)));
        EXPECT_EQ(bob.unions.State().joinRequestOut.asked.ID, home);
        EXPECT_FALSE(bob.unions.IsPlayerUnionMember());
        // The next start reads this folder, so his state must be written before the block closes
        // the game.
        bob.Save();
    }
    // Bob's game is closed now. He can learn of this only from the state that he fetches at his
    // next start.
    ASSERT_EQ(ada.Try("union_answer_join_request", AnswerJoinRequestPayload{id, true}), RpcStatus::OK);
    ada.Try("union_chat_write", SentUnionChatMessage{"1", "Welcome"});
    {
        Hotelier bob(folder / "", port);
        EXPECT_TRUE(bob.unions.IsPlayerUnionMember());
        // Being let in while away still counts as his first join, once, and pays 10 crystals.
        EXPECT_EQ(bob.joinedFirstTimes, 1);
        EXPECT_EQ(bob.Crystals(), crystals + 10);
        EXPECT_TRUE(bob.unions.IsWelcomeDue());
        EXPECT_EQ(bob.unions.WelcomeCrystals(), 10);
        EXPECT_TRUE(bob.Wait(bob.game->Get<UnionChatController>().SendMessage("Thanks")));
        // A message with a web address is refused, and the chat checked below must not contain it.
        EXPECT_FALSE(bob.Wait(bob.game->Get<UnionChatController>().SendMessage("visit example.com")));
        bob.WaitUntil([&] { return bob.Chat() == "Welcome Thanks "; });
        EXPECT_EQ(bob.Chat(), "Welcome Thanks ");

        // Makes room for one life. That he is full again after the restart shows that the gift has
        // arrived.
        bob.game->Get<LivesController>().DropLive();
        const int lives = bob.Lives();
        EXPECT_TRUE(bob.Wait(bob.unions.AskAssistAsync(false)));
        const std::string request = bob.unions.State().unionAssists.requests.at(0).requestID;
        ASSERT_EQ(ada.Try("union_give_assist", GiveAssistPayload{request}), RpcStatus::OK);
        bob.WaitUntil([&] { return !bob.unions.State().unionAssists.pendingAssists.empty(); });   // he is told
        EXPECT_FALSE(bob.unions.HasNews(UnionNewsPlace::MainWindow));

        // Who asks elsewhere stays where he is, with all that is written there.
        EXPECT_TRUE(bob.Wait(bob.unions.JoinUnionAsync({.ID = "keys"})));
        EXPECT_EQ(bob.unions.State().joinRequestOut.asked.ID, "keys");
        // A request elsewhere leaves his membership alone; cancelling it clears only the request.
        EXPECT_EQ(bob.unions.Union()->ID, home);
        EXPECT_TRUE(bob.Wait(bob.unions.UnionCancelJoin()));
        EXPECT_EQ(bob.unions.State().joinRequestOut.asked.ID, "");
        EXPECT_EQ(bob.Chat(), "Welcome Thanks ");

        // The call arrives, its answer does not, and the game is killed.
        const std::string life = bob.unions.State().unionAssists.pendingAssists.at(0).ID;
        bob.Save();
        // Only the door closes. The server lives on and can still be called directly.
        door.reset();
        // Both presses fail, yet they must leave a single claim for the same life.
        for (int press = 0; press < 2; ++press) EXPECT_FALSE(bob.Wait(bob.unions.TakeAssistAsync({life})));
        EXPECT_EQ(bob.game->Get<IStateProvider>().State().unionData->claims.size(), 1u);   // else he would be paid twice
        EXPECT_EQ(bob.Lives(), lives);
        // Calls with Bob's own login, which stands for his call having arrived. At the server the
        // life is now taken, while his game still holds an open claim and has not been given it.
        EXPECT_EQ(Other(server, bob.Login()).Try("union_take_assists", TakeAssistPayload{{life}}), RpcStatus::OK);
    }
    door = std::make_unique<ServerDoor>(server, port);
    // The first start settles the claim and saves; the second shows that the saved result is not
    // paid again. It also leaves the union, after which the chat must be empty.
    for (int start = 0; start < 2; ++start) {
        Hotelier bob(folder / "", port);
        EXPECT_EQ(bob.joinedFirstTimes, 0);
        EXPECT_EQ(bob.Crystals(), crystals + 10);
        EXPECT_TRUE(bob.game->Get<LivesController>().IsMaxLives());
        EXPECT_TRUE(bob.game->Get<IStateProvider>().State().unionData->claims.empty());
        if (start == 0) bob.Save();
        else EXPECT_TRUE(bob.Wait(bob.unions.LeaveUnionAsync()));
        EXPECT_EQ(bob.unions.IsPlayerUnionMember(), start == 0);
        Hotelier::Play(0.1);
        EXPECT_EQ(bob.Chat(), start == 0 ? "Welcome Thanks " : "");
    }
    // Counts over the whole story, so the time without a connection must not log an error either.
    EXPECT_EQ(log.errors, 0) << log.faults;
}

// Follows the price through creations that succeed, fail, or lose their answer. The first union is
// free; later ones are paid only once they are known to exist.
TEST(Unions, FoundTheFirstOneForFreeAndPayForTheNextOnceItIsThere) {
    TemporaryFolder world, folder;
    GameServer server(GameServer::FileIn(world / ""));
    auto door = std::make_unique<ServerDoor>(server, 0);
    const int port = door->Port();
    Hotelier ada(folder / "", port);
    WalletController& wallet = ada.game->Get<WalletController>();
    wallet.Payroll({{ItemIds::Crystals, 200}}, {"test"});
    // Read after the 200 crystals have been paid in, so the sums below count from here: unchanged
    // after the free union, less one price after Bellboys, less two after Cooks.
    const int crystals = ada.Crystals(), price = ada.unions.GetCreationPrice().GetCrystals();
    const auto found = [&](std::string name) { return ada.Wait(ada.unions.PayAndCreateUnion({.name = name, .avatar = "sun"})); };
    EXPECT_EQ(found("Porters"), UnionController::Creation::Created);
    EXPECT_TRUE(ada.unions.IsPlayerLeader());
    EXPECT_EQ(found("Bellboys"), UnionController::Creation::Failed);   // she is in one
    EXPECT_TRUE(ada.Wait(ada.unions.UpdateUnionAsync(true, "", "Hello", "moon", {})));
    EXPECT_EQ(ada.unions.Union()->avatar, "moon");
    EXPECT_TRUE(ada.Wait(ada.unions.LeaveUnionAsync()));
    EXPECT_EQ(found("No name"), UnionController::Creation::Failed);
    // Unchanged after one free creation and two failed ones: neither being in a union already nor
    // a refused name costs anything.
    EXPECT_EQ(ada.Crystals(), crystals);
    EXPECT_EQ(found("Bellboys"), UnionController::Creation::Created);
    EXPECT_EQ(ada.Crystals(), crystals - price);
    // Founding a union is not a first join, and who founds one needs no window saying that she has
    // become its leader.
    EXPECT_EQ(ada.joinedFirstTimes, 0);
    EXPECT_FALSE(ada.unions.ShouldShowBecomeUnionLeaderWindow());

    // The call arrives, its answer does not.
    EXPECT_TRUE(ada.Wait(ada.unions.LeaveUnionAsync()));
    door.reset();
    // Without a connection the creation fails and nothing is paid yet.
    EXPECT_EQ(found("Cooks"), UnionController::Creation::Failed);
    EXPECT_EQ(ada.Crystals(), crystals - price);
    // Uses Ada's login to found the union at the server, as if her call had arrived and only the
    // answer had been lost.
    Other(server, ada.Login()).Create("Cooks", true);
    door = std::make_unique<ServerDoor>(server, port);
    // Asks again until a fetch succeeds, as the game has to find the reopened door first. The
    // fetched state shows the union, and only then is the second price taken.
    ada.WaitUntil([&] { return ada.Wait(ada.unions.UpdateStateAsync()); });
    Hotelier::Play(0.1);
    EXPECT_TRUE(ada.unions.IsPlayerLeader());
    EXPECT_EQ(ada.Crystals(), crystals - 2 * price);
    EXPECT_EQ(ada.unions.GetAllIcons().size(), 12u);
    EXPECT_EQ(ada.unions.GetIcon(ada.unions.Union()->avatar), "pictures/unions/sun");

    EXPECT_TRUE(ada.Wait(ada.unions.LeaveUnionAsync()));
    // With an empty wallet the result is NotPaid, not Failed. She has to leave first, since
    // membership alone would make it Failed.
    wallet.Debit({{ItemIds::Crystals, ada.Crystals()}}, {"test"});
    EXPECT_EQ(found("Cooks"), UnionController::Creation::NotPaid);
}

// Bob's game takes over Ada's save and must then show her union in place of what he had begun
// himself.
TEST(Unions, FollowASaveThatIsTakenOver) {
    TemporaryFolder world, former, folder;
    GameServer server(GameServer::FileIn(world / ""));
    ServerDoor door(server, 0);
    // Declared outside the block, so that the copy of her state outlives her game.
    PlayerState hers;
    {
        Hotelier ada(former / "", door.Port());
        EXPECT_EQ(ada.Wait(ada.unions.PayAndCreateUnion({.name = "Porters", .avatar = "sun"})), UnionController::Creation::Created);
        hers = ada.game->Get<IStateProvider>().State();
    }
    Hotelier bob(folder / "", door.Port());
    EXPECT_TRUE(bob.Wait(bob.unions.JoinUnionAsync({.ID = "tea"})));
    EXPECT_TRUE(bob.Wait(bob.game->Get<GameState>().TakeOver(std::move(hers))));
    // Union() is tested first because it can be empty until the state for the new player has
    // arrived.
    EXPECT_TRUE(bob.WaitUntil([&] { return bob.unions.Union() && bob.unions.Union()->name == "Porters"; }));
    Hotelier::Play(0.1);
    EXPECT_TRUE(bob.unions.IsPlayerLeader());
    EXPECT_FALSE(bob.unions.ShouldShowBecomeUnionLeaderWindow());   // she has led it before
    EXPECT_FALSE(bob.unions.IsWelcomeDue());
}

TEST(Unions, ShowTheNewestOfAllThatWasWrittenMeanwhile) {
    TemporaryFolder world, folder;
    GameServer server(GameServer::FileIn(world / ""));
    ServerDoor door(server, 0);
    Other ada(server, "Ada");
    const std::string home = ada.Create("Porters", true).own.own.ID;
    {
        Hotelier bob(folder / "", door.Port());
        EXPECT_TRUE(bob.Wait(bob.unions.JoinUnionAsync({.ID = home})));
        bob.Save();
    }
    // Bob is a member but his game is closed, so all 230 messages, numbered 0 to 229, are written
    // while he is away.
    for (int i = 0; i < 230; ++i) {
        if (i % 30 == 0) ada.Wait(60);   // nobody writes faster
        ASSERT_EQ(ada.Try("union_chat_write", SentUnionChatMessage{std::to_string(i), std::to_string(i)}), RpcStatus::OK);
    }
    Hotelier bob(folder / "", door.Port());
    const auto& messages = bob.game->Get<UnionChatController>().Messages();
    // Waits for the last number and not for a count, since a full list could still hold older
    // messages.
    bob.WaitUntil([&] { return !messages.empty() && messages.back().Content == "229"; });
    // Of 230 messages the newest 100 remain: 229 - 100 + 1 = 130 is the first. The ASSERT also
    // keeps front() and back() off an empty list.
    ASSERT_EQ(messages.size(), 100u);
    EXPECT_EQ(messages.front().Content, "130");
    EXPECT_EQ(messages.back().Content, "229");
}

}
