#pragma once
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "ui/external/ExternalWidgets.h"

namespace velmora {

class AnimatedProgressBar;
class FashionFeverTaskView;
class LevelInPlay;
class Text;
class TooltipSummoner;
class Wardrobe;

/// Which tasks a level can help on, and how they stood when it began.
class FashionFeverLevelTasks : public Object {
public:
    struct Line {
        int hotel = 0, slot = 0;
        std::string configId;
        int before = 0;
    };
    FashionFeverLevelTasks();

    /// Of the hotel where the player is.
    std::vector<Line> Open() const;
    /// Of the level that runs, or ran last. Those that were done already are not among them.
    const std::vector<Line>& Played() const { return played; }
    int CoinsBefore() const { return coins; }
    bool IsDoubled() const { return isDoubled; }   // by its coins
    int Likes() const;

private:
    void OnLevelStarted();
    void OnDoubled() { isDoubled = true; }

    std::vector<Line> played;
    int coins = 0;
    bool isDoubled = false;
    FashionFeverModel& event = Inject();
    FashionFeverDailyQuestsModel& tasks = Inject();
    LevelInPlay& level = Inject();
};

/// The tasks in the windows around a level: before it, after a won one, and what a lost one costs.
class FashionFeverLevelView : public ExternalWidgetView {
public:
    void Describe(Fields& f) override;
    Task<> PlayShowAnim() override;

protected:
    void OnEnable() override;

private:
    std::vector<FashionFeverLevelTasks::Line> Lines() const;
    void Explain();

    bool isWon = false, isAtStake = false;
    std::vector<Ref<FashionFeverTaskView>> rows;
    Ref<Node> allDone;
    Ref<AnimatedProgressBar> coinsBar;
    Ref<Text> likesText, stakeText;
    Ref<TooltipSummoner> costumes, coinsInfo;
    FashionFeverDailyQuestsModel& tasks = Inject();
    FashionFeverLevelTasks& level = Inject();
    Wardrobe& wardrobe = Inject();
};

}
