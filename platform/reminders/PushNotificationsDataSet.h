#pragma once
#include "engine/record/Enum.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"

namespace velmora {

/// What gives way when much is to be said at one time: all that are required are told, several deliveries as one, and something
/// optional only where there is nothing else.
ENUM(NotificationType, None, Required, Optional, Groupable, Delivery);

/// The words of a reminder. Several with one id are different words for the same.
struct PushNotificationData {
    std::string Id, Title, Text;   // terms; found by the id where they are missing
    NotificationType Type = NotificationType::Optional;
    std::string MinLevel, MaxLevel;   // of the player, "0-0-015"; empty: no limit
    // One that no feature sends has a time of its own, from now on:
    int TimeDelay = 0;                 // minutes
    int FixedDay = 0, FixedTime = 0;   // or so many days, at this minute of the day; 0 is tomorrow too

    bool IsLevelAvailable(LevelId level) const;
    void Describe(Fields& f);
    void Check();
};

/// What belongs together, by minutes from now.
struct PushNotificationTimeSlotData {
    std::string Id;
    float StartTime = 0, EndTime = 0;
    void Describe(Fields& f) { f(FIELDS(Id, StartTime, EndTime)); }
};

/// Who gets as far as this is asked whether the game may remind him.
struct PushPermissionsTriggerData {
    std::string Id, Level;
    LevelId LevelId() const { return velmora::LevelId::TryLoadFromString(Level); }
    void Describe(Fields& f) { f(FIELDS(Id, Level)); }
};

struct PushNotificationsDataSet : ConfigDataSet {
    std::vector<PushNotificationData> NotificationsList;
    std::vector<PushNotificationTimeSlotData> TimeSlotsList;
    std::vector<PushPermissionsTriggerData> PermissionsTriggersList;

    void Describe(Fields& f);
    void MergeWithOverriding(const ConfigDataSet& other) override;
    /// One of its variants, by chance; none for an id without words.
    const PushNotificationData* Find(std::string_view id) const;
};

}
