#pragma once
#include "core/events/HotelPlayEvents.h"
#include "core/kinds/ObjectiveType.h"
#include "engine/record/OrderedMap.h"
#include "state/objectives/CharacterConfigSettings.h"
#include <string>

namespace velmora {

ENUM(BubbleType, Romby, Circle, Double);

/// A bubble's set of pictures for each stage of its order. A stage that is not there keeps the bubble's own.
class BubbleIcons {
public:
    OrderedMap<Order_Speed, std::string> sets;
};

/// What floats above a guest who waits, and shows what he wants and how long he will wait for it.
class IGuestBubble {
public:
    virtual ~IGuestBubble() = default;
    virtual void SetSpriteSets(const BubbleIcons& icons) = 0;
    /// Follows the order from now on.
    virtual void Display(IOrder& order) = 0;
    virtual Ref<IOrder> Order() const = 0;
    /// What the order shows has changed: one of its things has come.
    virtual void UpdateIcons() {}
    /// Where a tap on it leads while it has no order.
    virtual void SetInteractable(Ref<Interactable> station) {}
    /// Where what was earned towards that objective pops up.
    virtual Ref<Node> ScorePin(ObjectiveType type) const { return {}; }
};

/// The level's interface gives the bubbles. There may be none.
class IBubblePools {
public:
    virtual ~IBubblePools() = default;
    virtual Ref<IGuestBubble> GetBubble(ServantRole role) = 0;
    virtual Ref<IGuestBubble> GetBubble(BubbleType type) = 0;
};

}
