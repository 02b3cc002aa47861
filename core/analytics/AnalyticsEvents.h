#pragma once
#include <string_view>

namespace velmora {

/// Which services hear of an event. The records are our own statistics; the tracker and the player's social network know
/// some events by older names.
enum class Hearers { Everyone, AllButTheAds, AllButTheAdsAndTheEngine, OnlyTheAds, OnlyTheRecords, TheTrackerAndFriends };

/// What is added to what the sender tells: how far the player is, and besides what he owns at that moment.
enum class AddedFields { Progress, ProgressAndPurse, None };

/// An event that the game tells about, and the fields that its sender gives: "id type", "*" for those that are data.
/// So is the end of a name with "*".
struct AnalyticsEvent {
    std::string_view name, fields;
    AddedFields added = AddedFields::Progress;
    Hearers hearers = Hearers::Everyone;
    std::string_view nameForTheAds = {};   // they hear the same once more under this

    bool Names(std::string_view field) const;
};

/// Null for a name that is in no row of the table.
const AnalyticsEvent* FindAnalyticsEvent(std::string_view name);

}
