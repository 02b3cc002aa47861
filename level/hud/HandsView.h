#pragma once
#include "engine/object/Component.h"
#include "level/stations/ItemType.h"
#include <array>

namespace velmora {

class AnalyticsController;
class Button;
class Image;
class ObjectivesController;

/// What the bellboy has in his hands. A button beside each thing throws it away, and one beside two of them both, which some levels forbid.
class HandsView : public Component {
public:
    void Describe(Fields& f) override;
    static inline bool EnableJugglerTest = false;   // for testers: who has no free hand drops something for what is new

    void AddItem(const ItemType& type);
    void RemoveItem(const ItemType& type);
    void UpdateItems(const ItemType& left, const ItemType& right);
    void DropLeft() { DropItem(Left); }
    void DropRight() { DropItem(Right); }

protected:
    void OnEnable() override;

private:
    enum Hand { Left, Right };
    struct Slot {
        Ref<Image> image;
        Ref<Button> button;
        ItemType type;
    };

    void Show(Hand hand, const ItemType& type);
    void DropItem(Hand hand);
    void OnTrashButtonClicked();

    std::array<Slot, 2> hands;
    Ref<Button> trashButton;
    AnalyticsController& analytics = Inject();
    ObjectivesController& objectives = Inject();
};

}
