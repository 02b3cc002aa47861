/*
 * Registers the lobby settings under their name, maps their fields, and finds places and
 * activities by id. A lookup takes the first match, and the check removes later entries with the
 * same id. The pointers handed out lead into the vectors, so they hold only as long as those lists
 * stay unchanged.
 */
#include "ui/activities/ActivitiesDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<ActivitiesDataSet> activities("ActivitiesSettings");

void ActivityConfig::Describe(Fields& f) {
    f(FIELDS(ActivityId, GroupTag, Door, EnterToGame, ReturnToLobby, OnlyOnEntry, Passes, Moves));
    // The key differs from the member's name, so this field can't join the FIELDS lists around it.
    f("CooldownTicks", Cooldown);
    f(FIELDS(UnlimitedByCount, Kind));
}

int PlaceActivitiesConfig::OrderOf(std::string_view activityId) const {
    auto found = std::ranges::find(ActivityConfigs, activityId, &ActivityConfig::ActivityId);
    return found == ActivityConfigs.end() ? -1 : int(found - ActivityConfigs.begin());
}

const ActivityConfig* PlaceActivitiesConfig::Find(std::string_view activityId) const {
    int order = OrderOf(activityId);
    return order < 0 ? nullptr : &ActivityConfigs[order];
}

const PlaceActivitiesConfig* ActivitiesDataSet::Find(std::string_view placeId) const {
    return FindBy(placeActivitiesConfigs, placeId, &PlaceActivitiesConfig::PlaceId);
}

void ActivitiesDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(placeActivitiesConfigs, blockConfig, visitConfig, returnToLobbyConfig));
}

template <class T> static void KeepFirstOfEach(std::vector<T>& list, std::string T::*id, std::string_view kind) {
    for (auto item = list.begin(); item != list.end();) {
        // Searches only the items before this one; ending at the item itself means that its id is
        // new. Of A, B, A the third finds the first and goes.
        if (std::find_if(list.begin(), item, [&](const T& earlier) { return earlier.*id == (*item).*id; }) == item) {
            ++item;
            continue;
        }
        Log::Error("[Activity] The {0} {1} is configured twice; the first one counts", kind, (*item).*id);
        // The erase gives back the next item, so the loop must not step on here. The log comes
        // before it because it still reads the id.
        item = list.erase(item);
    }
}

void ActivitiesDataSet::Check() {
    // Places go first: a second place with the same id is dropped whole, and its activities are
    // not merged into the first.
    KeepFirstOfEach(placeActivitiesConfigs, &PlaceActivitiesConfig::PlaceId, "place");
    for (PlaceActivitiesConfig& place : placeActivitiesConfigs)
        KeepFirstOfEach(place.ActivityConfigs, &ActivityConfig::ActivityId, "activity");
}

}
