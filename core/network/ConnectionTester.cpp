#include "core/network/ConnectionTester.h"
#include "engine/asset/Assets.h"
#include "engine/net/Http.h"
#include "engine/net/Ping.h"
#include "engine/task/TaskGroup.h"
#include "state/configs/JsonParseHelper.h"

namespace velmora {

static constexpr double timeout = 5;   // seconds for one target

struct ConnectionTargets {
    std::vector<std::string> hosts, pages;
    void Describe(Fields& f) { f(FIELDS(hosts, pages)); }
};

ConnectionTester::ConnectionTester() {
    ConnectionTargets named;
    if (AssetRef file = assets.LoadNow("Configs/ConnectionTargets")) TryParse(file->bytes, named);
    targets[Echo].addresses = named.hosts;
    targets[Page].addresses = named.pages;
}

bool ConnectionTester::HasLink() const { return HasNetworkLink(); }

Task<bool> ConnectionTester::TestConnectionAsync() {
    if (targets[Echo].addresses.empty() && targets[Page].addresses.empty()) co_return true;
    if (targets[Echo].hasAnswered) co_return co_await TestAll(Echo);
    if (targets[Page].hasAnswered) co_return co_await TestAll(Page);

    Task<bool> both[] = {TestAll(Echo), TestAll(Page)};
    int first = co_await AnyOf({both[0], both[1]});
    if (co_await both[first]) co_return true;
    co_return co_await both[1 - first];
}

Task<bool> ConnectionTester::TestAll(Way way) {
    Targets& all = targets[way];
    for (std::size_t i = 0, first = all.current; i < all.addresses.size(); ++i) {
        std::size_t index = (first + i) % all.addresses.size();
        if (!co_await Test(way, all.addresses[index])) continue;
        all.current = index;
        co_return all.hasAnswered = true;
    }
    co_return false;
}

Task<bool> ConnectionTester::Test(Way way, std::string address) {
    if (way == Echo) co_return co_await Ping(std::move(address), timeout);
    HttpResponse response = co_await http.Send({.url = std::move(address), .connectTimeout = timeout, .answerTimeout = timeout});
    co_return response.failure == HttpFailure::None&& response.status < 400;
}

}
