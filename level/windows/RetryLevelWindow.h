/*
 * Declares the window that follows a lost level and turns around one optional offer.
 * UpdateLoseOfferView brings the parts in line with that offer, ShowLoseOffer opens it, and
 * OnPayoutsCredited drops it once it is paid out.
 */
#pragma once
#include "core/SceneSingleton.h"
#include "shop/Offer.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class FtueService;
class ItemWidgetSimple;
class LevelStarter;
class LivesController;
class LoseOffersController;
class ObjectivesController;
class ObjectivesWidgetView;
class OffersController;
class ProgressControllerFacade;
class PurchasesController;
class RecommendationController;
class Text;
struct PurchasePayoutsCredited;

/// The last window of a lost level: once more, or back to the lobby.
class RetryLevelWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void SetInteractable(bool is);
    // True means that the bubble's text has been set. On false the caller must set it.
    bool ShowUpgradeAdvice();
    bool HasJournal() const;
    void ShowAdvice(const std::string& category);
    void UpdateLoseOfferView();
    void ShowLoseOffer();
    void OnPayoutsCredited(const PurchasePayoutsCredited& event);
    void Restart();
    void GoToJournal();

    Ref<Text> headerText, recommendationNotificationText;
    Ref<ObjectivesWidgetView> objectivesWidget;
    Ref<Button> restartLevelButton, goToJournalButton;
    Ref<Button> loseOfferButton;   // in place of the journal's
    Ref<Node> adviceIcon, loseOfferRewardContainer, loseOfferDiscountMarker;
    Ref<Text> loseOfferPrice, loseOfferDiscount;
    // Template for the rewards: it stays hidden itself.
    Ref<ItemWidgetSimple> loseOfferReward;
    // The copies on show, destroyed and made anew by each view update.
    std::vector<Ref<ItemWidgetSimple>> loseOfferRewards;
    // Null while there is nothing to sell. Price, discount and rewards are filled just when it is
    // set.
    OfferPtr loseOffer;
    ProgressControllerFacade& progress = Inject();
    RecommendationController& recommendations = Inject();
    FtueService& ftue = Inject();
    ObjectivesController& objectives = Inject();
    LivesController& lives = Inject();
    LoseOffersController& loseOffers = Inject();
    OffersController& offers = Inject();
    PurchasesController& purchases = Inject();
    // Can be empty, and Restart then does nothing.
    SceneSingleton<LevelStarter> starter;
};

}
