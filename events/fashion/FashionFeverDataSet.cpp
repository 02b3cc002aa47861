/*
 * Names the fields of the event's config records, looks up an event, reads the shop's hour and
 * takes over events from another set. The Describe functions list the fields of each record, and
 * that of the whole set first lets its base add its own. Check walks every event with its hotels,
 * tasks and shop, and throws at the first contradiction it meets.
 */
#include "events/fashion/FashionFeverDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include <algorithm>
#include <cstdio>
#include <set>
#include <stdexcept>

namespace velmora {

void FashionTask::Describe(Fields& f) {
    f(FIELDS(questId, configId, triggerName, triggerCountTarget, locationLimited, locationMin, locationMax, reward, difficulty,
             isTutorQuest));
}
void FashionFeverMilestoneConfig::Describe(Fields& f) { f(FIELDS(targetScore, reward, targetLocation, quests)); }
void FashionFeverShopItem::Describe(Fields& f) { f(FIELDS(id, tab, reward, price, limitCount)); }
void FashionFeverEventConfig::Describe(Fields& f) { f(FIELDS(settingId, milestones, shop)); }
void FashionTaskSlotConfig::Describe(Fields& f) { f(FIELDS(targetDifficulty, resetTimerPriceHard)); }
void FashionFeverDailyQuestsMilestoneConfig::Describe(Fields& f) { f(FIELDS(targetCompletedQuestsCount, reward)); }

void FashionFeverDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(eventsOrdered, minLevel, maxLevel, shopUpdateTime, questSlotConfigs, changeQuestPriceHard, dailyQuestsMilestonesOrdered,
             questsMilestoneTutorReward, wechselsBuffMultHard, wechselsBuffMultSoft, wechselsBuffFreeMult, wechselsBuffPriceSoft,
             wechselsBuffFreeActivationSpansTicksOrdered, wechselsBuffFreeContent, wechselCompensationRate));
}

const FashionFeverEventConfig* FashionFeverDataSet::FindSettings(std::string_view settingId) const {
    return FindBy(eventsOrdered, settingId, &FashionFeverEventConfig::settingId);
}

// Parts that can't be read stay 0, so "10:30" gives 37800 seconds. The clamps keep the result
// within one day: "25:70:00" becomes 23:59:00.
TimeSpan FashionFeverDataSet::ShopUpdateTime() const {
    int hours = 0, minutes = 0, seconds = 0;
    std::sscanf(shopUpdateTime.c_str(), "%d:%d:%d", &hours, &minutes, &seconds);
    return TimeSpan::FromSeconds(std::clamp(hours, 0, 23) * 3600 + std::clamp(minutes, 0, 59) * 60 + std::clamp(seconds, 0, 59));
}

// The cast is unchecked, so the other set must be of this same type. An event with a known
// settingId is replaced as a whole, hotels and shop included; an unknown one goes to the end.
void FashionFeverDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    for (const FashionFeverEventConfig& event : static_cast<const FashionFeverDataSet&>(other).eventsOrdered) {
        auto* known = FindBy(eventsOrdered, event.settingId, &FashionFeverEventConfig::settingId);
        if (!known) eventsOrdered.push_back(event);
        else *known = event;
    }
}

// Task ids are gathered across all events, since one found twice would be ambiguous, while the ids
// of shop lots start afresh with each event.
void FashionFeverDataSet::Check() const {
    std::set<std::string> tasks;
    for (const FashionFeverEventConfig& event : eventsOrdered) {
        if (event.milestones.empty()) throw std::runtime_error(event.settingId + " has no hotel");
        // Starting from 0 makes the first hotel need at least 1 like; targets of 100 and 100 are
        // refused as well.
        int score = 0, location = 0;
        for (const FashionFeverMilestoneConfig& hotel : event.milestones) {
            if (hotel.targetScore <= score) throw std::runtime_error(event.settingId + ": each hotel needs more likes than the last");
            score = hotel.targetScore;
            // Keeps a hotel's place in the list equal to its location: the third must have
            // location 2.
            if (hotel.targetLocation.location != location++) throw std::runtime_error(event.settingId + ": hotels follow their locations");
            for (const FashionTask& task : hotel.quests)
                if (task.triggerCountTarget < 1 || !tasks.insert(task.configId).second)
                    throw std::runtime_error("Task " + task.configId + " comes twice, or is done before it begins");
        }
        std::set<std::string> lots;
        for (const FashionFeverShopItem& item : event.shop)
            if (!lots.insert(item.id).second) throw std::runtime_error("The shop sells " + item.id + " twice");
    }
}

}
