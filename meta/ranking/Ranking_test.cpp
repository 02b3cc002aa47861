/*
 * Tests the ranking functions, the leagues, the lift window and the leaderboard widget. The plain
 * tests build rows with Scores and compare them as short strings made by Order, so that one line
 * shows who stands where. The widget tests make real nodes from templates and let time pass with
 * Run before they measure, since positions and animations need frames to settle.
 * LeaderboardFixture shares one board and its scroll list among the steps of a test.
 */
#include "engine/asset/Texts.h"
#include "engine/record/Json.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/ScrollList.h"
#include "meta/ranking/LastShown.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/ranking/LeaderboardRow.h"
#include "meta/ranking/LeagueWindows.h"
#include "tests/LoadGameState.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

using Ranking::Row;

/// Rivals A, B, C... with these scores; the player is the one who is named.
static std::vector<Row> Scores(const std::vector<int>& scores, char me) {
    // Letters follow the order of the scores given, not the ranking. A name that no row has, such
    // as '?', makes a list without the player.
    std::vector<Row> rows;
    for (int score : scores) {
        const char name = char('A' + rows.size());
        rows.push_back({.id = {name}, .name = {name}, .score = score, .isMe = name == me});
    }
    return rows;
}

/// "B0 A0 C1": who, and in which place; a ghost is a star.
static std::string Order(const std::vector<Row>& rows) {
    std::string order;
    for (const Row& row : rows) order += (order.empty() ? "" : " ") + (row.isGhost ? "*" : row.name) + std::to_string(row.place);
    return order;
}

// B and D both have 500. D comes first as the player, but with the flag off the stable sort leaves
// B ahead. A and E share place 1, and C gets 2 rather than 4.
TEST(Ranking, EqualScoresShareAPlaceAndThePlayerComesFirstAmongThem) {
    EXPECT_EQ(Order(Ranked(Scores({300, 500, 100, 500, 300}, 'D'))), "D0 B0 A1 E1 C2");
    EXPECT_EQ(Order(Ranked(Scores({300, 500, 100, 500, 300}, 'D'), false)), "B0 D0 A1 E1 C2");
    EXPECT_EQ(PlaceOfMe(Ranked(Scores({3, 2}, '?'))), -1);
}

// The player D has 50. A reach of 250 falls between A and B, so the ghost takes place 1, and B
// keeps its 1 as well. At 200 the ghost equals B and stands before it. A reach of 50 is no gain, A
// is first already, and '?' has no row to copy, so these three get no ghost.
TEST(Ranking, AGhostStandsWhereThePlayerWouldBeAndMovesNobody) {
    struct Case {
        char me;
        int reach;
        const char* order;
    };
    for (const Case& one : {Case{'D', 250, "A0 *1 B1 C2 D3"},
                            {'D', 200, "A0 *1 B1 C2 D3"},
                            {'D', 100, "A0 B1 *2 C2 D3"},
                            {'D', 50, "A0 B1 C2 D3"},
                            {'A', 900, "A0 B1 C2 D3"},
                            {'?', 900, "A0 B1 C2 D3"}})
        EXPECT_EQ(Order(WithGhost(Scores({300, 200, 100, 50}, one.me), one.reach)), one.order) << one.me << one.reach;
}

// E is the last, so D, who is before him, is shown too. Without a player the middle rows are those
// that A would see. A board of two is returned whole.
TEST(Ranking, ASmallBoardShowsTheFirstThePlayerAndWhoIsNextToHim) {
    const std::pair<char, const char*> boards[] = {{'A', "A0 B1 C2"}, {'C', "A0 C2 D3"}, {'E', "A0 D3 E4"}, {'?', "A0 B1 C2"}};
    for (const auto& [me, order] : boards) EXPECT_EQ(Order(FirstMeAndNext(Ranked(Scores({50, 40, 30, 20, 10}, me)))), order) << me;
    EXPECT_EQ(Order(FirstMeAndNext(Ranked(Scores({50, 40}, 'B')))), "A0 B1");
}

// The result is a pointer into the map, null past the last bracket. Place 10 is beyond the bracket
// of 9 and so falls to that of 49.
TEST(Ranking, APrizeGoesToAllPlacesUpToItsLast) {
    const std::map<int, std::string> prizes{{0, "gold"}, {9, "silver"}, {49, "bronze"}};
    const std::pair<int, const char*> places[] = {{0, "gold"}, {1, "silver"}, {9, "silver"}, {10, "bronze"}, {49, "bronze"}};
    for (const auto& [place, prize] : places) EXPECT_EQ(*PrizeOf(place, prizes), prize) << place;
    EXPECT_FALSE(PrizeOf(50, prizes));
    EXPECT_FALSE(PrizeOf(-1, prizes));   // no score, no place
}

// A tournament without a value yields the given default. Once "t2" is set, "t1" is forgotten, and
// this must also hold after a trip through JSON.
TEST(Ranking, RemembersWhatWasShownOfTheNewestTournamentOnly) {
    LastShown<int> score;
    score.SetValue("t1", 150);
    EXPECT_EQ(score.GetLastValue("t1"), 150);
    EXPECT_EQ(score.GetLastValue("t2", 7), 7);
    score.SetValue("t2", 30);
    LastShown<int> read;
    FromJson(ToJson(score), read);
    EXPECT_EQ(read.GetLastValue("t1", -1), -1);
    EXPECT_EQ(read.GetLastValue("t2"), 30);
}

// The prefix, the case and the underscores don't matter; a name that no league has gives Iron.
TEST(League, IsKnownByAnyFormOfItsName) {
    for (const char* name : {"gold", "Gold", "GOLD", "LEAGUE_GOLD"}) EXPECT_EQ(FindLeague(name), League::Gold) << name;
    EXPECT_EQ(FindLeague("LEAGUE_GRAND_PRIX"), League::GrandPrix);
    EXPECT_EQ(FindLeague("plush"), League::Iron);
}

// Places 0 to 2 rise, 3 to 6 stay, and 7 and below fall. At either end of the ladder the move is 0
// instead of a step off it.
TEST(League, TheFirstRiseAndTheLastFallButNobodyLeavesTheLadder) {
    LeagueLadder ladder{{League::Bronze, League::Silver, League::Gold}, League::Silver, 2, 7};
    const std::pair<int, League> places[] = {
        {0, League::Gold}, {2, League::Gold}, {3, League::Silver}, {6, League::Silver}, {7, League::Bronze}};
    for (const auto& [place, league] : places) EXPECT_EQ(ladder.LeagueAfter(place), league) << place;
    ladder.own = League::Gold;
    EXPECT_EQ(ladder.MoveAt(0), 0);
    ladder.own = League::Bronze;
    EXPECT_EQ(ladder.MoveAt(9), 0);
}

/// Whoever stays at the top is told so under the title of those who change.
TEST_F(WidgetsFixture, TheLiftSaysWhereTheLeagueLeads) {
    // The template below names the class in its JSON, so the type has to be registered before
    // Make.
    ComponentTypes::Add<ChangeLeagueWindow>();
    Node& lift = Make(R"({"template": "widgets/ranking/Lift", "components": {"ChangeLeagueWindow": {}}})");
    struct Case {
        League from, to;
        const char *title, *body;
    };
    // Equal leagues mean staying, but Brilliant has a body text of its own and the title of a
    // fall, unlike Iron.
    for (const Case& one : {Case{League::Bronze, League::Silver, "TitleUp", "BodyUp"},
                            {League::Gold, League::Silver, "TitleDown", "BodyDown"},
                            {League::Iron, League::Iron, "TitleStay", "BodyStay"},
                            {League::Brilliant, League::Brilliant, "TitleDown", "BodyPerfection"}}) {
        lift.Get<ChangeLeagueWindow>()->Setup(one.from, one.to);
        // Compares with the text behind the term, so the test doesn't depend on the wording.
        const auto text = [this](const char* term) {
            return container.Get<Texts>().Get("Tournament/NewLeagueWindow/" + std::string(term));
        };
        EXPECT_EQ(lift.FindNode("title")->box.text, text(one.title));
        EXPECT_EQ(lift.FindNode("description")->box.text, text(one.body));
    }
}

struct LeaderboardFixture : WidgetsFixture {
    LeaderboardFixture() { LoadGameState(container); }   // knows the faces
    // Scores fall by 10 per row, so index and place agree; a `me` of -1 leaves the player out. The
    // short run lets the rows be laid out before anything is measured.
    void Show(int count, int me) {
        std::vector<Row> rows;
        for (int i = 0; i < count; ++i)
            rows.push_back({.id = std::to_string(i), .name = "<b>" + std::to_string(i), .score = 10 * (count - i), .isMe = i == me});
        board.Show(std::move(rows));
        Run(0.1);
    }
    /// Where the own row is seen, from the list's upper edge.
    float OwnTop() const { return board.OwnRow()->node->rect.y - list.node->rect.y - list.node->box.pad.y; }

    // Must be declared before `list`, which is looked up inside this board's node.
    Leaderboard& board = *Make(R"({"components": {"Leaderboard": {}}})").Get<Leaderboard>();
    ScrollList& list = *board.node->Find<ScrollList>();
};

// ScrollTo is called right after Show, with no frame between, when the list has not been laid out
// yet. It still has to end at row 10, not at the player's 30.
TEST_F(LeaderboardFixture, LooksForAPlaceOnlyWhenItKnowsItsOwnSize) {
    std::vector<Row> rows;
    for (int i = 0; i < 50; ++i) rows.push_back({.id = std::to_string(i), .score = 50 - i, .isMe = i == 30});
    board.Show(std::move(rows));
    const Task<> looking = board.ScrollTo(10);   // as a window does in its first frame
    Run(1.5);
    EXPECT_NEAR(list.Scrolled(), list.ScrollOf(10), 1);
}

// The player is 20th from 0 among 50. Scrolled to the top, his place lies below the view and his
// row waits at the lower edge; far down, it waits at the upper one. OwnTop already leaves out the
// upper padding, hence twice the padding in the lower limit.
TEST_F(LeaderboardFixture, TheOwnRowWaitsAtTheEdgeBehindWhichItsPlaceLies) {
    Show(50, 20);
    const float middle = OwnTop(), height = board.OwnRow()->node->rect.h;
    EXPECT_GT(middle, height);
    list.Scrolled() = 0;
    Run(0.1);
    EXPECT_NEAR(OwnTop() + height, list.Length() - 2 * list.node->box.pad.y, 1);
    list.Scrolled() = 5000;
    Run(0.1);
    EXPECT_NEAR(OwnTop(), 0, 1);
    EXPECT_EQ(board.RowAt(20), board.OwnRow());
}

// The row brings a grandpa, yet the own row must show the avatar of the loaded game state.
TEST_F(LeaderboardFixture, ShowsThePlayerAsHeLooksNow) {
    board.Show({{.id = "me", .avatar = R"({"Source":1,"Details":{"Id":"AvatarGrandpa"}})", .isMe = true}});
    const Ref<Node> face = board.OwnRow()->node->FindNode("image");
    // The picture arrives in the background, so each turn waits for that work and then gives a
    // frame to take it over.
    while (face->box.sprite.empty()) {
        Background::WaitForAll();
        Frame();
    }
    EXPECT_EQ(face->box.sprite, "pictures/avatars/hostess");   // whom everybody is at first
}

// After 0.6 seconds the list must still be below row 6, as the glide comes from 30. At the end the
// own row is where it was, and its neighbours have no offset left from making room.
TEST_F(LeaderboardFixture, GlidesPastTheOthersWhoMakeRoom) {
    Show(50, 5);
    const float place = OwnTop();
    const Task<> glide = board.Glide(30, 5);
    Run(0.6);
    EXPECT_GT(list.Scrolled(), list.ScrollOf(6));
    Run(3);
    EXPECT_TRUE(glide.IsDone());
    EXPECT_NEAR(OwnTop(), place, 1);
    for (int other : {4, 6, 7}) EXPECT_NEAR(board.RowAt(other)->node->position.y, 0, 0.01f) << other;
}

// The ghost's 45 lies between B's 50 and C's 40, so the player goes from place 5 to 2 and the
// ghost is gone afterwards. New rows shown in the middle of a glide must end its task, or whoever
// awaits it would hang.
TEST_F(LeaderboardFixture, RisesToItsGhostAndNewRowsEndTheWay) {
    board.Show(WithGhost(Scores({60, 50, 40, 30, 20, 10}, 'F'), 45));
    Run(0.1);
    const Task<> rise = board.Rise();
    Run(4);
    EXPECT_TRUE(rise.IsDone());
    EXPECT_EQ(Order(board.Rows()), "A0 B1 F2 C3 D4 E5");
    const Task<> glide = board.Glide(5, 2);
    Run(0.5);
    board.Show(Scores({60, 50, 40}, 'A'));
    Run(2);
    EXPECT_TRUE(glide.IsDone());
    EXPECT_NEAR(OwnTop(), 0, 5);
}

// While `staged` lives, Show leaves the two staged rows in place. When the scope ends, the board
// has the four rows that came last, not the three from before.
TEST_F(LeaderboardFixture, AStagedBoardGivesWayToTheRealOneWithAllThatCameMeanwhile) {
    Show(3, 1);
    {
        const auto staged = board.Stage(Scores({9, 8}, 'B'));
        EXPECT_EQ(board.Rows().size(), 2u);
        Show(4, 2);
        EXPECT_EQ(board.Rows().size(), 2u);
    }
    EXPECT_EQ(board.Rows().size(), 4u);
    EXPECT_EQ(board.PlaceOfMe(), 2);
}

// There is no own row until a player first appears; after that it is kept and only made inactive
// when he is missing. The list is far down when he comes at place 3, so his row waits at the upper
// edge.
TEST_F(LeaderboardFixture, BeginsAtItsTopWithoutThePlayerWhoMayComeLater) {
    board.Show({});
    Show(50, -1);
    EXPECT_EQ(list.Scrolled(), 0);
    EXPECT_FALSE(board.OwnRow());
    list.Scrolled() = 5000;
    Run(0.1);
    Show(50, 3);
    EXPECT_NEAR(OwnTop(), 0, 1);
    Show(50, -1);
    EXPECT_FALSE(board.OwnRow()->IsActive());
}

}
