#pragma once
#include "engine/draw/Size.h"
#include "level/stations/Interactable.h"

namespace velmora {

/// A station that gives things.
class IItemSource {
public:
    virtual ~IItemSource() = default;
    virtual velmora::ItemType ItemType() const = 0;
    virtual bool CanProduce(const velmora::ItemType& type) const { return !type.IsEmpty() && ItemType() == type; }
    /// What staff must bring for it.
    virtual std::vector<velmora::ItemType> Ingredients(const velmora::ItemType& type) const { return {}; }
};

/// A station that takes things.
class IItemConsumer {
public:
    virtual ~IItemConsumer() = default;
    virtual bool CanConsume(const ItemType& type) const = 0;
};

/// A thing that staff carry. Where it lies by itself it can be picked up with a tap.
class Item : public Interactable {
public:
    void Describe(Fields& f) override;
    static std::string KeyOf(const Node& thing);   // blank for what is no item

    ItemType type;
    bool indestructible = false;   // can't be dropped
    float grabScale = 1;           // in a hand
    Size grabPosition;

    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void EndBy(Servant& servant, TaskStatus status) override;
    /// It is used up, and goes back to where it came from.
    void Consume();

protected:
    void OnEnable() override;
};

}
