/*
 * Plays the lobby's remarks through a started game and checks who speaks, when and about what. The
 * tests fire the events of levels, absences and tournaments, let frames pass, and read the bubbles
 * on the stage back into the first part of their comment keys. Within a test everything happens in
 * one game, so counts and pauses carry over from step to step; Wait gets past the pause between
 * two remarks where a new one is expected.
 */
#include "core/EventManager.h"
#include "core/events/FeatureEvents.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "level/comments/CharacterCommentsController.h"
#include "level/people/Servant.h"
#include "level/upgrades/DeliveryParcel.h"
#include "tests/StartedGame.h"
#include "ui/windows/Prompts.h"
#include "ui/windows/WindowManager.h"
#include <cstdlib>

namespace velmora {

namespace {

struct Remarks : StartedGame {
    Remarks() { Frames(1); }

    /// A level from its first to its last minute.
    void Play(bool isWon, int level = 5, bool isHard = false) {
        // Prepare comes first, since a new level makes the staff forget the remarks still waiting
        // from the one before. Level numbers count from 1 here but from 0 in LevelId, so level 5
        // becomes index 4.
        EventManager::Fire(Level_Prepare());
        LevelInfo info{.LevelId = LevelId(0, 0, level - 1).ToString(), .IsHard = isHard};
        EventManager::Fire(Level_End{.Win = isWon, .LevelInfo = info});
    }
    /// Comes into the lobby and looks around. Gives what is said there, "lost" or "tap", or nothing.
    std::string Visit() {
        // The level has to be left before the menu opens: Level_Out makes the staff tappable
        // again, and remarks need the lobby in sight.
        EventManager::Fire(Level_Reset());
        EventManager::Fire(Level_Out());
        EventManager::Fire(Game_MainMenuControllerEnabled());
        Frames(3);
        return Said();
    }
    std::string Said() {
        std::string all;
        // The keys of all bubbles are strung together, so a test that expects one word also fails
        // when two people speak at once. A key "lost/2" would give "lost"; one without a slash is
        // given whole.
        for (const Ref<BarkBubble>& bubble : scenes.Stage().FindAll<BarkBubble>(false)) {
            const std::string shown = bubble->node->Find<Text>(false)->GetText();
            for (const CommentData& comment : All())
                if (texts.Get("CharacterComments/" + comment.CommentKey) == shown)
                    all += comment.CommentKey.substr(0, comment.CommentKey.find('/'));
        }
        return all;
    }
    std::vector<CommentData> All() const {
        std::vector<CommentData> all;
        const auto add = [&](const CommentsPack& pack) { all.insert(all.end(), pack.commentDataList.begin(), pack.commentDataList.end()); };
        for (const CommentsPack& pack : {data.forcedComments, data.letsWorkComments, data.criticalRecommendationComments}) add(pack);
        for (const TrackedCommentConfig& comment : data.trackedCommentConfigs) add(comment.commentsPack);
        return all;
    }
    void SavePicture(const std::string& name) {
        // Pictures are taken just where the variable SHOTS names a folder; otherwise this does
        // nothing.
        if (const char* folder = std::getenv("SHOTS"))
            Screen(false, 1280, 720).SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }
    /// Until somebody may speak again.
    void Wait() {
        // The pause is run through with a frame of 0.1, and the usual one is put back so that
        // later steps of the test are timed as before.
        const double usual = std::exchange(frame, 0.1);
        Frames(data.mainData.TimeBetweenComments);
        frame = usual;
    }

    Texts& texts = game.Get<Texts>();
    const CommentsDataSet& data = game.Get<ApplicationConfig<CommentsDataSet>>().DataSet();
};

}

TEST_F(Remarks, AreAboutTheLevelThatWasJustPlayed) {
    // A plain win earns no word. Two losses and then a win are a comeback, while three losses in a
    // row are lost_often and no longer just lost.
    const std::pair<std::string, std::function<void()>> levels[] = {
        {"first_day", [&] { Play(true, 1); }},
        {"", [&] { Play(true); }},
        {"lost", [&] { Play(false); }},
        {"hard_day", [&] { Play(true, 5, true); }},
        {"comeback", [&] { Play(false), Play(false), Play(true); }},
        {"lost_often", [&] { Play(false), Play(false), Play(false); }},
    };
    for (const auto& [expected, play] : levels) {
        Wait();
        play();
        EXPECT_EQ(Visit(), expected);
        if (!expected.empty()) SavePicture("staff-" + expected);
    }
}

TEST_F(Remarks, WelcomeWhoeverWasAway) {
    // 23 and 25 hours lie on either side of a day: the first absence is not worth a greeting, the
    // second is.
    for (auto [hours, expected] : {std::pair{23.f, ""}, {25.f, "back_again"}, {200.f, "long_away"}}) {
        Wait();
        EventManager::Fire(State_PlusTime{hours});
        EXPECT_EQ(Visit(), expected) << hours;
        SavePicture("staff-" + std::to_string(int(hours)));
    }
}

TEST_F(Remarks, AreRareAndNeverOldNews) {
    Play(false);
    EXPECT_EQ(Visit(), "lost");
    Play(false);
    EXPECT_EQ(Visit(), "") << "somebody has just spoken";
    Wait();
    EXPECT_EQ(Said(), "") << "a minute later it is old news";
    // Two losses lie behind, and a third in a row would be lost_often; the win between them keeps
    // the expected remark at "lost".
    Play(true);
    Play(false);
    EXPECT_EQ(Visit(), "lost");
    Play(true, 5, true);
    // What is said here is not checked: "lost" was spoken just before, so the hard day falls into
    // the pause. The plain win after the wait must not bring it back.
    Visit();
    Wait();
    Play(true);
    EXPECT_EQ(Visit(), "") << "the hard day was before this one";
}

TEST_F(Remarks, WaitUntilTheCourierHasSpoken) {
    Wait();
    Play(false);
    SceneSingleton<DeliveryParcel> parcel;
    // Opened before the visit, so the parcel is already in the way when the lobby appears. The
    // remark has to be put off, not dropped.
    parcel->Open({{.id = "Reception"}});
    EXPECT_EQ(Visit(), "");
    Frames(3);
    EXPECT_EQ(Said(), "lost");
}

TEST_F(Remarks, LetTheGreetingBeReadBeforeAnyAdvice) {
    Wait();
    EventManager::Fire(State_PlusTime{25.f});
    EXPECT_EQ(Visit(), "back_again");
    // Asked for while the greeting still stands: the advice may neither replace it nor appear
    // beside it.
    game.Get<CharacterCommentsController>().ShowCriticalRecommendationComment();
    Frames(2);
    EXPECT_EQ(Said(), "back_again");
    while (Said() == "back_again") Frames(0.5);
    // The greeting has just gone, and within this time the advice must follow without being asked
    // for again.
    Frames(2.2);
    EXPECT_EQ(Said(), "journal");
}

TEST_F(Remarks, AdviseNobodyWhoLooksAtAWindow) {
    // The call comes before the window opens, so it is not enough to look for windows at the
    // moment of the call.
    game.Get<CharacterCommentsController>().ShowCriticalRecommendationComment();
    game.Get<WindowManager>().ShowWindow<QuitGameWindow>("test");
    Frames(3);
    EXPECT_EQ(Said(), "");
}

TEST_F(Remarks, WaitUntilTheRoomsAreRenovated) {
    Wait();
    Play(false);
    EventManager::Fire(HotelDesign_EditModeChanged{true});
    EXPECT_EQ(Visit(), "");
    EventManager::Fire(HotelDesign_EditModeChanged{false});
    Frames(3);
    EXPECT_EQ(Said(), "lost");
}

TEST_F(Remarks, AnswerTapsUntilThereIsWorkToDo) {
    // Three answers, one word about work, then silence. No level or new visit comes between the
    // taps, so the count is not begun anew.
    const std::vector<std::string> answers = {"tap", "tap", "tap", "work", "", ""};
    for (const std::string& answer : answers) {
        EXPECT_TRUE(TapByName(scenes.Stage(), "Bellboy"));
        Frames(1);
        EXPECT_EQ(Said(), answer);
        if (answer == "tap") SavePicture("staff-tap");
        // Tapped again just when he speaks. After silence a second tap would hide nothing and ask
        // for another answer instead.
        if (!answer.empty()) EXPECT_TRUE(TapByName(scenes.Stage(), "Bellboy")) << "he stops";
        Frames(1);
        EXPECT_EQ(Said(), "");
    }
    // Stands until the end of the test, so the tap below falls into her silence.
    CharacterSilence film("Hostess");
    TapByName(scenes.Stage(), "Hostess");
    Frames(1);
    EXPECT_EQ(Said(), "");
}

TEST_F(Remarks, AreMadeByTheOtherOneWhereSomebodyIsSilent) {
    CharacterSilence film("Hostess");
    for (int visit = 0; visit < 2; ++visit) {   // also when it is her turn
        Wait();
        Play(false);
        EXPECT_EQ(Visit(), "lost");
        Play(true);
    }
}

TEST_F(Remarks, AreMadeOnAPlaceAmongTheFirstOfManyOnce) {
    // Place, place before, players and the expected remark; places count from 0. From 5 to 2
    // enters the top three, but says nothing among 3 players. From 2 to 1 was there already, and
    // from 0 to 1 is a fall.
    const std::tuple<int, int, int, std::string> cases[] = {
        {2, 5, 3, ""}, {2, 5, 20, "top_three"}, {1, 2, 20, ""}, {0, 1, 20, "first_place"}, {1, 0, 20, ""}};
    for (const auto& [place, before, players, said] : cases) {
        Wait();
        EventManager::Fire(TournamentPlaceChanged{.Place = place, .PrevPlace = before, .ParticipantsCount = players});
        EXPECT_EQ(Visit(), said) << place;
    }
}

TEST_F(Remarks, AreToBeHadInEveryHotel) {
    for (const char* place : {"OldNewYork", "Regrata", "Alpenglow", "LanternLagoon", "CoralPalace", "Stardust", "MapleManor"}) {
        LoadScene(place);
        Visit();
        for (const char* name : {"Bellboy", "Hostess"}) {
            EXPECT_TRUE(TapByName(scenes.Stage(), name)) << name << " " << place;
            Frames(1);
            // The Hostess is tapped while the Bellboy may still be talking, and one "tap" is
            // expected, not two: her answer has to take the place of his.
            EXPECT_EQ(Said(), "tap") << name << " " << place;
        }
        SavePicture(std::string("staff-in-") + place);
    }
}

TEST_F(Remarks, HaveWordsInEveryLanguage) {
    for (const std::string& language : texts.Languages()) {
        texts.SetLanguage(language);
        // Goes through all lines of the data, since a missing text would otherwise show just when
        // that line happens to be drawn.
        for (const CommentData& comment : All()) EXPECT_TRUE(texts.Has("CharacterComments/" + comment.CommentKey)) << comment.CommentKey;
    }
}

TEST(Comments, LastAsLongAsTheyTakeToRead) {
    CommentsMainData times{.MinTime = 2, .MaxTime = 6, .MinChars = 10, .MaxChars = 110};
    // 60 letters are halfway from 10 to 110, so 2 + 4 * 0.5 = 4 seconds; 5 and 300 lie outside and
    // get the shortest and the longest time.
    for (auto [letters, seconds] : {std::pair{60, 4}, {5, 2}, {300, 6}}) EXPECT_EQ(times.GetLifeTime(std::string(letters, 'a')), seconds);
    times.MaxChars = times.MinChars;
    EXPECT_EQ(times.GetLifeTime("Good day! How may I help?"), 2);
}

}
