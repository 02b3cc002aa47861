#pragma once
#include "core/StateController.h"
#include "core/analytics/EventParameters.h"
#include "core/files/PersistentDataProvider.h"

namespace velmora {

class ProgressControllerFacade;
class TechAnalyticsSender;
struct PurchaseStarted;
struct PurchasingError;
struct State_AppFocus;
struct Window_Hide;

/// How far the purchase has come that is under way.
struct PurchasingAnalyticsPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "PurchasingTechAnalytics";
    static constexpr int LocalVersion = 1;
    OrderedMap<std::string, OrderedMap<std::string, std::string>> techEventSerializableParamsDict;
    void Describe(Fields& f) { f(FIELDS(techEventSerializableParamsDict)); }
};

/// Tells how a purchase went, "purchasing_audit": also one during which the game ended, at the next start.
class PurchasingTechAnalyticsController : public StateControllerBase {
public:
    PurchasingTechAnalyticsController();

private:
    void OnPurchaseStarted(const PurchaseStarted& event);
    void OnAppFocus(const State_AppFocus& event);
    void OnPayoutsCredited();
    void OnPurchaseFinished();
    void OnPurchasingError(const PurchasingError& event);
    void OnWindowHide(const Window_Hide& event);

    void Add(const std::string& name, const TextArgument& value);
    void SendEvent();

    PersistentDataProvider<PurchasingAnalyticsPersistentData>& saved = Inject();
    TechAnalyticsSender& sender = Inject();
    ProgressControllerFacade& progress = Inject();
};

}
