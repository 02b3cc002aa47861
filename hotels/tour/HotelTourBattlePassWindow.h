#pragma once
#include "meta/rewards/Pass.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class GivingOutAwardsController;
class HotelTour;
class HotelTourFacade;
class PassRoadView;
class Text;

/// The road of a hotel's tour. A car drives along it with each won level, and the presents that it comes to are handed out.
class HotelTourBattlePassWindowView : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Task<> Follow();
    Task<> Explain();
    Task<> HandOut();
    Task<> DriveAway();
    void Refresh();
    Task<> Watch(int mark);
    void OnAdWanted(int mark, PassLine) { Run(Watch(mark)); }
    bool IsInFront() const;

    Ref<PassRoadView> road;
    Ref<Text> title;
    Ref<Node> car;                 // on the road's rider
    Ref<Button> buyTicketBtn;      // as long as there is none
    Ref<Node> ticketNoVidsState;   // it also saves him films
    HotelTour* tour = nullptr;
    bool isExplained = false;   // since it was made, as far as that was possible
    HotelTourFacade& tours = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

}
