/*
 * Collects the server's notifications in an inbox that the game empties with Take. They come
 * either over a websocket, served by a thread of its own, or straight from a GameServer in the
 * same process. The inbox is shared with whoever fills it, so it may outlive the NewsLine, and its
 * state tells whether the line is open, closed or refused.
 */
#include "platform/client/NewsLine.h"
#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <thread>

namespace velmora {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::use_awaitable;
using asio::ip::tcp;

static constexpr std::chrono::seconds connectTimeout(30), longestSilence(60);
static constexpr std::size_t mostBytes = 1 << 20;   // of one notification

// The flag changes under the same lock as the list, here and in Take, so a notification that
// arrives during Take cannot be left behind without its flag.
void NewsLine::Inbox::Put(std::string notification) {
    std::lock_guard guard(lock);
    news.push_back(std::move(notification));
    hasNews = true;
}

std::vector<std::string> NewsLine::Take() {
    std::lock_guard guard(inbox->lock);
    inbox->hasNews = false;
    return std::exchange(inbox->news, {});
}

/// With a server elsewhere, on a thread of its own.
class NewsLine::Connection {
public:
    // The address needs both scheme and port: what follows "://" is split at the last colon, so
    // "name:443" gives the host "name" and the port "443".
    Connection(std::shared_ptr<Inbox> inbox, std::string_view address, std::string token)
        : inbox(std::move(inbox)), token(std::move(token)) {
        const bool isSafe = address.starts_with("https://");
        address.remove_prefix(address.find("://") + 3);
        host = address.substr(0, address.rfind(':'));
        port = address.substr(address.rfind(':') + 1);
        // This only queues the work, which runs once Begin has started the thread. However
        // listening ends, the handler sets the final state and lets no exception out of the
        // thread.
        asio::co_spawn(context, isSafe ? ListenSafely() : ListenHere(),
                       [this](std::exception_ptr) { this->inbox->state = isRefused ? State::Refused : State::Closed; });
    }
    static std::shared_ptr<Connection> Begin(std::shared_ptr<Inbox> inbox, std::string_view address, std::string token) {
        auto connection = std::make_shared<Connection>(std::move(inbox), address, std::move(token));
        // The thread holds the connection itself, so that it stays alive even after End has
        // detached the thread.
        connection->thread = std::thread([connection] { connection->context.run(); });
        return connection;
    }
    /// Nobody waits for a name to be found: that may take long where there is no network.
    void End() {
        // Stopping comes first, or join would wait for a loop that goes on reading.
        context.stop();
        if (isResolving) thread.detach();
        else thread.join();
    }

private:
    asio::awaitable<void> ListenHere() {
        websocket::stream<beast::tcp_stream> socket(context);
        co_await Connect(socket);
        co_await Listen(socket);
    }
    asio::awaitable<void> ListenSafely() {
        asio::ssl::context trusted(asio::ssl::context::tls_client);
        trusted.set_default_verify_paths();
        trusted.set_verify_mode(asio::ssl::verify_peer);
        websocket::stream<beast::ssl_stream<beast::tcp_stream>> socket(context, trusted);
        // A valid certificate is not enough: it must also be made out to this host.
        socket.next_layer().set_verify_callback(asio::ssl::host_name_verification(host));
        // Names the host in the TLS greeting, by which a server with several names picks its
        // certificate.
        SSL_set_tlsext_host_name(socket.next_layer().native_handle(), host.c_str());
        co_await Connect(socket);
        co_await socket.next_layer().async_handshake(asio::ssl::stream_base::client, use_awaitable);
        co_await Listen(socket);
    }
    asio::awaitable<void> Connect(auto& socket) {
        tcp::resolver resolver(context);
        const auto found = co_await resolver.async_resolve(host, port, use_awaitable);
        // From here on nothing blocks for long, so End can join the thread.
        isResolving = false;
        beast::get_lowest_layer(socket).expires_after(connectTimeout);
        co_await beast::get_lowest_layer(socket).async_connect(found, use_awaitable);
    }
    asio::awaitable<void> Listen(auto& socket) {
        // The websocket keeps its own timeouts, set next, and the deadline left from connecting
        // would cut the line after 30 seconds.
        beast::get_lowest_layer(socket).expires_never();
        // The last value turns on pings, so a quiet line stays open as long as the other side
        // still answers.
        socket.set_option(websocket::stream_base::timeout{connectTimeout, longestSilence, true});
        socket.set_option(websocket::stream_base::decorator(
            [this](websocket::request_type& request) { request.set(beast::http::field::authorization, "Bearer " + token); }));
        socket.read_message_max(mostBytes);
        websocket::response_type answer;
        try {
            co_await socket.async_handshake(answer, host + ":" + port, "/news", use_awaitable);
        } catch (const boost::system::system_error&) {
            // Only the status 401 counts as a refused token; after other failures the line ends as
            // closed.
            isRefused = answer.result() == beast::http::status::unauthorized;
            throw;
        }
        inbox->state = State::Open;
        // The buffer is cleared after each message, since the next read would append to it.
        for (beast::flat_buffer buffer;; buffer.clear()) {
            co_await socket.async_read(buffer, use_awaitable);
            inbox->Put(beast::buffers_to_string(buffer.data()));
        }
    }

    const std::shared_ptr<Inbox> inbox;
    const std::string token;
    std::string host, port;
    bool isRefused = false;
    std::atomic<bool> isResolving{true};
    asio::io_context context{1};
    std::thread thread;
};

NewsLine::NewsLine(const std::string& address, const std::string& token) : connection(Connection::Begin(inbox, address, token)) {}

// The callback holds the inbox and not this object. If the server hands out no subscription, the
// line counts as refused.
NewsLine::NewsLine(GameServer& server, const std::string& token, std::int64_t now)
    : own(server.Listen(token, now, [inbox = inbox](const std::string& notification) { inbox->Put(notification); })) {
    inbox->state = own ? State::Open : State::Refused;
}

NewsLine::~NewsLine() {
    // Only a line with a thread of its own has something to end here.
    if (connection) connection->End();
}

}
