#pragma once
#include "core/debug/TesterSetting.h"
#include "core/files/PersistentDataProvider.h"
#include "core/settings/RemoteSwitch.h"
#include "platform/client/ServerLine.h"
#include <deque>

namespace velmora {

class IAgreement;
class IStateProvider;
class ServerSettingsService;
struct GameServerCallFinished;

struct GameServerAuthPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "GameServerAuth";
    static constexpr int LocalVersion = 0;

    std::string userId;   // by which the others on the server know the player
    std::string login;    // with which he has got that, as a digest
    std::string authToken, refreshToken;
    std::int64_t authEnd = 0, refreshEnd = 0;   // in seconds since 1970
    std::string owner;                          // which player on which server, as a digest
    void Describe(Fields& f) { f(FIELDS(userId, login, authToken, refreshToken, authEnd, refreshEnd, owner)); }
};

/// The player's session with the game's server. It begins with the first call, and is renewed before it ends.
class GameServerAuth : public Object {
public:
    GameServerAuth();

    /// The answer, as JSON. Throws an RpcException when there is none, and when another save has been taken over since `asker` was asked
    /// for.
    Task<std::string> Call(std::string name, std::string asked, std::string asker);
    /// Whose save it is, as a secret.
    const std::string& Asker() const;
    Task<std::shared_ptr<NewsLine>> OpenNewsLine();
    /// The server's id of this player; empty before his first session.
    const std::string& UserId() { return saved.Data().userId; }
    /// He has accepted the policy, without which nothing is sent.
    bool IsAllowed() const;
    /// It takes him for somebody new: another server, or a world that began anew. Now is the time to note what the last one still owes.
    CallbackList<> OnForgotten;
    bool IsChatEnabled() const;
    /// Which server it is: "Test" or "Prod".
    std::string AuthType();
    /// The next call logs in anew.
    void CloseSession();

    // For testers.
    struct LastCall {
        std::string name;
        int ms;
        std::string outcome;
        double at;   // real seconds
    };
    const std::deque<LastCall>& LastCalls() const { return lastCalls; }
    const std::string& Host() const { return host; }
    TimeSpan SessionLeft();
    void ResetClientUserId();   // the server takes him for somebody new

private:
    Task<ServerReply> SendFor(std::string asker, ServerCall call);
    Task<std::string> GetSession();
    Task<> ProvideSession();
    Task<> LogIn();
    Task<> Begin(std::string method, ServerCall call);
    std::string ClientUserId();
    std::string Owner();
    void OnCallFinished(const GameServerCallFinished& call);

    PersistentDataProvider<GameServerAuthPersistentData> saved;
    RemoteSwitch remote{"ZAD_Auth"};
    const TesterSetting<std::string> otherType{"debugAuthType", "Test", "Which server: Test or Prod"};
    const TesterSetting<std::string> otherLogin{"debugUserId", "", "Play on the server as the one with this secret"};
    Task<> providing;   // one login at a time, however many wait for it
    std::string host;
    std::deque<LastCall> lastCalls;
    ServerLine& line = Inject();
    ServerSettingsService& settings = Inject();
    IAgreement& agreement = Inject();
    IStateProvider& state = Inject();
    TimeController& time = Inject();
};

}
