#pragma once
#include "messages/UnionData.h"
#include "people/unions/UnionRecords.h"
#include "platform/client/ServerCalls.h"
#include "platform/client/ServerCopy.h"

namespace velmora {

class GameState;
class INetworkInfoProvider;
class IStateProvider;
class LivesController;
class WalletController;

/// What the server does once and pays the player for, such as a life that he takes.
///
/// A claim is saved before it is sent, sent until there is an answer, and paid together with its removal from the save. All end with
/// whether it was done.
class UnionClaims : public Object {
public:
    UnionClaims(ServerCalls& calls, ServerCopy<UnionsState>& shown) : calls(calls), shown(shown) {}

    /// Without a network nothing is claimed.
    Task<bool> Claim(UnionClaim claim);
    /// For what others shall get: it is sent as soon as there is a network, and a union.
    Task<bool> Owe(const UnionClaim& claim);
    bool AreOpen() const { return Noted().size() > 0; }
    /// Sends all that had no answer.
    Task<> Repeat();

private:
    List<UnionClaim>& Noted() const;
    Task<ServerResponse<>> Send(const UnionClaim& claim);
    Task<bool> Settle(Shared<UnionClaim> claim, bool isRepeated);
    void Pay(const UnionClaim& claim);

    ServerCalls& calls;
    ServerCopy<UnionsState>& shown;
    GameState& game = Inject();
    INetworkInfoProvider& network = Inject();
    IStateProvider& state = Inject();
    LivesController& lives = Inject();
    WalletController& wallet = Inject();
};

}
