/*
 * Shows the race and its board, starting from the scores the player saw last. Refresh starts one
 * of two runs: CatchUp while the contest lasts, Finish once it is over. Both lay everything out
 * through Show and then let the course drive. CatchUp keeps the seen scores and place in the
 * contest's file, and ShowFound runs beside it to hand over milestone presents after the drive.
 * The flag isDriving ties them together: it bars a second run and tells ShowFound when to go on.
 */
#include "tournaments/course/ContestRacePage.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/ranking/LeaderboardRow.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "tournaments/course/ContestCourse.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/widgets/Confetti.h"
#include <algorithm>

namespace velmora {

template struct Components<ContestRacePage>;
static constexpr float secondsOfJoy = 1.6f;

void ContestRacePage::Describe(Fields& f) { f(FIELDS(course, board, confetti, offlineNote)); }

void ContestRacePage::OnEnable() {
    Listen<&ContestRacePage::OnReachabilityChanged>(network.OnReachabilityChanged);
    OnReachabilityChanged(network.IsNetworkReachable());
    confetti->SetActive(false);
    ContestPageView::OnEnable();
}

void ContestRacePage::Refresh() {
    // CatchUp clears the flag when it ends. Finish leaves it set, so the finale isn't played again
    // until the page has been disabled.
    if (isDriving || !Window().Shown()) return;
    isDriving = true;
    Run(Window().Over() ? Finish() : CatchUp());
}

/// Each keeps his colour for as long as the contest lasts.
std::vector<int> ContestRacePage::PaintsOf(const ContestState& contest, const std::vector<Ranking::Row>& rows) {
    LastShown<OrderedMap<std::string, std::string>>& saved = Window().contest.File().Data().shownVehicles;
    OrderedMap<std::string, std::string> known = saved.GetLastValue(contest.Id);
    std::vector<int> paints;
    for (const Ranking::Row& row : rows) {
        std::string& paint = known[row.id];
        // The lowest number nobody has yet, including racers no longer in the rows. Once 0 to 9
        // are taken, every newcomer gets 10, which the course turns into colour 0 again.
        for (int free = 0; paint.empty(); ++free) {
            const std::string next = std::to_string(free);
            const bool isTaken = std::ranges::any_of(known, [&](const auto& one) { return one.value == next; });
            if (!isTaken || free >= ContestCourse::paintCount) paint = next;
        }
        paints.push_back(std::stoi(paint));
    }
    saved.SetValue(contest.Id, known);
    return paints;
}

void ContestRacePage::Show(const ContestState& shown, const std::vector<Ranking::Row>& rows) {
    const Contest& contest = Window().contest;
    int most = 0, own = 0;
    // Measured by the present scores, even if the rows to show are older ones, so that the scale
    // also fits the end of the drive that follows.
    for (const Ranking::Row& row : contest.Rows(shown)) most = std::max(most, row.score);
    for (const Ranking::Row& row : rows)
        if (row.isMe) own = row.score;
    std::vector<ContestCourse::Present> presents;
    for (const TournamentIntermediateRewards& milestone : shown.IntermediateRewards) {
        most = std::max(most, milestone.Milestone);
        // Only presents still ahead of the shown score. If he was last seen at 120 and now has
        // 180, the one at 150 is laid out and opens as he passes, while the one at 100 is left
        // out.
        if (milestone.Milestone > own) presents.push_back({milestone.Milestone, contest.Prizes().OfMilestone(shown, milestone)});
    }
    course->Show(rows, presents, most, PaintsOf(shown, rows));
    board->SetPrizes(contest.Prizes().OfPlaces(shown), course->PrizeHint());
    board->SetLadder(shown.Ladder());
    board->Show(contest.Rows(shown));
}

/// What the player has found is his before he drives there. It is shown when he arrives, or has looked away: then before anything else.
Task<> ContestRacePage::ShowFound(Task<CashData> taking) {
    // The page can go during the waits below, so what is needed from it is copied or checked
    // through this reference.
    const Ref<ContestRacePage> page(this);
    const std::string source(Window().contest.row.source);
    const CashData found = co_await std::move(taking);
    if (found.IsEmpty()) co_return;
    const ActivityBlocker nothingElse("ContestRacePage.ShowFound");
    co_await Until([&] { return !page || !isDriving; });
    if (page)
        co_await awards.GivingOutAwardAsync({.CashData = found,
                                             .TitleLocalizeKey = "Contests/Present/Title",
                                             .OkButtonLocalizeKey = "Captions/Take",
                                             .ComesByItself = true,
                                             .AnalyticsSource = source});
}

Task<> ContestRacePage::CatchUp() {
    AtEnd arrived([this] { isDriving = false; });
    Contest& contest = Window().contest;
    // A copy, because the contest can change while this waits for the window and the drive.
    const ContestState shown = *Window().Shown();
    const std::vector<Ranking::Row> now = contest.Rows(shown);
    ContestData& seen = contest.File().Data();
    OrderedMap<std::string, int> scores = seen.shownScores.GetLastValue(shown.Id);
    std::vector<Ranking::Row> before = now;
    // Who has not been seen yet starts from 0. The lower of the two counts, so nobody drives
    // backwards: seen at 120 and now at 90, he stands at 90 from the start.
    for (Ranking::Row& row : before) row.score = std::min(scores[row.id], row.score);
    Show(shown, before);
    // Not awaited: the drive goes on while the presents are being taken.
    if (!contest.MilestonesToTake().empty()) ShowFound(contest.TakeMilestones());

    const bool hasMoved = std::ranges::any_of(now, [&](const Ranking::Row& row) { return scores[row.id] != row.score; });
    if (hasMoved) {
        co_await Until([this] { return Window().IsShown(); });
        co_await NextFrame();   // the board has its size
        // The rows in before have the same order as in now, so the index of one fits the other.
        const int place = PlaceOfMe(now), own = place < 0 ? 0 : before[std::size_t(IndexOfMe(now))].score;
        board->Glide(seen.shownPlace.GetLastValue(shown.Id, -1), place, own);
        co_await course->DriveTo(now);
        // Kept only after the arrival. Until then the file holds the old scores, and another look
        // starts from those.
        for (const Ranking::Row& row : now) scores[row.id] = row.score;
        seen.shownScores.SetValue(shown.Id, scores);
        seen.shownPlace.SetValue(shown.Id, place);
        contest.File().SaveData();
    }
}

/// The contest is over. What the player has won is shown when this window has closed.
Task<> ContestRacePage::Finish() {
    const ContestState& shown = Window().Over()->state;
    Show(shown, Window().contest.Rows(shown));
    co_await Until([this] { return Window().IsShown(); });
    co_await course->Finish();
    // Places count from zero, and -1 means he isn't on the board. With an IncreaseLeaguePlace of
    // 3, places 0, 1 and 2 are celebrated.
    const bool isAmongTheBest = board->PlaceOfMe() >= 0 && board->PlaceOfMe() < shown.IncreaseLeaguePlace;
    confetti->SetActive(isAmongTheBest);
    if (isAmongTheBest) Sound::Play(AudioEvent::LPEventFinish);
    if (const Ref<LeaderboardRow> own = board->OwnRow()) co_await own->AnimateBox();
    co_await RealSeconds(secondsOfJoy);
    // In a contest of unions the members' own places are still to be shown, so it goes on to the
    // rating instead of closing.
    if (shown.UnionUsersLeaderboard.empty()) Window().Hide();
    else Window().Open(ContestTab::Rating);
}

}
