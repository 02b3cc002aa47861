/*
 * Shows the points of a level in the windows around it: what it may bring, what it has brought and
 * what a loss costs. BattlePassExternalWidget gives each window a view and a number, which is 0
 * while the season's UI is not active. The views share BattlePassPointsView, which puts the text
 * from Said beside the emblem. Two providers decide whether a second-chance tooltip is due, and
 * two popups show the next stretch of the road and the drop in points. The numbers come from the
 * two season models, and nothing here changes the score.
 */
#include "events/season/BattlePassLevelWidgets.h"
#include "core/Installer.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/season/BattlePassLevelScoreModel.h"
#include "events/season/BattlePassModel.h"
#include "meta/rewards/PassRoadView.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "ui/external/LevelWidget.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/AnimatedProgressBar.h"

namespace velmora {

/// What the next level will bring or the last one has brought, and what a lost one costs.
struct BattlePassExternalWidget : LevelWidget {
    explicit BattlePassExternalWidget(BattlePassModel& season = Inject(), BattlePassLevelScoreModel& levels = Inject())
        : LevelWidget("BattlePass", Rows(season, levels)) {}

private:
    static std::vector<LevelWidgetRow> Rows(BattlePassModel& season, BattlePassLevelScoreModel& levels) {
        // The number is asked for at each call, not when the rows are built, so it follows the
        // season as it changes. While the UI is not active, number() is not called at all.
        const auto whileItRuns = [&season](auto number) {
            return [&season, number] { return season.IsBattlePassUIActive() ? number() : 0; };
        };
        const std::function<int()> coming = whileItRuns([&levels] { return levels.PendingScore(); });
        return {{WidgetPlace::PlayWindow, "season/PlayWidget", coming},
                {WidgetPlace::WinWindow, "season/WinWidget", whileItRuns([&levels] { return levels.LastLevelScore(); })},
                {WidgetPlace::SecondChanceWindow, "season/StakeBadge", coming},   // has little room
                {WidgetPlace::LevelExitWindow, "season/StakeWidget", coming},
                {WidgetPlace::SuperHardLevelDeclineWindow, "season/StakeWidget", coming},
                {WidgetPlace::RetryLevelWindow, "season/LostWidget", whileItRuns([&levels] { return levels.LostScore(); })}};
    }
};

static const Installer battlePassLevelWidgetsInstaller("BattlePassLevelWidgetsInstaller", [](Container& c) {
    c.Single<BattlePassExternalWidget>().As<IExternalWidget>();
    c.Single<BattlePassSecondChanceMilestoneTooltipProvider>().As<ISecondChanceCloseTooltipProvider>();
    c.Single<BattlePassSecondChanceDecreaseWinPointsTooltipProvider>().As<ISecondChanceCloseTooltipProvider>();
    ComponentTypes::Add<BattlePassPlayWindowWidget, BattlePassWinWindowWidget, BattlePassScoreView, BattlePassLoseScorePopup,
                        BattlePassDecreaseWinPointsPopup>();
});

void BattlePassPointsView::Describe(Fields& f) { f(FIELDS(emblem, counter)); }

// Without a skin the emblem keeps the sprite it has. Derived views call this first and then fill
// in their own parts.
void BattlePassPointsView::OnEnable() {
    if (const DataFile<BattlePassSkinInfo> skin = season.Skin()) emblem->SetSprite(skin->ScoreItemSprite);
    counter->SetText(Said());
}

// Before a level

void BattlePassPlayWindowWidget::Describe(Fields& f) {
    BattlePassPointsView::Describe(f);
    f(FIELDS(tooltipSummoner, doubleScoreBadge));
}

bool BattlePassPlayWindowWidget::IsDoubled() const {
    const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
    return hotel && season.HasHotelDoubleScoreBonus(hotel->Name);
}

std::string BattlePassPlayWindowWidget::Said() const {
    // Takes both doublings out again to show the bare reward: 40 for a super-hard level in a
    // doubled hotel becomes "+10". The factors have to match those in ScoreOf, or the number shown
    // is wrong.
    return Format("+{0}", levels.PendingScore() / (IsDoubled() ? 2 : 1) / (superHard.IsOnSuperHardLevel() ? 2 : 1));
}

void BattlePassPlayWindowWidget::OnEnable() {
    BattlePassPointsView::OnEnable();
    doubleScoreBadge->SetActive(IsDoubled());
    Explain();
}

/// At the first attempt also what it brings later.
void BattlePassPlayWindowWidget::Explain() {
    const std::vector<BattlePassLevelScoreRequirements> rows = levels.PendingLevelRequirementVariants();
    const bool isFirst = levels.PendingLevelAttemptNum() == 1 && rows.size() > 1, isDoubled = IsDoubled();
    // amount keeps the hotel's doubling and drops only the super-hard one, so 40 becomes 20. The
    // rows hold bare rewards, so amount2 needs the hotel's doubling put in: a second row of 5
    // becomes 10.
    TextParameters parameters{{"amount", levels.PendingScore() / (superHard.IsOnSuperHardLevel() ? 2 : 1)}};
    if (isFirst) parameters.push_back({"amount2", rows[1].scoreReward * (isDoubled ? 2 : 1)});
    tooltipSummoner->Init(Format("BattlePass/BattlePassBriefingWidgetTooltip{0}{1}", isFirst ? 1 : 2, isDoubled ? "Event" : ""),
                          parameters);
}

// After a won one

void BattlePassWinWindowWidget::Describe(Fields& f) {
    BattlePassPointsView::Describe(f);
    f(FIELDS(bar, presents));
}

std::string BattlePassWinWindowWidget::Said() const { return Format("+{0}", levels.LastLevelScore()); }

/// As it was before the level.
void BattlePassWinWindowWidget::OnEnable() {
    BattlePassPointsView::OnEnable();
    // The level's points are already in the score, so they are taken off again. With 120 now and
    // 30 from the level, before is 90; on a stretch from 50 to 100 the bar starts at 40 of 50.
    // mark is kept because PlayShowAnim has to go on with the same stretch.
    const PassSeen before{season.Score() - levels.LastLevelScore(), season.HasTicket()};
    mark = season.ReachedMarks(before.score);
    const PassMark next = season.Mark(mark);
    bar->Init(float(before.score - next.from), float(next.target - next.from));
    for (const Ref<PassRewardView>& present : presents) present->Show(season, mark, before);
}

Task<> BattlePassWinWindowWidget::PlayShowAnim() {
    const PassMark next = season.Mark(mark);
    // Stops at the end of this stretch: 120 is cut to 100, and the bar fills to 50 of 50. Points
    // beyond it are not animated.
    const int score = std::min(season.Score(), next.target);
    Sound::Play(AudioEvent::BPAddScore);
    Tween::Punch(node, 0.06f, 0.5f).Play();
    co_await bar->InitAsync(float(score - next.from), float(next.target - next.from), 0.8f);
    // The widget may have stopped during the wait, and the presents open only if the target was
    // reached.
    if (!IsRunning() || score < next.target) co_return;
    for (const Ref<PassRewardView>& present : presents) {
        present->Show(season, mark, season.Now());
        present->Reveal();
    }
    Sound::Play(AudioEvent::BPRewardCollection);
    co_await RealSeconds(0.5);
}

// What a lost one costs

void BattlePassScoreView::Describe(Fields& f) {
    BattlePassPointsView::Describe(f);
    f(FIELDS(isLost));
}

// One class serves both cases: isLost picks the saved loss, otherwise the live number is shown.
std::string BattlePassScoreView::Said() const { return Format("-{0}", isLost ? levels.LostScore() : levels.PendingScore()); }

bool BattlePassSecondChanceMilestoneTooltipProvider::IsCanShow() {
    if (!season.IsBattlePassUIActive() || season.MarksCount() == 0) return false;
    const int next = season.ReachedMarks();
    // The repeated mark has no free present, so without a ticket there is nothing to lose there.
    // At 90 points with the target at 100, a level worth 10 is just enough.
    return (season.HasTicket() || !season.IsRepeated(next)) && levels.PendingScore() > 0 &&
           season.Score() + levels.PendingScore() >= season.Mark(next).target;
}

/// After a super-hard level comes an ordinary one, whose first attempt is still to come.
bool BattlePassSecondChanceDecreaseWinPointsTooltipProvider::IsCanShow() {
    // PendingScore(1) reckons with one loss more: 10 now and 5 after it gives true.
    return season.IsBattlePassUIActive() && !superHard.IsOnSuperHardLevel() && levels.PendingScore(1) < levels.PendingScore();
}

void BattlePassLoseScorePopup::Describe(Fields& f) { f(FIELDS(scoreLabel, bar, rewardsView)); }

void BattlePassLoseScorePopup::OnEnable() {
    const PassMark next = season.Mark(season.ReachedMarks());
    const int whole = next.target - next.from;
    rewardsView->SetReward(next.free.reward + next.paid.reward);
    // Counts the whole stretch, not the player's own points: for one from 50 to 100 the label runs
    // from "0/50" to "50/50". int cuts the fraction off, so the full number comes only at the very
    // end.
    const auto show = [this, whole](float share) {
        scoreLabel->SetText(Format("{0}/{1}", int(share * float(whole)), whole));
        bar->box.fill = share;
    };
    show(0);
    Tween::Value(0, 1, 1.2f, show).For(this).Play();
}

void BattlePassDecreaseWinPointsPopup::Describe(Fields& f) { f(FIELDS(fromPoint, toPoint)); }

void BattlePassDecreaseWinPointsPopup::OnEnable() {
    fromPoint->SetText(Format("+{0}", levels.PendingScore()));
    toPoint->SetText(Format("+{0}", levels.PendingScore(1)));
}

}
