#pragma once
#include "ui/activities/LobbyStep.h"

namespace velmora {

class ExpeditionBattlePassController;
class ExpeditionMapFacade;
class GivingOutAwardsController;
class MainExpedition;

/// Ends one island, pays what its logbook still holds, and opens the map, on which the next one opens.
class ShowExpeditionMap : public RequiredStep {
public:
    std::string ActivityId() const override { return "ExpeditionMapEndEventActivity"; }

protected:
    Task<> Activity() override;

private:
    Lazy<MainExpedition> main = Inject();
    Lazy<ExpeditionMapFacade> map = Inject();
    Lazy<ExpeditionBattlePassController> logbooks = Inject();
    Lazy<GivingOutAwardsController> awards = Inject();
};

}
