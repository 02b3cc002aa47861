#pragma once
#include "core/StateController.h"
#include "platform/client/ServerCalls.h"

namespace velmora {

class INetworkInfoProvider;
class ProfileController;
class SocketAPI;
class Texts;

/// A player as the others on the server see him.
struct UserInfo {
    std::string Id, CustomId, DisplayName;
    std::string AvatarUrl;   // an AvatarInfo
    std::string LangTag;
    void Describe(Fields& f) { f(FIELDS(Id, CustomId, DisplayName, AvatarUrl, LangTag)); }
    void Check();
};
struct UpdateUserPayload {
    std::string DisplayName, Avatar, LangTag;
    void Describe(Fields& f) { f(FIELDS(DisplayName, Avatar, LangTag)); }
};

/// Tells the server who the player is: once he is online, and whenever his name, his face or his language changes.
class GameServerConnectionProvider : public StateControllerBase {
public:
    GameServerConnectionProvider();
    void PostLoad() override;

    Task<ServerResponse<UserInfo>> GetUserAsync() { return calls.Send<UserInfo>("common_get_user"); }
    Task<ServerResponse<UserInfo>> UpdateAccountAsync() { return calls.Send<UserInfo>("common_update_user", WhoThePlayerIs()); }

private:
    void OnConnected();
    Task<> TellWhoThePlayerIs();
    UpdateUserPayload WhoThePlayerIs();

    std::string told;   // and understood
    std::string toldAs;
    ServerCalls calls;
    GameServerAuth& auth = Inject();
    INetworkInfoProvider& network = Inject();
    SocketAPI& socket = Inject();
    ProfileController& profile = Inject();
    Texts& texts = Inject();
};

}
