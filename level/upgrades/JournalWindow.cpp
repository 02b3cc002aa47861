/*
 * Runs the journal: its two pages, the list of upgrades, the rows of other features and the card
 * of the chosen upgrade. Setup settles currentId and finds the rows; OnEnable subscribes to tabs,
 * rows and game events and starts three tasks, which scroll to the choice, unpack finished
 * deliveries and explain a critical recommendation. Clicks go through SwitchItem or SwitchToRow,
 * which keep the choice to either one upgrade or one row, and call Refresh to redraw the list and
 * the card from current data.
 */
#include "level/upgrades/JournalWindow.h"
#include "core/EventManager.h"
#include "core/SceneSingleton.h"
#include "core/events/ProgressEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "level/boosters/BoosterShop.h"
#include "level/upgrades/CriticalRecommendationJournalInfoWindow.h"
#include "level/upgrades/DeliveryParcel.h"
#include "level/upgrades/JournalCard.h"
#include "level/upgrades/JournalItem.h"
#include "level/upgrades/UpgradesController.h"
#include "messages/UpgradeState.h"
#include "meta/lessons/ScreenLock.h"
#include "ui/widgets/JournalRow.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <tuple>

namespace velmora {

class ShopWindow;

static const WindowClass<JournalWindow> journalWindow;

static constexpr float listHeight = 690, rowHeight = 135;

void JournalWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(parcel, title, upgradesPage, boostersPage, upgradesTab, boostersTab, list, journalItem, cardItem, rowsAbove, rowsInList));
}

/// In the shop's order; what is not for sale yet comes last.
std::vector<UpgradeShop::Item> JournalWindow::Items() {
    std::vector<UpgradeShop::Item> items = shop.Items();
    std::erase_if(items, [](const UpgradeShop::Item& item) { return item.Data().Hidden; });
    // False sorts before true, so a locked thing with shop order 1 still follows an unlocked one
    // with 9.
    std::ranges::sort(items, {}, [](const UpgradeShop::Item& item) { return std::pair(item.IsJournalLocked(), item.Data().ShopOrder); });
    return items;
}

/// Of what is finished nobody needs to be told.
static const UpgradeShop::Item& NextToCome(const std::vector<UpgradeShop::Item>& items) {
    // Prefers what is unfinished, then what can be bought now, then the lowest unlock level of the
    // next tier. The list must not be empty, and the result refers into it.
    return *std::ranges::min_element(items, {}, [](const UpgradeShop::Item& item) {
        return std::tuple(item.Tier() >= item.LastTier(), !item.CanBuyNext(), item.Next().UnlocksAtLevel);
    });
}

void JournalWindow::Setup(std::string recommendedUpgradeId, JournalWindowPageType page) {
    ShowPage(page);
    // OnEnable subscribes only to the rows found by then, so this has to come first.
    if (rows.empty()) rows = node->FindAll<JournalRow>();
    currentId = std::move(recommendedUpgradeId);
    if (currentId.empty()) currentId = recommendations.RecommendedUpgradeId();
    const std::vector<UpgradeShop::Item> items = Items();
    // An id that is not among the listed items, such as that of a hidden one, gives way to the
    // next upgrade to come.
    if (!items.empty() && std::ranges::find(items, currentId, &UpgradeShop::Item::Id) == items.end()) currentId = NextToCome(items).Id();
    journalItem->SetActive(false);
    Select({});
    cardItem->SetActive(!items.empty());
    Refresh();
}

void JournalWindow::ShowPage(JournalWindowPageType page) {
    activePageType = page;
    const bool isShop = page == JournalWindowPageType::BoostersShop;
    upgradesPage->SetActive(!isShop);
    boostersPage->SetActive(isShop);
    upgradesTab->SetSkin(isShop ? "card" : "orange");
    boostersTab->SetSkin(isShop ? "orange" : "card");
    title->SetTerm(isShop ? "Windows/Journal/Boosters" : "Windows/Journal/Title");
}

/// One page needs no tab.
void JournalWindow::RefreshTabs() {
    for (const Ref<Button>& tab : {upgradesTab, boostersTab}) tab->SetActive(boosterShop.IsFeatureEnabled());
}

void JournalWindow::OnEnable() {
    Listen<&JournalWindow::ShowUpgrades>(upgradesTab->OnClick);
    Listen<&JournalWindow::ShowBoosters>(boostersTab->OnClick);
    Listen<&JournalWindow::RefreshTabs>(boosterShop.DataChanged);
    RefreshTabs();
    for (const Ref<JournalRow>& row : rows) {
        Listen<&JournalWindow::SwitchToRow>(row->OnSelect);
        Listen<&JournalWindow::Refresh>(row->OnChanged);
    }
    Listen<State_Loaded, &JournalWindow::Refresh>();
    Listen<Upgrades_DeliveryLaunched, &JournalWindow::Refresh>();
    Listen<Upgrades_UpgradeDelivered, &JournalWindow::Refresh>();
    Listen<Upgrades_UpgradeTierChange, &JournalWindow::Refresh>();
    Listen<ExpressOfferPurchased, &JournalWindow::Refresh>();
    Run(ScrollToCurrent());
    Run(UnpackDeliveries());
    Run(ExplainCriticalRecommendation());
}

/// Once on each device, unless a lesson explains the journal itself.
Task<> JournalWindow::ExplainCriticalRecommendation() {
    // The advice is read after this wait, so it is the one that holds when the window is seen.
    co_await Until([this] { return windowManager.IsWindowOpenedAndShown(Kind()); });
    const auto advice = recommendations.RecommendationInfo();
    const bool isCritical = advice && advice->RecommendationType == RecommendationType::Critical;
    if (!isCritical || recommendations.IsCriticalRecommendationWindowShown() || ScreenLock::IsAny()) co_return;
    windowManager.ShowWindow<CriticalRecommendationJournalInfoWindow>("journal");
}

Task<> JournalWindow::ScrollToCurrent() {
    // Until the layout has given the list a height, there is nothing to scroll within.
    co_await Until([this] { return list->node->rect.h > 0; });
    const std::vector<UpgradeShop::Item> items = Items();
    list->ScrollTo(int(std::ranges::find(items, currentId, &UpgradeShop::Item::Id) - items.begin()));
}

void JournalWindow::SwitchItem(const std::string& id) {
    currentId = id;
    Select({});
    cardItem->SetActive(true);
    Refresh();
    const std::vector<UpgradeShop::Item> items = Items();
    // Refresh comes before this, so the node is looked up in a list that was built from current
    // items.
    const Ref<Node> chosen = list->ItemAt(int(std::ranges::find(items, currentId, &UpgradeShop::Item::Id) - items.begin()));
    // If the list has no node at that position, neither the scroll nor the event follows.
    if (!chosen) return;
    ScrollHelper::CentredOnChildByTime(*list->node, *chosen, 0.3f);
    EventManager::Fire(Journal_ItemSwitched{chosen->Get<JournalItem>()});
}

void JournalWindow::SwitchToRow(const Ref<JournalRow>& row) {
    // With the id cleared, Refresh marks no upgrade as chosen, which leaves the row as the only
    // selection.
    currentId.clear();
    cardItem->SetActive(false);
    Select(row);
    Refresh();
}

void JournalWindow::Select(const Ref<JournalRow>& row) {
    // An empty reference matches no row, so Select({}) clears the selection.
    for (const Ref<JournalRow>& each : rows) each->SetSelected(each == row);
}

/// One that is gone shows no card either.
void JournalWindow::PlaceRows() {
    int above = 0, inList = 0;
    for (const Ref<JournalRow>& row : rows) {
        const JournalRow::Place place = row->Refresh();
        row->SetActive(place != JournalRow::Place::None);
        if (place == JournalRow::Place::None) {
            row->SetSelected(false);
            continue;
        }
        const Ref<Node>& column = place == JournalRow::Place::AboveList ? rowsAbove : rowsInList;
        // A row that is already in its column stays where it is.
        if (row->node->Parent() != &*column) row->node->SetParent(*column);
        ++(place == JournalRow::Place::AboveList ? above : inList);
    }
    rowsInList->SetActive(inList > 0);
    // Each row above takes its height from the list: with two of them, 690 - 2 * 135 = 420 is
    // left.
    list->node->box.maxHeight = listHeight - float(above) * rowHeight;
    list->SetHeader(inList > 0 ? rowsInList : Ref<Node>());
}

void JournalWindow::Refresh() {
    // Comes first, because the rows decide the list's height and header before it is filled.
    PlaceRows();
    std::vector<UpgradeShop::Item> items = Items();
    const RecommendationInfo advised = recommendations.RecommendationInfo().value_or(RecommendationInfo());
    // The items and the advice are captured by value, so the callback does not depend on locals of
    // this method.
    list->Show<JournalItem>(int(items.size()), *journalItem, [this, items, advised](JournalItem& copy, int index) {
        const UpgradeShop::Item& item = items[index];
        const UpgradeState* saved = shop.GetUpgradeData(item.Id());
        copy.Set(item, saved && upgrades.IsOnItsWay(*saved),
                 item.Id() == advised.UpgradeId ? advised.RecommendationType : RecommendationType::None, item.Id() == currentId);
        Listen<&JournalWindow::SwitchItem>(copy.OnSelect);
    });
    cardItem->SetCard(currentId);
}

Task<> JournalWindow::UnpackDeliveries() {
    while (true) {
        // Both conditions are checked anew after each unpacking, so deliveries that finish while
        // the window stays open are unpacked too.
        co_await Until([this] { return windowManager.IsWindowOpenedAndShown(Kind()) && upgrades.HasFinishedUpgrades(); });
        co_await deliveries.Unpack(parcel);
    }
}

}
