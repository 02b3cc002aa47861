#pragma once
#include "core/settings/IAgreement.h"
#include "engine/object/Inject.h"

namespace velmora {

class Assets;
class PolicyServer;
class Preferences;

/// The policy that comes with the game, in assets/Configs/Agreement.json; the device remembers which one was accepted.
class LocalAgreement : public Object, public IAgreement {
public:
    Task<Agreement> ShouldShowAgreementAsync() override;
    void ReportAccepted(bool withAdvertising) override;
    void RejectPolicy() override;
    bool IsAccepted() const override;

private:
    Assets& assets = Inject();
    PolicyServer& server = Inject();
    Preferences& preferences = Inject();
    std::string version;
};

}
