/*
 * Signs in through two fake services and checks the events, the statistics and what is remembered.
 * The first half goes through the ways to fail and then two successes in one CloudAccounts; the
 * second builds new ones over the same preferences, as a later start would. Sign-ins are tasks
 * that go on from frame to frame, so the test has to drive the loop itself.
 */
#include "platform/accounts/CloudAccounts.h"
#include "app/GameServices.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "tests/AnalyticsRecorder.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

/// Somebody else's service: it may say who the player is, that he would rather not, nothing at all, or fail.
struct Service : Object, ILoginService {
    explicit Service(std::string_view name) : name(name) {}
    std::string_view Account() const override { return name; }
    bool IsAvailable() const override { return true; }
    Task<std::string> GetPicture() override { co_return ""; }
    Task<std::string> LogIn(bool) override {
        co_await NextFrame();
        if (says == "fail") throw std::runtime_error("the network is gone");
        // Silence ends only when says changes, so it is the caller's patience that has to end the
        // wait.
        co_await Until([this] { return says != "silence"; });
        co_return says;
    }
    std::string_view name;
    std::string says = "anna";
};

}

TEST(CloudAccounts, TellHowEachSignInEndsAndKeepTheHandsFreeAfterwards) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    Service facebook("Facebook"), apple("Apple");
    LogRecorder log;
    GameServices game;
    game.Single(facebook).As<ILoginService>();
    game.Single(apple).As<ILoginService>();
    CloudAccounts& accounts = game.Get<CloudAccounts>();
    AnalyticsRecorder told(game), tracker(game, AnalyticsAdapterType::SocialNetwork);
    EventRecorder events;
    events.Only<Social_LoginStart, Social_LoginEnded, Social_LoginFailed, Social_FacebookLogin, Social_FacebookLogout, Social_AppleLogin>();
    const auto logIn = [&](std::string_view name) {
        Task<bool> done = accounts[name].TryLogin("profile");
        // 70 seconds lie beyond the 60 that CloudAccounts waits, so a silent service ends as a
        // failed sign-in before this loop gives up.
        for (double end = Clock::RealNow() + 70; !done.IsDone() && Clock::RealNow() < end;) Loop::Frame(1 / 10.0);
        EXPECT_TRUE(done.IsDone());
        return accounts[name].IsLogged();
    };
    EXPECT_FALSE(logIn("GameServices")) << "there is no cloud";
    for (const char* says : {"", "fail", "silence"}) {
        facebook.says = says;
        EXPECT_FALSE(logIn("Facebook"));
        EXPECT_EQ(events.Take(), "Social_LoginStart, Social_LoginEnded, Social_LoginFailed") << says;
        EXPECT_FALSE(accounts["Facebook"].WasLogged());
        EXPECT_TRUE(tracker.Take().starts_with(R"(FacebookLogin_Started, FacebookLogin_Failed {"message":)"));
    }
    // Empties what the failures left, so that the sign_up found below comes from the success.
    told.Take();
    facebook.says = "anna";
    EXPECT_TRUE(logIn("Facebook"));
    EXPECT_EQ(events.Take(), "Social_LoginStart, Social_LoginEnded, Social_FacebookLogin");
    EXPECT_NE(told.Take().find("sign_up"), std::string::npos);
    EXPECT_TRUE(logIn("Apple"));
    EXPECT_EQ(events.Take(), "Social_LoginStart, Social_FacebookLogout, Social_LoginEnded, Social_AppleLogin") << "one at a time";
    EXPECT_FALSE(accounts["Facebook"].IsLogged());

    // The refusal comes last because it deletes the remembered sign-in, which the two rows before
    // it must still find in place.
    for (const char* says : {"fail", "silence", ""}) {   // at later starts
        apple.says = says;
        // Nobody is signed in to the new object yet, so TryLogin really asks the service again.
        const Owned<CloudAccounts> later = Make<CloudAccounts>();
        Task<bool> done = (*later)["Apple"].TryLogin("first_screen", true);
        while (!done.IsDone()) Loop::Frame(1 / 10.0);
        EXPECT_EQ((*later)["Apple"].WasLogged(), *says != 0) << "only a refusal signs out, not: " << says;
    }
}

}
