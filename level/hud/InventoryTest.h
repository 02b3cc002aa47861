#pragma once
#include "engine/object/Component.h"
#include "level/stations/ItemType.h"
#include <array>

namespace velmora {

class AnalyticsController;
class Button;
class Image;
class ObjectivesController;

/// What the bellboy has in his hands. A button beside each thing throws it away, which some levels forbid.
class InventoryTest : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    enum Hand { Left, Right };
    struct Slot {
        Ref<Image> image;
        Ref<Button> button;
        ItemType type;
    };

    void OnUpdate() override;
    void Show(Slot& slot, const ItemType& type);
    void DropLeft() { Drop(Left); }
    void DropRight() { Drop(Right); }
    void Drop(Hand hand);

    std::array<Slot, 2> hands;
    AnalyticsController& analytics = Inject();
    ObjectivesController& objectives = Inject();
};

}
