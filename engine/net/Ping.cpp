/*
 * Looks up a host and sends it one ICMP echo request, all in a background job because both the
 * lookup and the wait block. A failure at any step gives false, just like a missing answer.
 */
#include "engine/net/Ping.h"
#include "engine/task/Background.h"
#include <netdb.h>
#include <netinet/ip_icmp.h>
#include <poll.h>
#include <unistd.h>

namespace velmora {

/// The system numbers the request, adds the checksum, and hands over only the answer to it.
static bool Answers(const addrinfo& address, int timeoutMilliseconds) {
    int socket = ::socket(AF_INET, SOCK_DGRAM, IPPROTO_ICMP);
    // The system may refuse such sockets to this user, which then looks like an unreachable host.
    if (socket < 0) return false;
    icmphdr request{}, answer{};
    request.type = ICMP_ECHO;
    pollfd waiting{socket, POLLIN, 0};
    bool isAnswered = ::sendto(socket, &request, sizeof request, 0, address.ai_addr, address.ai_addrlen) > 0 &&
                      ::poll(&waiting, 1, timeoutMilliseconds) > 0 && ::recv(socket, &answer, sizeof answer, 0) >= ssize_t(sizeof answer) &&
                      answer.type == ICMP_ECHOREPLY;
    ::close(socket);
    return isAnswered;
}

Task<bool> Ping(std::string host, double timeoutSeconds) {
    co_return co_await InBackground([host = std::move(host), timeoutSeconds] {
        addrinfo wanted{}, *found = nullptr;
        wanted.ai_family = AF_INET;
        if (::getaddrinfo(host.c_str(), nullptr, &wanted, &found) != 0) return false;
        // Only the first address is tried, and the timeout covers the wait for the answer, not the
        // lookup: 1.5 seconds become 1500.
        bool isAnswered = Answers(*found, int(timeoutSeconds * 1000));
        ::freeaddrinfo(found);
        return isAnswered;
    });
}

}
