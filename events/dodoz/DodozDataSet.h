#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ScheduleDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

ENUM(IDodozTileTypeEnum, none, Start, Middle, End);
ENUM(IDodozNodeTypeEnum, none, Last, Branch);   // on the way, the last there in its room, beside the way

/// The rooms that may stand at one place of the way.
struct DodozDataTile {
    std::vector<std::string> Items;
    void Describe(Fields& f);
};

/// What one kind of occurrence goes by.
struct DodozData {
    std::string Id;   // as the schedule names it
    LevelId MinLevelID;
    int CurriencyOnStart = 0;
    int CurrencyBasicIncome = 0;   // for a won level, times the multiplier
    int MultiplierMin = 1, MultiplierMax = 1;
    int MultiplierOld = 1;   // in hotels that the player has passed
    int ExchangeRate = 1;    // coins for each biscuit that is left at the end
    std::vector<DodozDataTile> TileMap;
    std::string SceneBundle, UIBundle;
    void Describe(Fields& f);
};

/// A bowl in a room, and the present beside it. Those on the way stand in its order, each after its parent.
struct DodozTileNodeData {
    std::string TileId, TileName;
    IDodozTileTypeEnum Type{};
    IDodozNodeTypeEnum NodeType{};
    std::string NodeID, ParentNode;   // "start": the first of its room
    int Cost = 0;
    std::string GiftPrefab;
    CashData Reward;

    bool IsBranch() const { return NodeType == IDodozNodeTypeEnum::Branch; }
    std::string UniqKey() const { return TileId + NodeID; }
    void Describe(Fields& f);
};

struct DodozGeneralData {
    ConditionContainers launchConditions;   // no occurrence begins without them
    void Describe(Fields& f);
};

struct DodozDataSet : ConfigDataSet {
    std::vector<DodozData> settings;   // the first stands for any that is missing
    std::vector<DodozTileNodeData> nodes;
    DodozGeneralData generalData;

    const DodozData* GetDodozSettings(std::string_view settingId) const;
    const DodozData* DefaultSettings() const { return settings.empty() ? nullptr : &settings.front(); }
    const DodozTileNodeData* FindNode(std::string_view uniqKey) const;
    std::vector<const DodozTileNodeData*> Tile(std::string_view tileId) const;
    /// A room for each place of the way, and none twice in a row where there is another.
    std::vector<std::string> DrawTiles(const DodozData& setting, std::uint64_t seed) const;

    void MergeWithOverriding(const ConfigDataSet& other) override;
    void Describe(Fields& f);
    void Check() const;   // refuses a way that can't be walked to its end
};

struct DodozScheduleSet : ScheduleDataSet {};

}
