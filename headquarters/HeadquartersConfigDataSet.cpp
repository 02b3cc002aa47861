/*
 * Finds the parts of the house by id and checks that its description holds together. The lookups
 * give pointers into the config itself, or null, so what they return lasts only as long as the
 * lists stay unchanged. Check leans on the same lookups to follow the links between floors, rooms,
 * things, looks and lots, and throws at the first one that leads nowhere.
 */
#include "headquarters/HeadquartersConfigDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

static const SettingsEntry<HeadquartersConfigDataSet> headquartersSettings("HeadquartersConfig");

/// The one of that id, or null.
template <class T> static const T* WithId(const std::vector<T>& all, std::string_view id) { return FindBy(all, id, &T::id); }

const FloorData* HeadquartersConfig::FindFloor(std::string_view id) const {
    // A room's id leads to the floor that holds it, so compare the id of the result where only the
    // floor itself will do.
    for (const FloorData& floor : floors)
        if (floor.id == id || WithId(floor.rooms, id)) return &floor;
    return nullptr;
}

// Only a thing's own id is matched: "HQ_Decor_Sofa" finds its room, the look "HQ_Decor_Sofa_2"
// doesn't. With a look in hand, go through FindDecor first.
const RoomData* HeadquartersConfig::FindRoomOf(std::string_view decor) const {
    for (const FloorData& floor : floors)
        for (const RoomData& room : floor.rooms)
            if (std::ranges::count(room.decorIds, decor)) return &room;
    return nullptr;
}

const DecorData* HeadquartersConfig::FindDecor(std::string_view id) const {
    for (const DecorData& decor : decors)
        if (decor.id == id || WithId(decor.states, id)) return &decor;
    return nullptr;
}

const DecorStateData* HeadquartersConfig::FindState(std::string_view id) const {
    const DecorData* decor = FindDecor(id);
    // A thing's own id finds the thing but none of its looks, and so gives null here.
    return decor ? WithId(decor->states, id) : nullptr;
}

const DecorGeneratorStateData* HeadquartersConfig::FindGenerator(std::string_view id) const { return WithId(decorGeneratorStates, id); }
const DecorOpenWindowStateData* HeadquartersConfig::FindWindow(std::string_view id) const { return WithId(decorOpenWindowStates, id); }

const std::vector<PrestigeMilestoneData>* HeadquartersConfig::FindMilestones(std::string_view floorId) const {
    return prestigeProgressData.milestones.Find(floorId);
}

int HeadquartersConfig::MaxPrestigeMilestoneTargetPoints() const {
    // Zero stays when there are no milestones. Targets of 50, 120 and 200 give 200, whatever
    // floors they are on.
    int most = 0;
    for (const auto& [floor, milestones] : prestigeProgressData.milestones)
        for (const PrestigeMilestoneData& milestone : milestones) most = std::max(most, milestone.targetPoints);
    return most;
}

void HeadquartersConfig::Describe(Fields& f) {
    f(FIELDS(unlockLevel, previewLevel, daysSinceInstall, floors, decors, decorGeneratorStates, decorOpenWindowStates,
             prestigeProgressData));
    f(FIELDS(defaultAvailableItemsData, shopData, coinsExchangeRate));
}

/// Nobody may stand before a thing that can't be drawn, a floor without a way up, or a lot that sells nothing.
void HeadquartersConfig::Check() const {
    const auto need = [](bool holds, std::string_view fault, std::string_view id) {
        if (!holds) throw std::runtime_error(Format("the house: {0} {1}", id, fault));
    };
    for (const FloorData& floor : floors) {
        need(std::ranges::count(floors, floor.id, &FloorData::id) == 1, "is there twice", floor.id);
        // The top floor needs a milestone too. Closing a floor on the debug page takes front() of
        // such a list without asking.
        need(FindMilestones(floor.id) && !FindMilestones(floor.id)->empty(), "leads nowhere", floor.id);
        for (const RoomData& room : floor.rooms)
            for (const std::string& decor : room.decorIds) need(WithId(decors, decor), "is not described", decor);
    }
    for (const DecorData& decor : decors) {
        need(!decor.states.empty(), "has no look", decor.id);
        for (const DecorStateData& state : decor.states) {
            // Reads as "of another type, or with its entry", so looks that make nothing pass.
            need(state.stateType != DecorStateType::Generator || FindGenerator(state.id), "makes nothing", state.id);
            need(state.stateType != DecorStateType::OpenWindow || FindWindow(state.id), "opens nothing", state.id);
        }
    }
    // One look among the rewards is enough; what else comes with it isn't looked at.
    for (const HQShopItem& lot : shopData.shopItems)
        need(std::ranges::any_of(lot.Reward.Items(), [this](const auto& item) { return FindState(item.key); }), "sells no look",
             lot.ShopItemId);
}

}
