/*
 * Plays the union windows as Ada would, by tapping buttons by name, against a real GameServer
 * behind a ServerDoor. Other players act through Other, which sends calls without any windows. The
 * tests go from founding to the last one leaving, through search, request and joining, and through
 * accepting invitations. Waiting is done on the controller's state where something must happen,
 * and by playing on for a second where nothing may.
 */
#include "engine/LogRecorder.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"
#include "people/unions/TestUnion.h"
#include "people/unions/windows/CreateUnionWindow.h"
#include "people/unions/windows/MyUnionContentManager.h"
#include "people/unions/windows/UnionAnswersWindow.h"
#include "people/unions/windows/UnionFullInfoWindow.h"
#include "people/unions/windows/UnionMemberInfoWidget.h"
#include "people/unions/windows/UnionsContentManager.h"
#include "platform/server/ServerDoor.h"
#include "ui/windows/ConfirmationWindow.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

const WindowSample<CreateUnionWindow> founding("", false);
const UnionInfo longNames{
    .shown = {.ID = "long",
              .name = "WWWWWWWWWWWWWWWW",
              .tag = "A1B2C3D4E5",
              .description = "A level and a cup of tea and then another level and a cake"},
    .unionPlayers = {{{.userID = "a", .displayName = "Mr. Butterworth"}, {.userID = "b", .displayName = "Grandhotelmamsell"}}}};
// With a record handed in, the window draws at once and asks no server for the union "long".
const WindowSample<UnionFullInfoWindow> anyUnion("", std::string("long"), Opt<UnionInfo>(longNames));
const WindowSample<ConfirmationWindow> question("",
                                                ConfirmationWindowParameters{.Sprite = "pictures/unions/sun",
                                                                             .Header = "SunnySuites",
                                                                             .Info = "Clans/WindowMakeLead/Desc",
                                                                             .InfoParameters = {{"ALLY_NICKNAME", "Mr. Butterworth"}},
                                                                             .FirstButton = "QuitGame/ButtonYes",
                                                                             .SecondButton = "Clans/Clan/PlayerMenu/DeletePlayer"},
                                                std::make_shared<ConfirmationWindow::Answer>());

/// Ada's game with all its windows.
struct UnionWindows : testing::Test {
    UnionWindows() { stage.rect = {0, 0, 1920, 1080}; }

    /// As soon as a player could, and twice in a hurry.
    void Tap(std::string_view button) {
        TapOnce(button);
        // The result is not looked at, as the first tap may already have taken the button away.
        TapByName(stage, button);
    }
    void TapOnce(std::string_view button) {
        // Remembers the success, so that asking the condition again cannot tap a second time.
        bool isTapped = false;
        EXPECT_TRUE(ada.WaitUntil([&] { return isTapped = isTapped || TapByName(stage, button); })) << button;
    }
    void WriteInFirstLine(std::string_view words) {
        // Takes the first input field of the current window, so that window has to be open
        // already.
        const Ref<InputField> line = windows.CurrentWindow()->node->Find<InputField>();
        line->SetText("");
        line->Type(words);
    }
    // Expects UnionsMainWindow to be the current window; with another one on top there is no page
    // to ask.
    template <class Page> bool IsOpen() { return windows.CurrentWindow<UnionsMainWindow>()->node->Find<Page>()->IsActive(); }
    int Members() { return unions.Union() ? unions.Union()->currentCount : 0; }

    // The order of these members matters. The log comes first to hear the others start and stop,
    // the folders outlast the server and the game that write in them, and the door has to stand
    // before Ada can ask for its port. The references below point into her game, so they come
    // last.
    LogRecorder log;
    TemporaryFolder world, folder;
    GameServer server{GameServer::FileIn(world / "")};
    ServerDoor door{server, 0};
    Hotelier ada{folder / "", door.Port()};
    UnionController& unions = ada.unions;
    WindowManager& windows = ada.game->Get<WindowManager>();
    Node& stage = ada.game->Get<Scenes>().Stage();
};

}

// One long story in which each part needs the one before: founding, a new emblem, two askers, a
// kick and the way out. The error count at the end covers all of it.
TEST_F(UnionWindows, LeadFromFoundingToAnEmptyHouse) {
    windows.ShowWindow<UnionsMainWindow>();
    Tap("createUnionButton");
    ada.WaitUntil([&] { return bool(windows.CurrentWindow<CreateUnionWindow>()); });
    // A name with a space in it must be refused, so the tap on createButton may not found
    // anything.
    WriteInFirstLine("two words");
    Tap("iconItem");
    Tap("createButton");
    Hotelier::Play(1);
    EXPECT_FALSE(unions.Union());
    WriteInFirstLine("Porters");
    // Makes the union closed, and for this reason Bob and Eve later have to ask instead of simply
    // coming in.
    windows.CurrentWindow()->node->FindNode("typeToggle")->Get<Button>()->Click();
    Tap("createButton");
    ASSERT_TRUE(ada.WaitUntil([&] { return unions.Union() && windows.CurrentWindow<UnionsMainWindow>(); }));
    EXPECT_FALSE(unions.Union()->open);
    Hotelier::Play(1);
    EXPECT_TRUE(IsOpen<MyUnionContentManager>());
    EXPECT_FALSE(IsOpen<UnionsContentManager>());

    const std::string emblem = unions.Union()->avatar;
    // Tapped once only: this button toggles the tooltip, and a hasty second tap would shut it
    // again.
    TapOnce("infoButton");
    Tap("editUnionInfoButton");
    ada.WaitUntil([&] { return bool(windows.CurrentWindow<CreateUnionWindow>()); });
    Hotelier::Play(1);
    windows.CurrentWindow()->node->FindAll<UnionChoiceWidget>(false).front()->node->Get<Button>()->Click();   // another emblem
    Tap("createButton");
    EXPECT_TRUE(ada.WaitUntil([&] { return unions.Union()->avatar != emblem; }));
    // Changing the emblem must leave the name alone.
    EXPECT_EQ(unions.Union()->name, "Porters");
    ada.WaitUntil([&] { return bool(windows.CurrentWindow<UnionsMainWindow>()); });

    Other bob(server, "Bob"), eve(server, "Eve");
    // OK means no more than that the request was taken; the count of members stays at 1 until Ada
    // accepts.
    for (Other* each : {&bob, &eve}) EXPECT_EQ(each->Try("union_join", JoinUnionPayload{unions.Union()->ID, 0, 5}), RpcStatus::OK);
    ada.WaitUntil([&] { return unions.State().own.joinRequests.size() == 2; });
    TapOnce("infoButton");
    Tap("joinInRequestsButton");
    // Tapped twice in a hurry, yet only one asker may get in: the other has to be left for
    // rejectButton, and the count has to stay at 2.
    Tap("acceptButton");
    ada.WaitUntil([&] { return Members() == 2; });
    Tap("rejectButton");
    ada.WaitUntil([&] { return unions.State().own.joinRequests.empty(); });
    EXPECT_EQ(Members(), 2);
    windows.CurrentWindow()->Hide();

    // Clicks all the rows found, which saves picking out the one who was let in.
    for (const Ref<UnionMemberInfoWidget>& member : stage.FindAll<UnionMemberInfoWidget>(false)) member->node->Get<Button>()->Click();
    Tap("kickMemberButton");
    // Confirms the kick in the window that asks about it.
    Tap("secondButton");
    ada.WaitUntil([&] { return Members() == 1; });
    EXPECT_EQ(Members(), 1);

    TapOnce("infoButton");
    Tap("leaveUnionButton");
    // The first button stands for staying, as AgreesToLeave lays them out, and the second for
    // leaving.
    Tap("firstButton");   // she stays
    // Time for a wrong leave to come through before the count is checked.
    Hotelier::Play(1);
    EXPECT_EQ(Members(), 1);
    TapOnce("infoButton");
    Tap("leaveUnionButton");
    Tap("secondButton");
    ada.WaitUntil([&] { return !unions.Union(); });
    Hotelier::Play(1);
    // Without a union the main window has to turn back to the list by itself.
    EXPECT_TRUE(IsOpen<UnionsContentManager>());
    EXPECT_EQ(log.errors, 0) << log.faults;
}

TEST_F(UnionWindows, ListUnionsOfWhichOneCanBeAskedAndTheNextJoined) {
    // Both are noted beforehand, to be compared after joining.
    const int crystals = ada.Crystals(), reward = unions.GetRewardByType(UnionRewardingType::JoiningRewarding).GetCrystals();
    Other bob(server, "Bob");
    // False makes the union closed, so a tap on it can only ask.
    bob.Create("Porters", false);
    windows.ShowWindow<UnionsMainWindow>();
    ada.WaitUntil([&] { return windows.CurrentWindow() && windows.CurrentWindow()->IsShown(); });
    // The space in front is meant: the search has to find "Porters" all the same.
    WriteInFirstLine(" Porters");
    Tap("searchButton");
    Hotelier::Play(1);
    // The second of the two quick taps must not withdraw what the first has just asked.
    Tap("joinButton");
    EXPECT_TRUE(ada.WaitUntil([&] { return unions.State().joinRequestOut.asked.name == "Porters"; }));
    Hotelier::Play(1);
    Tap("joinButton");   // takes it back
    EXPECT_TRUE(ada.WaitUntil([&] { return unions.State().joinRequestOut.asked.ID.empty(); }));

    WriteInFirstLine("TeaAtFive");
    Tap("searchButton");
    Hotelier::Play(1);
    auto& network = ada.game->Get<INetworkInfoProvider>();
    // Join gives up at its first check without a connection, so the same tap may do nothing now
    // and has to work once the network is back.
    network.SetOverride(OverrideNetworkReachabilityState::NetworkDisabled);
    Tap("joinButton");
    Hotelier::Play(1);
    EXPECT_FALSE(unions.Union());
    network.SetOverride(OverrideNetworkReachabilityState::NetworkEnabled);
    Tap("joinButton");
    EXPECT_TRUE(ada.WaitUntil([&] { return unions.Union(); }));
    Hotelier::Play(3);
    EXPECT_TRUE(IsOpen<MyUnionContentManager>());
    // Exactly one reward, although the button was tapped twice and once more offline.
    EXPECT_EQ(ada.Crystals(), crystals + reward);
    EXPECT_EQ(log.errors, 0) << log.faults;
}

/// Her house closes its doors when she, its last member, moves out.
TEST_F(UnionWindows, AskWhoAcceptsAnInvitationAboutHisOwnUnionFirst) {
    // Ada is the only member of her own union, so accepting Bob's invitation means giving it up.
    ada.Wait(unions.PayAndCreateUnion({.name = "TeaAtSix", .avatar = "sun"}));
    Other bob(server, "Bob");
    const std::string own = unions.Union()->ID, porters = bob.Create("Porters", true).own.own.ID;
    ASSERT_EQ(bob.Try("union_invite", InviteToUnionPayload{unions.UserId()}), RpcStatus::OK);
    ada.WaitUntil([&] { return unions.Invites().size() == 1; });
    windows.ShowWindow<UnionMyInvitesWindow>();
    // Two rounds with the same invitation: at first she stays, then she leaves. The first round
    // must not use the invitation up, or the second finds no acceptButton.
    for (const auto& [answer, home] : {std::pair("firstButton", own), {"secondButton", porters}}) {
        Tap("acceptButton");
        Hotelier::Play(1);
        Tap("firstButton");   // yes, to Bob's
        Hotelier::Play(1);
        // Saying yes to Bob's union moves nobody yet; the question about her own has to come in
        // between.
        EXPECT_EQ(unions.Union()->ID, own);
        Tap(answer);
        Hotelier::Play(1);
        ada.WaitUntil([&] { return unions.Union()->ID == home; });
        EXPECT_EQ(unions.Union()->ID, home) << answer;
    }
}

/// She was invited while it was full, and nobody tells her that somebody has moved out.
TEST_F(UnionWindows, AcceptAnInvitationAsSoonAsThereIsRoom) {
    Other bob(server, "Bob");
    const std::string porters = bob.Create("Porters", true).own.own.ID;
    // Guests 1 to 29 join Bob, which makes 30 and fills the house, as the assertion on IsFull
    // confirms.
    for (int i = 1; i < 30; ++i)
        ASSERT_EQ(Other(server, Format("Guest{0}", i)).Try("union_join", JoinUnionPayload{.unionID = porters}), RpcStatus::OK);
    // Sent when the union is already full, so the record within the invitation says so too.
    ASSERT_EQ(bob.Try("union_invite", InviteToUnionPayload{unions.UserId()}), RpcStatus::OK);
    ada.WaitUntil([&] { return unions.Invites().size() == 1; });
    ASSERT_TRUE(unions.Invites().front().inviting.IsFull());
    windows.ShowWindow<UnionMyInvitesWindow>();
    // The same taps are made in both rounds, and only the free place makes the difference.
    for (const bool hasRoom : {false, true}) {
        // The name has to be that of a guest from the loop above, as the server knows the member
        // by it. After this 29 are left.
        if (hasRoom) Other(server, "Guest1").Call("union_leave");
        Tap("acceptButton");
        Hotelier::Play(1);
        Tap("firstButton");
        Hotelier::Play(1);
        // In the first round the wait has to run out in vain. In the second Ada may still hold the
        // old record that says full, so accepting has to go by a fresh one.
        EXPECT_EQ(ada.WaitUntil([&] { return unions.Union(); }), hasRoom);
    }
}

}
