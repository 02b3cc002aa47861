#pragma once
#include "meta/rewards/Pass.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class BattlePassCycledRewardTutorial;
class BattlePassFirstShowMainWindowTutorial;
class BattlePassModel;
class BattlePassRewardsByAdsController;
class GivingOutAwardsController;
class Image;
class PassRoadView;
class PrettyTimer;
class SimpleRewardWidget;
class Text;

/// What is worth going on for: the next big present of the season, or the last one as long as it waits. A tap leads there.
class BigRewardWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Refresh();
    void GoThere();
    std::optional<std::pair<int, PassLine>> Find() const;   // its mark and row

    Ref<PassRoadView> road;
    Ref<SimpleRewardWidget> goods;
    Ref<Text> markNumber;
    Ref<Node> highlight, lockIcon;
    Ref<Button> rewardButton;
    int mark = -1;
    BattlePassModel& season = Inject();
};

/// The season's road of presents.
class BattlePassWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Task<> Follow();
    Task<> Watch(int mark, PassLine line);
    void OnAdWanted(int mark, PassLine line) { Run(Watch(mark, line)); }
    void OnSeasonEnded() { ForceHide(); }
    void Refresh();
    bool IsInFront() const;

    Ref<PassRoadView> road;
    Ref<Image> emblem;
    Ref<PrettyTimer> timer;
    Ref<Button> seasonTicketButton;
    BattlePassModel& season = Inject();
    BattlePassRewardsByAdsController& byAds = Inject();
    GivingOutAwardsController& awards = Inject();
    BattlePassFirstShowMainWindowTutorial& explanation = Inject();
    BattlePassCycledRewardTutorial& endOfRoad = Inject();
    WindowManager& windows = Inject();
};

}
