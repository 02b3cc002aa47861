#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "meta/rewards/RewardDisplayingModel.h"

namespace velmora {

class ApplicationDisabler;
class SmallPresents;
class WindowManager;

/// Makes other pages of the rewards that are about to be shown: a pet gets one of its own.
class IRewardDisplayCustomizer {
public:
    virtual ~IRewardDisplayCustomizer() = default;
    virtual void CustomizeRewards(std::vector<RewardDisplayingModel>& currentRewardGroups) = 0;
    /// The first of those that come with paid ones, which have no pages.
    virtual void CustomizeFreeReward(CashData& reward) {}
};

/// Shows the player what he gets, one window after another; a small present that comes by itself flies to him without one. It credits
/// nothing: that is the giver's, before the call or in onRewardReceived.
class GivingOutAwardsController : public Object {
public:
    GivingOutAwardsController();

    /// Ends when the last window has closed. `onRewardReceived` is called once for each model: when the player takes it,
    /// at the latest when it has been shown or the game ends, and also when it could not be.
    Task<> GivingOutAwardAsync(std::vector<RewardDisplayingModel> rewards, std::function<void()> onRewardReceived = {});
    Task<> GivingOutAwardAsync(RewardDisplayingModel reward, std::function<void()> onRewardReceived = {}) {
        return GivingOutAwardAsync(std::vector{std::move(reward)}, std::move(onRewardReceived));
    }

    /// The same for free rewards with paid ones beside them. `onReceivePaidReward` is called when the player asks for the ticket
    /// that he hasn't got.
    Task<> GivingOutFreeOrPaidRewardAsync(FreeOrPaidRewardDisplayingModel reward, std::function<void()> onReceiveFreeReward = {},
                                          std::function<void()> onReceivePaidReward = {});

    bool IsShowingRewards() const { return showing > 0; }
    Task<> AwaitRewardingCompleted();

private:
    std::shared_ptr<RewardReceipt> CreateReceipt(std::function<void()> onReceived);
    void OnQuit();

    WindowManager& windows = Inject();
    ApplicationDisabler& application = Inject();
    Lazy<SmallPresents> small = Inject();
    All<IRewardDisplayCustomizer> customizers = Inject();
    std::vector<std::weak_ptr<RewardReceipt>> receipts;   // of all that is being shown
    int showing = 0;
};

}
