/*
 * Runs the windows of a stake tournament: qualification, a talked scene, the leagues, and the
 * leaderboard from which the player sends what he has collected. The leaderboard adds a ghost row
 * where that count would put him; after a successful send, copies of a sample fly to his own row
 * and it moves up. While isPlaying is set, Refresh leaves the counter and the buttons alone, and
 * isTeaching keeps a tap on the send button from sending anything real. The sending lesson plays
 * the same delivery on a staged board. Scenes and lessons are noted as shown, which decides what
 * plays next time.
 */
#include "tournaments/stake/StakeWindows.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/ranking/LeaderboardRow.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tournaments/stake/StakeViews.h"
#include "tournaments/state/TournamentAnalytics.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "ui/items/TooltipUtils.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/windows/InterfaceBlocker.h"
#include <algorithm>

namespace velmora {

using namespace TournamentDataUtils;

// The way to the board

/// Whoever has opened it, now the player knows what it is all about.
void StakeQualificationWindow::OnEnable() {
    // The scene is marked right after the event, so opening the window again sends no second one.
    // The base class is enabled in either case.
    if (const auto active = stake.ActiveTournament(); active && !stake.IsShown(StakeScene::Qualification, active)) {
        TournamentAnalyticsController& analytics = Inject();
        analytics.Send("qualification_start", active);
        stake.SetShown(StakeScene::Qualification, active);
    }
    QualificationWindow::OnEnable();
}

// A scene

void StakeCutsceneWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(lines, speech, bubble));
}

void StakeCutsceneWindow::OnEnable() {
    line = 0;
    Speak();
}

void StakeCutsceneWindow::Speak() {
    Texts& texts = Inject();
    // Counts up before it is used, so the first term ends with 1. The first number without a text
    // closes the window: a gap in the numbering cuts off all lines behind it.
    const std::string term = Format("{0}{1}", lines, ++line);
    if (!texts.Has(term)) return Hide();
    speech->SetTerm(term);
    Tween::Punch(bubble, 0.05f, 0.3f).Play();
}

void StakeCutsceneWindow::BackgroundClicked() {
    if (IsShown()) Speak();
}

// The leagues

void StakeLeaguesWindow::Describe(Fields& f) {
    LeaguesWindow::Describe(f);
    f(FIELDS(hintTerm));
}

void StakeLeaguesWindow::Setup(std::string tournamentId) {
    const auto tournament = FindTournament(tournaments.LocalState(), tournamentId);
    if (!tournament) throw std::runtime_error("There is no tournament whose leagues could be shown");
    hintText->SetTerm(hintTerm);
    // A finished tournament shows the league it led to, any other one the league it is played in.
    // A result alone isn't enough, the status has to be Completed too.
    const bool isOver = tournament->result && tournament->status == TournamentStatus::Completed;
    ShowLeagues(tournaments.Ladder(*tournament).leagues,
                isOver ? tournament->result->resultLeague : tournaments.GetTournamentLeague(*tournament));
}

// The board

void StakeLeaderboardWindow::Describe(Fields& f) {
    TournamentBoardWindow::Describe(f);
    f(FIELDS(titleTerm, emptyTerm, tooFewTerm, reachTerm, hints, shortHints, title, counter, playText, filling, sample, sendButton,
             leaguesButton, cannotSend, ladder, lastCall));
}

void StakeLeaderboardWindow::Setup(std::string tournamentId) {
    TournamentBoardWindow::Setup(tournamentId.empty() ? stake.Id() : std::move(tournamentId));
}

void StakeLeaderboardWindow::OnEnable() {
    board->SetGoal(sample->box.sprite);
    TournamentBoardWindow::OnEnable();
    playText->SetTerm("Windows/Play/Title", {{"LEVEL", progress["Core"]->LastLocationLevelId().level + 1}});
    Listen<&StakeLeaderboardWindow::OnSend>(sendButton->OnClick);
    Listen<&StakeLeaderboardWindow::OnLeagues>(leaguesButton->OnClick);
    Listen<&StakeLeaderboardWindow::Refresh>(stake.DataUpdated);
    // Looking at the board of an earlier tournament doesn't mark the scene for the running one.
    if (ShowsCurrent()) stake.SetShown(StakeScene::Leaderboard, stake.ActiveTournament());
}

std::vector<Ranking::Row> StakeLeaderboardWindow::Rows() const {
    std::vector<Ranking::Row> rows = TournamentBoardWindow::Rows();
    // A ghost stands only on the running board; an old one shows the plain rows.
    if (!ShowsCurrent() || !stake.IsInProgress()) return rows;
    rows = WithGhost(std::move(rows), stake.Count());
    if (const int ghost = IndexOfGhost(rows); ghost >= 0) {
        Texts& texts = Inject();
        rows[std::size_t(ghost)].note = texts.Get(reachTerm);
    }
    return rows;
}

void StakeLeaderboardWindow::Refresh() {
    TournamentBoardWindow::Refresh();
    // The base class has done its part by now; what follows would overwrite the numbers and
    // buttons that a delivery or a lesson is just showing.
    if (isPlaying) return;
    title->SetTerm(titleTerm + std::string(NameOf(tournaments.GetTournamentLeague(Tournament()))));
    const int me = IndexOfMe(board->Rows()), sent = me < 0 ? 0 : board->Rows()[std::size_t(me)].score;
    // A board that is over or isn't the current one shows the score in the player's row instead of
    // what he holds now, and 0 if he has no row.
    const int count = ShowsCurrent() ? stake.Count() : sent;
    ShowCount(count);
    const bool canSend = ShowsCurrent() && stake.CanSend();
    sendButton->SetActive(canSend);
    cannotSend->SetActive(!canSend && !IsOver());
    const std::string& tooLittle = count == 0 ? emptyTerm : tooFewTerm;
    // Enough collected, but no network: this reason goes before the other two, which tell of
    // nothing or too little collected.
    const bool isUnheard = count > stake.Score() && !network.IsNetworkReachable();
    cannotSend->Init(isUnheard ? "Tournament/SendOffline" : tooLittle, {{"X", stake.Score() + 1}});
    lastCall->SetActive(canSend && stake.IsLastCall());
    ladder->SetActive(ShowsCurrent());
}

void StakeLeaderboardWindow::ShowCount(int count) {
    counter->SetText(Format("{0}", count));
    // Any count above 0 fills at least a fifth, so that it can be seen: with a score of 50, 5
    // gives 0.2, 25 gives 0.5 and 80 gives 1. The max keeps a score of 0 from dividing by zero.
    filling->box.fill = count <= 0 ? 0 : std::clamp(float(count) / float(std::max(1, stake.Score())), 0.2f, 1.f);
}

// What is sent

void StakeLeaderboardWindow::OnSend() {
    // The lesson asks for a tap on this very button, and that tap must not send the real count.
    if (!isTeaching) Run(Send());
}

/// The board may still glide to his place.
Task<> StakeLeaderboardWindow::Send() {
    co_await Until([this] { return !isPlaying; });
    // Taken before the sending, as Deliver has to show the amount that left.
    const int count = stake.Count();
    isPlaying = true;   // what comes now shows when it has arrived
    // Runs on each way out, also when Send fails, so the window can't stay frozen with isPlaying
    // set.
    AtEnd arrived([this] {
        isPlaying = false;
        if (IsEnabled()) Refresh();
    });
    if (!stake.Send("leaderboard")) co_return;
    InterfaceBlocker blocker;
    co_await Deliver(count);
    NotePlace();
}

Task<> StakeLeaderboardWindow::Deliver(int count) {
    static constexpr int most = 10;
    const Ref<LeaderboardRow> own = board->OwnRow();
    // Without a row of his own there is no place to fly to.
    if (!own) co_return;
    sendButton->SetActive(false);
    cannotSend->SetActive(true);
    co_await board->ScrollTo(std::max(0, IndexOfMe(board->Rows())));
    Sound::Play(AudioEvent::SvLeaderboardTouchFuel);
    // At most ten fly, however many were collected.
    for (int i = 0; i < std::min(count, most); ++i) {
        const Ref<Node> one = &Templates::Copy(*sample, *sample->Parent());
        one->SetActive(true);
        // Measured anew for each copy, from where the sample stands to where the row is at that
        // moment.
        const Vec2 way = Layout::OnScreen(*own->node).Centre() - Layout::OnScreen(*sample->Parent()).Centre();
        Tween::Move(one, way, 0.6f).Ease(Ease::InOutQuad).OnComplete([one] { one->Destroy(); }).Play();
        // The counter falls by tenths: 50 shows 45, 40 and so on down to 0.
        ShowCount(count * (most - i - 1) / most);
        co_await RealSeconds(0.09);
    }
    ShowCount(0);
    // The last copy needs 0.6 seconds and has had 0.09 in the loop; with these 0.55 it has landed
    // before the row moves.
    co_await RealSeconds(0.55);
    // With a ghost the row rises to it. Without one the place stays the same, and only the score
    // changes from the old to the new.
    if (IndexOfGhost(board->Rows()) >= 0) co_return co_await board->Rise();
    // Has to be read before Show replaces the rows. The base class's Rows are shown, which add no
    // ghost here.
    const int before = board->Rows()[std::size_t(std::max(0, IndexOfMe(board->Rows())))].score;
    board->Show(TournamentBoardWindow::Rows());
    co_await board->Glide(board->PlaceOfMe(), board->PlaceOfMe(), before);
}

// The end

/// Also without a prize: then he looks at the board for a moment.
Task<> StakeLeaderboardWindow::AfterPrize(bool hasWon) {
    // A copy of its own, as several waits follow.
    const Shared<tournaments::Tournament> ended = Tournament().Clone();
    if (!ended->result || stake.IsShown(StakeScene::ChangeLeague, ended)) co_return;
    if (!hasWon) co_await RealSeconds(1.5);
    stake.SetShown(StakeScene::ChangeLeague, ended);   // also when the board is closed behind it
    co_await ShowChangeLeague(ended->result->previousLeague, ended->result->resultLeague);
    co_await ShowLeagues();
}

// What is explained

/// Once for each tournament; in full only to who doesn't know it.
Task<bool> StakeLeaderboardWindow::IsFullLesson(StakeScene scene, TutorialId lesson) {
    if (!ShowsCurrent() || !stake.IsInProgress() || stake.IsShown(scene, stake.ActiveTournament())) co_return false;
    // A full lesson is not marked here but by NoteLesson once it has been played through, so one
    // that was broken off comes again. If the player doesn't need it in full, the scene is marked
    // at once and isn't asked about again in this tournament.
    if (co_await limiter.GetTutorialState(lesson) == TutorialState::FullTutorial) co_return true;
    stake.SetShown(scene, stake.ActiveTournament());
    co_return false;
}

Task<> StakeLeaderboardWindow::PlayBeside() {
    if (const int ghost = IndexOfGhost(board->Rows()); ghost >= 0) co_await board->ScrollTo(ghost);   // so high he would be
    if (IsOver() || !co_await IsLookedAt()) co_return;
    // Where it is told shortly, one lesson covers sending and ladder, and HasLesson decides
    // instead of the limiter.
    if (stake.IsToldShortly()) {
        if (ShowsCurrent() && stake.HasLesson()) co_return co_await TeachSending();
        co_return co_await TeachKeys();
    }
    if (co_await IsFullLesson(StakeScene::LeaderboardTutor, stake.kind.boardLesson)) co_return co_await TeachSending();
    // The index is checked first, because IsFullLesson may mark the scene: before the first step
    // of the ladder is reached, nothing must be noted.
    if (stake.CurrentMultiplierIndex() >= 0 && co_await IsFullLesson(StakeScene::MultiplierTutor, stake.kind.ladderLesson))
        co_return co_await TeachLadder();
    co_await TeachKeys();
}

LessonStep StakeLeaderboardWindow::Says(std::string what, std::vector<LessonPlace> at, LessonTap tap) const {
    return {.says = std::move(what), .at = std::move(at), .stands = TalkerAnchor::BottomRight, .tap = tap};
}

std::vector<LessonStep> StakeLeaderboardWindow::HintsBefore() const {
    const Ref<LeaderboardRow> ghost = board->RowAt(IndexOfGhost(board->Rows()));
    // If the board has no ghost, the hint points to the send button instead.
    const LessonPlace reachable(ghost ? ghost->node : sendButton->node);
    if (stake.IsToldShortly()) return {Says(shortHints + "1", {reachable}), Says(shortHints + "2", {counter->node, sendButton->node})};
    return {Says(hints + "1", {counter->node}), Says(hints + "2", {reachable, counter->node}),
            Says(hints + "3", {sendButton->node}, LessonTap::OnIt)};
}

std::vector<LessonStep> StakeLeaderboardWindow::HintsAfter() const {
    if (stake.IsToldShortly()) return {Says(shortHints + "3", {ladder}), Says(shortHints + "4", {counter->node})};
    // The numbers go on from HintsBefore. The player's row must exist here, which TeachSending
    // checks before it starts.
    return {Says(hints + "4", {board->OwnRow()->node}), Says(hints + "5", {counter->node})};
}

/// The same people, but the player is the last, and so many points would lead him to the top.
static std::vector<Ranking::Row> BoardForLesson(std::vector<Ranking::Row> rows, int count) {
    // Alone on the board he would have nobody to overtake.
    if (rows.size() == 1) rows.push_back({.id = "TutorFakeUser", .name = "Mr. Butterworth"});
    const int all = int(rows.size());
    // The others get falling scores between his 0 and the count. For a count of 10 and four rows
    // they are 9, 7, 5 and 3, with his own set to 0, so the ghost with 10 stands above them all.
    for (int i = 0; i < all; ++i) rows[std::size_t(i)].score = rows[std::size_t(i)].isMe ? 0 : 1 + (count - 2) * (all - i) / all;
    return WithGhost(std::move(rows), count);
}

/// What he has on the real board waits here to be sent.
Task<> StakeLeaderboardWindow::TeachSending() {
    // At least 2, or the scores of the others could fall to his 0 or below.
    const int count = std::max(2, stake.Score());
    if (IndexOfMe(board->Rows()) < 0) co_return;
    const bool isShort = stake.IsToldShortly();
    Lesson lesson{std::string(isShort ? stake.kind.shortLessonName : stake.kind.boardLessonName)};
    // Both flags: one holds back Refresh, the other the real sending.
    isPlaying = isTeaching = true;
    AtEnd over([this] {
        isPlaying = isTeaching = false;
        if (IsEnabled()) Refresh();
    });
    // Declared after the AtEnd above and so destroyed before it: the stage is gone when the last
    // Refresh runs.
    const auto staged = board->Stage(BoardForLesson(TournamentBoardWindow::Rows(), count));
    ShowCount(count);
    sendButton->SetActive(true);
    cannotSend->SetActive(false);
    lastCall->SetActive(false);
    co_await RealSeconds(0.3);
    // A lesson that is broken off leaves here or below without being noted.
    if (!co_await lesson.Play(HintsBefore())) co_return;
    co_await Deliver(count);
    if (!co_await lesson.Play(HintsAfter())) co_return;
    NoteLesson(StakeScene::LeaderboardTutor, stake.kind.boardLesson);
    if (isShort) {
        stake.SetTaught(stake.kind.shortLessonName);
        // The short lesson has explained the ladder as well, so that lesson is noted with it.
        NoteLesson(StakeScene::MultiplierTutor, stake.kind.ladderLesson);
    }
    lesson.End();
}

/// When the lamps have come to rest.
Task<> StakeLeaderboardWindow::TeachLadder() {
    const Ref<StakeLadder> lamps = ladder->Find<StakeLadder>();
    // Also passes at once if the node holds no StakeLadder. The player may have turned away
    // meanwhile, hence the second look below.
    co_await Until([lamps] { return !lamps || lamps->IsAtRest(); });
    if (!co_await IsLookedAt()) co_return;
    Lesson lesson{std::string(stake.kind.ladderLessonName)};
    if (!co_await lesson.Play(
            {Says(hints + "6", {ladder}), Says(hints + "7", {}), Says(hints + "8", {leaguesButton->node}, LessonTap::OnIt)}))
        co_return;
    NoteLesson(StakeScene::MultiplierTutor, stake.kind.ladderLesson);
    lesson.End();
}

void StakeLeaderboardWindow::NoteLesson(StakeScene scene, TutorialId lesson) {
    // Noted twice: for this tournament, and for the lesson as such. IsFullLesson asks for both.
    stake.SetShown(scene, stake.ActiveTournament());
    limiter.SetTutorialCompleted(lesson);
}

}
