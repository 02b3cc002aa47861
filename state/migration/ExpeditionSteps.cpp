/*
 * Carries saved expeditions from older layouts to the present one. ExpeditionEventStart gives a
 * start time that ExpeditionSaveSize then sorts by, and ExpeditionSaveSize turns the map of whole
 * saves into one Current and a Queue of short entries. ExpeditionRemoveEnum, ExpeditionBattlePass
 * and the ads step work on that Current, so they must come later. ExpeditionOwed moves two items
 * from the expedition's wallet to the offers.
 */
#include "core/time/TimeDataExtensions.h"
#include "engine/Log.h"
#include "messages/ExpeditionData.h"
#include "messages/ExpeditionSupportOfferState.h"
#include "messages/MapObjects.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/QueueSaveDataObject.h"
#include "messages/SaveDataObject.h"
#include "messages/Warehouse.h"
#include "state/migration/MigrationSteps.h"
#include <algorithm>

namespace velmora::MigrationSteps {

using state::expedition::SaveDataObject;

/// By the numbers that they once had.
static constexpr const char* resources[] = {
    "none",
    "energy",
    "event_points",
    "grass",
    "stick",
    "log",
    "stone",
    "clay",
    "resin",
    "mushroom",
    "orange_berries",
    "oil",
    "planks",
    "rope",
    "key",
    "passion_fruit",
    "passion_fruit_food",
    "firstaidkit",
    "airplane_broken_screw",
    "airplane_screw",
    "airplane_wing",
    "airplane_hood",
    "special_berries",
    "Crystal",
    "passion_fruit_food_tutorial",
    "iron",
    "gold",
    "coal",
    "pearl",
    "berry",
    "pineapple",
    "coconut",
    "mango",
    "cake",
    "anvil",
    "bellows",
    "preciousstone",
    "fruitdrink",
    "goldbar",
    "rings",
    "weddingrings",
    "nails",
    "corner",
    "friedseabass",
    "seabass",
    "energy_apricot_jelly",
    "energy_tea",
    "panda_food",
    "panda_toy",
    "key_golden",
    "key_jade",
    "hammer_jade",
    "chinese_lantern",
    "firework",
    "apricot",
    "tea_leaf",
    "bamboo",
    "honey",
    "thyme",
    "jade",
    "ginseng",
    "salve",
    "cannon_wheel",
    "magic_coin",
    "snow",
    "ice",
    "electricwire",
    "woodenpost",
    "driedmeat",
    "driedfish",
    "board",
    "radioreceiver",
    "paint",
    "pot",
    "hat",
    "scarf",
    "glove",
    "goprocamera",
    "electricpillar",
    "handle",
    "axeblade",
    "iceaxe",
    "firefishmeat",
    "icetea",
    "garments_mike",
    "aerial",
};
// The position in the list is the old number, so an entry put in or taken out would rename all
// that follow it. 86 entries cover the numbers 0 to 85.
static_assert(std::size(resources) == 86);

// Turns an old number into its name: 23 gives "Crystal" and 85 gives "aerial". A negative number,
// or 86 and above, gives an empty name and a warning, so that one odd entry doesn't stop the
// migration.
static std::string NameOfResource(int number) {
    if (number >= 0 && number < int(std::size(resources))) return resources[number];
    Log::Warning("An expedition's resource {0} has no name.", number);
    return "";
}

// Writes the start time over whatever was there. It must run before ExpeditionSaveSize, which
// empties the map searched here.
void ExpeditionEventStart(PlayerState& state) {
    auto* first = state.expedition ? state.expedition->expeditions.Find("event1_shipwreck") : nullptr;
    if (first) SetTime(first->EventStartDate, DateTime(2023, 3, 17, 6));
}

void ExpeditionSaveSize(PlayerState& state) {
    if (!state.expedition || state.expedition->expeditions.empty()) return;
    auto& expedition = *state.expedition;
    std::vector<Shared<SaveDataObject>> saves;
    for (auto [id, save] : expedition.expeditions) saves.push_back(save);
    // Oldest first; a save without a start date counts as 0 and goes to the front. Saves with
    // equal times keep the order they had in the map.
    std::ranges::stable_sort(saves, {}, [](const auto& save) { return save->EventStartDate ? save->EventStartDate->epochTimestamp : 0; });
    for (const auto& save : saves) {
        auto& queued = expedition.Queue.Add();
        queued.EventId = save->EventId;
        queued.StartNotified = save->StartNotified;
        queued.TimeOverNotified = save->TimeOverNotified;
        // The date is created even for a save that had none, so every entry queued here has one,
        // if only 0.
        queued.EventStartDate.OrNew().epochTimestamp = save->EventStartDate ? save->EventStartDate->epochTimestamp : 0;
        // Only the save whose id is the expedition's own EventId stays whole; of the others just
        // the queued entry remains.
        if (save->EventId == expedition.EventId) expedition.Current = save;
    }
    // Comes last, once Queue and Current have taken what they need from the map.
    expedition.expeditions.clear();
    const std::string misspelt = "Hint\u0421utDownBushCutscene";   // with a Cyrillic letter
    // The two keys look alike but differ in one letter, so a lookup by the Latin spelling misses
    // the old flag. Its value moves over whether true or false, and is read through the pointer
    // before Remove takes the entry away.
    if (const bool* isShown = expedition.flags.Find(misspelt)) {
        expedition.flags.Set("HintCutDownBushCutscene", *isShown);
        expedition.flags.Remove(misspelt);
    }
}

void ExpeditionRemoveEnum(PlayerState& state) {
    if (!state.expedition || !state.expedition->Current) return;
    // The const covers the save itself, not the parts it points to, so the names can still be
    // written below.
    const SaveDataObject& save = *state.expedition->Current;
    if (save.quests)
        for (auto& received : save.quests->totalReceivedResources) received.locationResource = NameOfResource(received.resource);
    if (save.warehouseData)
        for (auto& stored : save.warehouseData->resources) stored.locationResource = NameOfResource(stored.resource);
    // Prices keep their old number in type, where the other two lists keep it in resource.
    if (save.mapObjectsData)
        for (auto& object : save.mapObjectsData->stateObjects)
            for (auto& price : object.currentTransitionPrice) price.locationResource = NameOfResource(price.type);
}

/// One of Christmas that was begun before it had a pass can't be finished.
void ExpeditionBattlePass(PlayerState& state) {
    constexpr const char* christmas = "expedition_new_christmas";
    if (!state.expedition || !state.expedition->Current || state.expedition->Current->EventId != christmas) return;
    auto& expedition = *state.expedition;
    // A pass without an expeditionId counts as none, so an empty battlePass doesn't save the
    // expedition from being dropped.
    if (expedition.Current->battlePass && !expedition.Current->battlePass->expeditionId.empty()) return;
    expedition.Current = nullptr;
    // All flags go, not just those of Christmas, while the Queue loses only the entries of
    // Christmas.
    expedition.flags.clear();
    expedition.Queue.RemoveAll([&](const auto& queued) { return queued.EventId == christmas; });
}

void ExpeditionOwed(PlayerState& state) {
    if (!state.expedition) return;
    for (const std::string item : {"ExpeditionBattlePassToken", "ExpeditionBattlePassTicket"}) {
        const std::int32_t* count = state.expedition->wallet.Find(item);
        // Offers are created only when there is something to owe. The count is read through a
        // pointer into the wallet, so this must come before Remove.
        if (count && *count > 0) state.offers.OrNew().expeditionSupportOfferState.OrNew().owed.Set(item, *count);
        // The item leaves the wallet in any case, so a count of 0 or less is simply dropped. Other
        // items, such as the energy, stay.
        state.expedition->wallet.Remove(item);
    }
}

}
