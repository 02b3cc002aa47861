#pragma once
#include "level/stations/ItemType.h"
#include "state/objectives/CharacterConfigSettings.h"

namespace velmora {

class Guest;
class Interactable;
class OrderAsset;

/// What an order's asset says about the hints for what it wants.
class IOrderHints {
public:
    virtual ~IOrderHints() = default;
    virtual std::string CustomHintIcon() const = 0;                  // blank: those of the things
    virtual bool IsIgnoredInHints(const ItemType& type) const = 0;   // nobody has to be shown where these stand
};

/// Where staff bring a guest what he has ordered.
class IItemReceiver {
public:
    virtual ~IItemReceiver() = default;
    /// Takes these from now on, from staff of that role. The things are kept, for onDone to do something with them.
    virtual void Prepare(bool consumeAllAvailableVariants, ServantRole role, const std::vector<ItemType>& types,
                         Ref<OrderAsset> orderAsset) = 0;
    /// Takes one less of those.
    virtual void Remove(const ItemType& type) = 0;
    CallbackList<ItemType, Ref<Node>> onDone;   // for each thing that was handed over
};

/// Where guests get their rooms, and pay.
class IReceptionDesk {
public:
    virtual ~IReceptionDesk() = default;
    virtual Ref<Node> LeavePoint() const = 0;   // where a guest goes who has paid
    virtual void Release(Node& guest) = 0;      // he no longer stands in its line
};

/// A station whose staff do something with a guest.
class IGuestOrderInteractable {
public:
    virtual ~IGuestOrderInteractable() = default;
    virtual Ref<Guest> Customer() const = 0;
};

}
