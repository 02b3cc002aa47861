#include "platform/server/ServerDoor.h"
#include "engine/Log.h"
#include "platform/server/GameServer.h"
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <csignal>
#include <ctime>
#include <thread>

namespace velmora {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;

static constexpr int mostVisitors = 500;
static constexpr std::size_t mostHeaderBytes = 8192;
static constexpr std::chrono::seconds longestSilence(30);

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

namespace {

/// One connection. A game keeps it for several calls.
class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    Visitor(tcp::socket socket, GameServer& server, int& count) : stream(std::move(socket)), server(server), count(count) { ++count; }
    ~Visitor() { --count; }

    void Listen() {
        request.emplace();
        request->header_limit(mostHeaderBytes);
        request->body_limit(GameServer::mostBytes);
        stream.expires_after(longestSilence);
        http::async_read(stream, buffer, *request, [self = shared_from_this()](beast::error_code error, std::size_t) {
            if (!error) self->Answer();
            else if (error == http::error::body_limit) self->Write({RpcStatus::ResourceExhausted, "the call is too large"}, false);
        });
    }

private:
    void Answer() {
        const auto& asked = request->get();
        if (asked.method() != http::verb::post) return Write({RpcStatus::Unimplemented, "calls are posted"}, asked.keep_alive());
        std::string_view name(asked.target()), token(asked[http::field::authorization]);
        name.remove_prefix(name.starts_with('/'));
        token.remove_prefix(token.starts_with("Bearer ") ? 7 : token.size());
        Write(server.Answer({std::string(name), std::string(token), asked.body(), std::time(nullptr)}), asked.keep_alive());
    }

    void Write(ServerReply reply, bool goesOn) {
        response = {WebStatusOf(reply.status), 11};
        response.set(http::field::content_type, "application/json; charset=utf-8");
        response.set(http::field::cache_control, "no-store");
        response.keep_alive(goesOn);
        response.body() = reply.status == RpcStatus::OK ? std::move(reply.body) : ToJson(ServerRefusal{reply.status, reply.body});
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
    int& count;
};

}

/// Only this machine reaches it: what comes from elsewhere has come through a proxy that speaks TLS.
class ServerDoor::Listener {
public:
    Listener(GameServer& server, int port)
        : server(server), acceptor(context, {asio::ip::address_v4::loopback(), asio::ip::port_type(port)}), thread([this] {
              Accept();
              context.run();
          }) {}
    ~Listener() {
        context.stop();
        thread.join();
    }
    int Port() const { return acceptor.local_endpoint().port(); }

private:
    void Accept() {
        acceptor.async_accept([this](beast::error_code error, tcp::socket socket) {
            if (!error && visitors < mostVisitors) std::make_shared<Visitor>(std::move(socket), server, visitors)->Listen();
            Accept();
        });
    }

    GameServer& server;
    int visitors = 0;
    asio::io_context context{1};
    tcp::acceptor acceptor;
    std::thread thread;
};

ServerDoor::ServerDoor(GameServer& server, int port) : listener(std::make_unique<Listener>(server, port)) {}
ServerDoor::~ServerDoor() = default;
int ServerDoor::Port() const { return listener->Port(); }

void ServerDoor::Serve(const std::string& folder, int port) {
    asio::io_context context;
    asio::signal_set end(context, SIGINT, SIGTERM, SIGHUP);
    end.async_wait([](beast::error_code, int) {});
    GameServer server(GameServer::FileIn(folder));
    ServerDoor door(server, port);
    Log::Info("Games on this machine reach the server with ./play --server localhost:{0}", door.Port());
    context.run();
}

}
