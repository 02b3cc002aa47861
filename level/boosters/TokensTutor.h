#pragma once
#include "engine/object/Inject.h"
#include "meta/rewards/GivingOutAwardsController.h"

namespace velmora {

class IConcentratedDevelopment;
class IConfigProvider;
class RewardSlot;
class TokensController;
class WalletController;
class WindowManager;

/// The first reward after tokens are open brings enough of them for a booster, and explains what they are.
class TokensTutor : public Object, public IRewardDisplayCustomizer {
public:
    void CustomizeRewards(std::vector<RewardDisplayingModel>& rewards) override;
    void CustomizeFreeReward(CashData& reward) override;

private:
    bool ShouldShowTokensTutor() const;
    Task<> Explain(std::string token);
    Ref<RewardSlot> FindSlot(const std::string& token) const;

    IConfigProvider& configs = Inject();
    Lazy<TokensController> tokens = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
    IConcentratedDevelopment& concentratedDevelopment = Inject();
};

}
