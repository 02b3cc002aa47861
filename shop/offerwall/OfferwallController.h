#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/task/Task.h"
#include <string>

namespace velmora {

class AnalyticsController;
class IConcentratedDevelopment;
class Ticker;
class WalletController;
class WindowManager;

/// A wall of other companies' tasks, which pay crystals.
class IOfferwallController {
public:
    virtual ~IOfferwallController() = default;
    virtual bool OfferwallIsOn() const = 0;
    virtual Task<> ShowOfferWall(std::string source) = 0;
};

/// Nobody brings such tasks to this machine, so players have no offerwall. Testers can turn one on that pays at once.
class OfferwallControllerStub : public Object, public IOfferwallController {
public:
    bool OfferwallIsOn() const override;   // in the lobby only
    Task<> ShowOfferWall(std::string source) override;

private:
    AnalyticsController& analytics = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    Ticker& ticker = Inject();
    WalletController& wallet = Inject();
    Lazy<WindowManager> windows = Inject();
};

}
