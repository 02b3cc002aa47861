#include "level/windows/LifeLooseController.h"
#include "engine/ui/ComponentTypes.h"
#include "state/wallet/LivesController.h"

namespace velmora {

template struct Components<LifeLooseController>;

void LifeLooseController::OnEnable() { node->alpha = lives.IsLiveAtStake() ? 1 : 0; }

}
