/*
 * Finds the first thing that a feature owes the player and shows it in the lobby, as a present or
 * as a list. One call of Show settles one debt; the next is found when the step is wanted again.
 */
#include "meta/rewards/OwedRewards.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

std::optional<OwedReward> OwedRewards::Find() {
    for (const Entry& feature : All())
        if (std::optional<OwedReward> owed = feature.offer()) return owed;
    return {};
}

Task<> GiveOwedRewardsActivity::Show() {
    std::optional<OwedReward> owed = OwedRewards::Find();
    if (!owed) co_return;
    if (auto* present = std::get_if<RewardDisplayingModel>(&owed->window)) {
        // Lets a small present fly to the player without a window.
        present->ComesByItself = true;
        co_return co_await awards.GivingOutAwardAsync(std::move(*present), std::move(owed->pay));
    }
    auto& list = std::get<BonusesWindowModel>(owed->window);
    list.Receipt = std::make_shared<RewardReceipt>(std::move(owed->pay));
    co_await windows.ShowWindowCoroutine<BonusesWindowController>("lobby", list);
    // The window's model shares this receipt, so what was already taken there isn't paid twice.
    list.Receipt->Sign();
}

}
