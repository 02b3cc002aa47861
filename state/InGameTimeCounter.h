#pragma once
#include "core/StateController.h"
#include "state/configs/AnalyticsInfoDataSet.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class AnalyticsController;
class IStateProvider;
class Ticker;

/// How long the player has played in all, in seconds of real time.
class InGameTimeCounter : public StateControllerBase {
public:
    void PostLoad() override;

private:
    void Count();

    IStateProvider& stateProvider = Inject();
    Ticker& ticker = Inject();
    AnalyticsController& analyticsController = Inject();
    ApplicationConfig<AnalyticsInfoDataSet>& analyticsConfig = Inject();
};

}
