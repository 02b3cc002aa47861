#pragma once
#include "meta/levels/ISecondChanceCloseTooltipProvider.h"
#include "ui/external/ExternalWidgets.h"

namespace velmora {

class AnimatedProgressBar;
class BattlePassLevelScoreModel;
class BattlePassModel;
class Image;
class PassRewardView;
class ProgressControllerFacade;
class SimpleRewardWidget;
class SuperHardLevelController;
class Text;
class TooltipSummoner;

/// A number of points beside the season's emblem.
class BattlePassPointsView : public ExternalWidgetView {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    virtual std::string Said() const = 0;

    BattlePassModel& season = Inject();
    BattlePassLevelScoreModel& levels = Inject();

private:
    Ref<Image> emblem;
    Ref<Text> counter;
};

/// Before a level. What is doubled has a badge, and the tooltip tells all of it.
class BattlePassPlayWindowWidget : public BattlePassPointsView {
public:
    void Describe(Fields& f) override;

private:
    void OnEnable() override;
    std::string Said() const override;
    bool IsDoubled() const;
    void Explain();

    Ref<TooltipSummoner> tooltipSummoner;
    Ref<Node> doubleScoreBadge;
    ProgressControllerFacade& progress = Inject();
    SuperHardLevelController& superHard = Inject();
};

/// After a won one: the bar goes on to the next present.
class BattlePassWinWindowWidget : public BattlePassPointsView {
public:
    void Describe(Fields& f) override;
    Task<> PlayShowAnim() override;

private:
    void OnEnable() override;
    std::string Said() const override;

    Ref<AnimatedProgressBar> bar;
    std::vector<Ref<PassRewardView>> presents;
    int mark = 0;   // to which the level led
};

/// While it may still be lost, and after that.
class BattlePassScoreView : public BattlePassPointsView {
public:
    void Describe(Fields& f) override;

private:
    std::string Said() const override;

    bool isLost = false;
};

/// This level would lead to the next present.
class BattlePassSecondChanceMilestoneTooltipProvider : public ISecondChanceCloseTooltipProvider {
    std::string_view SettingsKey() const override { return "BattlePassMilestone"; }
    bool IsCanShow() override;
    std::string Template() const override { return "widgets/BattlePassTooltipLoseReward"; }
    BattlePassModel& season = Inject();
    BattlePassLevelScoreModel& levels = Inject();
};

/// It brings less at the next attempt.
class BattlePassSecondChanceDecreaseWinPointsTooltipProvider : public ISecondChanceCloseTooltipProvider {
    std::string_view SettingsKey() const override { return "BattlePassDecreaseWinPoints"; }
    bool IsCanShow() override;
    std::string Template() const override { return "widgets/BattlePassTooltipDecreaseWinPoints"; }
    BattlePassModel& season = Inject();
    BattlePassLevelScoreModel& levels = Inject();
    SuperHardLevelController& superHard = Inject();
};

/// Counts up to what the player nearly has.
class BattlePassLoseScorePopup : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Ref<Text> scoreLabel;
    Ref<Node> bar;
    Ref<SimpleRewardWidget> rewardsView;
    BattlePassModel& season = Inject();
};

class BattlePassDecreaseWinPointsPopup : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Ref<Text> fromPoint, toPoint;
    BattlePassLevelScoreModel& levels = Inject();
};

}
