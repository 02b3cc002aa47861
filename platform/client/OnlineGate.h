#pragma once
#include "core/settings/RemoteSwitch.h"
#include "state/progress/LevelId.h"
#include <functional>

namespace velmora {

class BundlesController;
class IAgreement;
class OnlineGate;
class ProgressControllerFacade;

struct OnlineGateRow {
    std::string key;                        // of its remote setting: {"Enabled": true, "UIEnabled": true}
    std::function<LevelId()> unlockLevel;   // in the core hotels, as the configuration has it
    std::string group = "";                 // the content that it shows, if any
    OnlineGate* standsOn = nullptr;         // another feature without which there is none of this one
};

/// When a feature that needs the game's server works, and when the player may see it. While the gate is closed all stays as it is:
/// only one that is off, because its setting has come and says so, may forget anything.
///
///     OnlineGate gate{{.key = "ZAD_Unions", .unlockLevel = [this] { return config.DataSet().unlockLevel; }, .group = "unions"}};
class OnlineGate : public Object {
public:
    explicit OnlineGate(OnlineGateRow feature);

    bool Works() const { return works; }
    bool Shows() const { return shows; }
    bool IsOff() const { return isOff; }
    /// What has to change before it shows, for testers; empty when it does.
    std::string_view WhyClosed() const;
    CallbackList<> OnChanged;   // one of these answers

private:
    Task<> Ask();
    void Check();
    std::string_view WhyIdle() const;
    bool MayShow();
    bool IsContentHere();

    const OnlineGateRow row;
    RemoteSwitch remote, server{"ZAD_Auth"};
    bool isUIEnabled = true;
    bool works = false, shows = false, isOff = false, isContentHere = false;
    Task<> fetching;
    IAgreement& agreement = Inject();
    ProgressControllerFacade& progress = Inject();
    Lazy<BundlesController> bundles = Inject();
};

}
