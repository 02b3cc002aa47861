/*
 * Shows the row of presents in a window and the television's button in the lobby or on the map.
 * Setup builds the items from the controller's marks. Watching an ad changes the controller, whose
 * StateRefreshed brings control to OnRefreshed, and from there GiveWhatIsOpen hands over the open
 * presents one by one while the window is locked. The widget classes choose between the two
 * televisions by isUniqueHotel. At the end, a lobby step reopens the window for presents left from
 * an earlier time.
 */
#include "shop/television/TelevisorWindow.h"
#include "core/events/PurchaseEvents.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/ads/AdButtons.h"
#include "shop/television/TelevisorController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/items/ItemWidget.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/TimeLabels.h"
#include "ui/windows/Prompts.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<TelevisorWindow> televisorWindow;
static const WindowClass<UniqueHotelTVWindow> uniqueHotelTVWindow;
template struct Components<TelevisorWidgetController, TelevisorWidgetScript>;

void TelevisorWindowProgressBarItem::Describe(Fields& f) { f(FIELDS(item, checkMark, glow)); }

/// What is in the chest shows at a tap.
void TelevisorWindowProgressBarItem::InitItem(const TrackMark& mark, bool isChest) {
    UICashDataProvider& visuals = Inject();
    std::vector<ItemVisualData> items = visuals.GetItemsVisualData(mark.reward);
    // A reward without visuals leaves the item as the sample has it.
    if (items.empty()) return;
    ItemVisualData shown = items[0];
    if (isChest) {
        shown = {.SpriteBig = "pictures/bank/chest", .SpriteSmall = "pictures/bank/chest"};
        // The contents move inside the chest's own visual, so the picture gives nothing away until
        // it is tapped.
        shown.InnerItems = std::make_shared<ItemsVisualData>(ItemsVisualData{.Visuals = std::move(items)});
    }
    item->SetItemVisualData(shown);
}

void TelevisorWindowProgressBarItem::SetState(bool isReceived) {
    checkMark->SetActive(isReceived);
    item->node->alpha = isReceived ? 0.5f : 1;
}

void TelevisorWindowProgressBarItem::StartRewardAnimations() {
    const ItemVisualData& given = item->VisualData();
    // What can't fly to a balance plays the item's own effect.
    if (!flying.Launch(given.ItemName, given.ItemCount, Layout::OnScreen(*node).Centre())) item->VisualizeRewarding();
    Tween::Punch(node, 0.3f, 0.4f).Play();
}

void TelevisorWindowBase::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(progressBar, itemSample, chestSample, itemsRoot, showAdButton, infoText));
}

void TelevisorWindowBase::Setup() {
    const TelevisorControllerBase& televisor = Televisor();
    // The list is emptied before the nodes are destroyed, so a repeated Setup doesn't meet dead
    // items. References that are already empty are skipped.
    for (const auto& old : std::exchange(items, {}))
        if (old) old->node->Destroy();
    itemSample->SetActive(false);
    chestSample->SetActive(false);
    int received = 0;
    for (int mark = 0; mark < televisor.MilestonesCount(); ++mark) {
        TelevisorWindowProgressBarItem& item = Templates::Copy(televisor.IsLast(mark) ? *chestSample : *itemSample, *itemsRoot);
        item.InitItem(televisor.Marks()[mark], televisor.IsLast(mark));
        item.SetState(televisor.IsReceived(mark));
        item.SetActive(true);
        items.push_back(&item);
        received += televisor.IsReceived(mark);
    }
    // An empty row gets a length of 1, since a bar of length 0 has no sensible fraction.
    progressBar->Init(float(received), float(std::max(televisor.MilestonesCount(), 1)));
    infoText->SetTerm("Advertising/Televisor2/Mon/Body", {{"amount", televisor.MilestonesCount()}});
}

void TelevisorWindowBase::OnEnable() {
    Listen<&TelevisorWindowBase::ShowAd>(showAdButton->OnClick);
    Listen<&TelevisorWindowBase::OnRefreshed>(Televisor().StateRefreshed);
    // Presents opened before the window existed sent their signal too early to be heard here.
    OnRefreshed();
}

std::function<void()> TelevisorWindowBase::CreateCommand() {
    // While presents are being given, the command does nothing, which closes one more way out
    // besides those in Lock.
    if (isLocked) return [] {};
    return WindowController::CreateCommand();
}

void TelevisorWindowBase::ShowAd() { Televisor().ShowMilestoneAd(); }

/// The chest shines when one or two films are missing.
void TelevisorWindowBase::OnRefreshed() {
    // With 5 presents and 3 open, 2 are missing and the chest shines; with 2 open, 3 are missing
    // and it doesn't.
    if (!items.empty()) items.back()->SetGlow(Televisor().MilestonesCount() - Televisor().Score() < 3);
    // Receive() fires StateRefreshed while GiveWhatIsOpen is running and so comes back here; the
    // lock keeps a second run from starting.
    if (!isLocked && Televisor().HasAvailableRewards()) Run(GiveWhatIsOpen());
}

void TelevisorWindowBase::Lock(bool locks) {
    isLocked = locks;
    HideButton->SetInteractable(!locks);
    BackgroundHide = !locks;
}

/// Nobody closes it before he has what is his: it would only open again.
Task<> TelevisorWindowBase::GiveWhatIsOpen() {
    // Unlocks at whichever point the coroutine ends, so that the player isn't shut in.
    AtEnd unlock([this] { Lock(false); });
    Lock(true);
    co_await Until([this] { return IsShown(); });
    // Goes from front to back, so the chest comes last. A present that opens further on during the
    // animations is still found by this loop.
    for (int mark = 0; mark < int(items.size()); ++mark)
        if (Televisor().IsAvailableToReceive(mark)) {
            // The bar arrives before the present is given: for mark 1 of 5 it moves to 2.
            co_await progressBar->InitAsync(float(mark + 1), float(items.size()), 0.7f);
            co_await Give(mark);
        }
}

Task<> TelevisorWindowBase::Give(int mark) {
    TelevisorControllerBase& televisor = Televisor();
    if (!televisor.IsLast(mark)) {
        // Paid before the animation starts; if nothing was paid, nothing flies.
        if (!televisor.Receive(mark)) co_return;
        items[mark]->StartRewardAnimations();
        items[mark]->SetState(true);
        co_return co_await RealSeconds(0.6);
    }
    co_await Tween::Punch(items[mark]->node, 0.4f, 0.6f).Play().Ended();
    // The reward is read before Receive, which begins a new row at the chest and replaces the
    // marks. The callback holds the controller rather than the window.
    co_await awards.GivingOutAwardAsync({.CashData = televisor.Marks()[mark].reward, .AnalyticsSource = AnalyticsSource()},
                                        [&televisor, mark] { televisor.Receive(mark); });
    // The items still show the finished row, so the window closes instead of going on with them.
    ForceHide();
}

TelevisorControllerBase& TelevisorWindow::Televisor() const { return televisor; }
TelevisorControllerBase& UniqueHotelTVWindow::Televisor() const { return televisor; }

void TelevisorWidgetScript::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(isUniqueHotel, timer, lock));
}

const TelevisorControllerBase& TelevisorWidgetScript::Shown() const {
    if (isUniqueHotel) return uniqueHotelTV;
    return televisor;
}

Task<> TelevisorWidgetScript::Answer() {
    // Asked first, as neither television can show an ad without a network.
    if (Shown().GetAdStatus() == FeatureAdStatus::NoConnection) return windows.ShowWindowCoroutine<NoInternetWindow>("televisor");
    if (isUniqueHotel) return windows.ShowWindowCoroutine<UniqueHotelTVWindow>("map");
    return windows.ShowWindowCoroutine<TelevisorWindow>("lobby");
}

// The answer is whether a present can be taken, but asking also brings the timer and the lock up
// to date. The timer is hidden when no time is left.
bool TelevisorWidgetScript::HasPresent() {
    const TelevisorControllerBase& shown = Shown();
    const TimeSpan left = shown.GetAdTimer();
    timer->SetActive(left > TimeSpan());
    timer->Set(left);
    ShowLock();
    return shown.HasAvailableRewards();
}

/// Without a network the press itself tells why.
void TelevisorWidgetScript::ShowLock() {
    using enum FeatureAdStatus;
    const TelevisorControllerBase& shown = Shown();
    const FeatureAdStatus status = shown.GetAdStatus();
    // Short rests between films don't lock the button; the timer is enough for them.
    const bool isLongRest = status == NotAvailable && shown.GetAdTimerStatus() == AdTimerStatus::Total;
    // A present that waits outweighs the reasons to lock, since taking it needs no ad. Without a
    // connection the lock shows but gets no text here, because Answer opens a window about it.
    lock->SetActive(!shown.HasAvailableRewards() && (isLongRest || status == NotLoaded || status == NoConnection));
    if (status == NotLoaded) lock->ForceUpdateText("Advertising/AdsOrder/Loading");
    else if (isLongRest) {
        Texts& texts = Inject();
        lock->ForceUpdateText("Advertising/Televisor/Timer_Tooltip", {{"amount", GetTimeInLetters(shown.GetAdTimer(), texts)}});
    } else lock->Reset();
}

void TelevisorWidgetController::Describe(Fields& f) { f(FIELDS(isUniqueHotel)); }

bool TelevisorWidgetController::IsFeatureActive() const {
    return isUniqueHotel ? uniqueHotelTV.IsFeatureEnabledAndReady() : televisor.IsFeatureEnabledAndReady();
}

Node& TelevisorWidgetController::CreateInstance() {
    return Templates::Make(isUniqueHotel ? "widgets/UniqueHotelTVWidget" : "widgets/TelevisorWidget", *node);
}

void TelevisorWidgetController::OnEnable() {
    Listen<Ads_AvailabilityChanged, &TelevisorWidgetController::CheckWidgetLoad>();
    // Availability may have changed before this began to listen.
    CheckWidgetLoad();
}

namespace {

/// A present that nobody has taken: the game ended before. Who closes the window without it is reminded at his next visit.
class TelevisorActivityGenerator : public LobbyStep {
    bool IsWanted() const override { return !reminder.isOver && televisor.IsFeatureEnabledAndReady() && televisor.HasAvailableRewards(); }
    Task<> Show() override {
        // Set before the window opens, so that closing it without taking the present doesn't bring
        // it back during this visit.
        reminder.isOver = true;
        return windows.ShowWindowCoroutine<TelevisorWindow>("lobby");
    }
    OnceAVisit reminder;
    TelevisorController& televisor = Inject();
};
const LobbySteps<TelevisorActivityGenerator> untaken;

}

}
