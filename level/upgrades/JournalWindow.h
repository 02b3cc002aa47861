/*
 * Declares the journal window, which lists the hotel's upgrades together with a card for the
 * chosen one, and has a second page for boosters. Setup chooses the page and the upgrade;
 * afterwards clicks, rows of other features and game events lead to Refresh, which rebuilds the
 * list and the card from current data.
 */
#pragma once
#include "level/upgrades/UpgradeShop.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class BoosterShopEnabledDataProvider;
class DeliveryParcel;
class JournalCard;
class JournalItem;
class JournalRow;
class RecommendationController;
class ScrollList;
class ShowDeliveries;
class Text;
class UpgradesController;

ENUM(JournalWindowPageType, None, Upgrades, BoostersShop);

/// The hotel's things, and what makes them better. A second page sells boosters.
class JournalWindow : public WindowController {
public:
    /// Opens at this upgrade, else at the one that is advised.
    void Setup(std::string recommendedUpgradeId = "", JournalWindowPageType page = JournalWindowPageType::Upgrades);
    void Describe(Fields& f) override;
    JournalWindowPageType ActivePageType() const { return activePageType; }

protected:
    void OnEnable() override;

private:
    void ShowPage(JournalWindowPageType page);
    void ShowUpgrades() { ShowPage(JournalWindowPageType::Upgrades); }
    void ShowBoosters() { ShowPage(JournalWindowPageType::BoostersShop); }
    void RefreshTabs();
    // The list is filled in this order, so an index into the result is also a position in the
    // list.
    std::vector<UpgradeShop::Item> Items();
    void SwitchItem(const std::string& id);
    // Leaves no upgrade chosen and hides the card.
    void SwitchToRow(const Ref<JournalRow>& row);
    // An empty reference deselects all rows.
    void Select(const Ref<JournalRow>& row);
    void PlaceRows();
    void Refresh();
    Task<> ScrollToCurrent();
    Task<> UnpackDeliveries();
    Task<> ExplainCriticalRecommendation();

    UpgradeShop& shop = Inject();
    UpgradesController& upgrades = Inject();
    RecommendationController& recommendations = Inject();
    ShowDeliveries& deliveries = Inject();
    BoosterShopEnabledDataProvider& boosterShop = Inject();
    WindowManager& windowManager = Inject();

    // The chosen upgrade; empty while a row is selected instead.
    std::string currentId;
    JournalWindowPageType activePageType{};
    Ref<Text> title;
    Ref<Node> upgradesPage, boostersPage;
    Ref<Button> upgradesTab, boostersTab;
    Ref<ScrollList> list;
    // The pattern from which the list makes its entries; Setup hides it.
    Ref<JournalItem> journalItem;
    Ref<JournalCard> cardItem;
    Ref<DeliveryParcel> parcel;
    Ref<Node> rowsAbove, rowsInList;   // of other features
    std::vector<Ref<JournalRow>> rows;
};

}
