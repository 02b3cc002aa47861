/*
 * Shows the upgrades that are under way: one item for the next to arrive, and a strip with all of
 * them. Refresh is the centre. Each second and at each delivery event it reads the running timers
 * anew, sorts them, fits the number of pooled strip items to them and fills them in. A tap opens
 * the strip or goes straight to the journal; isOpen and closesAt then govern when the strip shuts
 * again.
 */
#include "level/upgrades/StatusBar.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/Ticker.h"
#include "core/utils/ListUtils.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/UpgradeSpecs.h"
#include "level/upgrades/UpgradesController.h"
#include "messages/UpgradeState.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/RoundScrollView.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <tuple>

namespace velmora {

template struct Components<StatusBar, StatusBarJournalItem>;

static constexpr double openFor = 3;   // seconds without a touch
static constexpr float openTime = 0.25f;

void StatusBarJournalItem::Describe(Fields& f) { f(FIELDS(button, icon, itemText)); }

void StatusBarJournalItem::OnCreate() { Listen<&StatusBarJournalItem::Select>(button->OnClick); }

void StatusBarJournalItem::Set(const std::string& newId, int tier, TimeSpan left) {
    id = newId;
    icon->SetSprite(GetUpgradePicture(id, tier));
    itemText->Set(left);
}

void StatusBar::Describe(Fields& f) {
    f(FIELDS(upgradesPanel, scrollViewContainer, openArrow, leftArrow, rightArrow, simpleIcon, scrollView, pool));
}

void StatusBar::OnCreate() { Listen<&StatusBar::Select>(simpleIcon->OnSelect); }

void StatusBar::OnEnable() {
    Listen<HotelInitialized, &StatusBar::Refresh>();
    Listen<OnProgressBranchSwitch, &StatusBar::Refresh>();
    Listen<Upgrades_DeliveryLaunched, &StatusBar::Refresh>();
    Listen<Upgrades_UpgradeDelivered, &StatusBar::Refresh>();
    Listen<&StatusBar::Refresh>(ticker.OnOneSecondTickUnscaled);
    Listen<&StatusBar::OnDown>(pointer.OnDown);
    Refresh();
}

void StatusBar::OnDisable() {
    opening.Kill();
    // A closing animation may be cut off here before its last call, so the state and the strip are
    // reset by hand.
    isOpen = false;
    scrollViewContainer->SetActive(false);
}

std::vector<StatusBar::Pending> StatusBar::GetPending() const {
    std::vector<Pending> pending;
    // Only upgrades whose timer runs are taken. The saved tier is the one the player has now, so
    // the next is shown: a saved 1 appears as 2.
    if (ProgressStrategy::Upgrades* saved = shop.SavedUpgrades())
        for (auto [id, upgrade] : *saved)
            if (upgrade.timer && OffTimerDataUtils::IsActive(*upgrade.timer))
                pending.push_back({upgrades.GetTimeLeft(upgrade), id, upgrade.tier + 1});
    // The id settles ties, so that two upgrades with the same time left do not swap places from
    // one refresh to the next.
    std::ranges::sort(pending, {}, [](const Pending& each) { return std::tie(each.left, each.id); });
    return pending;
}

void StatusBar::Refresh() {
    const std::vector<Pending> pending = GetPending();
    upgradesPanel->SetActive(!pending.empty());
    // Must come before Fit, which brings statused to the new number. An open strip closes when
    // something has arrived, but stays open when something is added.
    if (isOpen && pending.size() < statused.size()) CloseRoundScroll();
    Fit(pending.size());
    for (std::size_t i = 0; i < pending.size(); ++i) statused[i]->Set(pending[i].id, pending[i].tier, pending[i].left);
    if (!pending.empty()) simpleIcon->Set(pending[0].id, pending[0].tier, pending[0].left);
    openArrow->SetActive(!isOpen && pending.size() > 1);
}

void StatusBar::Fit(std::size_t count) {
    auto make = [this] {
        Node& item = pool->Get();
        scrollView->AddItem(&item);
        item.SetActive(true);
        const Ref<StatusBarJournalItem> made = item.Get<StatusBarJournalItem>();
        Listen<&StatusBar::OpenJournal>(made->OnSelect);
        return made;
    };
    // An item leaves the scroll view before it goes back to the pool; otherwise the view would
    // still hold a node that may be handed out again.
    ProvideItemsCount(statused, count, make, [this](const Ref<StatusBarJournalItem>& gone) {
        scrollView->RemoveItem(gone->node);
        ReturnToPool(*gone->node);
    });
}

void StatusBar::Select(const std::string& id) { statused.size() > 1 ? OpenRoundScroll() : OpenJournal(id); }

void StatusBar::OpenJournal(const std::string& id) { windows.ShowWindow<JournalWindow>("lobby", id); }

void StatusBar::OpenRoundScroll() {
    isOpen = true;
    closesAt = Clock::RealNow() + openFor;
    scrollViewContainer->SetActive(true);
    scrollViewContainer->alpha = 0;
    // No width but full height, so that the strip unfolds sideways.
    scrollViewContainer->scale = {0, 1};
    openArrow->SetActive(false);
    scrollView->ScrollToRight();
    opening.Replace(Sequence()
                        .Append(Tween::Scale(scrollViewContainer, 1, openTime).Ease(Ease::OutBack))
                        .Join(Tween::Fade(scrollViewContainer, 1, openTime)));
}

void StatusBar::CloseRoundScroll() {
    // Refresh, OnUpdate and OnDown may each ask for this; the exchange lets only the first
    // through, or the closing would start over.
    if (!std::exchange(isOpen, false)) return;
    opening.Replace(Sequence()
                        .Append(Tween::Scale(scrollViewContainer, {0, 1}, openTime).Ease(Ease::InBack))
                        .Join(Tween::Fade(scrollViewContainer, 0, openTime))
                        .Call([bar = Ref<StatusBar>(this)] {
                            bar->scrollViewContainer->SetActive(false);
                            // Counted when the animation ends, since items may have come or gone
                            // while it ran.
                            bar->openArrow->SetActive(bar->statused.size() > 1);
                        }));
}

void StatusBar::OnUpdate() {
    if (!isOpen) return;
    // The names cross on purpose: moving the strip to the right brings out what lies on the left,
    // so the left arrow goes with CanScrollRight.
    leftArrow->SetActive(scrollView->CanScrollRight());
    rightArrow->SetActive(scrollView->CanScrollLeft());
    // A drag pushes the deadline on before it is tested, so the strip does not shut under the
    // finger.
    if (scrollView->IsDragging()) closesAt = Clock::RealNow() + openFor;
    if (Clock::RealNow() >= closesAt) CloseRoundScroll();
}

void StatusBar::OnDown(Vec2 at) {
    if (isOpen && !Layout::OnScreen(*scrollViewContainer).Contains(at)) CloseRoundScroll();
}

}
