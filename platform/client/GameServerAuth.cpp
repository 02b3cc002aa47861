/*
 * Keeps the player's session with the game's server and sends calls under it. A call first gets a
 * token through GetSession, which lets ProvideSession keep, refresh or newly begin the session;
 * Begin stores what the server grants, and SendFor then sends the call itself. The saved data is
 * tied to an owner, a digest of host and player secret, so a change of either makes the stored
 * tokens count for nothing.
 */
#include "platform/client/GameServerAuth.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/events/StateEvents.h"
#include "core/settings/IAgreement.h"
#include "core/time/TimeController.h"
#include "engine/Random.h"
#include "engine/file/Digest.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/UnionData.h"
#include "platform/client/ServerSettingsService.h"
#include "platform/client/SocketAPI.h"

namespace velmora {

static const Installer gameServerAuthInstaller("GameServerAuthInstaller", [](Container& c) {
    c.Single<ServerLine>();
    c.Single<GameServerAuth>();
    c.Single<SocketAPI>();
});

static constexpr int authReserve = 60, refreshReserve = 5;   // seconds in which a token may end while it is on its way
static constexpr std::size_t keptCalls = 20;

namespace {

struct GameServerAuthRemoteData {
    std::string AuthType = "Prod";
    bool ChatEnabled = false;
    void Describe(Fields& f) { f(FIELDS(AuthType, ChatEnabled)); }
};

}

GameServerAuth::GameServerAuth() { Listen<&GameServerAuth::OnCallFinished>(); }

bool GameServerAuth::IsAllowed() const { return agreement.IsAccepted(); }

// Does not ask for the remote setting itself: until that is known to be on and can be read, chat
// counts as off.
bool GameServerAuth::IsChatEnabled() const {
    GameServerAuthRemoteData said;
    return remote.State() == SwitchState::On && remote.Read(said) && said.ChatEnabled;
}

static std::string Checked(ServerReply reply) {
    if (reply.status != RpcStatus::OK) throw RpcException(reply.status, reply.body);
    return std::move(reply.body);
}

// A refused token is replaced and the call sent once more. A second refusal goes to the caller as
// an RpcException from Checked.
Task<std::string> GameServerAuth::Call(std::string name, std::string asked, std::string asker) {
    std::string token = co_await GetSession();
    ServerReply reply = co_await SendFor(asker, {name, token, asked});
    if (reply.status == RpcStatus::Unauthenticated) {
        if (token == saved.Data().authToken) CloseSession();   // else another call has renewed it meanwhile
        token = co_await GetSession();
        reply = co_await SendFor(asker, {name, token, asked});
    }
    co_return Checked(std::move(reply));
}

/// What one player has asked is neither done in another's name, nor is he told the answer: it may be a prize.
Task<ServerReply> GameServerAuth::SendFor(std::string asker, ServerCall call) {
    // Runs before sending, since the save may have changed while GetSession waited, and again
    // after the answer. In the second case the server may have done the work already; only the
    // answer is withheld. An empty asker turns the check off.
    const auto checkIsStill = [&] {
        if (!asker.empty() && asker != Asker()) throw RpcException(RpcStatus::Cancelled, "another save has been taken over");
    };
    checkIsStill();
    ServerReply reply = co_await line.Send(host, std::move(call));
    checkIsStill();
    co_return reply;
}

const std::string& GameServerAuth::Asker() const { return state.State().unionData.OrNew().userId; }

Task<std::shared_ptr<NewsLine>> GameServerAuth::OpenNewsLine() {
    const std::string token = co_await GetSession();
    co_return co_await line.OpenNewsLine(host, token);
}

Task<std::string> GameServerAuth::GetSession() {
    if (co_await remote.Ask() != SwitchState::On) throw RpcException(RpcStatus::Unavailable, "the game's server is switched off");
    if (!IsAllowed()) {
        // Without consent the stored session goes too, together with the server's id of the
        // player.
        if (!saved.Data().userId.empty()) saved.Data() = {}, saved.SaveData();
        throw RpcException(RpcStatus::Unavailable, "the player has not accepted the policy");
    }
    // Callers that come while a login is under way wait for the same task. Once it is done, the
    // next caller starts a new one, which returns early while the token still holds.
    if (providing.IsDone()) providing = ProvideSession();
    co_await providing;
    co_return saved.Data().authToken;
}

std::string GameServerAuth::AuthType() {
    GameServerAuthRemoteData said;
    remote.Read(said);
    // A build that allows testers' settings takes the server from there; others follow the remote
    // setting, or "Prod" if that cannot be read.
    return CheaterInfoProvider::IsPossibleInBuild() ? otherType.Get() : said.AuthType;
}

Task<> GameServerAuth::ProvideSession() {
    // The host comes first, because Owner() below includes it in its digest.
    host = co_await settings.GameServerHost(AuthType());

    const GameServerAuthPersistentData& known = saved.Data();
    const std::int64_t now = time.UnixTimeNowSeconds();
    const bool isOurs = known.owner == Owner();
    // At second 1000 a token that ends at 1061 is still used, but one that ends at 1060 is
    // renewed.
    if (isOurs && now + authReserve < known.authEnd) co_return;
    if (isOurs && now + refreshReserve < known.refreshEnd) {
        try {
            co_await Begin("SessionRefresh", {"session_renew", "", ToJson(ServerRenewal{known.refreshToken})});
            co_return;
        } catch (const RpcException& refused) {
            // Only a refused refresh token leads on to a login.
            if (refused.StatusCode != RpcStatus::Unauthenticated) throw;   // a login would not arrive either
        }
    }
    bool isNoLogin = false;
    try {
        co_await LogIn();
    } catch (const RpcException& refused) {
        if (refused.StatusCode != RpcStatus::InvalidArgument) throw;
        // C++ allows no co_await inside a catch block, so the flag carries the case out to where
        // the second login can wait.
        isNoLogin = true;
    }
    if (!isNoLogin) co_return;
    ResetClientUserId();   // the save is damaged there
    co_await LogIn();
}

Task<> GameServerAuth::LogIn() { return Begin("ConnectDevice", {"session_begin", "", ToJson(ServerLogin{ClientUserId()})}); }

Task<> GameServerAuth::Begin(std::string method, ServerCall call) {
    const double begin = Clock::RealNow();
    // Compared again after the wait, so that a session begun for one save is not stored under
    // another.
    const std::string owner = Owner();
    try {
        ServerSession session;
        FromJson(Checked(co_await line.Send(host, std::move(call))), session);
        if (owner != Owner() || !IsAllowed()) throw RpcException(RpcStatus::Cancelled, "the session isn't wanted any more");
        GameServerAuthPersistentData& known = saved.Data();
        const std::int64_t now = time.UnixTimeNowSeconds();
        const std::string login = ToHex(Sha256(ClientUserId()));
        // The same secret with another id, say first "a" and now "b", means that the server no
        // longer knows the player. The listeners are called before the fields are overwritten, so
        // they can still read the old id.
        if (known.login == login && !known.userId.empty() && known.userId != session.UserId) OnForgotten();
        known.login = login;
        known.userId = session.UserId;
        known.authToken = session.AuthToken;
        known.refreshToken = session.RefreshToken;
        // The server tells how long the tokens last; stored is the moment when they end by the
        // game's clock.
        known.authEnd = now + session.AuthSeconds;
        known.refreshEnd = now + session.RefreshSeconds;
        known.owner = owner;
        saved.SaveData();
        FireCallFinished(host, method, Clock::RealNow() - begin);
    } catch (const std::exception&) {
        FireCallFinished(host, method, Clock::RealNow() - begin);
        throw;
    }
}

// Keeps login and userId, so that the next Begin can still notice a server that has forgotten the
// player. The empty owner matches no digest, which sends ProvideSession straight to a login.
void GameServerAuth::CloseSession() {
    if (saved.Data().owner.empty()) return;
    GameServerAuthPersistentData& known = saved.Data();
    known.owner = known.authToken = known.refreshToken = "";
    known.authEnd = known.refreshEnd = 0;
    saved.SaveData();
}

/// Whoever has it can play as this player, so it stands in no log. It travels with his save.
std::string GameServerAuth::ClientUserId() {
    // A tester's secret takes precedence and leaves the one in the save as it is.
    if (std::string other = otherLogin.Get(); !other.empty()) return other;
    std::string& id = state.State().unionData.OrNew().userId;
    if (id.empty()) {
        id = DrawId();
        StateChangedEvent::Fire();
    }
    return id;
}

void GameServerAuth::ResetClientUserId() {
    state.State().unionData.OrNew().userId.clear();
    StateChangedEvent::Fire();
    CloseSession();
}

/// A save from elsewhere may be another player's, and his session is not ours.
std::string GameServerAuth::Owner() { return ToHex(Sha256(host + "\n" + ClientUserId())); }

TimeSpan GameServerAuth::SessionLeft() {
    return TimeSpan::FromSeconds(std::max<double>(0, double(saved.Data().authEnd - time.UnixTimeNowSeconds())));
}

void GameServerAuth::OnCallFinished(const GameServerCallFinished& call) {
    const bool isGood = call.StatusCode == RpcStatus::OK;
    // Newest first; the twenty-first call pushes out the oldest.
    lastCalls.push_front(
        {call.MethodFullName, call.TimeMs, isGood ? "OK" : Format("{0}: {1}", call.StatusCode, call.Message), Clock::RealNow()});
    if (lastCalls.size() > keptCalls) lastCalls.pop_back();
}

}
