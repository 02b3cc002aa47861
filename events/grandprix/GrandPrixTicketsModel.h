#pragma once
#include "hotels/events/EventHotel.h"
#include "meta/lives/LivesWalletController.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class BuffController;
class GrandPrixServerDataModel;
struct Buff_HadSet;
struct ExitToCore;
struct GrandPrixConfigDataSet;

/// The house of the race.
class GrandPrixHotel : public EventHotel {
public:
    explicit GrandPrixHotel(GrandPrixServerDataModel& race = Inject());
    bool HasPresents() const override;
    bool ShowRules() override;
};

struct TicketsWalletController : LivesWalletController {
    TicketsWalletController() : LivesWalletController("GrandPrixTicket") {}
};

ENUM(TicketsCountState, Zero, Some, Max);

/// Each evening of the race takes a ticket, won or lost. The first one is free until it is won.
class GrandPrixTicketsModel : public EventHotelLives {
public:
    explicit GrandPrixTicketsModel(GrandPrixHotel& hotel = Inject(), TicketsWalletController& wallet = Inject(),
                                   ApplicationConfig<GrandPrixConfigDataSet>& settings = Inject());

    TicketsCountState CountState() const;
    /// Some have, since the player drove home.
    bool HaveComeBack() const;

    std::string Tooltips() const override { return "Tooltips/GrandPrixTickets"; }
    bool IsWorthBuying() const override { return !IsMaxLives(); }
    std::string ShopTitle() const override;
    std::string ShopText() const override { return "Tooltips/GrandPrixTicket"; }

protected:
    LivesProfile Saved() const override;
    /// As long as nobody knows whether there is a race, all stays as it is.
    std::string CurrentEventId() const override;
    bool IsGivenBackForWin() const override { return false; }
    /// Two buffs make room for more.
    int GetRestoreLivesCountThreshold() const override;
    WalletFlowMessage LiveConsumedOnLevelStartFlowMsg() const override { return {"grandprix_levelstart", "ticket_consumed"}; }
    WalletFlowMessage RestoreLivesOnTournamentStartedMsg() const override { return {"grand_prix_tickets_model", "tournament_started"}; }
    WalletFlowMessage RestoreLivesOnTournamentFinishedMsg() const override { return {"grand_prix_tickets_model", "grand_prix_finished"}; }

private:
    void OnBuffSet(const Buff_HadSet& buff);
    void OnDriveHome();

    GrandPrixServerDataModel& race = Inject();
    const GrandPrixConfigDataSet& settings;
    BuffController& buffs = Inject();
    TicketsCountState stateAfterVisit{};
};

}
