#pragma once
#include "events/dodoz/DodozController.h"
#include "ui/widgets/BalanceWidgetRetainedStorage.h"
#include "ui/windows/AgreeWindowBase.h"

namespace velmora {

class PrettyTimer;
class ResourceFlyingController;
class ShowableRewardTooltip;
class Text;

/// Otto is awake. Leads into his rooms.
class DodozStartWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup() {}

protected:
    void OnEnable() override;
    void HandleWindowShown() override { ToggleTooltip(); }   // what waits at the end shows by itself

private:
    void ToggleTooltip();
    void OnOpenClick();

    Ref<Button> buttonTootip, buttonOpen;
    Ref<PrettyTimer> textTimer;
    Ref<ShowableRewardTooltip> bubblePrefab;
    DodozController& dodoz = Inject();
};

/// What has become of the biscuits that were left. The coins are the player's when it opens.
class DodozEndWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup(DodozController::Exchange end);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnOpenClick();

    Ref<Node> imageCoins;
    Ref<Button> buttonOpen;
    Ref<Text> textMessage, textCurrency, textCoins;
    CashData coins;
    HeldBack unseen;   // until he has pressed for them
    ResourceFlyingController& flying = Inject();
};

/// How a row of wins counts, and where the player is in it.
class DodozMultInfoWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;
    void Setup();

private:
    std::vector<Ref<Node>> flags;   // for each multiplier from 2 on
    DodozController& dodoz = Inject();
};

}
