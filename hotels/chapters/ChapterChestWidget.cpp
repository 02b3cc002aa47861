/*
 * Shows the way through a chapter and lets the bar catch up with a win. NoteWin stores the won
 * level in justWon, and as long as it stays there the bar is drawn as it was before that win.
 * ShowChestReward then starts Play, which takes the level out, grows the bar, opens a chest that
 * it reaches and at last draws the current level.
 */
#include "hotels/chapters/ChapterChestWidget.h"
#include "core/Installer.h"
#include "core/events/SceneEvents.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "hotels/chapters/ChapterChestController.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/ProgressRewardInfoUtils.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/lobby/GameController.h"
#include "ui/tooltips/TooltipSummoner.h"

namespace velmora {

template struct Components<ChapterChestWidget>;
static const Installer activity("ShowChestReward", [](Container& c) { c.Single<ShowChestReward>().As<LobbyStep>(); });

void ChapterChestWidget::Describe(Fields& f) { f(FIELDS(chapterLabel, chapterCheck, chapterTooltip, bar)); }

void ChapterChestWidget::OnEnable() {
    Listen<LoadingHotelComplete, &ChapterChestWidget::UpdateWidget>();
    Listen<&ChapterChestWidget::UpdateWidget>(progress.OnSwitchProgressStrategy);
    UpdateWidget();
}

// True also for a win that UpdateWidget noted earlier, when the lobby was enabled: justWon stays
// until Play takes it. For a win noted just now the bar is first set back to the won level, so
// that it has somewhere to grow from.
bool ChapterChestWidget::CanShowBarAnim() {
    if (NoteWin()) SetupBar(*justWon);
    return justWon.has_value();
}

bool ChapterChestWidget::NoteWin() {
    LevelJustCompleted& won = progress.CurrentProgress().LevelJustCompleted();
    const bool isNew = won.ChestBar() && won.PrevLevelInfo && won.PrevLevelInfo->IsLinear();
    if (isNew) justWon = won.PreviousLevelId;
    return isNew;
}

void ChapterChestWidget::UpdateWidget() {
    NoteWin();
    SetupBar(justWon.value_or(progress.CurrentProgress().CurrentLevelId()));
}

void ChapterChestWidget::SetupBar(LevelId level) {
    const ChapterInfo* chapter = hotels.LocationInfosProvider().FindChapterInfo(level);
    bar->SetActive(chapter && !chapter->ChapterLevels.empty());
    chapterLabel->SetActive(chapter && !chapter->IsCycled);
    chapterCheck->SetActive(chapter && chapter->IsCycled);
    if (!chapter) return;
    const auto place = hotels.LocationInfosProvider().GetChapterPlace(level);
    chapterLabel->SetTerm("Lobby/Chapter", {{"CHAPTER", place.chapter + 1}});
    chapterTooltip->Init(chapter->IsCycled ? "Tooltips/Chest/CycledChapter" : "Tooltips/Chest/Chapter");
    std::vector<RewardMilestone> milestones;
    for (const auto& chest : ProgressRewardInfoUtils::GetRewards(*chapter)) {
        // A chest at 5 is still ahead at place 4, and received from place 5 on. The tooltip names
        // the level counted from 1: at level index 7, place 2, a chest at 5 gives 7 + 5 - 2 = 10,
        // which is the level with index 9.
        const bool isReceived = chest->level <= place.level;
        milestones.push_back({float(chest->level),
                              isReceived,
                              isReceived ? "Tooltips/Chest/Gained" : "Tooltips/Chest/Next",
                              {{"LEVEL", level.level + chest->level - place.level}}});
    }
    bar->RefreshView(std::move(milestones), float(chapter->LevelsCount()), float(place.level));
}

/// What is in the chest was paid with the win. The old chapter is finished before the new one begins.
Task<> ChapterChestWidget::Play() {
    if (!justWon) co_return;
    // Emptied before the first wait, so that the same win is not shown again while the bar still
    // moves.
    const LevelId won = *std::exchange(justWon, {});
    const int wonLevels = chests.WonLevels(won);
    co_await bar->ShowProgressChange(float(wonLevels), [this, won, wonLevels](int) { return Open(chests.RewardAt(won, wonLevels)); });
    // The lobby can be left during the wait, hence the question before the bar is drawn again.
    if (IsRunning()) SetupBar(progress.CurrentProgress().CurrentLevelId());
}

/// Not above a window that has come meanwhile, nor between two of them, nor in the next level. But who has won a hotel's last level goes on
/// to the next one, and sees it before.
Task<> ChapterChestWidget::Open(CashData present) {
    const LevelId next = progress.CurrentProgress().CurrentLevelId();
    const LocationInfoRef hotel = hotels.LocationInfosProvider().GetLocationInfo(next);
    if (!hotel || next != hotel->FirstCycledLevel())
        co_await Until([this] {
            return windows.IsFree() && blockers.ids.empty() && !activities.IsActivityRunning() && !GameController::IsPlayingToGame();
        });
    co_await awards.GivingOutAwardAsync(
        {.CashData = std::move(present), .ComesByItself = true, .AnalyticsSource = "milestone_progress_reward"});
}

}
