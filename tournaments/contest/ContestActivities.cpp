#include "tournaments/contest/ContestActivities.h"
#include "engine/AtEnd.h"

namespace velmora {

// Its beginning

/// How the last one ended comes first.
bool ContestStartActivity::IsDue() const {
    if (!Shown().Completed().empty() || Shown().HasUnseenEnd()) return false;
    return Shown().TournamentTimeLeft() > TimeSpan() && !Shown().IsAnnounceShown();
}

// Presents on the way

bool ContestPresentActivity::IsDue() const {
    const std::vector<int> reached = Shown().MilestonesToTake();
    return !reached.empty() && reached.back() > lastShown && network.IsNetworkReachable() && Shown().Phase() == ContestPhase::Running;
}

/// Doesn't wait for the window: a lesson may explain it.
Task<> ContestPresentActivity::Show() {
    lastShown = Shown().MilestonesToTake().back();
    ShowCourse();
    co_await NextFrame();
}

// Its end

void ContestEndActivity::OnEnter() {
    Listen<&ContestEndActivity::Close>(Shown().OnChanged);
    Close();
}

/// Nobody waits for it: without an answer it is asked again with the next state.
Task<> ContestEndActivity::Close() {
    if (isClosing || Shown().HasUnseenEnd() || Shown().Completed().empty()) co_return;
    isClosing = true;
    AtEnd done([this] { isClosing = false; });
    co_await Shown().Finish();
}

/// An older one may wait, too.
ContestOutcome ContestEndActivity::TakeOutcome() {
    const Contest::End end = Shown().TakeUnseenEnd().value();
    Close();
    const int place = PlaceOfMe(Shown().Rows(end.state));
    const League before = end.state.LeagueType();
    return {.door = std::string(Door()),
            .place = place,
            .prize = end.prizes,
            .before = before,
            .after = place < 0 ? before : end.state.LeagueAfter(place + 1),
            .tell = [this, end] { return Tell(end); }};
}

Task<> ContestEndActivity::Tell(Contest::End end) {
    co_await ShowEnd(end);
    const int place = PlaceOfMe(Shown().Rows(end.state));
    if (place >= 0) co_await ShowLeague(end.state.LeagueType(), end.state.LeagueAfter(place + 1));
}

}
