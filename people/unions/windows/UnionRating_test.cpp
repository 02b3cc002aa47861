/*
 * Plays the rating page in Bob's game against a server. One test goes through the region, world
 * and members tabs and invites a stranger from the list; the other opens the page without a server
 * and waits for it to recover by itself.
 */
#include "engine/ui/Pointer.h"
#include "meta/ranking/Leaderboard.h"
#include "people/unions/TestUnion.h"
#include "people/unions/windows/RatingContentManager.h"

namespace velmora {

using UnionRating = UnionOfTwo;

TEST_F(UnionRating, ShowsWhereThePlayerStandsAndInvitesOthers) {
    bob.game->Get<WindowManager>().ShowWindow<UnionsMainWindow>("test", UnionsMainWindowTabType::Rating);
    Play(1);
    // Looked up at each call, since another tab may put up another leaderboard.
    const auto shown = [&] { return stage.Find<RatingContentManager>()->node->Find<Leaderboard>(false); };
    EXPECT_TRUE(bob.WaitUntil([&] { return shown() && !shown()->Rows().empty(); }));
    const std::size_t inTheWorld = shown()->Rows().size();
    EXPECT_EQ(shown()->Rows()[std::size_t(IndexOfMe(shown()->Rows()))].name, "Porters");
    ASSERT_TRUE(TapByName(stage, "regionTab"));
    // The region has to be a real part of the world, so an equal count fails too.
    EXPECT_LT(shown()->Rows().size(), inTheWorld);

    ASSERT_TRUE(TapByName(stage, "worldTab") && TapByName(stage, "membersTab"));
    Play(0.5);
    const std::vector<Ranking::Row>& players = shown()->Rows();
    EXPECT_EQ(players[std::size_t(IndexOfMe(players))].id, bob.unions.UserId());
    // The rows are copied into this list, so they outlast a redrawing of the leaderboard.
    for (const Ranking::Row& asked : {players[std::size_t(IndexOfMe(players))], players.front()}) {
        shown()->OnTap(asked);
        Play(1);
        // The tap is part of the check: on his own row there must be no such button, on the first
        // row it sends the invitation.
        EXPECT_EQ(TapByName(stage, "secondButton"), !asked.isMe) << "who is in the same union needs no invitation";
    }
    Play(0.5);
    ada.Wait(600);   // invented people take their time
    // Two were in it before, and the third is the one invited above.
    EXPECT_EQ(ada.State().own.own.currentCount, 3);
}

TEST_F(UnionRating, ComesWhenTheServerIsBack) {
    // Kept for the new door below, because Bob's game goes on trying the old port.
    const int port = door->Port();
    door.reset();
    bob.WaitUntil([&] { return !bob.game->Get<SocketAPI>().IsConnected(); });
    bob.game->Get<WindowManager>().ShowWindow<UnionsMainWindow>("test", UnionsMainWindowTabType::Rating);
    Play(1);
    const auto isShown = [&](std::string_view panel) { return stage.Find<RatingContentManager>()->node->FindNode(panel)->IsActive(); };
    EXPECT_TRUE(isShown("offlinePanel"));
    door = std::make_unique<ServerDoor>(server, port);
    // Nobody taps anything here: the page has to leave both panels on its own.
    EXPECT_TRUE(bob.WaitUntil([&] { return !isShown("offlinePanel") && !isShown("waitingPanel"); }));
    EXPECT_FALSE(stage.Find<RatingContentManager>()->node->Find<Leaderboard>(false)->Rows().empty());
}

}
