#pragma once
#include "meta/rewards/RewardLesson.h"

namespace velmora {

class IConcentratedDevelopment;
class IConfigProvider;
class TokensController;
class WalletController;

/// The first reward after tokens are open brings enough of them for a booster, and explains what they are.
class TokensTutor : public RewardLesson {
public:
    void CustomizeRewards(std::vector<RewardDisplayingModel>& rewards) override;
    void CustomizeFreeReward(CashData& reward) override;

private:
    bool ShouldShowTokensTutor() const;

    IConfigProvider& configs = Inject();
    Lazy<TokensController> tokens = Inject();
    WalletController& wallet = Inject();
    IConcentratedDevelopment& concentratedDevelopment = Inject();
};

}
