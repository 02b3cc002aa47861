/*
 * Answers HTTP requests on the loopback address from a single thread. The constructor opens the
 * socket and starts the thread, which accepts a caller, reads its request, looks up the function
 * by path and sends what it gives. What that reply holds decides whether the connection is read
 * again, kept open in silence or closed. The destructor ends the accept loop, joins the thread and
 * only then closes the sockets.
 */
#pragma once
#include <arpa/inet.h>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace velmora {

/// A server for tests on this machine: one request after the other, each answered by the function of its path.
class LocalServer {
public:
    /// Gets the whole request, gives the whole answer. An empty one keeps the caller waiting until the server ends.
    using Answer = std::function<std::string(const std::string& request)>;
    static constexpr std::string_view HangUp = "hang up";   // in place of an answer

    explicit LocalServer(std::map<std::string, Answer> answers) : answers(std::move(answers)), listener(::socket(AF_INET, SOCK_STREAM, 0)) {
        // The port stays 0, so the system picks a free one; getsockname reads it back for the root
        // address.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof address;
        ::bind(listener, reinterpret_cast<sockaddr*>(&address), length);
        ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
        ::listen(listener, 16);
        root = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        // Started last, since the thread accepts on the listener at once.
        thread = std::thread([this] { Serve(); });
    }
    ~LocalServer() {
        ::shutdown(listener, SHUT_RDWR);
        // The shutdown makes the waiting accept fail, which ends the loop. The thread fills kept
        // without a lock, so kept may be read only after the join.
        thread.join();
        ::close(listener);
        for (int each : kept) ::close(each);
    }

    std::string operator/(const std::string& path) const { return root + "/" + path; }

    // The status may bring further header lines, parted by "\r\n", as it stands right before the
    // other headers.
    static std::string Reply(const std::string& body, const std::string& status = "200 OK") {
        return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }

private:
    void Serve() {
        for (int caller; (caller = ::accept(listener, nullptr, nullptr)) >= 0;) {
            std::string reply;
            do reply = Serve(caller);
            while (reply.find("Connection: keep-alive") != reply.npos);
            if (reply.empty()) kept.push_back(caller);
            else ::close(caller);
        }
    }
    // For "GET /echo?x=1 HTTP/1.1" it first looks for "echo?x=1", then for "echo", so an answer
    // can be bound to one query or to the path with any query.
    std::string Serve(int caller) {
        std::string request = Read(caller), path = request.substr(0, request.find(" HTTP"));
        // The caller closed without asking more. HangUp is not empty and has no keep-alive, so the
        // connection is closed rather than kept.
        if (request.empty()) return std::string(HangUp);
        auto answer = answers.find(path.substr(path.find('/') + 1));
        if (answer == answers.end()) answer = answers.find(path.substr(path.find('/') + 1, path.find('?') - path.find('/') - 1));
        std::string reply = answer == answers.end() ? Reply("", "404 Not Found") : answer->second(request);
        for (std::size_t sent = 0; reply != HangUp && sent < reply.size();) {
            // It may take only a part, hence the loop. The flag turns a caller that has gone into
            // an error instead of a signal that ends the process.
            ssize_t count = ::send(caller, reply.data() + sent, reply.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += count;
        }
        return reply;
    }

    static std::string Read(int caller) {
        std::string request;
        char buffer[4096];
        // Zero means that the head is not complete yet. With the blank line at 60 and a length of
        // 7, it reads until 71 bytes are there.
        for (std::size_t wanted = 0; !wanted || request.size() < wanted;) {
            ssize_t count = ::recv(caller, buffer, sizeof buffer, 0);
            if (count <= 0) break;
            request.append(buffer, count);
            std::size_t head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
            // A length found behind the head belongs to the body and does not count; npos, when
            // there is none, is also greater than head.
            if (head != request.npos) wanted = head + 4 + (length < head ? std::stoul(request.substr(length + 16)) : 0);
        }
        return request;
    }

    std::map<std::string, Answer> answers;
    int listener;
    std::vector<int> kept;
    std::string root;
    std::thread thread;
};

}
