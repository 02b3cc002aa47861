/*
 * Pays the chest of a chapter at the moment the level that reaches it is won. OnLevelEnd takes the
 * level from the progress, turns it into a count of wins and looks up the chest at that count. The
 * lobby widget later asks the same two public methods what to show, so payment and show agree as
 * long as both use them.
 */
#include "hotels/chapters/ChapterChestController.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/object/Container.h"
#include "hotels/tour/HotelTourFacade.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/ProgressRewardInfoUtils.h"
#include "state/wallet/WalletController.h"

namespace velmora {

static const Installer chapterChestControllerInstaller("ChapterChestController", [](Container& c) {
    c.Single<ChapterChestController>().As<IStateControllerInterface>();
});

ChapterChestController::ChapterChestController() { Listen<&ChapterChestController::OnLevelEnd>(); }

// Places count from 0: the win of place 4 makes 5 levels won, and a chest at 5 is reached.
int ChapterChestController::WonLevels(LevelId won) const { return hotels.LocationInfosProvider().GetChapterPlace(won).level + 1; }

CashData ChapterChestController::RewardAt(LevelId level, int wonLevels) const {
    const ChapterInfo* chapter = hotels.LocationInfosProvider().FindChapterInfo(level);
    if (!chapter || tours.Of(hotels.LocationInfosProvider().GetLocationInfo(level)->Name)) return {};
    for (const auto& chest : ProgressRewardInfoUtils::GetRewards(*chapter))
        if (chest->level == wonLevels)
            return ProgressRewardInfoUtils::GetRewardData(*chest, hotels.LocationInfosProvider().GetLocationInfo(level)->Balance().Rewards)
                .value_or(CashData());
    return {};
}

void ChapterChestController::OnLevelEnd(const Level_End& event) {
    if (!event.Win || event.Forced || !event.LevelInfo || !event.LevelInfo->IsLinear()) return;
    // The progress may have moved on to the next level by now, so the level comes from the record
    // of the win.
    const LevelId won = progress.CurrentProgress().LevelJustCompleted().PreviousLevelId;
    const CashData reward = RewardAt(won, WonLevels(won));
    if (reward.IsEmpty()) return;
    wallet.Payroll(reward, {"chapter_chest", won.ToString()}, {progress.CurrentProgress().Id()});
    EventManager::Fire(PresentReached());
}

}
