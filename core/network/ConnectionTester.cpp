/*
 * Finds out whether anybody answers, by asking the game's server if its address is set, and then
 * the configured pages. A server's answer counts with whatever status, a page's only below 400.
 * The place in the list is kept between tests.
 */
#include "core/network/ConnectionTester.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/asset/Assets.h"
#include "engine/net/Http.h"

namespace velmora {

static constexpr double timeout = 5;   // seconds for one page

struct ConnectionTargets {
    std::vector<std::string> pages;
    void Describe(Fields& f) { f(FIELDS(pages)); }
};

ConnectionTester::ConnectionTester() {
    ConnectionTargets targets;
    if (AssetRef file = assets.LoadNow("Configs/ConnectionTargets")) TryParse(*file, targets);
    pages = std::move(targets.pages);
}

bool ConnectionTester::HasLink() const { return HasNetworkLink(); }

/// Any page that is not refused will do. Nobody reads it, so the transfer ends with its first bytes.
static bool HasAnswered(const HttpResponse& answer) {
    return answer.status < 400 && (answer.failure == HttpFailure::None || answer.failure == HttpFailure::TooLarge);
}

Task<bool> ConnectionTester::TestConnectionAsync() {
    if (!server.empty()) {
        const HttpResponse answer = co_await http.Send({.url = server, .wholeTimeout = timeout, .mostBytes = 0});
        if (answer.failure == HttpFailure::None || answer.failure == HttpFailure::TooLarge) co_return true;
    }
    // One round at most: with three pages and current at 2 it asks 2, 0 and 1, and is back at 2 if
    // none answers.
    for (std::size_t i = 0; i < pages.size(); ++i) {
        if (HasAnswered(co_await http.Send({.url = pages[current], .wholeTimeout = timeout, .mostBytes = 0}))) co_return true;
        current = (current + 1) % pages.size();
    }
    // Reached without an answer: false if somebody was asked, true if there was nobody to ask.
    co_return pages.empty() && server.empty();
}

}
