/*
 * Shows the days of the daily bonus, lets the player take today's present or double it with an ad,
 * and offers the window in the lobby. The controller decides and pays, while the items only draw a
 * copy of their day. A click pays at once, and then Collect plays the flight and closes the
 * window. A doubled day comes back through OnDayModelRewardMultiplied, which replaces the item's
 * copy, so that the later flight carries the doubled amounts.
 */
#include "events/calendar/DailyBonusWindow.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/events/PurchaseEvents.h"
#include "core/sound/Sound.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "shop/ads/AdButtons.h"
#include "state/configs/LocksController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/RegionAndHotelProgressInfo.h"
#include "ui/activities/LobbyStep.h"
#include "ui/items/ActualCoinIconProvider.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/PoppingResourceController.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const WindowClass<DailyBonusWindow> window;
template struct Components<DailyBonusRewardItem>;

static constexpr float doublingRewardAnimDuration = 0.8f;
static constexpr double untilClosed = 1.4;   // seconds in which the present flies

void DailyBonusRewardItem::Describe(Fields& f) {
    f(FIELDS(coins, crystals, greenPad, orangePad, tick, backLightFXContainer, doubleRewardFXContainer, dailyRewardIcon, titleText,
             coinsText, crystalText));
}

void DailyBonusRewardItem::Set(const DailyBonusDayModel& model) {
    // Kept as a copy, because the icon, the counting and the flight read it after this call.
    day = model;
    const bool isToday = day.RewardState == DailyRewardState::Available;
    doubleRewardFXContainer->SetActive(false);
    coins->SetActive(day.Reward.GetCoins() > 0);
    crystals->SetActive(day.Reward.GetCrystals() > 0);
    ShowAmounts(float(day.Reward.GetCoins()), float(day.Reward.GetCrystals()));
    greenPad->SetActive(!isToday);
    orangePad->SetActive(isToday);
    backLightFXContainer->SetActive(day.IsLastDay);
    tick->SetActive(day.RewardState == DailyRewardState::Received);
    titleText->SetTerm("DailyBonus/Day", {{"DAY", day.DayNumber()}});
    dailyRewardIcon->box.sprite = TryGetIconReward();
}

// Takes floats because the counting passes values in between; the text cuts off the fraction.
void DailyBonusRewardItem::ShowAmounts(float coinsCount, float crystalsCount) {
    coinsText->SetText(Format("{0}", int(coinsCount)));
    crystalText->SetText(Format("{0}", int(crystalsCount)));
}

/// Coins are a heap that grows with the days; all else looks as everywhere.
std::string DailyBonusRewardItem::TryGetIconReward() const {
    using enum CoinSpriteResource;
    // The heap stands only for coins alone or coins with crystals. Coins alone get DailyBonusDay1
    // whatever the day; with crystals it is DailyBonusDay5 on the last day and DailyBonusDay3
    // before it. Coins with something else, or a count of 3, get the picture of the first item in
    // showing order.
    const int count = day.Reward.ItemsCount();
    const bool isCoins = day.Reward.GetCoins() > 0 && (count == 1 || (count == 2 && day.Reward.GetCrystals() > 0));
    if (isCoins)
        return coinIcons.GetCoinSprite(count == 1      ? DailyBonusDay1
                                       : day.IsLastDay ? DailyBonusDay5
                                                       : DailyBonusDay3,
                                       progress["Core"]->MaxRegionIndex());
    const std::vector<ItemVisualData> items = visuals.GetItemsInShowingOrder(day.Reward);
    if (!items.empty()) return items[0].SpriteBig;
    Log::Error("Couldn't get the reward icon for {0}", day.Reward.CashId);
    return "pictures/icons/present";
}

void DailyBonusRewardItem::PlayDoubleRewardAnimation(const DailyBonusDayModel& doubled) {
    day = doubled;
    doubleRewardFXContainer->SetActive(true);
    const auto show = [this](float share) { ShowAmounts(float(day.Reward.GetCoins()) * share, float(day.Reward.GetCrystals()) * share); };
    // The reward passed in is already doubled, so counting starts at half: 200 coins run from 100
    // to 200.
    counting.Replace(Tween::Value(0.5f, 1, doublingRewardAnimDuration, show).For(this));
}

void DailyBonusRewardItem::CollectAnimation() {
    tick->SetActive(true);
    Tween::Punch(node, 0.12f, 0.4f).Play();
    // Gathers what flying does not take, to let it pop up from the icon in one go. All this is
    // only for show, as the controller has paid by then.
    std::vector<PoppingResources> uncounted;
    for (const ItemVisualData& item : visuals.GetItemsInShowingOrder(day.Reward))
        if (!flying.Launch(item.ItemName, item.ItemCount, Layout::OnScreen(*dailyRewardIcon).Centre()))
            uncounted.push_back({dailyRewardIcon, item.ItemName, item.ItemCount, {}});
    popping.LaunchAsync(std::move(uncounted));
}

void DailyBonusWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(getDailyRewardButton, multiplyRewardByAdButton, rewardItems));
}

void DailyBonusWindow::Setup() {
    const std::vector<DailyBonusDayModel> days = dailyBonusController.GetRewards();
    for (std::size_t i = 0; i < rewardItems.size(); ++i) {
        // When no group fits the player, GetRewards is empty and all items are hidden.
        rewardItems[i]->SetActive(i < days.size());
        if (i < days.size()) rewardItems[i]->Set(days[i]);
    }
}

void DailyBonusWindow::RefreshAdButton() { multiplyRewardByAdButton->SetActiveExternal(dailyBonusController.IsAdsButtonEnable()); }

void DailyBonusWindow::OnEnable() {
    Listen<Ads_AvailabilityChanged, &DailyBonusWindow::RefreshAdButton>();
    RefreshAdButton();
    Listen<&DailyBonusWindow::GainReward>(getDailyRewardButton->OnClick);
    Listen<&DailyBonusWindow::ShowAd>(multiplyRewardByAdButton->OnClick);
    Listen<&DailyBonusWindow::OnDayModelRewardMultiplied>(dailyBonusController.OnDayModelRewardMultiplied);
    // Collect switches it off, so a window that is opened again needs it back on.
    getDailyRewardButton->SetInteractable(true);
}

void DailyBonusWindow::GainReward() {
    // Read afresh, as the day that is due may have changed since Setup. After a payment the button
    // is off, so a further click finds nothing due and does not cut the flight short. If nothing
    // was paid and the button is still on, the window just closes.
    const std::vector<DailyBonusDayModel> days = dailyBonusController.GetRewards();
    const auto* today = FindBy(days, DailyRewardState::Available, &DailyBonusDayModel::RewardState);
    if (today && dailyBonusController.GainReward(today->DayIndex)) Run(Collect(today->DayIndex));
    else if (getDailyRewardButton->IsInteractable()) ForceHide();   // else it is closing
}

Task<> DailyBonusWindow::Collect(int dayIndex) {
    // Both buttons go off before the first wait, so that they are out of play for the whole
    // flight.
    getDailyRewardButton->SetInteractable(false);
    multiplyRewardByAdButton->SetActiveExternal(false);
    Sound::Play(AudioEvent::ReceptionPayment);
    if (dayIndex < int(rewardItems.size())) rewardItems[dayIndex]->CollectAnimation();
    co_await RealSeconds(untilClosed);
    ForceHide();
}

// Does not wait for the ad. Once it was seen the item hears of it through the callback; otherwise
// the window stays as it is.
void DailyBonusWindow::ShowAd() { dailyBonusController.ShowRewardedAdForMultiplyCurrentReward(); }

void DailyBonusWindow::OnDayModelRewardMultiplied(const DailyBonusDayModel& day) {
    // The multiplier is 2 by now, so the controller no longer allows the ad and its button goes.
    RefreshAdButton();
    if (day.DayIndex < int(rewardItems.size())) rewardItems[day.DayIndex]->PlayDoubleRewardAnimation(day);
    else Log::Error("Reward view for day index: {0} not found.", day.DayIndex);
}

namespace {

/// Not in hotels that the player has left behind.
class ShowDailyBonus : public LobbyStep {
    bool IsWanted() const override {
        // The order matters: the hotel is asked about only once progress is ready. Either the last
        // hotel or the actual one is enough.
        return !locks.IsLocked("DailyBonusWindow") && switchboard.IsFeatureAllowed("DailyBonus") && bonus.IsBonusAvailable() &&
               progress.IsReady() && (hotels.IsLastHotelInCore() || hotels.CurrentHotelIsActualCoreHotel());
    }
    Task<> Show() override { return windows.ShowWindowCoroutine<DailyBonusWindow>("lobby"); }
    DailyBonusController& bonus = Inject();
    ProgressControllerFacade& progress = Inject();
    LocksController& locks = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    RegionAndHotelProgressInfo& hotels = Inject();
};
const LobbySteps<ShowDailyBonus> generator;

}

}
