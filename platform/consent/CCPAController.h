#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class AgeGateProvider;
class Preferences;

/// "Do not sell what you know about me": a right that players in the United States have.
class CCPAController : public Object {
public:
    bool IsCCPAAvailable() const;
    bool IsCCPAPrivacyEnabled() const;
    void SetCCPAPrivacyEnabled(bool notSharing);

private:
    AgeGateProvider& ageGate = Inject();
    Preferences& preferences = Inject();
};

}
