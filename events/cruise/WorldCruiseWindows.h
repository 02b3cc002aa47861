#pragma once
#include "shop/TicketWindow.h"
#include "state/wallet/CashData.h"
#include "ui/widgets/PooledObjectsCollection.h"
#include "ui/windows/AgreeWindowBase.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class GivingOutAwardsController;
class PrettyTimer;
class TournamentPresentBubbleSummoner;
class WorldCruiseFacade;
class WorldCruisePersistentDataProvider;
class WorldCruiseTicketOffers;

/// A sea on the chart: how far the player came in it, how long it lasts, and its ticket.
class WorldCruiseCommonBlockView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(int number);
    const Ref<Node>& Harbour() const { return harbour; }   // where the ship lies

protected:
    void OnCreate() override;

private:
    void OnPurchaseTicket();
    std::string Description() const;

    Ref<Image> picture;
    Ref<Text> nameText, progressText, descriptionText, saleText;
    Ref<Node> activityIndicator, harbour, boughtTicketButton, inactiveTicketButton, saleObject;
    Ref<PrettyTimer> timerText;
    Ref<Button> purchaseTicketButton;
    int number = 0;
    WorldCruiseFacade& cruise = Inject();
    WorldCruiseTicketOffers& tickets = Inject();
    WindowManager& windows = Inject();
};

/// The present for the whole cruise, and a place for each ticket below it.
class WorldCruisePremiumBlockView : public Component {
public:
    void Describe(Fields& f) override;
    void UpdateView();
    /// A ticket that was bought lights up.
    Task<> PlayChangeProgressBarAnim(int number);
    Task<> PlayReceivedMainRewardAnim();

private:
    Ref<Node> activeGift, inactiveGift;
    Ref<Text> descriptionText, ticketsProgressText;
    std::vector<Ref<Image>> ticketsSlots;   // one is enough: it is copied
    Ref<TournamentPresentBubbleSummoner> rewardsTooltip;
    PooledObjectsCollection<Image> slots;
    WorldCruiseFacade& cruise = Inject();
};

/// The chart of the cruise. The ship sails on it from sea to sea.
class WorldCruiseMainWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void OnCruiseEnded() { ForceHide(); }
    void OnLateUpdate() override;
    Task<> Play();

    Ref<Node> ship;
    std::vector<Ref<WorldCruiseCommonBlockView>> commonBlocksViewData;   // one is enough: it is copied
    Ref<WorldCruisePremiumBlockView> premiumBlockView;
    PooledObjectsCollection<WorldCruiseCommonBlockView> blocks;
    float shipAt = 0;   // between the seas
    WorldCruiseFacade& cruise = Inject();
    WorldCruisePersistentDataProvider& seen = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

/// Sells the ticket of one sea. From the one where the ship is on, unless it was told another.
class WorldCruisePurchaseTicketWindow : public TicketWindow {
public:
    void Setup(int block) { number = block; }
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDisable() override { number = -1; }

private:
    Pass& Road() const override;
    std::string OfferId() const override;
    CashData Goods() const override;
    bool IsOver() const override;
    void OnTicket() override;
    CashData Besides() const;

    Ref<Image> ticketImage;
    Ref<Text> portName, descriptionText, saleText;
    Ref<Node> saleObject;
    int number = -1;
    CashData besides;   // what is sold with the ticket
    WorldCruiseFacade& cruise = Inject();
    WorldCruiseTicketOffers& tickets = Inject();
    GivingOutAwardsController& awards = Inject();
};

/// The rules, in three pictures.
class WorldCruiseRulesWindow : public TournamentInfoWindow {
public:
    void Setup() { TournamentInfoWindow::Setup("WorldCruise"); }
};

/// The ship leaves a sea. Its words depend on whether the player had the ticket.
class WorldCruiseEndBlockWindow : public AgreeWindowBase {
public:
    void Setup(int number, bool hasTicket);
    void Describe(Fields& f) override;

private:
    Ref<Text> portName, farewellText;
    Ref<Node> hasTicketText, noTicketText;
    WorldCruiseFacade& cruise = Inject();
};
/// With all its presents.
class WorldCruiseWinWindow : public WorldCruiseEndBlockWindow {};
class WorldCruiseLoseWindow : public WorldCruiseEndBlockWindow {};

}
