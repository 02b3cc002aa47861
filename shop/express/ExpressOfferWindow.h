#pragma once
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ExpressOffersController;
class LocationDataProvider;
class PurchaseButton;
class PurchasingAnalyticsController;
class Text;
class Texts;

/// All about the express of the hotel where the player is: how fast it is and what comes with it, or that it flies already.
class ExpressOfferJournalCard : public Component {
public:
    void Describe(Fields& f) override;
    /// Only while there is one. The sources are for the statistics.
    void Set(const std::string& purchaseSource, const std::string& source);

private:
    Ref<Text> tabHotelName, tabAmount, purchasableDesc, purchasedDesc, crystalsAmountText;
    Ref<Node> purchasablePage, purchasedPage;   // one of them shows
    Ref<PurchaseButton> purchaseButton;

    ExpressOffersController& express = Inject();
    PurchasingAnalyticsController& analytics = Inject();
    LocationDataProvider& locations = Inject();
    Texts& texts = Inject();
};

/// Sells a plane to the hotel where the player is.
class ExpressOfferWindow : public WindowController {
public:
    void Setup(std::string source);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnPurchased() { Hide(true); }   // the reward has a window of its own

    Ref<ExpressOfferJournalCard> card;
};

/// Opens that window in the lobby, when somebody has called for it.
class ExpressOfferRequirableActivity : public RequiredStep {
public:
    bool IsWanted() const override;
    /// Above whatever is open.
    void ShowNow(std::string source);

private:
    Task<> Activity() override;

    Lazy<ExpressOffersController> express = Inject();
};

}
