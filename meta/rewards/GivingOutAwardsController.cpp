/*
 * Shows rewards page by page and makes sure that the giver hears of each one through its receipt.
 * Customizers may first rearrange the pages, then each page is flown or opened in a window and its
 * receipt signed. Open receipts are also remembered weakly, so that quitting can sign those still
 * on show.
 */
#include "meta/rewards/GivingOutAwardsController.h"
#include "core/utils/ApplicationDisabler.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "meta/rewards/ReceiveRewardWindow.h"
#include "meta/rewards/SmallPresents.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

// With three pages they become 1 of 3, 2 of 3 and 3 of 3, and the last two skip the chest. A
// single page stays as it is.
static void Paginate(std::vector<RewardDisplayingModel>& pages) {
    if (pages.size() < 2) return;
    for (std::size_t i = 0; i < pages.size(); ++i) {
        pages[i].PaginationModel = {int(i + 1), int(pages.size())};
        pages[i].NeedSkipChest |= i > 0;
    }
}

GivingOutAwardsController::GivingOutAwardsController() { Listen<&GivingOutAwardsController::OnQuit>(application.OnQuit); }

Task<> GivingOutAwardsController::GivingOutAwardAsync(std::vector<RewardDisplayingModel> rewards, std::function<void()> onRewardReceived) {
    // Counts this call as showing until the coroutine ends, also when it is left by an exception.
    struct Showing {
        explicit Showing(int& count) : count(count) { ++count; }
        ~Showing() { --count; }
        int& count;
    } mark(showing);

    for (RewardDisplayingModel& reward : rewards) reward.Receipt = CreateReceipt(onRewardReceived);
    // The copies share the receipts of `rewards`, so signing a page signs its reward. The
    // originals are kept for the end, since customizers may drop or merge pages.
    std::vector<RewardDisplayingModel> pages = rewards;
    for (IRewardDisplayCustomizer& customizer : customizers) Log::Guarded([&] { customizer.CustomizeRewards(pages); });
    // Has to follow the customizers, as they can change the number of pages.
    Paginate(pages);
    for (const RewardDisplayingModel& page : pages) {
        if (page.ComesByItself && SmallPresents::IsSmall(page)) co_await small->Fly(page);
        else co_await windows.ShowWindowCoroutine<PurchaseSuccessPresentWindow>(page.AnalyticsSource, page);
        Log::Guarded([&] { page.Receipt->Sign(); });
    }
    for (const RewardDisplayingModel& reward : rewards) Log::Guarded([&] { reward.Receipt->Sign(); });   // those that got no page
}

Task<> GivingOutAwardsController::GivingOutFreeOrPaidRewardAsync(FreeOrPaidRewardDisplayingModel reward,
                                                                 std::function<void()> onReceiveFreeReward,
                                                                 std::function<void()> onReceivePaidReward) {
    reward.Receipt = CreateReceipt(std::move(onReceiveFreeReward));
    // Made without CreateReceipt, so it isn't among those signed on quitting: leaving the game is
    // no wish for a ticket.
    reward.TicketWish = std::make_shared<RewardReceipt>(std::move(onReceivePaidReward));
    // Changes the reward in place, before the window gets the model.
    if (auto* free = FindBy(reward.Rewards, FreeOrPaidRewardType::Free, &FreeOrPaidReward::RewardType))
        for (IRewardDisplayCustomizer& customizer : customizers) Log::Guarded([&] { customizer.CustomizeFreeReward(free->Reward); });
    co_await windows.ShowWindowCoroutine<ReceiveRewardWindow>(reward.AnalyticsSource, reward);
    Log::Guarded([&] { reward.Receipt->Sign(); });
}

std::shared_ptr<RewardReceipt> GivingOutAwardsController::CreateReceipt(std::function<void()> onReceived) {
    // Receipts whose showing is over are dropped here, which keeps the list from growing.
    std::erase_if(receipts, [](const auto& receipt) { return receipt.expired(); });
    auto receipt = std::make_shared<RewardReceipt>(std::move(onReceived));
    receipts.push_back(receipt);
    return receipt;
}

/// Who leaves with a reward before him takes it along: after this, nothing that it changes would be saved.
void GivingOutAwardsController::OnQuit() {
    // The list is emptied before anything is signed, so a callback that creates a receipt doesn't
    // disturb the loop.
    for (const auto& open : std::exchange(receipts, {}))
        if (auto receipt = open.lock()) Log::Guarded([&] { receipt->Sign(); });
}

Task<> GivingOutAwardsController::AwaitRewardingCompleted() {
    co_await Until([this] { return !IsShowingRewards(); });
}

}
