#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "meta/rewards/Pass.h"

namespace velmora {

class AnalyticsController;
class Button;
class EventLobby;
class GivingOutAwardsController;
class Image;
class PassRoadView;
class PrettyTimer;
class Text;
class WindowManager;
class WorldCruiseBlock;
class WorldCruiseFacade;
class WorldCruiseTicketOffers;

/// The cruise's own lobby: the sea in which the ship is, and its buoys with presents.
class WorldCruiseLobbyWindow : public Component {
public:
    void Describe(Fields& f) override;

    /// The ship has not come as far as the player, or presents wait.
    bool HasNews() const;
    /// Pays what is ready, lets the ship drive there, and shows what came.
    Task<> PlayMoveShipAnim();
    PassRoadView& Road() const { return *road; }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    struct Gain {
        int mark;
        PassLine line;
        CashData reward;
    };
    void Refresh();
    void InitView();
    void InitTicketSlot();
    Task<> ShowGained(std::vector<Gain> gained);
    void OnAdWanted(int mark, PassLine line) { Run(Watch(mark, line)); }
    Task<> Watch(int mark, PassLine line);
    void OnShipPressed();
    void OnTicketPressed();
    void OnExitPressed();

    Ref<Node> background;   // the port's view is made here
    Ref<Text> portName;
    Ref<PrettyTimer> timer;
    Ref<PassRoadView> road;
    Ref<Button> ship, mapButton, purchaseTicketButton, exitButton;
    Ref<Node> ticketSlotRoot, saleObject;
    Ref<Text> saleText;
    Ref<Image> ticketImage;

    WorldCruiseBlock* block = nullptr;   // that is shown
    WorldCruiseFacade& cruise = Inject();
    WorldCruiseTicketOffers& tickets = Inject();
    AnalyticsController& analytics = Inject();
    GivingOutAwardsController& awards = Inject();
    EventLobby& eventLobby = Inject();
    WindowManager& windows = Inject();
};

}
