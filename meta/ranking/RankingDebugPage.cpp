/*
 * Opens the leaderboard and the league windows with invented data from buttons on a debug page. A
 * button, or the form behind "Open", makes a Wish; the page closes its screen and hands the Wish
 * to the preview window's Setup. Setup stores it and fills the chosen board, and HandleWindowShown
 * later reads the same Wish to pick the animation. The league previews only feed sample leagues to
 * the windows they derive from.
 */
#include "core/debug/DebugPage.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/ranking/LeagueWindows.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

ENUM(LeaderboardKind, Rows, Columns, Three);

// What to preview. `from` is the place where the glide begins, with -1 for a player who had none;
// a `reach` above 0 asks for a ghost with that score.
struct Wish {
    int rivals = 49, place = 6, from = -1, reach = 0;
    LeaderboardKind kind{};
    void Check() const {
        // Place equal to rivals is allowed: the player is one more row, so 49 rivals fill places 0
        // to 49.
        if (rivals < 0 || place < 0 || place > rivals) throw std::runtime_error("the place must be one of the board's");
    }
    void Describe(Fields& f) { f(FIELDS(rivals, place, from, reach, kind)); }
};

/// A board with invented rivals, to look at it without a tournament.
class LeaderboardPreview : public WindowController {
public:
    void Describe(Fields& f) override {
        WindowController::Describe(f);
        f(FIELDS(boards));
    }

    void Setup(Wish itsWish = {}) {
        wish = itsWish;
        // The boards must stand in the order of LeaderboardKind, as the kind is the index here and
        // in Board().
        for (const Ref<Leaderboard>& board : boards) board->SetActive(board == boards[std::size_t(wish.kind)]);
        // Keys are the last places of their brackets, as in PrizeOf: the entry of 9 serves places
        // 3 to 9.
        Board().SetPrizes({{0, {{ItemIds::Coins, 500}, {ItemIds::Crystals, 20}}},
                           {1, {{ItemIds::Coins, 300}}},
                           {2, {{ItemIds::Coins, 200}}},
                           {9, {{ItemIds::Crystals, 2}}}});
        Board().SetLadder({allLeagues, League::Silver, 4, 30});
        Board().SetGoal("❤️");
        // Ranks the rows in any case. With a reach of 0 no ghost appears, since the lowest
        // invented score is 40.
        std::vector<Ranking::Row> rows = WithGhost(Invented(), wish.reach);
        Board().Show(wish.kind == LeaderboardKind::Three ? FirstMeAndNext(rows) : rows);
    }

private:
    static constexpr int step = 40;   // points from one place to the next
    Leaderboard& Board() const { return *boards[std::size_t(wish.kind)]; }

    // Scores fall by one step per row, so a row's index is also its place, and `wish.place` can
    // mark the player. With 49 rivals the first has 2000, place 20 has 1200, and the last has 40.
    // A reach of 1790 then lies between 1800 and 1760 and puts the ghost at place 6. Names and
    // faces repeat, but ids don't.
    std::vector<Ranking::Row> Invented() const {
        static constexpr const char* names[] = {"Rosalie", "Mr. Butterworth", "Ahmed", "Grandma Gerda", "Bellboy_07",
                                                "Yuki",    "Countess Eloise"};
        static constexpr const char* faces[] = {"Lady", "Grandpa", "Tourist", "Grandma", "Bellboy", "Hostess"};
        std::vector<Ranking::Row> rows;
        for (int i = 0; i <= wish.rivals; ++i)
            rows.push_back(
                {.id = Format("{0}", i),
                 .name = names[std::size_t(i) % std::size(names)],
                 .avatar = R"({"Source":1,"Details":{"Id":"Avatar)" + std::string(faces[std::size_t(i) % std::size(faces)]) + "\"}}",
                 .score = step * (wish.rivals - i + 1),
                 .isMe = i == wish.place});
        return rows;
    }

    void HandleWindowShown() override {
        // A ghost to reach wins over a glide, so `from` is ignored then. The step goes along only
        // when there is an old place to come from.
        Run(wish.reach > 0 ? Board().Rise() : Board().Glide(wish.from, wish.place, wish.from < 0 ? -1 : step));
    }

    Wish wish;
    std::vector<Ref<Leaderboard>> boards;   // one of each kind
};

struct LeaguesPreview : LeaguesWindow {
    void Setup() {
        ShowLeagues(allLeagues, League::Silver);
        hintText->SetTerm("Tournament/NewLeagueWindow/BodyStay");
    }
    std::string DetailsOf(League league) const override {
        return Format("<sprite=📋> {0}  <sprite=🎁> {1}", int(league) + 3, int(league) * 2 + 3);
    }
};

// Hides the base's Setup and passes both leagues on; the defaults let the window be opened without
// arguments.
struct ChangeLeaguePreview : ChangeLeagueWindow {
    void Setup(League from = League::Silver, League to = League::Gold) { ChangeLeagueWindow::Setup(from, to); }
};

const WindowClass<LeaderboardPreview> board;
const WindowClass<LeaguesPreview> leagues;
const WindowClass<ChangeLeaguePreview> change;

class LeaderboardDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Button("A new place", [this] { Open({}); })
            .Button("Among the first", [this] { Open({.place = 1, .from = 9}); })
            .Button("A place to reach", [this] { Open({.place = 20, .reach = 1790}); })
            .Button("On its side", [this] { Open({.place = 20, .reach = 1790, .kind = LeaderboardKind::Columns}); })
            .Button("Three", [this] { Open({.place = 6, .from = 7, .kind = LeaderboardKind::Three}); });
        rows.Button("The leagues", [this] { CloseScreen(), windows.ShowWindow<LeaguesPreview>("debug"); })
            .Button("Up", [this] { Change(League::Silver, League::Gold); })
            .Button("Down", [this] { Change(League::Gold, League::Silver); })
            .Button("Stay", [this] { Change(League::Brilliant, League::Brilliant); });
        rows.Ask<Wish>("Open", [this](const Wish& wish) { Open(wish); });
    }
    void Open(Wish wish) {
        CloseScreen();
        windows.ShowWindow<LeaderboardPreview>("debug", wish);
    }
    void Change(League from, League to) {
        CloseScreen();
        windows.ShowWindow<ChangeLeaguePreview>("debug", from, to);
    }
    WindowManager& windows = Inject();
};

const DebugPageEntry leaderboardsPage("Leaderboards", TypeOf<LeaderboardDebugPage>());
}

}
