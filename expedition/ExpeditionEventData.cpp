/*
 * Describes the fields of an expedition's settings for reading and writing, and answers questions
 * about them. Lookups go through the lists by key; a missing transition or generator gives null, a
 * missing pool an empty one. Triggers tell how much they ask for and whether two of them ask for
 * the same thing.
 */
#include "expedition/ExpeditionEventData.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "state/configs/SettingsEntry.h"
#include "state/configs/WrittenDate.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<ExpeditionListDataSet> expeditionList("ExpeditionListSettings");
static const SettingsEntry<TemporaryExpeditionListDataSet> temporaryExpeditionList("TemporaryExpeditionListSettings");
static const SettingsEntry<ExpeditionCoreEnergyDataSet> expeditionCoreEnergy("ExpeditionCoreEnergySettings");

int StoryTrigger::Target() const {
    // Each type keeps its amount in a different field. Types without one are met by a single
    // event, hence 1.
    switch (Type) {
        case StoryTriggerType::ResourceReceivedTrigger: return Values.InventoryAmount;
        case StoryTriggerType::AmountResourceInWalletTrigger: return Values.Amount;
        case StoryTriggerType::WindowOpenTrigger: return Values.ScoreAmount;
        case StoryTriggerType::ObjectIdRevealTrigger:
        case StoryTriggerType::ObjectTagRevealTrigger:
        case StoryTriggerType::ObjectIdActionTrigger:
        case StoryTriggerType::ObjectTagActionTrigger:
        case StoryTriggerType::ObjectKeyActionTrigger: return Values.Count_;
        default: return 1;
    }
}

bool StoryTrigger::IsCounted() const {
    // A resource trigger counts only when it doesn't go by the total ever received.
    return (Type == StoryTriggerType::ResourceReceivedTrigger && !Values.IsTotalReceived) ||
           Type == StoryTriggerType::AmountResourceInWalletTrigger || Type == StoryTriggerType::WindowOpenTrigger;
}

bool StoryTrigger::IsSame(const StoryTrigger& other) const {
    // Amounts and counts are left out, so triggers that differ only in their target are the same.
    // If this one lists Ids, the answer is no.
    return Type == other.Type && Values.Tag == other.Values.Tag && Values.Key == other.Values.Key &&
           Values.LocationResource.id == other.Values.LocationResource.id && Values.Window_ == other.Values.Window_ &&
           Values.QuestId_ == other.Values.QuestId_ && Values.DialogId_ == other.Values.DialogId_ && Values.Ids.empty();
}

void ExpeditionEventData::Describe(Fields& f) {
    EventTimeConfig::Describe(f);
    // The dates pass through wrappers instead of FIELDS, so their names are written out by hand
    // and must match the data.
    WrittenDate start{startLaunchDateTimeTicks}, end{endLaunchDateTimeTicks};
    f("startLaunchDateTimeTicks", start);
    f("endLaunchDateTimeTicks", end);
    f(FIELDS(skinId, blockingEventIds, duration, cooldown, offerActivityUnlockQuestId, rewardsPool, shopItems, objectTransitionData));
    f(FIELDS(milestones, craftData, generatorData, priceConvertData, energyParams, dialogDates, expeditionQuestDates));
    f(FIELDS(eventQuestDates, tags, locationResourceDates, uiActivationSettingsItems, mapObjectLocalizationData));
}

void ExpeditionCompensationConfig::Describe(Fields& f) {
    WrittenDate start{startDateTimeUtcTicks}, end{endDateTimeUtcTicks};
    f("startDateTimeUtcTicks", start);
    f("endDateTimeUtcTicks", end);
    f(FIELDS(commonReward, specialReward));
}

const ObjectsTransitionData* ExpeditionEventData::FindTransition(std::string_view look) const {
    return FindBy(objectTransitionData, look, &ObjectsTransitionData::AssetKey);
}

const GeneratorData* ExpeditionEventData::FindGenerator(std::string_view key) const {
    return FindBy(generatorData, key, &GeneratorData::GeneratorKey);
}

const Exchanged& ExpeditionEventData::Pool(std::string_view cashId) const {
    if (const auto* found = FindBy(rewardsPool, cashId, &ResourcesPool::CashId)) return found->items;
    // Static, because a reference to it is returned and has to outlive the call.
    static const Exchanged nothing;
    Log::Error("The expedition {0} doesn't say what {1} is", id, cashId);
    return nothing;
}

const ExpeditionEventData* ExpeditionMainInfo::Read() const {
    const std::string prefix = std::string(ExpeditionConfigDataSet::folder) + "/";
    // The path may come with the folder or without: "Configs/a" and "a" both open "a".
    const DataFile<ExpeditionConfigDataSet> file(ConfigPath.starts_with(prefix) ? ConfigPath.substr(prefix.size()) : ConfigPath);
    return file ? &file->expeditionEvent : nullptr;
}

}
