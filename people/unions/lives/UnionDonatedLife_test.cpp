#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Toggle.h"
#include "people/unions/TestUnion.h"
#include "people/unions/lives/UnionDonatedLifeWindow.h"
#include "platform/server/ServerDoor.h"

namespace velmora {

TEST(UnionDonatedLives, AreOfferedWhileTheyCanBeTakenAndNoMoreThanThereIsRoomFor) {
    TemporaryFolder world, folder;
    GameServer server(GameServer::FileIn(world / ""));
    ServerDoor door(server, 0);
    Other ada(server, "Ada"), eve(server, "Eve");
    const std::string home = ada.Create("Porters", true).own.own.ID;
    eve.Try("union_join", JoinUnionPayload{home, 0, 5});
    Hotelier bob(folder / "", door.Port());
    EXPECT_TRUE(bob.Wait(bob.unions.JoinUnionAsync({.ID = home})));
    Node& stage = bob.game->Get<Scenes>().Stage();
    const Ref<UnionDonatedLifeSummonerWidget> summoner = &Templates::MakeView<UnionDonatedLifeSummonerWidget>(stage);
    EXPECT_FALSE(summoner->TryShowOnLevelStart());

    EXPECT_TRUE(bob.Wait(bob.unions.AskAssistAsync(false)));
    const std::string request = bob.unions.State().unionAssists.requests.at(0).requestID;
    for (Other* each : {&ada, &eve}) ASSERT_EQ(each->Try("union_give_assist", GiveAssistPayload{request}), RpcStatus::OK);
    bob.WaitUntil([&] { return bob.unions.State().unionAssists.pendingAssists.size() == 2; });
    auto& network = bob.game->Get<INetworkInfoProvider>();
    network.SetOverride(OverrideNetworkReachabilityState::NetworkDisabled);
    EXPECT_FALSE(summoner->TryShowOnLevelStart());
    network.SetOverride(OverrideNetworkReachabilityState::NetworkEnabled);

    bob.game->Get<LivesController>().DropLive();
    const int lives = bob.Lives();
    ASSERT_TRUE(summoner->TryShowOnLevelStart());
    const auto frame = [&] {
        Layout::Arrange(stage, {0, 0, 1920, 1080});
        Hotelier::Play(0.1);
    };
    frame();
    const Ref<UnionDonatedLifeWindow> bag = summoner->node->Find<UnionDonatedLifeWindow>();
    for (const Ref<Toggle>& each : bag->node->FindAll<Toggle>(false)) each->Click();
    bob.unions.OnUnionStateUpdated();   // somebody else has asked for something
    const Ref<Button> accept = bag->node->FindNode("takeLivesButton")->Get<Button>();
    EXPECT_TRUE(accept->IsInteractable());
    accept->Click();
    EXPECT_EQ(ada.Try("union_chat_write", SentUnionChatMessage{"1", "Enjoy"}), RpcStatus::OK);
    EXPECT_TRUE(bob.WaitUntil([&] { return bob.unions.State().unionAssists.pendingAssists.size() == 1; }));
    Hotelier::Play(0.5);
    EXPECT_EQ(bob.Lives(), lives + 1);
    EXPECT_EQ(bob.Chat(), "Enjoy ");
    EXPECT_FALSE(bag->IsActive());
}

}
