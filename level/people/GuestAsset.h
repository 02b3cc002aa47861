#pragma once
#include "core/utils/Deck.h"
#include "engine/asset/DataFile.h"
#include "engine/draw/Geometry.h"
#include "engine/record/OneOf.h"
#include "level/stations/ItemType.h"

namespace velmora {

class GuestAsset;
class GuestsAssetsList;
class Node;
class ObjectPool;
struct ExternalBehaviorTree;

/// How many guests a level has, and of which kinds.
struct GuestCounts {
    int initial = 0;    // are in their rooms when it begins
    int directed = 0;   // come after that
    int luggage = 0;    // so many of those bring some
    int fast = 0, normal = 0, slow = 0;

    bool ExistSpeedGroups() const { return fast > 0 || normal > 0 || slow > 0; }
};

/// Who may come: one kind of guest, or a deck of several. It stands in a file of its own, as assets/guests/Businessman.json with
/// {"type": "GuestAsset", …}, and is known by its name.
class GuestAssetBase : public Object {
public:
    std::string Name;

    virtual void Describe(Fields& f) = 0;
    /// Who comes next; none when there is nobody.
    virtual Ref<GuestAsset> Determine(bool hasLuggage = false) = 0;
    /// An inactive guest from the pool, dressed as who comes next. None when there is nobody.
    Ref<Node> SpawnGuest(Vec2 position, ObjectPool& pool);
};

/// One kind of guest, who may wear several looks.
class GuestAsset : public GuestAssetBase {
public:
    void Describe(Fields& f) override;
    Ref<GuestAsset> Determine(bool = false) override { return this; }
    /// Gives a guest the next look, and the luggage that goes with it.
    void Dress(Node& guest);
    const std::vector<std::string>& Skins() const { return skins; }

    float walkingSpeed = 3;
    DataFile<ExternalBehaviorTree> tree;   // what he does; without a name what all do

private:
    std::string NextSkin();
    bool IsWorn(const std::string& skin) const;

    std::vector<std::string> skins;                          // looks, by name
    std::string ignoredSkinTag = "extra", requiredSkinTag;   // parts of names
    OrderedMap<std::string, ItemType> skinLuggage;
    Deck<std::string> skinsDeck;
};

/// The guests of a hotel, by name. It belongs to the hotel's scene.
class GuestsAssetsList : public Object {
public:
    /// None, and an error in the log, for one that has no file.
    Ref<GuestAssetBase> Get(const std::string& name);
    /// The same for several; who is missing is left out.
    std::vector<Ref<GuestAsset>> GetAll(const std::vector<std::string>& names);

private:
    std::map<std::string, OneOf<GuestAssetBase>> guests;
};

}
