/*
 * Declares the window of a five-day bonus and the component that draws one of its days. The window
 * holds the items, the two buttons and the controller with the bonus itself; an item gets its day
 * as a DailyBonusDayModel, through Set or, once the reward was multiplied, through
 * PlayDoubleRewardAnimation. Icons, progress and flying resources are injected into the item, so
 * the window need not hand them on.
 */
#pragma once
#include "engine/tween/Tween.h"
#include "events/calendar/DailyBonusController.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ActualCoinIconProvider;
class AdvertisingButton;
class PoppingResourceController;
class ProgressControllerFacade;
class ResourceFlyingController;
class Text;
class UICashDataProvider;

/// One of the five days.
class DailyBonusRewardItem : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const DailyBonusDayModel& day);
    /// The numbers count up to what an ad has made of them.
    void PlayDoubleRewardAnimation(const DailyBonusDayModel& day);
    void CollectAnimation();

private:
    std::string TryGetIconReward() const;
    void ShowAmounts(float coinsCount, float crystalsCount);

    DailyBonusDayModel day;
    Ref<Node> coins, crystals, greenPad, orangePad, tick, backLightFXContainer, doubleRewardFXContainer, dailyRewardIcon;
    Ref<Text> titleText, coinsText, crystalText;
    Tween counting;
    // Reference members are bound once, while the item is constructed, and cannot be pointed
    // elsewhere afterwards.
    ActualCoinIconProvider& coinIcons = Inject();
    ProgressControllerFacade& progress = Inject();
    UICashDataProvider& visuals = Inject();
    ResourceFlyingController& flying = Inject();
    PoppingResourceController& popping = Inject();
};

/// Today's present, and those of the next days. Whatever closes it takes the present.
class DailyBonusWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();
    std::function<void()> CreateCommand() override {
        // The command holds a bare this, so it may run only while the window still exists.
        return [this] { GainReward(); };
    }

protected:
    void OnEnable() override;

private:
    void GainReward();
    Task<> Collect(int dayIndex);
    void RefreshAdButton();
    void ShowAd();
    void OnDayModelRewardMultiplied(const DailyBonusDayModel& day);

    Ref<Button> getDailyRewardButton;
    Ref<AdvertisingButton> multiplyRewardByAdButton;
    std::vector<Ref<DailyBonusRewardItem>> rewardItems;
    DailyBonusController& dailyBonusController = Inject();
};

}
