/*
 * Registers the Grand Prix settings under their name, lists the fields that are read into them,
 * and lays one set over another. In the merge an empty list, or a number that is not above zero,
 * counts as not given and leaves the present value. Mania then hands its part of the numbers on,
 * with seconds turned into the units of TimeSpan.
 */
#include "events/grandprix/GrandPrixConfigDataSet.h"
#include "engine/record/Fields.h"
#include "state/configs/SettingsEntry.h"
#include <map>

namespace velmora {

static const SettingsEntry<GrandPrixConfigDataSet> grandPrixSettings("GrandPrixSettings");

void GrandPrixConfigDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(ticketsCooldownSeconds, rewardManiaLevelStart, rewardManiaCooldownSeconds, rewardManiaDurationSeconds,
             announcementTimeSpanSeconds, restoreTicketsCount, ticketsIncreaseBuffValue, winsRewardsPackVariants, tutorWinsRewardPack,
             minLevel, maxLevel, overtimeBoosterPowerSeconds, overtimeInfiniteBuffPowerSeconds, buffsListToReset, ticketPriceInCrystals,
             ticketsAmountForCrystals));
}

/// Packs replace those of the same name.
void GrandPrixConfigDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    // The cast is not checked, so other must be a GrandPrixConfigDataSet.
    const auto& over = static_cast<const GrandPrixConfigDataSet&>(other);
    if (!over.ticketsCooldownSeconds.empty()) ticketsCooldownSeconds = over.ticketsCooldownSeconds;
    for (const auto number : {&GrandPrixConfigDataSet::restoreTicketsCount, &GrandPrixConfigDataSet::announcementTimeSpanSeconds,
                              &GrandPrixConfigDataSet::rewardManiaLevelStart, &GrandPrixConfigDataSet::rewardManiaCooldownSeconds,
                              &GrandPrixConfigDataSet::rewardManiaDurationSeconds})
        if (over.*number > 0) this->*number = over.*number;
    if (!over.tutorWinsRewardPack.rewards.empty()) tutorWinsRewardPack = over.tutorWinsRewardPack;
    std::map<std::string, PersonalRewardsPack> packs;
    // The present packs go in first and the overriding ones second, so the later one wins. Packs a
    // and b overlaid with b and c give a, the new b, and c. The map also leaves them sorted by
    // packId, so their former order is lost.
    for (const GrandPrixConfigDataSet* each : std::initializer_list<const GrandPrixConfigDataSet*>{this, &over})
        for (const PersonalRewardsPack& pack : each->winsRewardsPackVariants) packs[pack.packId] = pack;
    winsRewardsPackVariants.clear();
    for (auto& [id, pack] : packs) winsRewardsPackVariants.push_back(std::move(pack));
}

PersonalRewardManiaConfig GrandPrixConfigDataSet::Mania() const {
    return {rewardManiaDurationSeconds * TimeSpan::PerSecond, rewardManiaLevelStart, rewardManiaCooldownSeconds * TimeSpan::PerSecond};
}

}
