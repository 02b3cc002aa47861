#pragma once
#include "core/relays/SceneCallbacks.h"
#include "core/utils/Inplaceable.h"
#include "level/stations/Item.h"

namespace velmora {

class ObjectPool;

/// Hands out new things of one kind, made in advance.
class ItemPool {
public:
    void Prepare(Node& station, const ItemType& type, int count);
    Node& Get();

private:
    Ref<ObjectPool> pool;
};

/// A pile of things of one kind, from which staff take one after the other.
class ItemHeap : public Interactable, public IItemSource {
public:
    void Describe(Fields& f) override;
    SceneEvent onCountChanged;
    CallbackList<> onCountIncreased, onCountDecreased, onCountEmpty, onCountFull;

    int Count() const { return count; }
    int MaxCount() const;
    void SetCount(int newCount);
    void ChangeCountBy(int by) { SetCount(count + by); }
    /// Null when there is none.
    Node* TakeOne();

    velmora::ItemType ItemType() const override { return itemType; }
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnCreate() override;
    void Reset() override { SetCount(0); }

private:
    std::vector<Ref<Node>> items;   // what is seen of it, one for each
    velmora::ItemType itemType;
    InplaceableFloat slotsConf = 0;   // how many it holds; 0: as many as are seen
    Ref<Node> provider;               // what fills it, and is pointed at when it is empty
    ItemPool pool;
    int count = 0;
};

/// A shelf: staff put things down on it, and take them again, the oldest first.
class ItemKeeper : public Interactable {
public:
    void Describe(Fields& f) override;
    CallbackList<> onCountIncreased, onCountDecreased, onEmptied, onFilled;

    virtual bool IsFull() const { return emptySlots.empty(); }
    bool IsEmpty() const { return filledSlots.empty(); }
    int FilledSlotsCount() const { return int(filledSlots.size()); }
    virtual void Store(Node& thing);
    virtual Node* Take();

    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnCreate() override;
    /// What lies on a shelf is not tapped itself.
    static void SetGrabbable(Node& thing, bool isGrabbable);

    std::vector<Ref<Node>> itemSlots;
    std::vector<Ref<Node>> filledSlots;   // the oldest first

private:
    std::vector<ItemType> filter;   // what may be put down
    std::vector<Ref<Node>> emptySlots;
    Ref<velmora::Hint> hint;
};

/// Where the guests' luggage waits for the bellboy. It always has room: several pieces may share a place.
class LuggageStandKeeper : public ItemKeeper, public IItemSource {
public:
    int Count() const { return FilledSlotsCount(); }
    bool IsFull() const override { return false; }
    void Store(Node& thing) override;
    Node* Take() override;
    void AddLuggageType(const velmora::ItemType& type);
    /// A guest of this level waits for such a piece.
    bool IsItemLuggage(const velmora::ItemType& type) const;
    velmora::ItemType ItemType() const override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void Reset() override;

private:
    void UpdateView();
    void ShowHintAt(const Ref<Node>& slot, const std::string& key);

    std::vector<std::string> luggagesCache;
    std::size_t totalLuggageCount = 0;   // since it was empty
};

}
