#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "meta/ranking/Leaderboard.h"
#include "people/unions/TestUnion.h"
#include "people/unions/windows/RatingContentManager.h"
#include "platform/server/ServerDoor.h"

namespace velmora {

TEST(UnionRating, ShowsWhereThePlayerStandsAndInvitesOthers) {
    TemporaryFolder world, folder;
    GameServer server(GameServer::FileIn(world / ""));
    ServerDoor door(server, 0);
    Other ada(server, "Ada");
    const std::string home = ada.Create("Porters", true).own.own.ID;
    Hotelier bob(folder / "", door.Port());
    EXPECT_TRUE(bob.Wait(bob.unions.JoinUnionAsync({.ID = home})));
    Node& stage = bob.game->Get<Scenes>().Stage();
    const auto play = [&](double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end; Hotelier::Frame()) Layout::Arrange(stage, {0, 0, 1920, 1080});
    };
    bob.game->Get<WindowManager>().ShowWindow<UnionsMainWindow>("test", UnionsMainWindowTabType::Rating);
    play(1);
    const auto shown = [&] { return stage.Find<RatingContentManager>()->node->Find<Leaderboard>(false); };
    EXPECT_TRUE(bob.WaitUntil([&] { return shown() && !shown()->Rows().empty(); }));
    const std::size_t inTheWorld = shown()->Rows().size();
    EXPECT_EQ(shown()->Rows()[std::size_t(IndexOfMe(shown()->Rows()))].name, "Porters");
    ASSERT_TRUE(TapByName(stage, "regionTab"));
    EXPECT_LT(shown()->Rows().size(), inTheWorld);

    ASSERT_TRUE(TapByName(stage, "worldTab") && TapByName(stage, "membersTab"));
    play(0.5);
    const std::vector<Ranking::Row>& players = shown()->Rows();
    EXPECT_EQ(players[std::size_t(IndexOfMe(players))].id, bob.unions.UserId());
    for (const Ranking::Row& asked : {players[std::size_t(IndexOfMe(players))], players.front()}) {
        shown()->OnTap(asked);
        play(1);
        EXPECT_EQ(TapByName(stage, "secondButton"), !asked.isMe) << "who is in the same union needs no invitation";
    }
    play(0.5);
    ada.Wait(600);   // invented people take their time
    EXPECT_EQ(ada.State().own.own.currentCount, 3);
}

}
