/*
 * Shows the ladder of a tournament, moves the player from the place he saw last to his present
 * one, and then waits for the end or pays the prizes. Setup must come before all else, as the
 * other methods use the tournament without asking whether there is one. Refresh brings in news of
 * the server and the network. It shares isPlaying with Play, so that the rows aren't exchanged
 * under a running glide.
 */
#include "tournaments/board/TournamentBoardWindow.h"
#include "core/EventManager.h"
#include "core/events/FeatureEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/TimeController.h"
#include "engine/record/Fields.h"
#include "engine/ui/Layout.h"
#include "hotels/special/TournamentsBonusHotelRewardsController.h"
#include "meta/lessons/Lesson.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/ranking/LeaderboardRow.h"
#include "people/profile/ProfileController.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

using namespace TournamentDataUtils;

void TournamentBoardWindow::Describe(Fields& f) {
    RedirectToPlayWindow::Describe(f);
    f(FIELDS(board, timer, connectionPanel));
}

void TournamentBoardWindow::Setup(std::string tournamentId) {
    id = std::move(tournamentId);
    tournament = FindTournament(tournaments.LocalState(), id);
    if (!tournament) throw std::runtime_error("There is no tournament whose board could be shown");
}

bool TournamentBoardWindow::IsOver() const { return tournament->status == TournamentStatus::Completed; }

void TournamentBoardWindow::OnEnable() {
    RedirectToPlayWindow::OnEnable();
    Listen<TournamentDataUpdated, &TournamentBoardWindow::Refresh>();
    Listen<&TournamentBoardWindow::Refresh>(network.OnReachabilityChanged);
    Refresh();
    // Reads the member anew each time, so the timer follows the copy that Refresh puts there.
    timer->CountDown([this] { return GetCurrentStateTimeSpan(*tournament, time.UnixTimeNowSeconds()); });
}

/// One that the server tells of no more stays as it was.
void TournamentBoardWindow::Refresh() {
    if (const auto known = FindTournament(tournaments.LocalState(), id)) tournament = known->Clone();
    timer->SetActive(!IsOver());
    connectionPanel->SetActive(tournament->status == TournamentStatus::Progress && !network.IsNetworkReachable());
    // Timer and connection panel are kept up to date even during the glide; only the board waits,
    // and Play calls Refresh again afterwards.
    if (isPlaying) return;
    board->SetPrizes(prizes.OfPlaces(*tournament));
    board->SetLadder(tournaments.Ladder(*tournament));
    board->Show(Rows());
}

/// The server may know him by an older name.
std::vector<Ranking::Row> TournamentBoardWindow::Rows() const {
    std::vector<Ranking::Row> rows = ConvertToPositionedLeaderBoard(*tournament);
    // The index is negative if he isn't on the board; then the rows stay as they are.
    if (const int me = IndexOfMe(rows); me >= 0) rows[std::size_t(me)].name = profile.UserName();
    return rows;
}

void TournamentBoardWindow::NotePlace() {
    LastPlace().SetValue(id, board->PlaceOfMe());
    SaveLastPlace();
}

Task<> TournamentBoardWindow::Play() {
    // Must be read before NotePlace overwrites it. The default of -1 stands for a board he hasn't
    // seen yet.
    const int before = LastPlace().GetLastValue(id, -1), now = board->PlaceOfMe();
    NotePlace();
    isPlaying = true;
    if (before != now) co_await board->Glide(before, now);
    isPlaying = false;
    Refresh();
    co_await PlayBeside();
    if (!IsOver()) co_return co_await CloseAtItsEnd();
    co_await AfterPrize(co_await prizes.PayAll(id));
}

/// Whoever looks on would wait in vain: how it has ended shows the lobby, with the prize.
Task<> TournamentBoardWindow::CloseAtItsEnd() {
    const auto isRunning = [this] { return IsInProgressStatus(*tournament, time.UnixTimeNowSeconds()); };
    // If the time is up already, the window isn't closed by itself. Otherwise it waits for the
    // end, and for a glide to finish.
    if (isRunning()) co_await CloseWhen([this, isRunning] { return !isRunning() && !isPlaying; });
}

/// He may look at the rules or the leagues first, and a lesson would speak over them. False: he has closed the board.
Task<bool> TournamentBoardWindow::IsLookedAt() {
    const WindowManager& windows = Inject();
    const auto isInFront = [&] { return windows.IsWindowOpenedAndShown(Kind()) && !windows.HasWindowLoadingInCoroutine(); };
    // The wait ends for either reason, so the answer has to be asked for again.
    co_await Until([&] { return !IsInteractable() || isInFront(); });
    co_return IsInteractable();
}

/// Shows who doesn't know it yet that keys of bonus hotels are among the prizes.
Task<> TournamentBoardWindow::TeachKeys() {
    const std::map<int, CashData> places = prizes.OfPlaces(Tournament());
    if (IsOver() || hotelKeys.IsTutorCompleted() || !hotelKeys.IsEventActive()) co_return;
    // The map is sorted by place, so its first entry holds the prizes of the best one. The lesson
    // points at that chest and needs a key in it.
    if (places.empty() || places.begin()->second.GetItemAmount(ItemIds::BonusHotelKey) == 0) co_return;
    if (!co_await IsLookedAt()) co_return;
    Lesson lesson("TournamentsBonusHotelKeysRewards");
    co_await board->ScrollTo(0);
    const Ref<LeaderboardRow> first = board->RowAt(0);
    if (!first) co_return;
    co_await NextFrame();   // it has its place
    const Ref<Node> chest = first->Prize().node;
    // The speaker stands on the side away from the chest, so as not to cover it: a chest right of
    // the board's centre puts him at the left.
    const bool isAtRight = Layout::OnScreen(*chest).Centre().x > Layout::OnScreen(*board->node).Centre().x;
    const TalkerAnchor beside = isAtRight ? TalkerAnchor::BottomLeft : TalkerAnchor::TopRight;
    const auto says = [beside](int number, std::vector<LessonPlace> at, LessonTap tap) {
        return LessonStep{.says = Format("PremiumHotel/Tutorial/KeysRewards_{0}", number),
                          .at = std::move(at),
                          .who = TalkerPortrait::Rez,
                          .stands = beside,
                          .tap = tap};
    };
    // A lesson that is broken off returns before it is marked as completed, so it can come again.
    if (!co_await lesson.Play({says(1, {}, LessonTap::Anywhere), says(2, {chest}, LessonTap::OnIt), says(3, {chest}, LessonTap::Anywhere)}))
        co_return;
    hotelKeys.SetTutorCompleted();
    lesson.End();
    // Goes back to his own row, or to the top if he has none, as -1 becomes 0.
    co_await board->ScrollTo(std::max(0, IndexOfMe(board->Rows())));
}

}
