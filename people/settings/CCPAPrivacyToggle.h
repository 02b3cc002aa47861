#pragma once
#include "engine/ui/Toggle.h"

namespace velmora {

class CCPAController;

/// "Do not share my data", where players have that right.
class CCPAPrivacyToggle : public Toggle {
protected:
    void OnEnable() override;

private:
    void OnSwitched(const bool& on);
    CCPAController& privacy = Inject();
};

}
