/*
 * Shows the season's road and, in a widget of its own, the big present worth going on for. The
 * window fills emblem, timer and road from the model when it is enabled, then leaves one endless
 * coroutine to play what is new whenever nothing covers it. Progress goes before the two
 * tutorials. Window and widget both refresh on the model's OnPassChanged, and the window closes
 * when the event ends.
 */
#include "events/season/BattlePassWindow.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassRewardsByAdsController.h"
#include "events/season/BattlePassTutorials.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/PassRoadView.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<BattlePassWindow> window;
template struct Components<BigRewardWidget>;

// The big present

void BigRewardWidget::Describe(Fields& f) { f(FIELDS(road, goods, markNumber, highlight, lockIcon, rewardButton)); }
void BigRewardWidget::OnCreate() { Listen<&BigRewardWidget::GoThere>(rewardButton->OnClick); }

void BigRewardWidget::OnEnable() {
    Listen<&BigRewardWidget::Refresh>(season.OnPassChanged);
    Refresh();
}

// Goes through the marks in order and stops at the first big present whose target is above the
// score. With big ones at 30 and 60, a score of 40 gives the one at 60, even if the one at 30 is
// not taken yet. The paid row is asked first, so a mark with two big ones counts by its paid one.
std::optional<std::pair<int, PassLine>> BigRewardWidget::Find() const {
    std::optional<std::pair<int, PassLine>> last;
    for (int index = 0; index < season.MarksCount(); ++index) {
        const PassMark there = season.Mark(index);
        for (PassLine line : {PassLine::Paid, PassLine::Free}) {
            if (there[line].type != PassRewardType::Big || there[line].reward.IsEmpty()) continue;
            last = {index, line};
            if (there.target > season.Score()) return last;
            break;
        }
    }
    // Here no big present lies ahead. The last one stays until it is taken, and no big present at
    // all gives nothing.
    return last && season.State(last->first, last->second) != PassState::Taken ? last : std::nullopt;
}

void BigRewardWidget::Refresh() {
    const auto found = Find();
    highlight->SetActive(bool(found));
    if (!found) return;
    mark = found->first;
    goods->SetReward(season.Mark(mark)[found->second].reward);
    markNumber->SetText(Format("{0}", mark));
    // The lock tells of the missing ticket alone, not of missing points.
    lockIcon->SetActive(found->second == PassLine::Paid && !season.HasTicket());
}

void BigRewardWidget::GoThere() { road->ScrollTo(mark, 0.6f); }

// The window

void BattlePassWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(road, emblem, timer, seasonTicketButton));
}

void BattlePassWindow::Setup() {
    if (!season.IsActive()) throw std::runtime_error("Attempt to show a window when battle pass is not active.");
    if (season.MarksCount() == 0) throw std::runtime_error("Battle pass model don`t have milestones.");
}

void BattlePassWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&BattlePassWindow::OnAdWanted>(road->OnAdWanted);
}

// The road is filled before Follow starts, because Follow moves it.
void BattlePassWindow::OnEnable() {
    Listen<&BattlePassWindow::Refresh>(season.OnPassChanged);
    Listen<&BattlePassWindow::OnSeasonEnded>(season.OnEventEnded);
    if (const DataFile<BattlePassSkinInfo> skin = season.Skin()) {
        emblem->SetSprite(skin->ScoreItemSprite);
        road->Rider().box.sprite = skin->ScoreItemSprite;
    }
    timer->CountDown([this] { return season.EventEndTimeSpan(); });
    road->Show(season, season.MarksCount());
    Refresh();
    Run(Follow());
}

void BattlePassWindow::Refresh() { seasonTicketButton->SetInteractable(season.HasTicket() || season.IsTicketOnSale()); }

bool BattlePassWindow::IsInFront() const {
    return IsShown() && &*windows.CurrentWindow() == this && !windows.HasWindowLoadingInCoroutine() && !awards.IsShowingRewards();
}

/// Whatever changes while it is open is played as soon as nothing covers it.
Task<> BattlePassWindow::Follow() {
    // Both flags live as long as one run of the loop, so each tutorial plays at most once in it,
    // even if it still says it is due. One pass plays one thing and then waits a frame, so new
    // points are looked for again before the next tutorial.
    for (bool isExplained = false, isEndShown = false;; co_await NextFrame()) {
        co_await Until([this] { return IsInFront(); });
        if (season.Shown() != season.Now()) co_await road->Advance(season.Shown(), season.Now());
        else if (!isExplained && explanation.IsDue()) isExplained = true, co_await explanation.Play(road);
        else if (!isEndShown && endOfRoad.IsDue()) isEndShown = true, co_await endOfRoad.Play(road);
    }
}

/// It is the player's before it shows.
Task<> BattlePassWindow::Watch(int mark, PassLine line) {
    // Read before the wait, so that what flies out is what the mark held when the ad was wanted.
    // Afterwards the view may be gone or the present not taken, and then nothing is shown.
    const CashData reward = season.Mark(mark)[line].reward;
    co_await byAds.GiveOutRewardByAd(mark, line);
    const PassRewardView* present = road->RewardAt(mark, line);
    if (present && season.IsTaken(mark, line)) road->ShowComing(*present, reward);
}

}
