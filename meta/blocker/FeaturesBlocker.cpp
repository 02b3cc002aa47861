/*
 * Compensates a player once for a feature that he has met and no longer has. The lobby step asks
 * the controllers whether their feature qualifies, looks up the reward of that type in the config
 * and offers it in a bonuses window. When the window's receipt runs, the wallet is paid and the
 * controller marks the saved state. A window closed without that leaves no mark, so the offer can
 * return on a later visit.
 */
#include "meta/blocker/FeaturesBlocker.h"
#include "core/ILiveFeature.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/CardCollectionsData.h"
#include "messages/PlayerState.h"
#include "meta/rewards/BonusesWindowController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<FeaturesBlockerDataSet> settings("FeaturesBlocker");
static const Installer featuresBlockerInstaller("FeaturesBlockerInstaller", [](Container& c) {
    c.Single<CarCollectionFeatureBlockerController>().As<IFeatureBlockerController>();
});

bool CarCollectionFeatureBlockerController::IsAvailableBlockerLogic() {
    for (const ILiveFeature& feature : features)
        if (feature.FeatureName() == "CardCollections" && feature.IsFeatureActive()) return false;   // he still has it
    // Either flag shows that he has met the cards. The third is the mark that he has been paid,
    // which ends the offer for good.
    const auto& cards = state.State().cardCollectionsData.OrNew();
    return (cards.featurePresented || cards.cardRewardNotFullPresented) && !cards.featureDisablePresented;
}

void CarCollectionFeatureBlockerController::HandleFeatureBlockerLogicPresented() {
    state.State().cardCollectionsData.OrNew().featureDisablePresented = true;
    StateChangedEvent::Fire();
}

namespace {

class FeaturesBlockerActivity : public LobbyStep {
    std::optional<BlockedFeaturesType> FindBlocked() const {
        // A feature without a reward in the config is passed over, which is what lets Show
        // dereference the result of FindReward.
        for (IFeatureBlockerController& each : controllers)
            if (each.IsAvailableBlockerLogic() && FindReward(each.Type())) return each.Type();
        return {};
    }
    bool IsWanted() const override { return !reminder.isOver && FindBlocked(); }
    const CashData* FindReward(BlockedFeaturesType type) const {
        const auto& items = config->DataSet().itemsData;
        const auto* item = FindBy(items, type, &FeatureBlockerItemData::FuatureType);
        return item ? &item->Reward : nullptr;
    }
    Task<> Show() override {
        // Needs IsWanted to have held just before, since an empty result is not checked here.
        const BlockedFeaturesType type = *FindBlocked();
        // Set before the window opens, so that closing it doesn't bring it up again during the
        // same visit.
        reminder.isOver = true;
        BonusesWindowModel model{.Items = *FindReward(type),
                                 .Title = "CollectionGrandPriz /CollectionOff/CompensationWindow/Title",
                                 .Body = "CollectionGrandPriz /CollectionOff/CompensationWindow/Text"};
        // The step may be gone when the receipt runs; then nothing is paid or marked.
        model.Receipt = std::make_shared<RewardReceipt>([self = Ref<FeaturesBlockerActivity>(this), type] {
            if (self) self->ReceiveCompensationReward(type);
        });
        return windows.ShowWindowCoroutine<BonusesWindowController>("lobby", std::move(model));
    }
    void ReceiveCompensationReward(BlockedFeaturesType type) {
        const CashData* reward = FindReward(type);
        // Payment comes before the mark. If it fails, the state stays unmarked and he is offered
        // the reward again another time.
        if (!wallet->Payroll(*reward, {"CardCollectionDisable"}))
            return Log::Error("Failed to payroll CardCollection compensation reward! (RewardId: {0})", reward->CashId);
        for (IFeatureBlockerController& each : controllers)
            if (each.Type() == type) each.HandleFeatureBlockerLogicPresented();
    }

    OnceAVisit reminder;
    All<IFeatureBlockerController> controllers = Inject();
    Lazy<ApplicationConfig<FeaturesBlockerDataSet>> config = Inject();
    Lazy<WalletController> wallet = Inject();
};
const LobbySteps<FeaturesBlockerActivity> generator;

}

}
