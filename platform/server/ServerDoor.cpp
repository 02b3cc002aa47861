/*
 * Takes HTTP calls on the loopback address, hands them to GameServer and writes the replies back,
 * or turns a connection into a websocket for news. Listener accepts on its own thread and makes a
 * Visitor for each connection it admits, which goes round through Listen, Answer and Write until
 * it ends or passes its stream to an Audience. Visitors counts both kinds and lists who is silent,
 * so that a full door can drop one. While the door is open, this state is touched only on the
 * thread that runs the context, which is why it has no locks.
 */
#include "platform/server/ServerDoor.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "platform/server/ServerAnswer.h"
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <csignal>
#include <ctime>
#include <deque>
#include <list>
#include <thread>

namespace velmora {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::ip::tcp;

static constexpr std::size_t mostHeaderBytes = 8192;
static constexpr std::chrono::seconds longestSilence(30);
static constexpr std::size_t mostWaitingNews = 1000;   // for somebody who doesn't take them

// What has no case here, such as ResourceExhausted, becomes 400. The exact status isn't lost, as
// Write puts it into the body of a refusal.
static http::status WebStatusOf(RpcStatus status) {
    switch (status) {
        case RpcStatus::OK: return http::status::ok;
        case RpcStatus::Unauthenticated: return http::status::unauthorized;
        case RpcStatus::PermissionDenied: return http::status::forbidden;
        case RpcStatus::NotFound:
        case RpcStatus::Unimplemented: return http::status::not_found;
        case RpcStatus::Internal: return http::status::internal_server_error;
        default: return http::status::bad_request;
    }
}

/// Asked before the line is opened: whoever has a session may listen.
static const ServerAnswer news("news", [](ServerPlayer&) {});

namespace {

/// A game that stays on the line for news. It asks nothing there.
class Audience : public std::enable_shared_from_this<Audience> {
public:
    // The count is the one in Visitors: somebody who listens takes up a place like any other
    // connection.
    Audience(beast::tcp_stream stream, int& count) : socket(std::move(stream)), count(count) { ++count; }
    ~Audience() { --count; }

    void Begin(const http::request<http::string_body>& request, GameServer& server, std::string token) {
        // The deadline set in Visitor::Listen came along with the stream and would cut the line
        // after 30 seconds. The websocket's own timeouts take over.
        socket.next_layer().expires_never();
        socket.set_option(websocket::stream_base::timeout::suggested(beast::role_type::server));
        socket.read_message_max(1024);
        socket.async_accept(request, [self = shared_from_this(), &server, token](beast::error_code error) {
            if (error) return;
            // The callback holds the audience weakly, so news alone doesn't keep an ended line
            // alive. It only posts, so that Tell runs on the executor of the socket, whatever
            // thread the news comes from.
            self->listening = server.Listen(token, std::time(nullptr), [weak = self->weak_from_this()](const std::string& notification) {
                if (const auto hearer = weak.lock())
                    asio::post(hearer->socket.get_executor(), [hearer, notification] { hearer->Tell(notification); });
            });
            if (self->listening) self->Read();
            else self->socket.async_close(websocket::close_code::policy_error, [self](beast::error_code) {});
        });
    }

private:
    // Nothing that arrives is used, but a websocket handles pings and notices a close only while
    // somebody reads. After an error no new read starts, and the audience goes when its last
    // handler does.
    void Read() {
        socket.async_read(buffer, [self = shared_from_this()](beast::error_code error, std::size_t) {
            self->buffer.clear();
            if (error) self->listening.reset();
            else self->Read();
        });
    }
    // An empty text hangs up, and so does a full queue. Closing the lowest layer makes the pending
    // read fail, which ends the listening. Only a text that finds the queue empty starts Write,
    // because a websocket allows one write at a time.
    void Tell(const std::string& notification) {
        if (notification.empty() || waiting.size() >= mostWaitingNews) return beast::get_lowest_layer(socket).close();
        waiting.push_back(notification);
        if (waiting.size() == 1) Write();
    }
    // The front stays in the queue until it is written, since the buffer points into it; a deque
    // doesn't move it when more is appended. What came in meanwhile is sent from the handler.
    void Write() {
        socket.async_write(asio::buffer(waiting.front()), [self = shared_from_this()](beast::error_code error, std::size_t) {
            if (error) return;
            self->waiting.pop_front();
            if (!self->waiting.empty()) self->Write();
        });
    }

    websocket::stream<beast::tcp_stream> socket;
    beast::flat_buffer buffer;
    std::deque<std::string> waiting;
    std::shared_ptr<GameServer::Hear> listening;
    int& count;
};

class Visitor;

/// Who is connected.
struct Visitors {
    bool MakeRoom();

    int count = 0;
    std::list<Visitor*> silent;   // have asked nothing, or nothing more; the longest first
};

/// One connection. Whoever calls may keep it.
class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    Visitor(tcp::socket socket, GameServer& server, Visitors& all) : stream(std::move(socket)), server(server), all(all) { ++all.count; }
    ~Visitor() {
        // Matters when the visitor goes without its read handler having run, as when the context
        // is destroyed: the list must not keep a dead pointer. If it isn't listed, nothing
        // happens.
        all.silent.remove(this);
        --all.count;
    }

    // Waits for one request, while the handler keeps the visitor alive. A parser reads a single
    // message, so each round makes a new one; the buffer stays, as it may already hold the
    // beginning of the next request.
    void Listen() {
        all.silent.push_back(this);
        request.emplace();
        request->header_limit(mostHeaderBytes);
        request->body_limit(GameServer::mostBytes);
        stream.expires_after(longestSilence);
        http::async_read(stream, buffer, *request, [self = shared_from_this()](beast::error_code error, std::size_t) {
            // From here on a call is being answered, and MakeRoom must not pick this connection.
            self->all.silent.remove(self.get());
            if (!error) self->Answer();
            else if (error == http::error::body_limit) self->Write({RpcStatus::ResourceExhausted, "the call is too large"}, false);
        });
    }
    void Close() { stream.close(); }

private:
    void Answer() {
        const auto& asked = request->get();
        std::string_view name(asked.target()), token(asked[http::field::authorization]);
        name.remove_prefix(name.starts_with('/'));
        // Without "Bearer " in front the whole header is dropped, and the call goes on with an
        // empty token.
        token.remove_prefix(token.starts_with("Bearer ") ? 7 : token.size());
        const bool wantsNews = websocket::is_upgrade(asked) && name == "news";
        if (!wantsNews && asked.method() != http::verb::post)
            return Write({RpcStatus::Unimplemented, "calls are posted"}, asked.keep_alive());
        // A wish for news goes through here as well, so a refusal can still be sent as plain HTTP.
        ServerReply reply = server.Answer({std::string(name), std::string(token), asked.body(), std::time(nullptr)});
        if (!wantsNews || reply.status != RpcStatus::OK) return Write(std::move(reply), asked.keep_alive());
        // The request stays with this visitor, so the token remains valid after the stream has
        // moved. With no handler pending, the visitor then ends.
        std::make_shared<Audience>(std::move(stream), all.count)->Begin(asked, server, std::string(token));
    }

    void Write(ServerReply reply, bool goesOn) {
        response = {WebStatusOf(reply.status), 11};
        response.set(http::field::content_type, "application/json; charset=utf-8");
        response.set(http::field::cache_control, "no-store");
        response.keep_alive(goesOn);
        response.body() = reply.status == RpcStatus::OK ? std::move(reply.body) : ToJson(ServerRefusal{reply.status, reply.body});
        // Sets the length from the body, so it comes after the body is filled. The response is a
        // member because it must last until the write is done.
        response.prepare_payload();
        http::async_write(stream, response, [self = shared_from_this(), goesOn](beast::error_code error, std::size_t) {
            if (!error && goesOn) self->Listen();
        });
    }

    beast::tcp_stream stream;
    beast::flat_buffer buffer;
    std::optional<http::request_parser<http::string_body>> request;
    http::response<http::string_body> response;
    GameServer& server;
    Visitors& all;
};

// Closing only makes the pending read fail; the place is freed when that handler has run, so the
// count may pass the limit for a moment. Taking him off at once lets a second call pick another
// one. If nobody is silent, the newcomer is dropped.
bool Visitors::MakeRoom() {
    if (silent.empty()) return false;
    silent.front()->Close();
    silent.pop_front();
    return true;
}

}

/// Only this machine reaches it: what comes from elsewhere has come through a proxy that speaks TLS.
class ServerDoor::Listener {
public:
    // The acceptor binds in the thread of the caller, so a taken port throws from here, before the
    // thread has started.
    Listener(GameServer& server, int port, int mostVisitors)
        : server(server),
          mostVisitors(mostVisitors),
          acceptor(context, {asio::ip::address_v4::loopback(), asio::ip::port_type(port)}),
          thread([this] {
              // Gives the context its first work, without which run would return at once.
              Accept();
              context.run();
          }) {}
    ~Listener() {
        // Accept always renews itself, so run wouldn't end without this and join would wait
        // forever.
        context.stop();
        thread.join();
    }
    // Asks the socket, because port 0 lets the system choose.
    int Port() const { return acceptor.local_endpoint().port(); }

private:
    void Accept() {
        acceptor.async_accept([this](beast::error_code error, tcp::socket socket) {
            if (!error && (visitors.count < mostVisitors || visitors.MakeRoom()))
                std::make_shared<Visitor>(std::move(socket), server, visitors)->Listen();
            Accept();
        });
    }

    GameServer& server;
    const int mostVisitors;
    // Stands before the context and so outlives it: the context destroys the handlers still
    // pending, and the visitors they hold change this count and list as they go.
    Visitors visitors;
    asio::io_context context{1};
    tcp::acceptor acceptor;
    // Last, because it starts at once and uses the members above.
    std::thread thread;
};

ServerDoor::ServerDoor(GameServer& server, int port, int mostVisitors) : listener(std::make_unique<Listener>(server, port, mostVisitors)) {}
// Stands here because deleting the Listener needs its whole definition.
ServerDoor::~ServerDoor() = default;
int ServerDoor::Port() const { return listener->Port(); }

void ServerDoor::Serve(const std::string& folder, int port) {
    asio::io_context context;
    asio::signal_set end(context, SIGINT, SIGTERM, SIGHUP);
    // Does nothing by itself. This wait is the only work of the context, so run returns when a
    // signal comes.
    end.async_wait([](beast::error_code, int) {});
    GameServer server(GameServer::FileIn(folder));
    // Made after the server, so it is closed first, while the server it refers to still lives.
    const auto door = [&] {
        try {
            return std::make_unique<ServerDoor>(server, port);
        } catch (const boost::system::system_error& error) {
            if (error.code() != asio::error::address_in_use) throw;
            throw std::runtime_error(Format("Port {0} is taken: is the server running already?", port));
        }
    }();
    Log::Info("Games on this machine reach the server with ./play --server localhost:{0}", door->Port());
    context.run();
}

}
