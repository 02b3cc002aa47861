#pragma once
#include "state/objectives/LevelInfo.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AdsGiveRewardController;
class AdvertisingButton;
class BalanceCoinsWidget;
class EarlyLevelCompletionTutorialController;
class ExternalWidgetsController;
class InterstitialAdsController;
class ObjectiveIcon;
class ObjectivesController;
class ProgressControllerFacade;
class ResourceFlyingController;
class Text;
class TouchEventTrigger;
class WinWindowObjectivesTooltip;
struct Ads_RewardedEvent;

/// One wheel of the counter.
class WinWindowGoldDigit : public Component {
public:
    void Describe(Fields& f) override;
    /// With the next digit this far into sight.
    void Turn(int shown, float next);

private:
    Ref<Text> digit, following;
};

/// The coins of a won level on wheels that turn like those of an old till.
class WinWindowGoldCounter : public Component {
public:
    void Describe(Fields& f) override;
    /// Only the wheels that such a sum needs.
    void Init(int sum);
    void SetCurrentValue(float value);
    int GetExactCounterValue(int value) const;   // as much as fits

private:
    std::vector<Ref<WinWindowGoldDigit>> slots;   // as one reads them
};

/// Counts what a kind of score was worth, beside the coins.
class WinWindowCounterObjective : public Component {
public:
    void Describe(Fields& f) override;
    void Show(ObjectiveType type, int coins);

private:
    Ref<ObjectiveIcon> objectiveIcon;
    Ref<Text> coinsCount;
    Ref<Node> coin;   // says that likes, smiles or letters are paid, not given
};

/// The level is won: its coins are counted, share by share, and fly to the purse. A tap hurries it.
class WinWindow : public WindowController {
public:
    void Setup(OrderedMap<ObjectiveType, int> earnedCoins, LevelInfo level);
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override;
    void OnDisable() override;

private:
    Task<> PlayReward();
    void Count(int coins, float seconds);
    void Skip();
    Task<> Finish();
    Task<> CountAndContinue();
    void Continue();
    void OnAdButton();
    void OnRewarded(const Ads_RewardedEvent& event);
    Task<> Double();
    void Explain();

    Ref<Node> softHeader, hardHeader, superHardHeader;
    Ref<Text> softHeaderText, hardHeaderText;
    Ref<BalanceCoinsWidget> coinsTarget;
    Ref<WinWindowGoldCounter> goldCounter;
    Ref<WinWindowObjectivesTooltip> objectivesTooltip;
    Ref<TouchEventTrigger> tooltipTouchEventTrigger;
    Ref<Node> x2Marker;
    std::vector<Ref<WinWindowCounterObjective>> counterObjectives;
    Ref<Button> continueButton, skipperButton;
    Ref<AdvertisingButton> showAdsButton;
    Ref<ExternalWidgetsController> externalWidgets;

    OrderedMap<ObjectiveType, int> earnedCoinsDict;
    bool isHardLevel = false, isDoubled = false;   // or super-hard: its coins count double
    int totalEarnedCoins = 0, counted = 0;
    float shown = 0;
    Task<> flow;
    Tween counting;
    ObjectivesController& objectives = Inject();
    EarlyLevelCompletionTutorialController& earlyEndTutorial = Inject();
    ResourceFlyingController& flying = Inject();
    AdsGiveRewardController& ads = Inject();
    InterstitialAdsController& interstitials = Inject();
    ProgressControllerFacade& progress = Inject();
};

}
