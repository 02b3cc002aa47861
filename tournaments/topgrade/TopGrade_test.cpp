/*
 * Plays the letters tournament through level events, saves on disk and taps on its windows. A
 * second LetterWriter opened on the same folder stands for a restart, and LetterReader runs the
 * windows on a stage and taps them. Dates are set relative to begin: the round ends after 3 days,
 * and another is running after 14.
 */
#include "core/EventManager.h"
#include "core/events/FeatureEvents.h"
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "level/windows/PlayWindow.h"
#include "meta/ranking/Leaderboard.h"
#include "people/profile/ProfileController.h"
#include "state/objectives/LevelInfo.h"
#include "state/objectives/OrderReward.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/OneStart.h"
#include "tests/OnlinePlayer.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/stake/StakeViews.h"
#include "tournaments/stake/TestStakePlayer.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentRounds.h"
#include "tournaments/topgrade/TopGradeWindows.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/tooltips/TooltipBase.h"
#include "ui/windows/WindowSample.h"
#include <filesystem>
#include <gtest/gtest.h>

namespace velmora {

namespace {

using Letters = TopGradeActiveTournamentModel;
const PreparedSample<TopGradeLeaderboardWindow> sending("", [] { BeginTestStake<Letters>(TournamentStatus::Progress, 270, 1); });
const PreparedSample<TopGradeLeaderboardWindow> lastCall("lastCall", [] {
    const auto running = BeginTestStake<Letters>(TournamentStatus::Progress, 270, 1).ActiveTournament();
    // Brings the end 42 hours nearer, so that the board is drawn close to it.
    running->nextStatusTime->seconds -= 42 * 3600;
});
const PreparedSample<TopGradeLeaderboardWindow> empty("empty", [] { BeginTestStake<Letters>(TournamentStatus::Progress, 0, -1); });
const PreparedSample<TopGradeQualificationWindow> qualification("",
                                                                [] { BeginTestStake<Letters>(TournamentStatus::Progress, 0, -1, false); });
const PreparedSample<TopGradeLeaguesWindow> leagues(
    "", [] { BeginTestStake<Letters>(TournamentStatus::Progress, 0, -1); }, std::string("test-Progress"));
const WindowSample<TopGradeChangeLeagueWindow> change("", League::Silver, League::Gold);

struct LetterWriter : StakePlayer<TopGradeActiveTournamentModel> {
    explicit LetterWriter(const std::string& saves) : StakePlayer(saves) {
        Listen<&LetterWriter::OnPaid>(game->Get<WalletController>().OnPayrollSuccess);
        if (const auto active = letters.ActiveTournament()) letters.SetShown(StakeScene::Qualification, active);
    }
    // The smiles are handed over at the start, so the way the level ends decides what becomes of
    // them.
    void Begin(int smiles) {
        StakePlayer::Begin();
        OrderReward reward;
        reward.Set(ObjectiveType::Smile, smiles);
        EventManager::Fire(ObjectivesRewardController_OrderReward_Recieved{.Reward = reward});
    }
    void Win(int smiles) {
        Begin(smiles);
        End(true);
    }
    // The target is asked for, not written down; a single win with that many smiles qualifies him.
    void Qualify() {
        Win(tournaments.QualificationTargetScore(TournamentMode::TopGrade));
        Ask();
    }
    // A bool adds as 1 or 0, so payments counts messages from this tournament and not amounts.
    void OnPaid(const CashData&, const WalletFlowMessage& why) { payments += why.source == "top_grade"; }

    int payments = 0;
    TopGradeActiveTournamentModel& letters = stake;
};

using TopGradeTest = StakeTest<TournamentMode::TopGrade>;

}

TEST_F(TopGradeTest, MultipliesLettersWithEachWonLevelUntilTheyAreSent) {
    LetterWriter player(saves / "");
    TopGradeActiveTournamentModel& letters = player.letters;
    ASSERT_TRUE(letters.IsActive());
    player.Begin(5);
    EventManager::Fire(Level_End{.Win = true});   // and the next one follows
    player.Begin(5);
    player.End(false);
    // The 5 of the won level go straight to the score; the 5 of the lost one are gone.
    EXPECT_EQ(letters.Count(), 0);
    EXPECT_EQ(letters.Score(), 5) << "before he has qualified all is sent, and nothing is at stake";
    EXPECT_EQ(letters.CurrentMultiplier(), 0);
    player.Qualify();
    ASSERT_TRUE(letters.IsQualified());
    const int qualified = letters.Score();

    // The 10 smiles of each win are counted 1, 2, 3, 5 and again 5 times, which takes the
    // collection from 10 to 160 while the score stays as it was.
    for (const int expected : {10, 10 + 20, 30 + 30, 60 + 50, 110 + 50}) {
        player.Win(10);
        EXPECT_EQ(letters.Count(), expected);
    }
    EXPECT_EQ(letters.CurrentMultiplier(), 5);
    EXPECT_EQ(letters.Score(), qualified);
    EXPECT_TRUE(letters.Send("leaderboard"));
    EXPECT_EQ(letters.Score(), 160) << "the best collection counts, not the sum";
    EXPECT_EQ(letters.Count(), 0);
    EXPECT_EQ(letters.CurrentMultiplier(), 0);
    // After sending he is back at no multiplier, so these 10 count once. As 10 is less than 160,
    // Send refuses and leaves them with him.
    player.Win(10);
    EXPECT_FALSE(letters.Send("leaderboard")) << "it would not raise the score";
    EXPECT_EQ(letters.Count(), 10);
}

TEST_F(TopGradeTest, CountsALetterOnceWheneverTheGameIsKilled) {
    std::vector<std::string> killed;
    {
        LetterWriter player(saves / "played");
        player.Begin(8);
        EventManager::Fire(Level_End{.Win = true});
        EventManager::Fire(Level_Out());
        // The first copy is taken before any frame has run and the next four a frame apart, so the
        // game is cut off at different moments after the win. WaitForAll lets background work
        // finish before the folder is copied.
        for (int frame = 0; frame < 5; ++frame, LetterWriter::Frame()) {
            Background::WaitForAll();
            killed.push_back(saves / Format("killed{0}", frame));
            std::filesystem::copy(saves / "played", killed.back(), std::filesystem::copy_options::recursive);
        }
    }
    for (const std::string& folder : killed) {
        LetterWriter again(folder);
        again.Ask();
        // Fewer than 8 is allowed, since an early copy may not hold the win yet; 16 would mean
        // that one level was counted twice.
        EXPECT_LE(again.letters.Score() + again.letters.Count(), 8) << folder;
    }
}

TEST_F(TopGradeTest, TakesEverythingForALevelThatIsLostLeftOrKilled) {
    for (const char* how : {"lost", "killed"}) {
        TemporaryFolder folder;
        {
            LetterWriter player(folder / "");
            player.Qualify();
            for (int i = 0; i < 3; ++i) player.Win(10);
            // 10 once, 10 twice and 10 three times make 60. The next step is 5, so the 4 smiles
            // below are worth 20.
            EXPECT_EQ(player.letters.Count(), 60);
            EXPECT_TRUE(player.letters.IsAtStake());
            player.Begin(4);
            EXPECT_EQ(player.letters.Count(), 60) << "as the windows around the level say";
            EXPECT_EQ(player.letters.LevelCount(), 20);
            if (how == std::string("lost")) player.End(false);
            // In the killed case the save is made with the level still open, and the next start
            // has to take that for a loss.
            player.Save();
        }
        LetterWriter again(folder / "");
        EXPECT_EQ(again.letters.Count(), 0) << how;
        EXPECT_EQ(again.letters.CurrentMultiplier(), 0) << how;
        EXPECT_FALSE(again.letters.Send("leaderboard"));
    }
}

TEST_F(TopGradeTest, KeepsWhatIsSentTooLateAndBeginsTheNextRoundWithNothing) {
    LetterWriter player(saves / "");
    player.Qualify();
    for (int i = 0; i < 3; ++i) player.Win(10);
    // 13 comes before 11 so that the clock moves forward; the last call begins somewhere between
    // the two.
    for (const int hoursLeft : {13, 11}) {
        SetDate(begin + 3 * 86400 - hoursLeft * 3600);
        EXPECT_EQ(player.letters.IsLastCall(), hoursLeft < 12) << "he is told in time what he would lose";
    }
    // Sending closes before the round does: 15 minutes are left, yet Send refuses, and the 60
    // letters stay where they are.
    SetDate(begin + 3 * 86400 - 15 * 60);
    EXPECT_FALSE(player.letters.Send("leaderboard"));
    EXPECT_EQ(player.letters.Count(), 60);

    // Begun in the old round and won in the new one, these 10 smiles must bring neither letters
    // nor a step on the ladder.
    player.Begin(10);
    SetDate(begin + 14 * 86400 + 60);
    player.Ask();
    EXPECT_EQ(player.letters.Count(), 0);
    player.End(true);
    EXPECT_EQ(player.letters.Count(), 0) << "the level had begun in another round";
    EXPECT_EQ(player.letters.CurrentMultiplier(), 0);
}

TEST_F(TopGradeTest, PaysTheFinishedRoundOnce) {
    {
        LetterWriter player(saves / "");
        player.Qualify();
        player.Win(50);
        player.Win(50);
        EXPECT_TRUE(player.letters.Send("leaderboard"));
        player.Ask();
        EXPECT_FALSE(player.letters.OwesSomething());

        // One minute after the three days the round is over and its prize is owed, though nothing
        // has been paid yet.
        SetDate(begin + 3 * 86400 + 60);
        player.Ask();
        ASSERT_TRUE(player.letters.OwesSomething());
        const std::string id = TournamentDataUtils::IdOf(player.letters.CompleteTournament());
        EXPECT_EQ(player.payments, 0);
        player.game->Get<TournamentPrizes>().PayAll(id);
        // How many payments there are depends on the prize, so the test remembers the number and
        // checks that a second PayAll adds none.
        const int paid = player.payments;
        EXPECT_GT(paid, 0) << "before anything is shown";
        player.game->Get<TournamentPrizes>().PayAll(id);
        EXPECT_EQ(player.payments, paid);
        player.letters.SetShown(StakeScene::ChangeLeague, player.letters.CompleteTournament());
        EXPECT_FALSE(player.letters.OwesSomething());
        player.Save();
    }
    LetterWriter again(saves / "");
    EXPECT_FALSE(again.letters.OwesSomething());
}

struct LetterReader : OneStart {
    explicit LetterReader(std::string firstTime) : OneStart({{"FtueRemoteData", std::move(firstTime)}}) {
        stage.rect = {0, 0, 1920, 1080};
        Templates::Make("tutorial/TutorScreen", stage);
    }
    void Frames(double seconds) {
        // The seconds are real time, while each pass moves the loop on by a sixtieth. The layout
        // is arranged after each frame, so that Tap finds nodes where they now stand.
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end; Layout::Arrange(stage, stage.rect))
            Background::WaitForAll(), Loop::Frame(1 / 60.0);
    }
    // Without a name the press falls on the lower middle of the stage, which moves a lesson on. A
    // given name must exist, as the node found is dereferenced.
    void Tap(std::string_view name = "") {
        const Vec2 at = name.empty() ? Vec2{960, 1000} : Layout::OnScreen(*stage.FindNode(std::string(name))).Centre();
        Pointer finger(stage);
        finger.Down(at);
        finger.Up(at);
        Frames(1.2);
    }
    Node& stage = Get<Scenes>().Stage();
};

TEST(TopGradeBoard, ExplainsOnABoardOfItsOwnAndSendsAtThePress) {
    // The remote setting must make no difference here: in the last hotel IsToldShortly is false
    // both times.
    for (const bool isFirstTimeShort : {false, true}) {
        SCOPED_TRACE(isFirstTimeShort);
        TemporaryFolder saves;
        Folders::SetPersistent(saves / "");
        LetterReader game(isFirstTimeShort ? R"({"Enabled": true})" : "");
        BeginTestTournament(TournamentMode::TopGrade);
        EventManager::Fire(TournamentDataUpdated());
        TopGradeActiveTournamentModel& letters = game.Get<TopGradeActiveTournamentModel>();
        ASSERT_FALSE(letters.IsToldShortly()) << "he is in the last hotel";
        letters.DebugSetCount(270);
        const int score = letters.Score();
        WindowManager& windows = game.Get<WindowManager>();
        windows.ShowWindow<TopGradeLeaderboardWindow>("test");
        game.Frames(0.6);
        // The leagues window lies over the board for 4 seconds, and no ScreenLock may be held
        // meanwhile: the lesson waits until it is hidden.
        windows.ShowWindow<TopGradeLeaguesWindow>("test", letters.Id());
        game.Frames(4);
        EXPECT_FALSE(ScreenLock::IsAny()) << "he looks at the leagues first";
        windows.CurrentWindow()->Hide();
        game.Frames(3);
        game.Tap();
        game.Tap();
        // This press belongs to the lesson: the score and the 270 letters stay as they were, and
        // two more taps are needed to end it.
        game.Tap("sendButton");
        game.Frames(5);
        EXPECT_EQ(letters.Score(), score) << "that was the lesson's";
        EXPECT_TRUE(letters.HasLesson());
        game.Tap();
        game.Tap();
        EXPECT_FALSE(letters.HasLesson());
        Leaderboard& board = *game.stage.FindAll<Leaderboard>().front();
        // Rows are numbered from 0 and places from 1, so row 9 at the end of the test is the tenth
        // place.
        EXPECT_EQ(board.PlaceOfMe(), letters.LeaderboardPlace() - 1);
        EXPECT_EQ(letters.Count(), 270);

        game.Tap("sendButton");
        game.Frames(6);
        EXPECT_EQ(letters.Score(), 270);
        EXPECT_EQ(letters.Count(), 0);
        EXPECT_EQ(board.PlaceOfMe(), 9);
    }
}

using TopGradeWindows = StakeInLobby;

TEST_F(TopGradeWindows, LetThePlayerSendBeforeALevelWhatIsAtStake) {
    TopGradeActiveTournamentModel& letters = BeginTestStake<Letters>(TournamentStatus::Progress, 270, 1);
    letters.SetShown(StakeScene::StartCutScene, letters.ActiveTournament());
    game.Get<WindowManager>().ShowWindow<PlayWindow>("test");
    Frames(2);
    const Ref<StakeCard> card = scenes.Stage().Find<StakeCard>();
    ASSERT_TRUE(card);
    const Ref<Node> counter = card->node->FindNode("counter");
    EXPECT_EQ(counter->box.text, "270");
    // He stands 14th, and sending the 270 would make him 10th; once they are sent, the 10 stands
    // alone.
    EXPECT_EQ(card->node->FindNode("place")->box.text, "Your place:\n14 » 10");
    ASSERT_TRUE(TapByName(scenes.Stage(), "toTheBoard"));
    Frames(3);
    ASSERT_TRUE(TapByName(scenes.Stage(), "sendButton"));
    Frames(8);
    // The counter was found before the board opened, so the same card has to have taken up the new
    // numbers.
    EXPECT_EQ(counter->box.text, "0");
    EXPECT_EQ(card->node->FindNode("place")->box.text, "Your place:\n10");
    EXPECT_FALSE(card->node->FindNode("toTheBoard")->IsActive()) << "nothing is left to send";
}

TEST_F(TopGradeWindows, TheTileTellsHowLongTheLettersAreCounted) {
    const ActivityBlocker noOtherWindow("test");
    BeginTestStake<Letters>(TournamentStatus::Collect, 0, -1);
    Frames(1);
    EXPECT_TRUE(TapByName(scenes.Stage(), "topGradeButton"));
    Frames(0.5);
    const Ref<TooltipBase> says = scenes.Kept().Find<TooltipBase>();
    ASSERT_TRUE(says);
    // Position 0 means that the text begins with this sentence; what follows it is left open.
    EXPECT_EQ(says->Content()->node->Find<Text>()->node->box.text.find("The letters are being counted."), 0u);
}

}
