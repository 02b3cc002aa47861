/*
 * Sets up a server with two players in one union for tests. Ada speaks to it directly through
 * TestCaller, while Bob runs a whole game that connects through a local port. UnionOfTwo founds
 * Ada's union while its fields are built and lets Bob join in its constructor, so both are members
 * when the body of a test begins.
 */
#pragma once
#include "core/IStateProvider.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "messages/PlayerState.h"
#include "people/unions/UnionChatController.h"
#include "people/unions/UnionController.h"
#include "platform/server/ServerDoor.h"
#include "platform/server/TestCaller.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include "tests/OnlinePlayer.h"
#include <gtest/gtest.h>

namespace velmora {

/// Somebody else on the same server.
struct Other : TestCaller {
    using TestCaller::TestCaller;
    UnionsState State() { return Ask<UnionsState>("union_get_state"); }
    UnionsState Create(std::string name, bool isOpen) {
        return Ask<JoinUnionResponse>("union_create", CreateUnionPayload{.name = name, .avatar = "sun", .open = isOpen, .ownerScore = 10})
            .unionsState;
    }
};

/// A player who has come far enough for unions.
struct Hotelier : OnlinePlayer {
    Hotelier(const std::string& saves, int port)
        : OnlinePlayer(saves, Format("localhost:{0}", port)), unions(game->Get<UnionController>()) {
        ProgressStrategy& core = *game->Get<ProgressControllerFacade>()["Core"];
        // The level is raised only where the saves have not come so far, so a later start on the
        // same folder keeps its progress.
        if (!core.IsLevelReached({0, 0, 19})) core.DebugSetLevel({0, 0, 19});
        // Listening starts before the waiting, so a first joining during it is counted.
        Listen<&Hotelier::OnJoinedFirstTime>(unions.OnJoinedFirstTime);
        WaitUntil([this] { return unions.IsFeatureUIAvailable() && game->Get<SocketAPI>().IsConnected(); });
        // The state is asked for again and again until one answer succeeds, since the game may not
        // be ready at the first try.
        WaitUntil([this] { return Wait(unions.UpdateStateAsync()); });
        Play(1);
    }
    void OnJoinedFirstTime() { ++joinedFirstTimes; }
    static void Play(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) Frame();
    }
    std::string Login() { return game->Get<IStateProvider>().State().unionData->userId; }
    int Crystals() { return game->Get<WalletController>().GetItemCount(ItemIds::Crystals); }
    int Lives() { return game->Get<LivesController>().Lives(); }
    std::string Chat() {
        std::string all;
        for (const ChannelMessage& message : game->Get<UnionChatController>().Messages()) all += message.Content + " ";
        return all;
    }

    UnionController& unions;
    int joinedFirstTimes = 0;
};

/// Ada has founded a union, and Bob's game is in it.
struct UnionOfTwo : testing::Test {
    UnionOfTwo() { EXPECT_TRUE(bob.Wait(bob.unions.JoinUnionAsync({.ID = home}))); }
    // Goes by the real clock, where Hotelier::Play runs a fixed number of frames, and arranges the
    // stage before each frame.
    void Play(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end; Hotelier::Frame()) Layout::Arrange(stage, {0, 0, 1920, 1080});
    }

    // The order of these fields must stay: they are built from the top, and each takes what it
    // needs from those above, such as the port from the door. They go from the bottom, so Bob's
    // game ends before the door and the server.
    TemporaryFolder world, folder;
    GameServer server{GameServer::FileIn(world / "")};
    // Port 0 lets the system choose a free one, which Port() then tells, so tests that run side by
    // side don't collide.
    std::unique_ptr<ServerDoor> door = std::make_unique<ServerDoor>(server, 0);
    Other ada{server, "Ada"};
    const std::string home = ada.Create("Porters", true).own.own.ID;
    Hotelier bob{folder / "", door->Port()};
    Node& stage = bob.game->Get<Scenes>().Stage();
};

}
