/*
 * Shows the player's place in a short leaderboard and glides from the place last seen to the
 * present one. Rows come from the derived window, which also keeps what was seen. A tap on the
 * button or on the board opens the full list.
 */
#include "tournaments/local/SmallLeaderboard.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "meta/ranking/Leaderboard.h"
#include <algorithm>

namespace velmora {

void TournamentPersonalLeaderboardSmallWindow::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(board));
}

void TournamentPersonalLeaderboardSmallWindow::OnEnable() {
    Button::OnEnable();
    Listen<&TournamentPersonalLeaderboardSmallWindow::ShowLeaderBoard>(OnClick);
    Listen<&TournamentPersonalLeaderboardSmallWindow::ShowLeaderBoard>(board->OnTap);
    Refresh();
}

SeenPlace TournamentPersonalLeaderboardSmallWindow::Now() const {
    const std::vector<Ranking::Row> rows = Rows();
    const int me = IndexOfMe(rows);
    return me >= 0 ? SeenPlace{rows[std::size_t(me)].place, rows[std::size_t(me)].score} : SeenPlace();
}

// Only a changed score counts; being overtaken with the same score is no news.
bool TournamentPersonalLeaderboardSmallWindow::HasNews() const { return Now().place >= 0 && Now().score != Seen().score; }

void TournamentPersonalLeaderboardSmallWindow::Refresh() {
    if (isPlaying) return;
    const std::vector<Ranking::Row> rows = Rows();
    board->SetActive(!rows.empty());
    if (!rows.empty()) board->Show(FirstMeAndNext(rows));
}

Task<> TournamentPersonalLeaderboardSmallWindow::Play() {
    const SeenPlace before = Seen(), now = Now();
    // Must come before isPlaying is set, since Refresh does nothing while a glide runs.
    Refresh();
    SetSeen(now);
    isPlaying = true;
    AtEnd still([window = Ref(this)] {
        if (window) window->isPlaying = false;
    });
    // Without an earlier place the glide starts one below: place 4 is reached from 5. The starting
    // score is never above the present one.
    co_await board->Glide(before.place < 0 ? now.place + 1 : before.place, now.place, std::min(before.score, now.score));
}

}
