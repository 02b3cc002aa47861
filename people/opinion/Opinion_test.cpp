/*
 * Checks when a player is asked for a rating, how letters outlast a lost connection, and who may
 * read or remove them on the server. The first two tests run in a started game whose progress the
 * fixture sets; the last has a GameServer of its own with a database in a temporary folder.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/settings/IAgreement.h"
#include "core/time/TimeController.h"
#include "engine/ui/InputField.h"
#include "people/opinion/RateUsConnectionController.h"
#include "people/opinion/RateUsWindows.h"
#include "platform/server/ServerAnswer.h"
#include "platform/server/TestCaller.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/OnlinePlayer.h"
#include "tests/StartedGame.h"

namespace velmora {

struct Opinion : StartedGame {
    Opinion() { (*game.Get<ProgressControllerFacade>()["Core"]).DebugSetLevel({0, 0, 9}); }
    // The end is given no level here, only the start is, so the two have to be fired in this
    // order.
    void Win(LevelId level) {
        const LevelInfo info;
        EventManager::Fire(Level_Started{info, level});
        EventManager::Fire(Level_End{.Win = true, .LevelInfo = info});
    }
    RateUsController& rateUs = game.Get<RateUsController>();
    CooldownRateUsController& cooldown = game.Get<CooldownRateUsController>();
};

TEST_F(Opinion, IsAskedAfterSomethingGoodAndNotSoonAgain) {
    ASSERT_EQ(rateUs.CurrentRateUsType(), RateUsType::WithFeedback);
    Win({0, 0, 8});
    EXPECT_FALSE(rateUs.CanShowRateUsActivity().CanShow);
    Win({0, 0, 9});
    EXPECT_EQ(rateUs.CanShowRateUsActivity().TriggerId, "levels");

    // The longer rest is applied first. The shorter one that follows must leave its end date where
    // it is.
    cooldown.ApplyCooldown("rater_user");
    const DateTime longest = cooldown.CooldownEndDate();
    cooldown.ApplyCooldown("default_user");
    EXPECT_EQ(cooldown.CooldownEndDate(), longest) << "a shorter rest ends no longer one";
    EXPECT_FALSE(rateUs.CanShowRateUsActivity().CanShow);
    cooldown.ResetCooldown();
    EXPECT_TRUE(rateUs.CanShowRateUsActivity().CanShow);

    TimeController& time = game.Get<TimeController>();
    // The rest is applied while the clock stands 3000 days ahead, and then the clock goes back.
    // The player is still left alone at first, but 8 days later he can be asked, so the distant
    // end must not be held to.
    time.DebugMove(TimeSpan::FromDays(3000));
    cooldown.ApplyCooldown("default_user");
    time.DebugMove(TimeSpan::FromDays(-3000));
    EXPECT_FALSE(rateUs.CanShowRateUsActivity().CanShow);
    time.DebugMove(TimeSpan::FromDays(8));
    EXPECT_TRUE(rateUs.CanShowRateUsActivity().CanShow) << "a clock that was wrong once silences nobody for years";
    time.DebugMove(TimeSpan::FromDays(-8));
    rateUs.ShowRateUsWindow({"test", "levels"});
    EXPECT_FALSE(rateUs.CanShowRateUsActivity().CanShow) << "he was asked";
}

/// Answers are lost, the game ends, letters wait: each comes once.
TEST_F(Opinion, LettersWaitUntilTheyHaveArrivedOnce) {
    game.Get<IAgreement>().ReportAccepted(false);
    INetworkInfoProvider& network = game.Get<INetworkInfoProvider>();
    // The network goes off before the letter is written, so the letter can only wait in the save.
    network.SetOverride(OverrideNetworkReachabilityState::NetworkDisabled);
    RateUsConnectionController& post = game.Get<RateUsConnectionController>();
    post.CreateRateUsReport("The lift is slow", "guest@example.org");
    Frames(0.05);
    ASSERT_EQ(post.UnsentReports(), 1u);

    // This controller never had the letter written to it. That it counts one shows that the letter
    // was read from the save.
    RateUsConnectionController next;   // after another start
    ASSERT_EQ(next.UnsentReports(), 1u);
    network.SetOverride(OverrideNetworkReachabilityState::NetworkEnabled);
    // Both controllers still hold the letter and both may send it. Each must end with none, though
    // the server keeps a single copy.
    next.PostLoad();
    post.PostLoad();   // it has not heard that the letter is gone
    EXPECT_TRUE(OnlinePlayer::WaitUntil([&] { return post.UnsentReports() + next.UnsentReports() == 0; }));

    // Holds what the coroutine finds, so that the test can poll for it from outside.
    struct Reader : Object {
        Task<> Read(RateUsConnectionController& post) { found = (co_await post.GetRateUsReportsAsync({})).ResponseMessage.Reports; }
        std::vector<RateUsUserReport> found;
    } reader;
    reader.Read(next);
    OnlinePlayer::WaitUntil([&] { return !reader.found.empty(); });
    ASSERT_EQ(reader.found.size(), 1u);
    EXPECT_EQ(reader.found[0].Report, "The lift is slow");
    // The address belongs in the letter and must not turn up in the log.
    EXPECT_EQ(log.text.find("guest@example.org"), std::string::npos);
}

TEST(OpinionOnTheServer, IsReadByItsWriterAndTheStaff) {
    TemporaryFolder folder;
    // The path is kept because the same database is opened a second time below, to enter bob among
    // the staff.
    const std::string file = GameServer::FileIn(folder / "");
    GameServer server(file);
    TestCaller ada(server, "ada", 0), bob(server, "bob", 0);
    // Joins the reports in the order of the answer, so that one string checks both the choice and
    // the order.
    const auto read = [](TestCaller& who, const RateUsReportFilter& which) {
        std::string all;
        for (const RateUsUserReport& each : who.Ask<RateUsGetReportsResponse>("rateus_get_reports", which).Reports) all += each.Report;
        return all;
    };
    // The second "b" has the Id of the first. It is answered with OK all the same but adds no row,
    // hence "cba" and not "cbba".
    for (const char* report : {"a", "b", "b", "c"}) {
        ada.Wait(1);
        const RateUsCreateReportPayload letter{.Id = report, .PlayerId = Format("player {0}", report), .Report = report};
        EXPECT_EQ(ada.Try("rateus_create_report", letter), RpcStatus::OK);
    }
    EXPECT_EQ(read(ada, {}), "cba");
    EXPECT_EQ(read(ada, {.PlayerIds = {"player a", "player c"}}), "ca");
    // From the newest on, the letters are c, b; one is skipped and one taken, which leaves b.
    EXPECT_EQ(read(ada, {.MinDate = "1970-01-01T00:00:02Z", .Limit = 1, .Offset = 1}), "b");
    EXPECT_EQ(read(bob, {}), "");
    // An empty filter means all that the caller may see, and for bob that is nothing yet.
    bob.Call("rateus_remove_reports", RateUsReportFilter());
    EXPECT_EQ(read(ada, {}), "cba") << "not his";
    ServerWorld(file).Do("INSERT INTO staff VALUES (?)", bob.id);
    EXPECT_EQ(read(bob, {}), "cba");
    // Rows are numbered from 1 in the order they came, so 2 is the letter "b".
    bob.Call("rateus_remove_reports", RateUsReportFilter{.ReportIds = {2}});
    EXPECT_EQ(read(bob, {}), "ca");
    // Equal dates are refused like reversed ones.
    EXPECT_THROW((RateUsReportFilter{.MinDate = "2026-01-02T00:00:00Z", .MaxDate = "2026-01-02T00:00:00Z"}.Check()), std::invalid_argument);
}

}
