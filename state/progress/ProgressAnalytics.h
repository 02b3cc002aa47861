/*
 * Declares the source of the progress and purse parameters for analytics, which gathers them from
 * the progress, wallet and hotel services.
 */
#pragma once
#include "core/analytics/IProgressParameters.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class HotelActualCoinProvider;
class HotelLocationInfosFacade;
class IStateProvider;
class ProgressControllerFacade;
class SuperHardLevelController;

/// Tells analytics how far the player is.
class ProgressAnalytics : public Object, public IProgressParameters {
public:
    EventParameters ProgressParameters() override;
    // Covers the current branch only: the coins are those of the region being played, not a sum
    // over all regions.
    EventParameters PurseParameters() override;

private:
    ProgressControllerFacade& progress = Inject();
    IStateProvider& stateProvider = Inject();
    Lazy<HotelActualCoinProvider> coins = Inject();
    Lazy<HotelLocationInfosFacade> locations = Inject();
    Lazy<SuperHardLevelController> superHard = Inject();
};

}
