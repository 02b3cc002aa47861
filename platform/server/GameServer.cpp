/*
 * Answers players' calls one at a time, each inside one change of the stored world. A call passes
 * the size check, opens the world if need be, finds its player by the token and goes to the
 * handler registered under its name. Only when the change is kept are the news it made told to the
 * listeners. Sessions carry two drawn tokens that are stored as digests, and a renewal replaces
 * both. One lock covers the world, the news and the listeners.
 */
#include "platform/server/GameServer.h"
#include "core/debug/CheaterInfoProvider.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/file/Digest.h"
#include "engine/file/File.h"
#include "platform/server/ServerAnswer.h"

namespace velmora {

// An hour and thirty days. Who stays away longer than that begins anew with his login.
static constexpr int authSeconds = 3600, refreshSeconds = 30 * 86400;
static constexpr int mostLines = 4;   // of one player: others want to hear news, too
static constexpr std::size_t shortestLogin = 32, longestLogin = 128;   // what is shorter could be guessed

// Who reads the file can't call in anybody's name: of each secret it keeps only the digest.
static const ServerTable players(
    "player",
    "CREATE TABLE IF NOT EXISTS player (id TEXT PRIMARY KEY, login TEXT NOT NULL UNIQUE, since INTEGER NOT NULL, "
    "name TEXT NOT NULL DEFAULT '', avatar TEXT NOT NULL DEFAULT '', language TEXT NOT NULL DEFAULT '') STRICT");
static const ServerTable sessions(
    "session",
    "CREATE TABLE IF NOT EXISTS session (auth TEXT PRIMARY KEY, refresh TEXT NOT NULL UNIQUE, "
    "player TEXT NOT NULL REFERENCES player(id), authEnd INTEGER NOT NULL, refreshEnd INTEGER NOT NULL) STRICT");

// The same secret gives the same digest, so a row can be found by it without keeping the secret.
static std::string Digest(const std::string& secret) { return ToHex(Sha256(secret)); }

GameServer::GameServer(std::string file) : file(std::move(file)) {}
// Stands here because the header only declares ServerWorld, and unique_ptr needs the whole type to
// delete it.
GameServer::~GameServer() = default;

ServerReply GameServer::Answer(const ServerCall& call) {
    std::lock_guard guard(lock);
    try {
        if (call.body.size() > mostBytes) throw RpcException(RpcStatus::ResourceExhausted, "the call is too large");
        Open();
        // A call that failed may have left news behind; they must not go out with this one.
        news.clear();
        ServerWorld::Change change(*world);
        std::string answer = Do(call);
        // Kept before anybody is told, so that no listener hears of something that is then undone.
        // A handler that throws never gets here.
        change.Keep();
        TellNews();
        fault.clear();
        return {RpcStatus::OK, std::move(answer)};
    } catch (const RpcException& refused) { return {refused.StatusCode, refused.what()}; } catch (const BrokenWorld&) {
        Log::Exception();
        // A broken world is put aside at once: this call fails, the next one opens a new file.
        BeginAnew();
    } catch (const std::exception& error) {
        // The same error in a row is logged once; a call that ends well clears it, and then it is
        // logged again.
        if (std::exchange(fault, error.what()) != error.what()) Log::Error("The server could not answer {0}: {1}", call.name, error.what());
    }
    return {RpcStatus::Internal, "the server could not answer"};
}

/// Or each call that comes to the broken place would fail for ever.
void GameServer::BeginAnew() {
    // The file has to be closed before it is moved away.
    world.reset();
    Log::Guarded([this] { ServerWorld::PutAside(file); });
}

// The caller holds the lock. All that touches world has to come after this.
void GameServer::Open() {
    if (!world) world = std::make_unique<ServerWorld>(file);
}

std::optional<std::string> GameServer::Copy() {
    std::lock_guard guard(lock);
    // Asked before Open, so that a server nobody has called gives nothing instead of an empty
    // world.
    if (!HasFile(file)) return {};
    Open();
    return world->Copy();
}

bool GameServer::TakeOver(const std::string& copy) {
    std::lock_guard guard(lock);
    // Closed first, as the file under it is exchanged. The next call opens whichever file is there
    // then.
    world.reset();
    return ServerWorld::Replace(file, copy);
}

// The map keeps only a weak pointer: the line lasts as long as the caller holds the answer, and
// needs no call to end it.
std::shared_ptr<GameServer::Hear> GameServer::Listen(const std::string& token, std::int64_t now, Hear hear) {
    std::lock_guard guard(lock);
    try {
        Open();
        const ServerPlayer player = WhoCalls({"", token, "", now});
        auto listener = std::make_shared<Hear>(std::move(hear));
        // Dead lines go first, or they would count towards the four.
        std::erase_if(listeners, [](const auto& entry) { return entry.second.expired(); });
        // Equal keys in a multimap stay in the order they came, so the first of the range is the
        // oldest. With four open, a fifth ends that one.
        if (const auto [oldest, end] = listeners.equal_range(player.id); std::distance(oldest, end) >= mostLines) {
            if (const auto hear = oldest->second.lock()) (*hear)("");
            listeners.erase(oldest);
        }
        listeners.emplace(player.id, listener);
        return listener;
    } catch (const std::exception&) { return nullptr; }
}

// Runs under the lock, which is not recursive: a Hear that called this server would wait for
// itself for ever.
void GameServer::TellNews() {
    for (const auto& [player, notification] : news)
        for (auto [each, end] = listeners.equal_range(player); each != end; ++each)
            if (const auto hear = each->second.lock()) (*hear)(notification);
}

/// "dbg_add_scores", "union_dbg_add_scores": they give away what others have to earn.
static bool IsForTesters(std::string_view call) { return call.starts_with("dbg_") || call.find("_dbg_") != call.npos; }

std::string GameServer::Do(const ServerCall& call) {
    // These two come before WhoCalls, since who asks them has no session that lasts.
    if (call.name == "session_begin") return ToJson(Begin(ServerAnswer::Read<ServerLogin>(call.body).Id, call.now));
    if (call.name == "session_renew") return ToJson(Renew(ServerAnswer::Read<ServerRenewal>(call.body).RefreshToken, call.now));
    // Refused in the same words as a name that doesn't exist.
    if (IsForTesters(call.name) && !CheaterInfoProvider::IsPossibleInBuild())
        throw RpcException(RpcStatus::Unimplemented, "there is no such call");
    ServerPlayer caller = WhoCalls(call);
    if (const auto* answer = ServerAnswer::Find(call.name)) return (*answer)(caller, call.body);
    throw RpcException(RpcStatus::Unimplemented, "there is no such call");
}

ServerPlayer GameServer::WhoCalls(const ServerCall& call) {
    // The end itself is too late: a session begun at 0 is good at 3599 and over at 3600.
    const auto player =
        world->First<std::string>("SELECT player FROM session WHERE auth = ? AND authEnd > ?", Digest(call.token), call.now);
    if (!player) throw RpcException(RpcStatus::Unauthenticated, "the session has ended");
    return {*player, *world, call.now, news};
}

ServerSession GameServer::Begin(const std::string& login, std::int64_t now) {
    if (login.size() < shortestLogin || login.size() > longestLogin)
        throw RpcException(RpcStatus::InvalidArgument, "nobody has such a login");
    // A known login keeps its row and the drawn id is dropped, so the query below finds the
    // player's first id again.
    world->Do("INSERT INTO player (id, login, since) VALUES (?, ?, ?) ON CONFLICT (login) DO NOTHING", DrawId(), Digest(login), now);
    return Give(*world->First<std::string>("SELECT id FROM player WHERE login = ?", Digest(login)), now);
}

ServerSession GameServer::Renew(const std::string& refreshToken, std::int64_t now) {
    // Finds and uses up the token in one statement, so it works once. The old auth token stood in
    // the same row and ends with it, even if its hour isn't over.
    const auto player =
        world->First<std::string>("DELETE FROM session WHERE refresh = ? AND refreshEnd > ? RETURNING player", Digest(refreshToken), now);
    if (!player) throw RpcException(RpcStatus::Unauthenticated, "the session can't be renewed any more");
    return Give(*player, now);
}

ServerSession GameServer::Give(const std::string& player, std::int64_t now) {
    ServerSession session{player, DrawId(), DrawId(), authSeconds, refreshSeconds};
    // Sweeps out the sessions of all players that can't be renewed any more.
    world->Do("DELETE FROM session WHERE refreshEnd <= ?", now);
    world->Do("INSERT INTO session (auth, refresh, player, authEnd, refreshEnd) VALUES (?, ?, ?, ?, ?)", Digest(session.AuthToken),
              Digest(session.RefreshToken), player, now + authSeconds, now + refreshSeconds);
    return session;
}

}
