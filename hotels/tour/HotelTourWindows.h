#pragma once
#include "shop/RewardByAdWindow.h"
#include "shop/TicketWindow.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class HotelTour;
class HotelTourFacade;

/// The rules, in three pictures.
class HotelTourRulesWindow : public TournamentInfoWindow {
public:
    void Setup() { TournamentInfoWindow::Setup("HotelTour"); }
};

/// Sells the ticket of the hotel where the player is.
class HotelTourPurchaseTicketWindow : public TicketWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

private:
    void Show(std::string source) override;
    Pass& Road() const override;
    std::string OfferId() const override;
    CashData Goods() const override;

    Ref<Text> title;
    Ref<Node> noAds;   // free presents cost no film any more
    HotelTour* tour = nullptr;
    HotelTourFacade& tours = Inject();
};

/// Offers a free present for a film.
class HotelTourAdsRewardPopup : public RewardByAdWindow {
public:
    void Setup(int mark);

private:
    void Watch(int mark, PassLine line) override;
    std::string hotel;
    HotelTourFacade& tours = Inject();
};

}
