/*
 * Declares the windows where stamps are spent, the ticket is bought and the logbook is explained.
 * The shop for stamps fills its pool with lots and rests after each purchase that a lot reports.
 * The ticket window is driven by TicketWindow, whose questions it answers from the logbook in
 * play.
 */
#pragma once
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "shop/TicketWindow.h"
#include "ui/widgets/PooledObjectsCollection.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class GivingOutAwardsController;
class ResourceFlyingController;
class SimpleRewardWidget;

/// Something for stamps.
class ExpeditionBattlePassTokenShopLot : public Component {
public:
    void Describe(Fields& f) override;
    void Initialize(const ExpeditionBattlePassTokenShopLotData& data);
    // Called only after the purchase went through, so a listener may take the lot as paid.
    CallbackList<> OnBought;

protected:
    void OnCreate() override;

private:
    void Buy();

    // Set by Initialize, which has to come before the first tap: Buy pays and shows what stands
    // here.
    ExpeditionBattlePassTokenShopLotData lotData;
    Ref<SimpleRewardWidget> itemWidget;
    Ref<Button> buyButton;
    Ref<Text> price;
    ExpeditionBattlePassController& logbooks = Inject();
    ResourceFlyingController& flying = Inject();
};

/// Sells for stamps.
class ExpeditionBattlePassTokenShopWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Rest() { BeginReading(0.5); }   // two quick taps buy one thing

    Ref<ExpeditionBattlePassTokenShopLot> shopLotViewSample;
    PooledObjectsCollection<ExpeditionBattlePassTokenShopLot> shopItems;
    ExpeditionBattlePassController& logbooks = Inject();
};

/// Sells the ticket for the logbook's upper row.
class ExpeditionBattlePassTicketShopWindow : public TicketWindow {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    // Asked anew at each call, since another logbook may be in play by then.
    Pass& Road() const override { return logbooks.InPlay(); }
    std::string OfferId() const override;
    CashData Goods() const override;
    std::vector<BattlePassGoldenTicketSlotsType> Slots() const override;
    std::optional<ItemVisualData> SpecialSlot(BattlePassGoldenTicketSlotsType kind) const override;
    bool IsOver() const override { return !logbooks.IsActive(); }
    void OnTicket() override;
    // Counts both rows and also marks already taken, where Goods keeps to the untaken paid ones.
    int Brings(std::string_view item) const;

    Ref<Text> maxEnergyText, energyDiscountText, tokensText;   // only where it brings some
    GivingOutAwardsController& awards = Inject();
    ExpeditionBattlePassController& logbooks = Inject();
};

/// How stamps, presents and what follows them hang together, in three pictures.
class ExpeditionBattlePassMainInfoWindow : public TournamentInfoWindow {
public:
    // The pages differ between a road that ends in a chest and one that leads on to the next
    // island.
    void Setup();
};
/// The same of the chest.
class ExpeditionBattlePassChestInfoWindow : public TournamentInfoWindow {
public:
    void Setup() { TournamentInfoWindow::Setup("ExpeditionBattlePassChest"); }
};

}
