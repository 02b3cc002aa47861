#pragma once
#include "core/SceneSingleton.h"
#include "level/upgrades/UpgradesController.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class DeliveredItem;
class HotelAccessStarEffectController;
class Text;
class WindowManager;

/// Drops beside the lobby's journal and opens by itself. The hotel has everything already, so nobody needs to tap anything.
class DeliveryParcel : public Component {
public:
    void Describe(Fields& f) override;
    Task<> Open(std::vector<UpgradesController::FinishedUpgrade> upgrades);

protected:
    void OnEnable() override { Clear(); }

private:
    void Clear();
    Task<> DropBox();

    WindowManager& windows = Inject();
    Ref<Node> view, box, content;
    Ref<DeliveredItem> sample;
    Ref<Text> courierText;
    std::vector<Ref<Node>> items;
};

/// Installs what has been delivered, and shows it.
class ShowDeliveries : public LobbyStep {
public:
    bool IsWanted() const override { return parcel && upgrades.HasFinishedUpgrades(); }
    Task<> Show() override;
    /// Over the journal: a box that the player opens.
    Task<> ShowBox();

private:
    UpgradesController& upgrades = Inject();
    HotelAccessStarEffectController& stars = Inject();
    Scenes& scenes = Inject();
    SceneSingleton<DeliveryParcel> parcel;
};

}
