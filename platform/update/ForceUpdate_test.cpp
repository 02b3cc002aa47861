/*
 * Tests the way from a version number to what the player is told and paid: how AppVersion reads
 * and orders text, when an update is offered or demanded, which step earns a reward, and how long
 * an asking key stays new. The starts of the game run over temporary folders, so two starts in one
 * folder share what was saved. The game counts as 1.0.0 until a test writes another
 * applicationVersion.
 */
#include "core/BuildConfigsSettings.h"
#include "core/events/StateEvents.h"
#include "engine/file/TemporaryFolder.h"
#include "messages/CompensationState.h"
#include "meta/rewards/OwedRewards.h"
#include "platform/update/AppUpdateRewardController.h"
#include "platform/update/ForceUpdateInfoProvider.h"
#include "platform/update/UpdateAppChecker.h"
#include "shop/TestShop.h"
#include "tests/OneStart.h"

namespace velmora {

TEST(AppVersion, HasTwoToFourPartsAndAnAbsentOneIsLower) {
    // Each entry must be lower than the next. 1.2 comes before 1.2.0, so an absent part is less
    // than a zero, and 1.10.0 comes after 1.2.3, so parts compare as numbers and not as text.
    const char* rising[] = {"0.9", "1.2", "1.2.0", "1.2.0.0", "1.2.3", "1.10.0", "2.0"};
    for (std::size_t i = 0; i < std::size(rising); ++i) {
        EXPECT_EQ(AppVersion::Parse(rising[i])->ToText(), rising[i]);
        if (i > 0) EXPECT_LT(*AppVersion::Parse(rising[i - 1]), *AppVersion::Parse(rising[i]));
    }
    // Refused are fewer than two parts or more than four, an empty part, a sign, a trailing blank,
    // and a number too large for a 32-bit int.
    for (const char* none : {"", "1", "1.", ".1", "1..2", "1.-2", "1.2.3.4.5", "1.2 ", "1.99999999999"})
        EXPECT_FALSE(AppVersion::Parse(none)) << none;
}

struct Answers : Object {
    Task<> Ask(ForceUpdateInfoProvider& info) {
        soft = co_await info.GetIsSoftUpdateRequiredAsync();
        hard = co_await info.GetIsHardUpdateRequiredAsync();
    }
    // Optional, so that a question left unanswered equals neither true nor false and fails the
    // expectation.
    std::optional<bool> soft, hard;
};

/// The game is 1.0.0.
TEST(ForceUpdate, IsOfferedAndThenDemanded) {
    const std::string days = " SoftUpdateDays=2 HardUpdateDays=3 ReleaseDateDd_mm_yyyy=";
    // Counts back from the present day, so the cases keep their meaning whenever the test runs.
    auto released = [](int daysAgo) { return (Clock::UtcNow().ToLocal() - TimeSpan::FromDays(daysAgo)).ToText("dd_MM_yyyy"); };
    // With delays of 2 and 3 days, a release three days old is offered but not yet demanded, and
    // one six days old is both. A MinAppVersion of 1.0.1, above the game's 1.0.0, demands the
    // update on the very first day. An actual version equal to the game's, an impossible date and
    // text in another form ask for nothing. The delay of 2147483647 days must not wrap round into
    // a date already past.
    struct {
        std::string said;
        bool isSoft, isHard;
    } cases[] = {
        {"", false, false},
        {"{\"ActualAppVersion\": \"2.0\"}", false, false},
        {"ActualAppVersion=1.5.0 MinAppVersion=0.9" + days + released(0), false, false},
        {"ActualAppVersion=1.5.0 MinAppVersion=0.9" + days + released(3) + " ", true, false},
        {"ActualAppVersion=1.5.0 MinAppVersion=0.9" + days + released(6), true, true},
        {"ActualAppVersion=1.5.0 MinAppVersion=1.0.1" + days + released(0), false, true},
        {"ActualAppVersion=1.0.0 MinAppVersion=0.9" + days + released(99), false, false},
        {"ActualAppVersion=1.5.0 MinAppVersion=0.9" + days + "31_02_2020", false, false},
        {"ActualAppVersion=1.5.0 MinAppVersion=0.9 SoftUpdateDays=2147483647 ReleaseDateDd_mm_yyyy=" + released(99), false, false},
    };
    LogRecorder log;
    for (const auto& [said, isSoft, isHard] : cases) {
        // A new folder for each case, so that nothing saved by the one before can answer for it.
        TemporaryFolder folder;
        Folders::SetPersistent(folder / "");
        OneStart game({{"ForceUpdateDataAndroid", said}});
        Answers answers;
        // The task is not awaited, so the expectations below need both answers to be there when
        // this call returns.
        answers.Ask(game.Get<ForceUpdateInfoProvider>());
        EXPECT_EQ(answers.soft, isSoft) << said;
        EXPECT_EQ(answers.hard, isHard) << said;
    }
}

TEST(AppUpdateReward, IsPaidOnceForEachStep) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    {
        OneStart newcomer;
        // Changed after the start, and lastCompensation must still be 1.0.0: a newcomer is settled
        // while the game starts, with the version he began with.
        newcomer.Get<BuildConfigsSettings>().applicationVersion = "9.0.0";
        EXPECT_EQ(newcomer.Get<IStateProvider>().State().compensation->lastCompensation, "1.0.0");
    }
    OneStart game;
    BuildConfigsSettings& build = game.Get<BuildConfigsSettings>();
    AppUpdateRewardController& updates = game.Get<AppUpdateRewardController>();
    // A reference into the live state, so each case can set its starting version without another
    // start.
    std::string& settled = game.Get<IStateProvider>().State().compensation->lastCompensation;
    // The highest part that rises names the reward, so 1.9.5 to 2.0.0 is Major alone. From 2.1 to
    // 2.1.0 is a Build step, because the absent part is lower. A rise in the fourth part, a step
    // back, the same version and an empty starting version earn nothing.
    struct {
        const char *from, *to, *reward;
    } cases[] = {{"1.9.5", "2.0.0", "Major"}, {"2.0.0", "2.1.0", "Minor"}, {"2.1.0", "2.1.3", "Build"}, {"2.1", "2.1.0", "Build"},
                 {"2.1.3", "2.1.3.7", ""},    {"2.1.3", "2.0.9", ""},      {"2.1.3", "2.1.3", ""},      {"", "2.1.3", ""}};
    for (const auto& [from, to, reward] : cases) {
        settled = from;
        build.applicationVersion = to;
        const AppUpdateRewardData* due = updates.GetAvailableReward();
        EXPECT_EQ(due ? due->cashData.CashId : "", reward) << from << " to " << to;
    }
    // This step is a Minor one. Calling pay twice on the same owed reward must add its 10 crystals
    // once, and nothing may be due afterwards.
    settled = "1.0.0";
    build.applicationVersion = "1.1.0";
    const int before = game.Crystals();
    std::optional<OwedReward> owed = OwedRewards::Find();
    ASSERT_TRUE(owed);
    owed->pay();
    owed->pay();
    EXPECT_EQ(game.Crystals(), before + 10);
    EXPECT_FALSE(updates.GetAvailableReward());
}

TEST(UpdateAppChecker, TellsEachWhoAsksUntilHeHasDealtWithIt) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    // One start over the shared folder. It checks first and then writes lastVersion into the
    // state, so that argument shapes the next start and not this one.
    auto start = [](const char* lastVersion, bool isUpdated, bool isNew, bool isDealtWith) {
        OneStart game;
        UpdateAppChecker& checker = game.Get<UpdateAppChecker>();
        EXPECT_EQ(checker.IsAppWasUpdated(), isUpdated) << lastVersion;
        EXPECT_EQ(checker.GetUpdateVersionKeyValue("greeting"), isNew) << lastVersion;
        if (isDealtWith) checker.ResetUpdateVersionKey("greeting");
        std::string& last = game.Get<IStateProvider>().State().lastAppVersion;
        EXPECT_EQ(last, "1.0.0");
        last = lastVersion;
        StateChangedEvent::Fire();
    };
    start("0.9.0", false, false, false);   // as if the next start were one of a newer version
    start("1.0.0", true, true, false);
    // No update this time, yet the key is still new, because the start before did not reset it.
    start("1.1.0", false, true, true);
    start("1.0.0", true, true, true);   // an older version counts too
    start("1.0.0", false, false, false);
}

}
