/*
 * Shows waiting gifts in the lobby, one window at a time, and then carries out what taking them
 * brings. The window's receipt pays the gifts or notes them as announced; after it come the
 * contents of chests, and last the change of hotel if the gifts have moved the player.
 */
#include "platform/bonuses/CheckPelkBonus.h"
#include "engine/AtEnd.h"
#include "meta/rewards/BonusesWindowController.h"
#include "meta/rewards/ChestItems.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "platform/bonuses/BonusesController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyStep.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const LobbySteps<CheckDirectPelkBonus, CheckDeferredPelkBonus> steps;

bool CheckPelkBonus::IsWanted() const {
    // Show takes the first window without looking whether there is one, so it relies on this
    // check.
    return progress.IsReady() && progress.TargetBranchIsCore() && !bonuses->GetBonuses(deferred).IsEmpty();
}

Task<> CheckPelkBonus::Show() {
    const std::vector<RewardingBonus> gifts = bonuses->GetBonuses(deferred).begin()->value;
    BonusesWindowModel model;
    for (const RewardingBonus& gift : gifts) {
        model.Items.Add(gift.Cash);
        model.ExtraItems.insert(model.ExtraItems.end(), gift.ExtraItems.begin(), gift.ExtraItems.end());
    }
    chests.RegisterRandomInnerItemRewards(model.Items);   // so that their tooltips can tell
    const CashData inChests = chests.GetPayrollCashData(chests.GetChests(model.Items));
    model.Title = gifts.front().Title;
    model.Body = deferred ? "Bonuses/BonusesWindow/TextBodyBloggerInformation" : gifts.front().Body;
    if (deferred) model.Button = "Bonuses/okButton";
    model.LaunchFlyingResources = !deferred;
    // Noted before the receipt is signed, because gaining the gifts may change the location.
    const LocationInfoRef before = progress.CurrentProgress().CurrentLocation();
    // Shared, because the receipt writes it and Show reads it after the window.
    auto hasMoved = std::make_shared<bool>(false);
    model.Receipt = std::make_shared<RewardReceipt>([gifts, hasMoved, deferred = deferred, bonuses = Ref<BonusesController>(&*bonuses)] {
        if (!bonuses) return;
        if (deferred) bonuses->DeferredShow(gifts);
        else *hasMoved = bonuses->GainBonus(gifts);
    });
    {
        // The inner block ends before hasMoved is read, so the receipt has been signed by then,
        // even if the window ends with an exception.
        AtEnd taken([receipt = model.Receipt] { receipt->Sign(); });   // however the window was left
        co_await windows.ShowWindowCoroutine<BonusesWindowController>("lobby", model);
    }
    if (!deferred && !inChests.IsEmpty()) co_await awards.GivingOutAwardAsync({.CashData = inChests, .AnalyticsSource = "gift"});
    if (!*hasMoved) co_return;
    if (co_await hotels.Fetch<BundleBonusesPopup>(progress.CurrentProgress().CurrentLocation()->Name)) co_await hotels.LoadCurrentHotel();
    else if (before) progress.CurrentProgress().SetCurrentLocation(*before);   // he stays, and finds the hotel on the map
}

}
