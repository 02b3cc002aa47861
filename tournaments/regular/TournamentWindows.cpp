/*
 * Holds the windows of the regular tournament and the two ways into them. OpenLeaderboard picks
 * the personal or the public board; OpenQualification shows the way there, pays for qualifying and
 * then goes on to the board. The windows take their state from TournamentController and keep what
 * the player has already seen in the persistent data, so that the next opening starts from there.
 * The public board builds on the personal one and adds a bar of gifts, which ShowGifts prepares
 * and PlayBeside moves.
 */
#include "tournaments/regular/TournamentWindows.h"
#include "core/EventManager.h"
#include "core/events/FeatureEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "messages/tournament-grpc-model/commons.h"
#include "meta/lessons/Lesson.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/ranking/LeaderboardRow.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/state/TournamentAnnouncementInfo.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentRewardsMapping.h"
#include "tournaments/state/TournamentsUIPersistentData.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

using namespace TournamentDataUtils;

static const WindowClass<TournamentAnnouncementWindow> announcementWindow;
static const WindowClass<TournamentQualificationWindow> qualification;
static const WindowClass<TournamentPersonalLeaderboardWindow> personal;
static const WindowClass<TournamentPublicLeaderboardWindow> publicBoard;
static const WindowClass<TournamentLeaguesWindow> leagues;
static const WindowClass<TournamentChangeLeagueWindow> changeLeague;

// Likes has no case of its own and gets the thumb, as does any target without one.
std::string GoalPicture(TournamentTargetType target) {
    switch (target) {
        case TournamentTargetType::Smiles: return "pictures/icons/smile";
        case TournamentTargetType::Keys: return "pictures/icons/key";
        default: return "pictures/icons/thumb";
    }
}

Task<> OpenLeaderboard(const Tournament& tournament) {
    WindowManager& windows = Inject();
    const std::string id = tournament.id ? tournament.id->value : "";
    // A tournament without meta goes to the public board, like one of any type but Personal.
    if (tournament.meta && tournament.meta->type == TournamentType::Personal)
        return windows.ShowWindowCoroutine<TournamentPersonalLeaderboardWindow>("lobby", id);
    return windows.ShowWindowCoroutine<TournamentPublicLeaderboardWindow>("lobby", id);
}

Task<> OpenQualification() {
    WindowManager& windows = Inject();
    TournamentController& tournaments = Inject();
    TournamentPrizes& prizes = Inject();
    // Kept from before the waits, as another tournament may be the active one by the time the
    // window is closed.
    const std::string id = IdOf(tournaments.ActiveTournament());
    co_await windows.ShowWindowCoroutine<TournamentQualificationWindow>("lobby");
    co_await prizes.PayForQualifying(id);   // who has closed it too early gets it all the same
    // Asked again after both waits. The board follows only if the same tournament still runs, the
    // player has qualified and no reward for it is left to collect; who closes the window
    // unqualified stays in the lobby.
    const auto active = tournaments.ActiveTournament();
    if (active && IdOf(active) == id && tournaments.IsQualified() && !tournaments.IsQualificationRewardAvailable())
        co_await OpenLeaderboard(*active);
}

// The key ends with the target, so a new target needs texts of its own under TournamentName,
// TournamentAnnounce and Goal.
static std::string TermOf(std::string_view what, TournamentTargetType target) { return Format("Tournament/{0}/{1}", what, target); }

static void Explain(std::string page) {
    WindowManager& windows = Inject();
    windows.ShowWindow<TournamentInfoWindow>("tournament", std::move(page));
}

// It has begun

void TournamentAnnouncementWindow::Describe(Fields& f) {
    RedirectToPlayWindow::Describe(f);
    f(FIELDS(title, body, goal, timer));
}

void TournamentAnnouncementWindow::Setup() {
    const TournamentTargetType target = tournaments.TournamentTarget();
    title->SetTerm(TermOf("TournamentName", target));
    body->SetTerm(TermOf("TournamentAnnounce", target));
    goal->SetSprite(GoalPicture(target));
}

void TournamentAnnouncementWindow::OnEnable() {
    RedirectToPlayWindow::OnEnable();
    timer->CountDown([this] { return tournaments.CurrentStateTimeSpan(); });
    // Closes the window by itself when the tournament ends or leaves Progress while it is open.
    Run(CloseWhen([this] {
        const auto active = tournaments.ActiveTournament();
        return !active || active->status != TournamentStatus::Progress;
    }));
}

void TournamentAnnouncementWindow::HandleWindowShown() {
    if (!tournaments.ActiveTournament()) return;
    // Set before the event goes out, so that listeners, among them the lobby's
    // TournamentWidgetController, already find the announcement marked as shown.
    announcement.SetAnnouncementShown();
    EventManager::Fire(TournamentDataUpdated());
}

// The way to the board

void TournamentQualificationWindow::Describe(Fields& f) {
    QualificationWindow::Describe(f);
    f(FIELDS(body, goal, infoButton, boardButton));
}

void TournamentQualificationWindow::Setup() {
    QualificationWindow::Setup(IdOf(regular.ActiveTournament()));
    const TournamentTargetType target = regular.TournamentTarget();
    Texts& texts = Inject();
    if (regular.IsQualified()) body->SetTerm("Tournament/QualificationWindow/Done");
    else body->SetTerm("Tournament/QualificationWindow/Body", {{"GOAL", texts.Get(TermOf("Goal", target))}});
    goal->SetSprite(GoalPicture(target));
}

void TournamentQualificationWindow::OnEnable() {
    QualificationWindow::OnEnable();
    Listen<&TournamentQualificationWindow::OnInfo>(infoButton->OnClick);
    Listen<&TournamentQualificationWindow::OnBoard>(boardButton->OnClick);
    // Either the play buttons or the board button can be seen, depending on whether the player has
    // qualified.
    for (const Ref<Button>& play : agreeButtons) play->SetActive(!regular.IsQualified());
    boardButton->SetActive(regular.IsQualified());
}

void TournamentQualificationWindow::HandleWindowShown() {
    seen.Data().QualificationShown.SetValue(IdOf(regular.ActiveTournament()), true);
    EventManager::Fire(TournamentQualificationShowed());
    QualificationWindow::HandleWindowShown();
}

// Hands out the stored record itself, not a copy: what is set through it lands in the data that
// SaveLastScore saves.
LastShown<int>& TournamentQualificationWindow::LastScore() { return seen.Data().QualificationWindowLastScore; }
void TournamentQualificationWindow::SaveLastScore() { seen.SaveData(); }
void TournamentQualificationWindow::OnInfo() { Explain("Qualification"); }
void TournamentQualificationWindow::OnBoard() { Hide(); }   // OpenQualification goes on to it

// The leagues

void TournamentLeaguesWindow::Describe(Fields& f) {
    LeaguesWindow::Describe(f);
    f(FIELDS(infoButton));
}

void TournamentLeaguesWindow::Setup(std::string tournamentId) {
    const auto tournament = FindTournament(tournaments.LocalState(), tournamentId);
    // The hint needs the target type from meta, so a tournament without meta is refused just like
    // an unknown id.
    if (!tournament || !tournament->meta) throw std::runtime_error("There is no tournament whose leagues could be shown");
    hintText->SetTerm(Format("Tournament/LeagueWindow/Hint{0}", tournament->meta->targetType));
    ShowLeagues(tournaments.Ladder(*tournament).leagues, tournaments.GetTournamentLeague(*tournament));
}

void TournamentLeaguesWindow::OnEnable() { Listen<&TournamentLeaguesWindow::OnInfo>(infoButton->OnClick); }
void TournamentLeaguesWindow::OnInfo() { Explain("Leaderboard"); }

// The board

void TournamentPersonalLeaderboardWindow::Describe(Fields& f) {
    TournamentBoardWindow::Describe(f);
    f(FIELDS(title, leagueText, goal, league, leaguesButton));
}

void TournamentPersonalLeaderboardWindow::OnEnable() {
    const TournamentTargetType target = Tournament().meta ? Tournament().meta->targetType : TournamentTargetType::Likes;
    title->SetTerm(TermOf("TournamentName", target));
    goal->SetSprite(GoalPicture(target));
    board->SetGoal(GoalPicture(target));
    TournamentBoardWindow::OnEnable();
    Listen<&TournamentPersonalLeaderboardWindow::OnLeagues>(leaguesButton->OnClick);
    // From now on OpenKnownLeaderboard lets a click in a comment open this board. The mark belongs
    // to this tournament's id, so the next tournament starts without it.
    seen.Data().LeaderboardsShown.SetValue(Id(), true);
    seen.SaveData();
}

void TournamentPersonalLeaderboardWindow::Refresh() {
    TournamentBoardWindow::Refresh();
    const League own = tournaments.GetTournamentLeague(Tournament());
    league->Show(own, true);
    leagueText->SetTerm(Format("Leagues/{0}", NameOf(own)));
    const bool isRunning = Tournament().status == TournamentStatus::Progress;
    // A finished tournament can still be looked at, but there is nothing left to play for.
    for (const Ref<Button>& play : agreeButtons) play->SetActive(isRunning);
}

LastShown<int>& TournamentPersonalLeaderboardWindow::LastPlace() { return seen.Data().LeaderboardLastPlayerPlace; }
void TournamentPersonalLeaderboardWindow::SaveLastPlace() { seen.SaveData(); }
void TournamentPersonalLeaderboardWindow::OnLeagues() { windows.ShowWindow<TournamentLeaguesWindow>("tournament", Id()); }

Task<> TournamentPersonalLeaderboardWindow::AfterPrize(bool hasWon) {
    const auto result = Tournament().result;
    // Without a prize or a result there is no change of league to show, and the board stays open.
    if (!hasWon || !result) co_return;
    co_await windows.ShowWindowCoroutine<TournamentChangeLeagueWindow>("tournament", result->previousLeague, result->resultLeague);
    // Only after the league window is done, so the board stays behind it until then.
    Hide();
}

// What all together earn

/// None: it is not earned yet.
static std::optional<bool> IsGiftTaken(const Tournament& tournament, const RewardList& gift) {
    // A gift is recognised by the unique id of its first reward alone. Found, it is either
    // activated (true) or still waiting (false); a gift without rewards matches nothing and so
    // counts as not granted.
    for (const auto& granted : GetGrantedRewards(tournament))
        if (!gift.rewards.empty() && GetUniqueId(*granted) == GetUniqueId(gift.rewards[0])) return granted->activated;
    return {};
}

void TournamentPublicLeaderboardWindow::Describe(Fields& f) {
    TournamentPersonalLeaderboardWindow::Describe(f);
    f(FIELDS(gifts, totalText));
}

void TournamentPublicLeaderboardWindow::OnEnable() {
    TournamentPersonalLeaderboardWindow::OnEnable();
    ShowGifts();
}

/// The gifts stand evenly along the bar, however much dearer each is than the one before.
float TournamentPublicLeaderboardWindow::StepOf(int score) const {
    // Turns points into steps of equal width. With gifts at 100, 300 and 1000, a score of 200
    // gives 1 + (200 - 100) / (300 - 100) = 1.5, exactly 300 gives 2, and 1000 or more gives 3.
    // The targets have to rise, or the division goes wrong.
    int before = 0;
    for (std::size_t i = 0; i < targets.size(); before = targets[i++])
        if (score < targets[i]) return float(i) + float(std::max(0, score - before)) / float(targets[i] - before);
    return float(targets.size());
}

/// The bar never comes to a gift that the server has not granted yet, nor does it begin beyond one that still waits for the player.
void TournamentPublicLeaderboardWindow::ShowGifts() {
    // The map sorts the gifts by the points they need, which StepOf and ShowTotal rely on. Its
    // pointers lead into the tournament's meta and are not kept beyond this call.
    std::map<int, const RewardList*> offered;
    if (Tournament().meta)
        for (const auto& [needed, gift] : Tournament().meta->rewards) offered[needed] = &gift;
    gifts->SetActive(!offered.empty());
    // Built anew each time, as this runs when the window is enabled and again in PlayBeside.
    targets.clear();
    total = GetLeaderboardTotalScore(Tournament());
    int shown = seen.Data().PublicLeaderboardLastTotalScore.GetLastValue(Id());
    std::vector<RewardMilestone> milestones;
    for (const auto& [needed, gift] : offered) {
        const std::optional<bool> isTaken = IsGiftTaken(Tournament(), *gift);
        // With 350 points and the gift at 300 not granted, the bar may go to 299.
        if (!isTaken) total = std::min(total, needed - 1);
        // A gift that waits at 100 pulls a start of 150 back to 99, so that the bar passes it once
        // more and hands it over. One not granted needs nothing here: the start is held to total
        // below.
        if (!isTaken.value_or(true)) shown = std::min(shown, needed - 1);
        targets.push_back(needed);
        // The milestones stand at 1, 2, 3, which is what StepOf returns for a score exactly on a
        // target.
        milestones.push_back({.targetScore = float(targets.size()),
                              .isReceived = isTaken.value_or(false),
                              .tooltip = "Tournament/Gift",
                              .tooltipParameters = {{"amount", needed}},
                              .reward = prizes.OfGift(*gift)});
    }
    // ShowTotal reads the last target, so it must not be reached without gifts. The bar is already
    // hidden then.
    if (targets.empty()) return;
    // Points beyond the last gift are not shown: 1200 with the last gift at 1000 reads
    // "1000/1000".
    total = std::min(total, targets.back());
    shown = std::min(shown, total);
    gifts->RefreshView(std::move(milestones), float(targets.size()), StepOf(shown));
    ShowTotal(shown);
}

void TournamentPublicLeaderboardWindow::ShowTotal(int score) { totalText->SetText(Format("{0}/{1}", score, targets.back())); }

Task<> TournamentPublicLeaderboardWindow::PlayBeside() {
    // As long as the lesson is due, it takes the place of what the personal board plays here.
    if (IsOver() || tournaments.PublicTournamentTutorShown()) co_await TournamentPersonalLeaderboardWindow::PlayBeside();
    else co_await Teach();
    // Gifts may have been granted or taken during the wait, so limits and start are worked out
    // again before the bar moves.
    ShowGifts();
    if (targets.empty()) co_return;
    // A copy, because ShowGifts can change total while the bar is moving; what is stored at the
    // end must be what the bar has reached. The difference can be negative when a gift holds total
    // back, hence the max below.
    const int reached = total, gained = reached - seen.Data().PublicLeaderboardLastTotalScore.GetLastValue(Id());
    ShowTotal(reached);
    // The bar names a gift by its index, and targets turns that into the points that GiveGift
    // expects.
    co_await gifts->ShowProgressChange(
        StepOf(reached), [this](int number) { return GiveGift(targets[std::size_t(number)]); }, std::max(0, gained));
    // Stored only after the bar has finished, so a move that was broken off starts from the old
    // score next time.
    seen.Data().PublicLeaderboardLastTotalScore.SetValue(Id(), reached);
    seen.SaveData();
}

Task<> TournamentPublicLeaderboardWindow::GiveGift(int target) { co_await prizes.PayGift(Id(), target); }

Task<> TournamentPublicLeaderboardWindow::Teach() {
    // Both early returns leave the lesson unmarked, so it comes again at a later opening. Only one
    // played to its end is noted as shown.
    if (!co_await IsLookedAt()) co_return;
    Lesson lesson("show_public_tournament");
    if (!co_await lesson.Play({{.says = "Tournament/TutorialCommanAim", .at = {gifts->node}, .tap = LessonTap::Anywhere}})) co_return;
    tournaments.PublicTournamentTutorShowed();
    lesson.End();
}

}
