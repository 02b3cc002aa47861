#pragma once
#include "core/SceneSingleton.h"
#include "level/upgrades/UpgradesController.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class HotelAccessStarEffectController;
class Image;
class Text;
class TooltipSummoner;
class WindowManager;

/// One thing that has come.
class DeliveredItem : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const UpgradesController::FinishedUpgrade& upgrade);

private:
    Ref<Image> icon;
    Ref<Text> title;
    Ref<TooltipSummoner> tooltip;
};

/// Drops where the player is, beside the lobby's journal or into it, and opens by itself. The hotel has everything already, so nobody needs
/// to tap anything.
class DeliveryParcel : public Component {
public:
    void Describe(Fields& f) override;
    Task<> Open(std::vector<UpgradesController::FinishedUpgrade> upgrades);
    /// The courier stands beside it and says a word.
    bool IsOpen() const { return view->IsActiveSelf(); }

protected:
    void OnEnable() override;

private:
    void Clear();
    Task<> Unpack(std::vector<UpgradesController::FinishedUpgrade> upgrades);
    Task<> DropBox();
    bool IsSeen() const;

    Task<> unpacking;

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
    Task<> Show() override { return Unpack(&*parcel); }
    Task<> Unpack(Ref<DeliveryParcel> at);

private:
    UpgradesController& upgrades = Inject();
    HotelAccessStarEffectController& stars = Inject();
    SceneSingleton<DeliveryParcel> parcel;
};

}
