#include "tournaments/contest/ContestPrizes.h"
#include "core/events/StateEvents.h"

namespace velmora {

static CashData ToPrize(const SyncRewardData& reward) {
    CashData prize;
    prize.CashId = reward.id;
    for (const auto& [item, amount] : reward.rewards) prize.Add(item, amount);
    return prize;
}

std::vector<std::string> ContestPrizes::Contests() const {
    std::vector<std::string> own;
    const auto isOwn = [&](const SyncRewardData& reward) { return reward.id.find("_" + source + "_") != reward.id.npos; };
    for (auto [tournament, list] : saved().rewards)
        if (list.rewards.empty() || list.rewards.FindIndex(isOwn) >= 0) own.push_back(tournament);
    return own;
}

bool ContestPrizes::IsKnown(const std::string& tournament, const std::string& cashId) const {
    const SyncRewardList* list = saved().rewards.Find(tournament);
    return list && list->rewards.FindIndex([&](const SyncRewardData& reward) { return reward.id == cashId; }) >= 0;
}

void ContestPrizes::Note(const std::string& tournament, const CashData& prize, bool isOpen) {
    if (prize.IsEmpty() || IsKnown(tournament, prize.CashId)) return;
    SyncRewardData& reward = saved().rewards.OrNew(tournament).rewards.Add();
    reward.id = prize.CashId;
    reward.activated = isOpen;
    for (const auto& [item, amount] : prize.Items()) reward.rewards[item] = amount;
    StateChangedEvent::Fire();
}

void ContestPrizes::Open(const std::string& tournament) {
    SyncRewardList* list = saved().rewards.Find(tournament);
    if (!list) return;
    for (SyncRewardData& reward : list->rewards) reward.activated = true;
    StateChangedEvent::Fire();
}

void ContestPrizes::Settle(const std::set<std::string>& listed) {
    for (const std::string& tournament : Contests()) {
        if (listed.contains(tournament)) continue;
        Open(tournament);
        SyncRewardList& list = saved().rewards.At(tournament);
        list.rewards.RemoveAll([](const SyncRewardData& reward) { return reward.received; });
        if (list.rewards.empty()) saved().rewards.Remove(tournament);
        StateChangedEvent::Fire();
    }
}

std::vector<CashData> ContestPrizes::Due() const {
    std::vector<CashData> due;
    for (const std::string& tournament : Contests())
        for (const SyncRewardData& reward : saved().rewards.At(tournament).rewards)
            if (reward.activated && !reward.received) due.push_back(ToPrize(reward));
    return due;
}

std::vector<CashData> ContestPrizes::TakeDue() {
    std::vector<CashData> due = Due();
    for (const std::string& tournament : Contests())
        for (SyncRewardData& reward : saved().rewards.At(tournament).rewards) reward.received |= reward.activated;
    if (!due.empty()) StateChangedEvent::Fire();
    return due;
}

}
