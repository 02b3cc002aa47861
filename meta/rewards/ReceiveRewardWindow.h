#pragma once
#include "meta/rewards/PurchaseSuccessPresentWindow.h"

namespace velmora {

class ProgressControllerFacade;

/// An item that is free, or comes with a ticket and has a lock without one.
class FreeOrPaidChestRewardPlaceHolder : public RewardSlot {
public:
    void Describe(Fields& f) override;
    void SetItemVisualData(const ItemVisualData& item) override;
    void Init(FreeOrPaidRewardType type, bool hasTicket);
    Task<> OpenAsyncTask();

private:
    Ref<Node> freeGlow, paidGlow;
};

/// What the player gets, and what he gets or would get with a ticket.
class ReceiveRewardWindow : public PurchaseSuccessPresentWindow {
public:
    void Setup(FreeOrPaidRewardDisplayingModel reward);
    void Describe(Fields& f) override;
    /// A tap beside the buttons lets everything land at once.
    void BackgroundClicked() override;
    std::function<void()> CreateCommand() override;

private:
    void Configure();
    CashData MergeReward(FreeOrPaidRewardType type) const;
    void SetRewards() override;
    Sequence CreateLanding(bool fromChest) override;
    float LandsAt(int slot) const override;
    float DelayOf(int slotCount) const;
    Task<> ShowGetBtn() override;
    void RewardReceived() override;
    void SkipAnimHandler() { landing.Complete(); }
    bool ShowUnlockAnim() const { return (rewards.ShowUnlockAnim && rewards.HotelTourHasTicket) || rewards.ShowForceUnlockAnim; }

    FreeOrPaidRewardDisplayingModel rewards;
    bool showingPaid = false;   // only what a ticket would bring
    Ref<FreeOrPaidChestRewardPlaceHolder> freeOrPaidSample;
    ProgressControllerFacade& progress = Inject();
};

}
