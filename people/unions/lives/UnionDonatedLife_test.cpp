/*
 * Takes given lives through the real view: a summoner on a stage, its window and rows, with Bob's
 * game behind them and two givers at the server. It checks when the window is offered, that ticks
 * stop at the room there is, and that one accepted life is added while the other stays.
 */
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "people/unions/TestUnion.h"
#include "people/unions/lives/UnionDonatedLifeWindow.h"
#include "ui/tooltips/TooltipBase.h"

namespace velmora {

using UnionDonatedLives = UnionOfTwo;

TEST_F(UnionDonatedLives, AreOfferedWhileTheyCanBeTakenAndNoMoreThanThereIsRoomFor) {
    // A third member is needed, so that two people can answer one request and two lives wait.
    Other eve(server, "Eve");
    eve.Try("union_join", JoinUnionPayload{home, 0, 5});
    const Ref<UnionDonatedLifeSummonerWidget> summoner = &Templates::MakeView<UnionDonatedLifeSummonerWidget>(stage);
    EXPECT_FALSE(summoner->TryShowOnLevelStart());

    EXPECT_TRUE(bob.Wait(bob.unions.AskAssistAsync(false)));
    const std::string request = bob.unions.State().unionAssists.requests.at(0).requestID;
    for (Other* each : {&ada, &eve}) ASSERT_EQ(each->Try("union_give_assist", GiveAssistPayload{request}), RpcStatus::OK);
    bob.WaitUntil([&] { return bob.unions.State().unionAssists.pendingAssists.size() == 2; });
    auto& network = bob.game->Get<INetworkInfoProvider>();
    network.SetOverride(OverrideNetworkReachabilityState::NetworkDisabled);
    // Two lives are waiting, yet without a network they are not offered.
    EXPECT_FALSE(summoner->TryShowOnLevelStart());
    network.SetOverride(OverrideNetworkReachabilityState::NetworkEnabled);

    // Makes room for a single life while two are given.
    bob.game->Get<LivesController>().DropLive();
    const int lives = bob.Lives();
    ASSERT_TRUE(summoner->TryShowOnLevelStart());
    Play(0.1);
    const Ref<UnionDonatedLifeWindow> bag = summoner->node->Find<UnionDonatedLifeWindow>();
    for (const Ref<UnionDonatedLifeItemWidget>& each : bag->node->FindAll<UnionDonatedLifeItemWidget>(false))
        for (const Ref<Text>& words : each->node->FindAll<Text>(false))   // a press on the name ticks him, too
            EXPECT_TRUE(words->GetText().empty() ||
                        HearsPress(stage, *each->node, Layout::ToScreen(*words->node)(words->node->rect.Centre())));
    // Both are pressed, but the second finds no room and stays unticked.
    for (const Ref<Toggle>& each : bag->node->FindAll<Toggle>(false)) each->Click();
    // Redraws the rows before the button is pressed; the tick has to survive that.
    bob.unions.OnUnionStateUpdated();   // somebody else has asked for something
    const Ref<Button> accept = bag->node->FindNode("takeLivesButton")->Get<Button>();
    EXPECT_TRUE(accept->IsInteractable());
    accept->Click();
    EXPECT_EQ(ada.Try("union_chat_write", SentUnionChatMessage{"1", "Enjoy"}), RpcStatus::OK);
    // One of two is left, so only the ticked life was taken.
    EXPECT_TRUE(bob.WaitUntil([&] { return bob.unions.State().unionAssists.pendingAssists.size() == 1; }));
    EXPECT_TRUE(bob.WaitUntil([&] { return bob.Chat() == "Enjoy "; }));
    Hotelier::Play(0.5);
    EXPECT_EQ(bob.Lives(), lives + 1);
    // The window closes after a successful take, even though a life is still waiting.
    EXPECT_FALSE(bag->IsActive());
}

}
