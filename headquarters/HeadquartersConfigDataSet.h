#pragma once
#include "core/kinds/WindowType.h"
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// What a thing does in one of its looks. A Generator makes something, and the player collects it.
ENUM(DecorStateType, None, Disable, Visual, OpenWindow, Generator);

/// One look of a thing. Its id is that of the thing with "_" and its index: "HQ_Decor_Sofa_2".
struct DecorStateData {
    int index = 0;
    std::string id;
    DecorStateType stateType{};
    std::vector<std::string> sounds;   // at a tap, from its left to its right
    void Describe(Fields& f) { f(FIELDS(index, id, stateType, sounds)); }
};

/// A thing in the house. It begins with its first look, and gets one after another.
struct DecorData {
    std::string id;
    std::vector<DecorStateData> states;
    void Describe(Fields& f) { f(FIELDS(id, states)); }
};

struct RoomData {
    std::string id;
    std::vector<std::string> decorIds;
    int instrument = 0;   // that plays the house's tune there
    void Describe(Fields& f) { f(FIELDS(id, decorIds, instrument)); }
};

struct FloorData {
    std::string id;
    int index = 0;
    std::vector<RoomData> rooms;
    void Describe(Fields& f) { f(FIELDS(id, index, rooms)); }
};

/// What a look makes, in so many seconds. Of several rewards one comes after the other, or by chance, but never the same one twice.
struct DecorGeneratorStateData {
    std::string id;   // of the look
    int duration = 0;
    bool isRandomReward = false;
    std::vector<CashData> rewards;
    void Describe(Fields& f) { f(FIELDS(id, duration, isRandomReward, rewards)); }
};

struct DecorOpenWindowStateData {
    std::string id;   // of the look
    WindowType windowType{};
    std::string icon;                 // hangs over the thing
    ConditionContainers conditions;   // else nothing hangs there, and a tap opens nothing
    void Describe(Fields& f) { f(FIELDS(id, windowType, icon, conditions)); }
};

/// A present on the way to the next floor. Points count over the whole house.
struct PrestigeMilestoneData {
    std::string id;
    int milestoneIndex = 0, targetPoints = 0, previousTargetPoints = 0;
    CashData reward;
    void Describe(Fields& f) { f(FIELDS(id, milestoneIndex, targetPoints, previousTargetPoints, reward)); }
};
struct PrestigeProgressData {
    OrderedMap<std::string, std::vector<PrestigeMilestoneData>> milestones;   // of each floor
    void Describe(Fields& f) { f(FIELDS(milestones)); }
};

ENUM(ShopItemType, Decor);

/// A look that is for sale, with what comes with it.
struct HQShopItem {
    std::string ShopItemId;
    velmora::ShopItemType ShopItemType{};
    CashData Price;   // empty: it is free
    CashData Reward;
    ConditionContainers UnlockConditions;
    void Describe(Fields& f) { f(FIELDS(ShopItemId, ShopItemType, Price, Reward, UnlockConditions)); }
};
struct HQShopData {
    std::vector<HQShopItem> shopItems;
    void Describe(Fields& f) { f(FIELDS(shopItems)); }
};

struct DefaultAvailableItemsData {
    std::vector<std::string> availableItemIds;
    void Describe(Fields& f) { f(FIELDS(availableItemIds)); }
};

struct HeadquartersConfig {
    LevelId unlockLevel, previewLevel;
    int daysSinceInstall = 0;
    std::vector<FloorData> floors;   // from the ground up
    std::vector<DecorData> decors;
    std::vector<DecorGeneratorStateData> decorGeneratorStates;
    std::vector<DecorOpenWindowStateData> decorOpenWindowStates;
    velmora::PrestigeProgressData prestigeProgressData;
    velmora::DefaultAvailableItemsData defaultAvailableItemsData;   // floors and rooms that are open from the start
    HQShopData shopData;
    int coinsExchangeRate = 0;   // house coins for a crystal

    const FloorData* FindFloor(std::string_view floorOrRoom) const;
    const RoomData* FindRoomOf(std::string_view decor) const;
    /// By its own id, or that of one of its looks.
    const DecorData* FindDecor(std::string_view id) const;
    const DecorStateData* FindState(std::string_view id) const;
    const DecorGeneratorStateData* FindGenerator(std::string_view stateId) const;
    const DecorOpenWindowStateData* FindWindow(std::string_view stateId) const;
    const std::vector<PrestigeMilestoneData>* FindMilestones(std::string_view floorId) const;
    int MaxPrestigeMilestoneTargetPoints() const;

    void Describe(Fields& f);
    void Check() const;
};

/// The house of the player's own. Nothing of it is mixed with what came with the game: another one replaces it whole.
struct HeadquartersConfigDataSet : ConfigDataSet {
    HeadquartersConfig config;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(config));
    }
};

}
