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

Task<> ContestEndActivity::Show() {
    const std::optional<Contest::End> end = Shown().TakeUnseenEnd();
    if (!end) co_return;
    co_await ShowEnd(*end);
    if (!end->prizes.IsEmpty())
        co_await awards.GivingOutAwardAsync({.CashData = end->prizes,
                                             .TitleLocalizeKey = "Contests/End/Title",
                                             .OkButtonLocalizeKey = "Captions/Take",
                                             .ComesByItself = true,
                                             .AnalyticsSource = std::string(Shown().row.source)});
    const int place = PlaceOfMe(Shown().Rows(end->state));
    if (place >= 0) co_await ShowLeague(end->state.LeagueType(), end->state.LeagueAfter(place + 1));
    Close();   // an older one may wait, too
}

}
