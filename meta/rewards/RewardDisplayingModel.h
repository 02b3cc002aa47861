#pragma once
#include "engine/asset/Texts.h"
#include "state/wallet/CashData.h"
#include <functional>
#include <memory>

namespace velmora {

struct PaginationModel {
    int CurrentPage = 0, PageCount = 0;   // from 1; without pages nothing is marked
};

/// What the giver of a reward wants to be told, once, however many pages the reward fills.
class RewardReceipt {
public:
    explicit RewardReceipt(std::function<void()> onReceived) : onReceived(std::move(onReceived)) {}
    /// Somebody waits for it, mostly to credit the reward.
    bool IsOpen() const { return bool(onReceived); }
    void Sign() {
        if (auto tell = std::exchange(onReceived, {})) tell();
    }

private:
    std::function<void()> onReceived;
};

/// One reward as the player sees it. It has been credited already, or is when the receipt is signed.
struct RewardDisplayingModel {
    velmora::CashData CashData;
    std::string TitleLocalizeKey = "Windows/Chest/RewardReceived";
    std::string SubTitleKey;   // none: no subtitle
    TextParameters SubTitleLocalizeParams;
    std::string OkButtonLocalizeKey = "Windows/Chest/TapOnChest";
    bool IsLockedRewards = false;   // only to be looked at
    bool NeedSkipChest = false;     // the items show at once, without a chest
    bool NeedSale = false;          // crystals count twice
    bool HideBg = false;
    bool ComesByItself = false;     // nobody has asked for it: no window, if it is a small one
    std::string ChestPicture = "pictures/icons/present";
    std::string AnalyticsSource;
    std::string BranchId = "Core";   // whose coins are meant

    velmora::PaginationModel PaginationModel;   // set by the one who shows it
    std::shared_ptr<RewardReceipt> Receipt;     // copies share it
};

ENUM(FreeOrPaidRewardType, None, Free, Paid);

/// One that everybody gets, or only who has bought a ticket.
struct FreeOrPaidReward {
    CashData Reward;
    FreeOrPaidRewardType RewardType{};
};

/// Free and paid rewards as the player sees them.
struct FreeOrPaidRewardDisplayingModel {
    std::vector<FreeOrPaidReward> Rewards;
    bool HotelTourIsEnable = false, HotelTourHasTicket = false;
    bool PaidRewardPreview = false;     // the free ones are his; then he sees what a ticket would bring
    bool ShowUnlockAnim = false;        // the paid ones lose their locks before his eyes, if he has a ticket
    bool ShowForceUnlockAnim = false;   // in any case
    float ShowRewardsDelay = 0;         // seconds, more for each further item
    std::string AnalyticsSource;

    // Set by the one who shows it
    std::shared_ptr<RewardReceipt> Receipt, TicketWish;
};

}
