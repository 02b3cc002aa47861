/*
 * Plays three starts of the game against a local server and compares the requests it hears. The
 * starts share one folder, so what one leaves unsaid the next must send. Publisher writes down a
 * word for each request, and Start runs frames until enough words have come.
 */
#include "app/GameServices.h"
#include "core/BuildConfigsSettings.h"
#include "core/settings/IAgreement.h"
#include "engine/Loop.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/net/LocalServer.h"
#include <algorithm>
#include <atomic>
#include <gtest/gtest.h>
#include <mutex>

namespace velmora {

namespace {

/// What it is told, one word for each request.
struct Publisher {
    std::string Hear(std::string_view what, const std::string& request, std::string reply) {
        std::lock_guard lock(mutex);
        // A request without a token ends in "!" instead of a space. Heard doesn't count it, and
        // the comparison then shows it.
        heard += std::string(what) + (request.find("token: ") == request.npos ? "!" : " ");
        return reply;
    }
    std::string Take() {
        std::lock_guard lock(mutex);
        return std::exchange(heard, "");
    }
    // Guards heard, which the handlers add to while the frame loop empties it.
    std::mutex mutex;
    std::string heard;
    std::atomic<int> failures = 0;
    std::atomic<bool> hasNewPolicy = false;
    // Declared last, so it is built after the members its handlers use and destroyed before them.
    LocalServer server{{
        {"policy/accept",
         [this](const std::string& request) {
             // With failures at 1 the first acceptance gets a 500 and the next a 200; below zero
             // it stays at 200.
             return Hear("accept", request, LocalServer::Reply("{}", failures-- > 0 ? "500 Error" : "200 OK"));
         }},
        {"policy/reject", [this](const std::string& request) { return Hear("reject", request, LocalServer::Reply("{}")); }},
        {"policy/status",
         [this](const std::string& request) {
             return Hear("status", request,
                         LocalServer::Reply(hasNewPolicy ? R"({"data": {"acceptedLastPolicy": false}})" : R"({"data": {}})"));
         }},
    }};
};

/// A start of the game that talks to the publisher until he has heard so much.
struct Start : Object {
    Start(const std::string& address) {
        game.Get<BuildConfigsSettings>().PolicyServerAddress = address;
        agreement = &game.Get<IAgreement>();
        Ask();
    }
    std::string Heard(Publisher& publisher, std::size_t requests) {
        std::string heard;
        // Counts the spaces, one for each request with a token. After 3000 frames it gives up and
        // returns what it has, so a missing request fails the test instead of hanging it.
        for (int frame = 0; frame < 3000 && std::ranges::count(heard, ' ') < std::ptrdiff_t(requests); ++frame) {
            Loop::Frame(1 / 60.0);
            std::this_thread::sleep_for(std::chrono::microseconds(300));   // the network has a clock of its own
            heard += publisher.Take();
        }
        return heard;
    }
    // Changes reason when the answer is there, which may be some frames after the call.
    Task<> Ask() { reason = (co_await agreement->ShouldShowAgreementAsync()).reason; }

    GameServices game;
    IAgreement* agreement;
    AgreementReason reason{};
};

}

TEST(PolicyServer, HearsEachDecisionAndMayWantANewOne) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    Publisher publisher;
    publisher.failures = 1;
    const std::string address = publisher.server / "";
    auto start = [&](auto play) {
        // PolicyServer puts its own slash before "policy", so the last character of the address is
        // cut off.
        Start game(address.substr(0, address.size() - 1));
        play(game);
    };
    start([&](Start& game) {
        game.agreement->ReportAccepted(false);
        // The upload fails here, so no status request follows it.
        EXPECT_EQ(game.Heard(publisher, 1), "accept ");
    });
    start([&](Start& game) {   // the first one ended before it was heard
        EXPECT_EQ(game.Heard(publisher, 2), "accept status ");
        game.agreement->RejectPolicy();
        EXPECT_EQ(game.Heard(publisher, 2), "reject status ");
        game.agreement->ReportAccepted(false);
        EXPECT_EQ(game.Heard(publisher, 2), "accept status ");
        // Set after the last status request was heard, so it is the third start that learns of it.
        publisher.hasNewPolicy = true;
    });
    start([&](Start& game) {
        EXPECT_EQ(game.reason, AgreementReason::None);
        // The acceptance was confirmed in the start before and is not sent again.
        EXPECT_EQ(game.Heard(publisher, 1), "status ");
        for (int frame = 0; frame < 3000 && game.reason == AgreementReason::None; ++frame) {   // the answer is still on its way
            game.Ask();
            Loop::Frame(1 / 60.0);
            std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
        EXPECT_EQ(game.reason, AgreementReason::PublisherUpdate);
    });
}

}
