#pragma once
#include "expedition/logbook/ExpeditionBattlePassModel.h"
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class Animator;
class ExpeditionBattlePassController;
class SimpleRewardWidget;
class Text;
class TooltipSummoner;
class WindowManager;

/// Shows a node as long as there is a logbook, or `inverted` as long as there is none.
class ExpeditionBattlePassObjectActivitySwitcher : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void UpdateState();

    bool inverted = false;
    Ref<Node> target;
    ExpeditionBattlePassController& logbooks = Inject();
};

/// Opens the logbook. It moves when something can be collected there, says how much, and tells when the next island is open.
class ExpeditionBattlePassLobbyButtonWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Task<> Answer() override;
    bool HasPresent() override;
    void OnChanged() { RefreshDot(); }
    void ShowTooltip();

    Ref<Animator> animator;
    Ref<Text> counterText;
    Ref<Node> chestNotification;   // a chest can be opened
    Ref<TooltipSummoner> availableNextLocationTooltip;
    ExpeditionBattlePassController& logbooks = Inject();
    WindowManager& windows = Inject();
    All<INextIsland> next = Inject();
};

/// What the player had reached in a logbook and not taken when its time was over. Without any it hides.
class ExpeditionBattlePassUnclaimedRewardsWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Ref<SimpleRewardWidget> goods;
    Ref<Node> group;
    ExpeditionBattlePassController& logbooks = Inject();
};

}
