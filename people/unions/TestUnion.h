#pragma once
#include "core/IStateProvider.h"
#include "messages/PlayerState.h"
#include "people/unions/UnionChatController.h"
#include "people/unions/UnionController.h"
#include "platform/server/GameServer.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include "tests/OnlinePlayer.h"

namespace velmora {

/// Somebody else on the same server, whose game is a few lines.
struct Other {
    Other(GameServer& server, std::string name) : server(server), login(name.size() < 32 ? name + std::string(40, '.') : name) { Wait(0); }
    void Wait(int seconds) {
        now += seconds;
        ServerSession session;
        FromJson(server.Answer({"session_begin", "", ToJson(ServerLogin{login}), now}).body, session);
        id = session.UserId;
        token = session.AuthToken;
    }
    template <class Asked> ServerReply Call(const std::string& name, const Asked& asked) {
        return server.Answer({name, token, ToJson(asked), now});
    }
    template <class Asked> RpcStatus Try(const std::string& name, const Asked& asked) { return Call(name, asked).status; }
    RpcStatus Try(const std::string& name) { return server.Answer({name, token, "", now}).status; }
    UnionsState State() {
        UnionsState state;
        FromJson(server.Answer({"union_get_state", token, "", now}).body, state);
        return state;
    }
    UnionsState Create(std::string name, bool isOpen) {
        JoinUnionResponse answer;
        FromJson(Call("union_create", CreateUnionPayload{.name = name, .avatar = "sun", .open = isOpen, .ownerScore = 10}).body, answer);
        return answer.unionsState;
    }

    GameServer& server;
    const std::string login;
    std::string id, token;
    std::int64_t now = std::time(nullptr);   // as outside the game
};

/// A player who has come far enough for unions.
struct Hotelier : OnlinePlayer {
    Hotelier(const std::string& saves, int port)
        : OnlinePlayer(saves, Format("localhost:{0}", port)), unions(game->Get<UnionController>()) {
        IProgressStrategy& core = *game->Get<IProgressControllerFacade>()["Core"];
        if (!core.IsLevelReached({0, 1, 6})) core.DebugSetLevel({0, 1, 6});
        Listen<&Hotelier::OnJoinedFirstTime>(unions.OnJoinedFirstTime);
        WaitUntil([this] { return unions.IsFeatureUIAvailable() && game->Get<SocketAPI>().IsConnected(); });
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

}
