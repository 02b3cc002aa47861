/*
 * Gives a present of the season in return for a watched ad. A tap on the free line may go through
 * a window first; other lines start the ad directly.
 */
#include "events/season/BattlePassRewardsByAdsController.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassWindows.h"
#include "shop/ads/AdsController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

Task<> BattlePassRewardsByAdsController::GiveOutRewardByAd(int mark, PassLine line) {
    if (windows.IsWindowOpened<BattlePassRewardByAdsWindow>()) co_return;   // a second tap
    if (line == PassLine::Free && season.NeedShowAdPopupForFreeReward())
        co_await windows.ShowWindowCoroutine<BattlePassRewardByAdsWindow>("battle_pass", mark, line);
    else co_await ShowAdForReceivedReward(mark, line);
}

Task<bool> BattlePassRewardsByAdsController::ShowAdForReceivedReward(int mark, PassLine line) {
    // The state is tested first, so no ad plays for a present that doesn't need one. Claim then
    // has the last word on the result.
    if (season.State(mark, line) != PassState::NeedsAd || !co_await ads.Watch(AdOf(line))) co_return false;
    co_return season.Claim(mark, line, true);
}

}
