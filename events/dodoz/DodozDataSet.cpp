/*
 * Holds the tuning of Otto's way: merges a variant into it, finds bowls and rooms, draws the rooms
 * for an occurrence, and refuses data that can't be walked. A room is not stored as such; Tile
 * gathers it from the flat list of bowls, and both the draw and the checks go through Tile.
 * DrawTiles picks from each place's candidates without testing for an empty list, so it counts on
 * Check having passed for the merged data.
 */
#include "events/dodoz/DodozDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <set>

namespace velmora {

static const SettingsEntry<DodozDataSet> maps("DodozSettings");
static const SettingsEntry<DodozScheduleSet> schedule("DodozScheduleSettings");

void DodozDataTile::Describe(Fields& f) { f(FIELDS(Items)); }
void DodozData::Describe(Fields& f) {
    f(FIELDS(Id, MinLevelID, CurriencyOnStart, CurrencyBasicIncome, MultiplierMin, MultiplierMax, MultiplierOld, ExchangeRate, TileMap,
             SceneBundle, UIBundle));
}
void DodozTileNodeData::Describe(Fields& f) { f(FIELDS(TileId, TileName, Type, NodeType, NodeID, ParentNode, Cost, GiftPrefab, Reward)); }
void DodozGeneralData::Describe(Fields& f) { f(FIELDS(launchConditions)); }
void DodozDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(settings, nodes, generalData));
}

void DodozDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    const auto* variant = MergeUtils::CheckConfigType<DodozDataSet>(other);
    if (!variant) return;
    MergeUtils::MergeWithOverriding(settings, variant->settings, &DodozData::Id);
    // The bowls of a room keep their order
    for (const DodozTileNodeData& node : variant->nodes) {
        // A known bowl is replaced where it stands, a new one goes to the end of the list. So a
        // variant that lengthens a room must also override its old last bowl, or CheckTile meets a
        // bowl after the last one and throws.
        const auto same = std::ranges::find(nodes, node.UniqKey(), &DodozTileNodeData::UniqKey);
        if (same != nodes.end()) *same = node;
        else nodes.push_back(node);
    }
}

const DodozData* DodozDataSet::GetDodozSettings(std::string_view settingId) const {
    const auto found = std::ranges::find(settings, settingId, &DodozData::Id);
    if (found != settings.end()) return &*found;
    Log::Error("Dodoz settings not found, settingId={0};", settingId);
    return nullptr;
}

const DodozTileNodeData* DodozDataSet::FindNode(std::string_view uniqKey) const {
    return FindBy(nodes, uniqKey, &DodozTileNodeData::UniqKey);
}

/// A name is one room, which has the id of its first bowl.
std::vector<const DodozTileNodeData*> DodozDataSet::Tile(std::string_view tileId) const {
    // With bowls t1 and t2 both named "Kitchen", in that order, Tile("t1") gives both and
    // Tile("t2") gives none, as does an unknown id. The pointers lead into nodes and don't outlive
    // a change to that list.
    const auto first = std::ranges::find(nodes, tileId, &DodozTileNodeData::TileId);
    std::vector<const DodozTileNodeData*> tile;
    for (const DodozTileNodeData& node : nodes)
        if (first != nodes.end() && node.TileName == first->TileName) tile.push_back(&node);
    if (!tile.empty() && tile.front()->TileId != tileId) return {};
    return tile;
}

// The way

static IDodozTileTypeEnum TypeAt(const DodozData& setting, std::size_t place) {
    // This comes first, so a way of a single place wants a Start room and no End.
    if (place == 0) return IDodozTileTypeEnum::Start;
    return place + 1 == setting.TileMap.size() ? IDodozTileTypeEnum::End : IDodozTileTypeEnum::Middle;
}

// The type of a room is read from its first bowl alone; listed rooms of another type are passed
// over silently.
static std::vector<std::string> Candidates(const DodozDataSet& data, const DodozData& setting, std::size_t place) {
    std::vector<std::string> tiles;
    for (const std::string& tile : setting.TileMap[place].Items)
        if (const auto nodes = data.Tile(tile); !nodes.empty() && nodes.front()->Type == TypeAt(setting, place)) tiles.push_back(tile);
    return tiles;
}

std::vector<std::string> DodozDataSet::DrawTiles(const DodozData& setting, std::uint64_t seed) const {
    Random random(seed);
    std::vector<std::string> tiles;
    for (std::size_t place = 0; place < setting.TileMap.size(); ++place) {
        std::vector<std::string> candidates = Candidates(*this, setting, place);
        // After room a, the candidates a and b leave only b, while a lone a stays and is repeated.
        // It matters only between Middle places, since neighbours of different types share no
        // candidates.
        if (candidates.size() > 1 && !tiles.empty()) std::erase(candidates, tiles.back());
        tiles.push_back(random.ElementOf(candidates));
    }
    return tiles;
}

static void CheckTile(const std::vector<const DodozTileNodeData*>& tile) {
    std::set<std::string> onTheWay;
    std::string last = "start";
    bool isAtEnd = false;
    for (const DodozTileNodeData* node : tile) {
        if (node->IsBranch()) continue;
        // Each bowl must name the one before it: a from "start", b from a, c from b. Nothing on
        // the way may follow the last bowl, even with the right parent.
        if (node->ParentNode != last || isAtEnd) throw std::runtime_error(node->UniqKey() + " is not in the order of its way");
        onTheWay.insert(last = node->NodeID);
        isAtEnd = node->NodeType == IDodozNodeTypeEnum::Last;
    }
    if (!isAtEnd) throw std::runtime_error("the way through " + tile.front()->TileId + " has no last bowl");
    // A second pass, because a branch may stand in the list before its parent. A branch that hangs
    // from another branch is refused, as only bowls on the way were collected.
    for (const DodozTileNodeData* node : tile) {
        if (node->IsBranch() && !onTheWay.contains(node->ParentNode))
            throw std::runtime_error(node->UniqKey() + " hangs from no bowl on the way");
        if (node->Cost < 1 || node->Reward.IsEmpty()) throw std::runtime_error(node->UniqKey() + " costs or brings nothing");
    }
}

void DodozDataSet::Check() const {
    // The key is both ids run together, so "a1" with "2" clashes with "a" and "12".
    std::set<std::string> known;
    for (const DodozTileNodeData& node : nodes)
        if (!known.insert(node.UniqKey()).second) throw std::runtime_error(node.UniqKey() + " stands there twice");
    for (const DodozTileNodeData& node : nodes)
        if (const auto tile = Tile(node.TileId); !tile.empty()) CheckTile(tile);
    for (const DodozData& setting : settings) {
        // A multiplier of 0 means that a level doesn't count, hence at least 1.
        if (setting.TileMap.empty() || setting.MultiplierMin < 1 || setting.MultiplierMax < setting.MultiplierMin)
            throw std::runtime_error(setting.Id + " has no way or no multiplier");
        for (std::size_t place = 0; place < setting.TileMap.size(); ++place)
            if (Candidates(*this, setting, place).empty())
                throw std::runtime_error(Format("{0} has no room for place {1}", setting.Id, place));
    }
}

}
