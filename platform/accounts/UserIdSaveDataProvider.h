#pragma once
#include "core/StateController.h"
#include <string>

namespace velmora {

class AnalyticsController;
class IStateProvider;
class Preferences;

/// The number by which support knows a player. It is drawn once and travels with his save.
class UserIdSaveDataProvider : public StateControllerBase {
public:
    void PostLoad() override;
    const std::string& UserId() const { return userId; }   // empty until the state has loaded

private:
    std::string userId;
    IStateProvider& state = Inject();
    Preferences& preferences = Inject();
    AnalyticsController& analytics = Inject();
};

}
