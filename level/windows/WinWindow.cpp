/*
 * Shows the coins of a won level and counts them up share by share on a wheel counter, while coins
 * fly to the purse. Setup must come before the window is shown, as it fills the sums the counting
 * reads. HandleWindowShown then starts PlayReward, which ends in Finish. Skip, an early Continue
 * and a doubling ad cut that flow short and settle the rest through Count. Two values tie this
 * together: counted, the coins already sent off, and shown, what the wheels display at the moment.
 */
#include "level/windows/WinWindow.h"
#include "core/events/PurchaseEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchEventTrigger.h"
#include "level/early/EarlyLevelCompletionTutorialController.h"
#include "level/goals/ObjectivesController.h"
#include "level/hud/ObjectiveIcon.h"
#include "level/windows/WinWindowObjectivesTooltip.h"
#include "shop/ads/AdButtons.h"
#include "shop/ads/AdsGiveRewardController.h"
#include "shop/interstitial/InterstitialAdsController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/ItemIds.h"
#include "ui/external/ExternalWidgets.h"
#include "ui/widgets/BalancePlates.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"
#include <algorithm>

namespace velmora {

static const WindowClass<WinWindow> win;
template struct Components<WinWindowCounterObjective, WinWindowGoldCounter, WinWindowGoldDigit>;

using enum ObjectiveType;
// The order in which shares appear and take their places in counterObjectives.
static const ObjectiveType shares[] = {Gold, EarlyCompletionGold, Likes, Smile, MatchKey, NoExpire, NoTrash, NoBanished};
static constexpr float coinsTime = 2, shareTime = 0.5f;

/// What was earned and what was given for an early end are counted together as long as either alone.
static float TimeToCount(ObjectiveType type, const OrderedMap<ObjectiveType, int>& earned) {
    const float gold = float(earned.Get(Gold, 0)), early = float(earned.Get(EarlyCompletionGold, 0));
    if (type != Gold && type != EarlyCompletionGold) return shareTime;
    // With 34 gold and 58 early, gold gets 2 * 34 / 92, about 0.74 seconds, and early the other
    // 1.26. With 10 and 190 gold's 0.1 is raised to 0.5, which leaves 1.5. Without gold nothing is
    // divided, and early has the full two seconds.
    const float ofGold = gold > 0 ? std::max(coinsTime * gold / (gold + early), early > 0 ? shareTime : coinsTime) : 0;
    return type == Gold ? ofGold : coinsTime - ofGold;
}

void WinWindowGoldDigit::Describe(Fields& f) { f(FIELDS(digit, following)); }

// The second argument is how far the wheel has turned, from 0 towards 1. At 0.25 the digit stands
// at -0.25 heights and the following one at 0.75, so the two stay one height apart.
void WinWindowGoldDigit::Turn(int shown, float next) {
    const float height = node->box.size.y;
    digit->SetText(Format("{0}", shown));
    // After 9 comes 0.
    following->SetText(Format("{0}", (shown + 1) % 10));
    following->SetActive(next > 0);
    digit->node->position.y = -height * next;
    following->node->position.y = height * (1 - next);
}

void WinWindowGoldCounter::Describe(Fields& f) { f(FIELDS(slots)); }

// Limits a value to what the wheels can show: three slots give 0 to 999.
int WinWindowGoldCounter::GetExactCounterValue(int value) const {
    int most = 1;
    for (std::size_t i = 0; i < slots.size(); ++i) most *= 10;
    return std::clamp(value, 0, most - 1);
}

void WinWindowGoldCounter::Init(int sum) {
    int left = GetExactCounterValue(sum);
    // Goes from the rightmost wheel to the left and drops a digit each time, which hides leading
    // zeros: 34 on three wheels hides the first. The last wheel stays even for 0. Since the final
    // sum is passed in, a count up to 120 starts as 000.
    for (std::size_t i = slots.size(); i-- > 0; left /= 10) slots[i]->SetActive(left > 0 || i + 1 == slots.size());
}

/// A wheel turns with the one to its right while that one goes from nine to nought.
void WinWindowGoldCounter::SetCurrentValue(float value) {
    const int whole = GetExactCounterValue(int(value));
    // At the highest value there is no next number to turn to, so the fraction is dropped and the
    // wheels rest at 999.
    const float part = whole < GetExactCounterValue(whole + 1) ? value - float(whole) : 0;
    int unit = 1;
    // At 129.4 the next whole number is 130. It divides by 1 and by 10, so units and tens both
    // turn by 0.4, while the hundreds stand still.
    for (std::size_t i = slots.size(); i-- > 0; unit *= 10) slots[i]->Turn(whole / unit % 10, (whole + 1) % unit == 0 ? part : 0);
}

void WinWindowCounterObjective::Describe(Fields& f) { f(FIELDS(objectiveIcon, coinsCount, coin)); }

void WinWindowCounterObjective::Show(ObjectiveType type, int coins) {
    objectiveIcon->SetType(type);
    coin->SetActive(type != Gold);
    coinsCount->SetText(Format("+{0}", coins));
    SetActive(true);
    Tween::Punch(node, 0.25f, 0.4f).Play();
}

void WinWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(softHeader, hardHeader, superHardHeader, softHeaderText, hardHeaderText, coinsTarget, goldCounter, objectivesTooltip,
             tooltipTouchEventTrigger, x2Marker, counterObjectives, continueButton, skipperButton, showAdsButton, externalWidgets));
}

void WinWindow::Setup(OrderedMap<ObjectiveType, int> earnedCoins, LevelInfo level) {
    earnedCoinsDict = std::move(earnedCoins);
    const bool isSuperHard = level.IsSuperHard();
    // Super hard counts as hard in what follows: the sum, the marker, the title text and the ad
    // button.
    isHardLevel = level.IsHard || isSuperHard;
    totalEarnedCoins = ObjectivesController::GetLevelWinTotalCoins(earnedCoinsDict, isHardLevel);
    const bool hasHardLook = isHardLevel && level.IsLinear();
    superHardHeader->SetActive(isSuperHard);
    softHeader->SetActive(level.IsLinear() && !isHardLevel);
    hardHeader->SetActive(hasHardLook);
    x2Marker->SetActive(isHardLevel);
    (isHardLevel ? hardHeaderText : softHeaderText)
        ->SetTerm("Windows/RedesignUX/WinLvL/Title/Text1", {{"LEVEL", level.GetLevelId().level + 1}});
    // What an earlier showing left retained goes first, so that just this sum is held back.
    coinsTarget->ClearRetained();
    coinsTarget->Retain(totalEarnedCoins);   // they are in the purse already, and still to fly there
    isDoubled = false;
    coinsTarget->SetActive(!level.IsGrandPrix);   // nobody buys anything there
    // A hard level shows its own x2, so doubling by an ad is kept for the others, and a sum of
    // zero has nothing to double.
    showAdsButton->SetActiveExternal(!isHardLevel && !level.IsGrandPrix && totalEarnedCoins > 0);
    goldCounter->Init(totalEarnedCoins);
    goldCounter->SetCurrentValue(0);
    objectivesTooltip->Init(earnedCoinsDict, objectives.ScoreObjective);
    counted = 0;
    shown = 0;
    for (const auto& each : counterObjectives) each->SetActive(false);
}

void WinWindow::OnEnable() {
    Listen<&WinWindow::Continue>(continueButton->OnClick);
    Listen<&WinWindow::Skip>(skipperButton->OnClick);
    Listen<&WinWindow::Explain>(tooltipTouchEventTrigger->PointerClickEvent);
    Listen<&WinWindow::OnAdButton>(showAdsButton->OnClick);
    Listen<&WinWindow::OnRewarded>();
    const bool isExplained = earlyEndTutorial.IsAwaitingWinWindow();   // its lesson tells what is counted
    // Both buttons are active while the coins are counted, so Continue can be pressed early. With
    // the lesson pending both are hidden, and Finish brings back the continue button alone.
    for (const Ref<Button>& each : {continueButton, skipperButton}) each->SetActive(!isExplained);
}

void WinWindow::OnDisable() {
    // The flow and the tween run independently, so both must be ended, or one would go on changing
    // a closed window.
    flow.Stop();
    counting.Kill();
}

// The task is kept so that Skip and OnDisable can stop it.
void WinWindow::HandleWindowShown() { flow = PlayReward(); }

Task<> WinWindow::PlayReward() {
    co_await RealSeconds(1);
    std::size_t place = 0;
    for (ObjectiveType type : shares) {
        const int coins = earnedCoinsDict.Get(type, 0);
        // The place moves on just for shares that are shown, so the visible ones stand without
        // gaps.
        if (coins < 1 || place >= counterObjectives.size()) continue;
        counterObjectives[place++]->Show(type, coins);
        co_await RealSeconds(0.7);
        const float seconds = TimeToCount(type, earnedCoinsDict);
        Count(coins, seconds);
        co_await RealSeconds(seconds);
    }
    // On a hard level the total can exceed the sum of the shares. If these make 129 and the total
    // is 258, the other 129 are counted here, together with the x2 marker.
    if (isHardLevel && totalEarnedCoins > counted) {
        Tween::Punch(x2Marker, 0.4f, 0.5f).Play();
        co_await RealSeconds(1);
        Count(totalEarnedCoins - counted, 0.8f);
        co_await RealSeconds(0.8);
    }
    co_await Finish();
}

void WinWindow::Count(int coins, float seconds) {
    // The target moves at once, while the tween starts from the value now on the wheels. A count
    // cut short by the next one therefore loses nothing: the new tween covers the rest as well.
    counted += coins;
    counting.Kill();
    // The callback holds a Ref and tests it, because the window may be gone when the tween next
    // calls.
    counting = Tween::Value(shown, float(counted), seconds, [window = Ref<WinWindow>(this)](float value) {
                   if (!window) return;
                   window->shown = value;
                   window->goldCounter->SetCurrentValue(value);
               }).For(this);
    counting.Play();
    // Retained coins are let go in the same portions in which they fly.
    coinsTarget->Release(coins);
    flying.Launch(ItemIds::CurrentRegionCoinId, coins, Layout::OnScreen(*goldCounter->node).Centre(),
                  {progress.CurrentProgress().Id(), true});
}

void WinWindow::Skip() {
    // An active skipper button means that the count is not finished. Finish hides it, so a second
    // call ends here.
    if (!skipperButton->node->IsActiveSelf()) return;
    // Must stop before the rest is counted, or PlayReward would go on to add its remaining shares
    // on top.
    flow.Stop();
    externalWidgets->SkipAll();
    std::size_t place = 0;
    for (ObjectiveType type : shares)
        if (const int coins = earnedCoinsDict.Get(type, 0); coins >= 1 && place < counterObjectives.size())
            counterObjectives[place++]->Show(type, coins);
    // If 92 of 129 are counted, the other 37 follow in one go.
    if (totalEarnedCoins > counted) Count(totalEarnedCoins - counted, 0.3f);
    if (isHardLevel) Tween::Punch(x2Marker, 0.4f, 0.5f).Play();
    Finish();
}

Task<> WinWindow::Finish() {
    // Hidden before the wait for the lesson: from here on Skip does nothing, and Continue closes
    // the window instead of hurrying the count.
    skipperButton->SetActive(false);
    co_await earlyEndTutorial.TryPlayInWinWindowAsync(objectivesTooltip);
    continueButton->SetActive(true);
    Tween::Punch(continueButton->node, 0.12f, 0.4f).Play();
}

void WinWindow::OnAdButton() { ads.DoublePoints(totalEarnedCoins); }

/// They are paid in a moment, and still to be shown.
void WinWindow::OnRewarded(const Ads_RewardedEvent& event) {
    // Other kinds of ads drop out before the mark is touched. The exchange tests and sets it in
    // one step, so a repeated event does not show the doubling twice.
    if (event.Type != AdTypes::DoublingPoints || std::exchange(isDoubled, true)) return;
    showAdsButton->SetActiveExternal(false);
    coinsTarget->Retain(totalEarnedCoins);
    Run(Double());
}

Task<> WinWindow::Double() {
    // The plain sum has to be on the wheels before it is doubled. The pause after it outlasts the
    // short count that Skip starts.
    Skip();
    co_await RealSeconds(0.8);
    x2Marker->SetActive(true);
    Tween::Punch(x2Marker, 0.4f, 0.5f).Play();
    co_await RealSeconds(0.6);
    // The doubled sum may need one more wheel: 64 becomes 128.
    goldCounter->Init(2 * totalEarnedCoins);
    Count(totalEarnedCoins, 1);
}

/// All coins come first, and what else is shown for them. Who has them doubled meanwhile stays.
Task<> WinWindow::CountAndContinue() {
    Skip();
    co_await RealSeconds(0.8);
    WindowManager& windows = Inject();
    // Another window on top holds this back until it is gone. An ad watched in that time sets
    // isDoubled, and the player then has to press Continue again.
    co_await Until([this, &windows] { return windows.CurrentWindow() == Ref<WindowController>(this); });
    if (!isDoubled) Continue();
}

void WinWindow::Continue() {
    // During the count a press just hurries it. CountAndContinue calls this method again once
    // Finish has hidden the skipper button, and the second call gets past this line.
    if (skipperButton->node->IsActiveSelf()) return void(Run(CountAndContinue()));
    interstitials.Require(true);
    Hide();
}
void WinWindow::Explain() {
    // While the lesson is pending, Finish hands it the tooltip, so a tap must not open it.
    if (!earlyEndTutorial.IsAwaitingWinWindow()) objectivesTooltip->Show();
}

std::function<void()> WinWindow::CreateCommand() {
    // The lesson is checked when the command is made, not when it runs. A command made while it is
    // pending stays without effect.
    if (earlyEndTutorial.IsAwaitingWinWindow()) return [] {};
    return [this] { Continue(); };
}

// Four of the eight shares, 129 coins in all, so the samples also pass over shares that are
// missing.
static OrderedMap<ObjectiveType, int> SomeCoins() {
    OrderedMap<ObjectiveType, int> coins;
    coins[ObjectiveType::Gold] = 34;
    coins[ObjectiveType::EarlyCompletionGold] = 58;
    coins[ObjectiveType::Likes] = 12;
    coins[ObjectiveType::NoTrash] = 25;
    return coins;
}
// The same coins at three difficulties, to compare headers and totals.
static const WindowSample<WinWindow> won("won", SomeCoins(), LevelInfo{.LevelId = "0-0-003"}),
    wonHard("hard", SomeCoins(), LevelInfo{.LevelId = "0-0-004", .IsHard = true}),
    wonSuperHard("super hard", SomeCoins(), LevelInfo{.LevelId = "0-0-006", .LevelType = LevelType::SuperHard});

}
