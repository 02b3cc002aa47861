/*
 * Reads the reminder settings, completes them, merges variants into them and finds the words for
 * an id. An id may occur several times in the list, and both merging and finding rely on that.
 */
#include "platform/reminders/PushNotificationsDataSet.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<PushNotificationsDataSet> settings("PushNotificationsSettings");

void PushNotificationData::Describe(Fields& f) { f(FIELDS(Id, Title, Text, Type, MinLevel, MaxLevel, TimeDelay, FixedDay, FixedTime)); }

void PushNotificationData::Check() {
    // Only what is missing is filled in: the id "Gift" without a title gets
    // "Notifications/Gift/Title".
    if (Title.empty()) Title = Format("Notifications/{0}/Title", Id);
    if (Text.empty()) Text = Format("Notifications/{0}/Text", Id);
}

bool PushNotificationData::IsLevelAvailable(LevelId level) const {
    const LevelId most = LevelId::TryLoadFromString(MaxLevel);
    // Both ends belong to the range: from "0-0-010" to "0-0-015", levels 10 and 15 fit and 16
    // doesn't.
    return (most.IsUnknown() || level <= most) && level >= LevelId::TryLoadFromString(MinLevel);   // the unknown one is below all
}

void PushNotificationsDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(NotificationsList, TimeSlotsList, PermissionsTriggersList));
}

/// A variant replaces all words of a reminder at once.
void PushNotificationsDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    const auto& variant = static_cast<const PushNotificationsDataSet&>(other);
    // All old wordings of an id go before the new ones are added: three old and one new leave one.
    // Slots and triggers are matched by their Id instead.
    std::erase_if(NotificationsList, [&](const PushNotificationData& each) { return variant.Find(each.Id); });
    NotificationsList.insert(NotificationsList.end(), variant.NotificationsList.begin(), variant.NotificationsList.end());
    MergeUtils::MergeWithOverriding(TimeSlotsList, variant.TimeSlotsList, &PushNotificationTimeSlotData::Id);
    MergeUtils::MergeWithOverriding(PermissionsTriggersList, variant.PermissionsTriggersList, &PushPermissionsTriggerData::Id);
}

const PushNotificationData* PushNotificationsDataSet::Find(std::string_view id) const {
    std::vector<const PushNotificationData*> variants;
    for (const PushNotificationData& each : NotificationsList)
        if (each.Id == id) variants.push_back(&each);
    // Two calls may give different words for one id. The pointer leads into the list and lasts
    // until that changes.
    return variants.empty() ? nullptr : Random::Shared().ElementOf(variants);
}

}
