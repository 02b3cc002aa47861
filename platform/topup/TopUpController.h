/*
 * Declares the controller that lists the website's packs and shows the way to them. Its
 * constructor asks for the remote switch and IsFeatureActive later reads the answer, so no tile is
 * added before the switch is on.
 */
#pragma once
#include "core/settings/RemoteSwitch.h"
#include "shop/OfferKind.h"
#include "shop/OfferTiles.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class AnalyticsController;
class ConditionProvider;
class NetworkController;
class PelkTopUpPaymentController;
struct BuildConfigsSettings;
struct TopUpDataSet;

/// The packs of the maker's website, and the way there. A build without its address has no such way.
class TopUpController : public Object, public OfferKind, public IOfferTiles {
public:
    TopUpController() { remote.Ask(); }
    bool IsFeatureActive();

    std::string_view KindName() const override { return ToText(OfferType::TopUpOffer); }
    void List(std::vector<Offer>& offers) override;
    void AddTiles(std::vector<OfferTile>& tiles) override;

private:
    void OpenHub();

    RemoteSwitch remote{"TopUpRemoteConfig"};
    // Starts false with each new object; the first IsFeatureActive call that finds the conditions
    // met sets it.
    bool isFeatureUnlocked = false;   // for good
    ApplicationConfig<TopUpDataSet>& config = Inject();
    BuildConfigsSettings& build = Inject();
    ConditionProvider& conditions = Inject();
    NetworkController& network = Inject();
    AnalyticsController& analytics = Inject();
    WindowManager& windows = Inject();
    PelkTopUpPaymentController& payments = Inject();
};

}
