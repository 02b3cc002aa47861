#pragma once
#include "state/progress/ProgressControllerFacade.h"

/// Saved records of hotels and their upgrades. What is missing is logged, when the caller has a prefix for it.
namespace velmora::ProgressControllerFacadeExtension {

Shared<LocationState> TryGetLocationState(ProgressControllerFacade& progress, int region, int location, std::string_view branch);
Shared<UpgradeState> GetUpgradeState(ProgressControllerFacade& progress, std::string_view branch, int region, int location,
                                     const std::string& upgrade, std::string_view errorPrefix = "");

}
