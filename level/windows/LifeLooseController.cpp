#include "level/windows/LifeLooseController.h"
#include "engine/ui/ComponentTypes.h"
#include "state/wallet/LivesController.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<LifeLooseController>(), true);

void LifeLooseController::OnEnable() { node->alpha = lives.IsLiveAtStake() ? 1 : 0; }

}
