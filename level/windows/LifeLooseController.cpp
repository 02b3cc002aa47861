#include "level/windows/LifeLooseController.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "state/wallet/LivesController.h"
#include "ui/lobby/IOwnLives.h"

namespace velmora {

template struct Components<LifeLooseController>;

void LifeLooseController::Describe(Fields& f) { f(FIELDS(heart)); }

void LifeLooseController::OnEnable() {
    const IOwnLives* own = IOwnLives::Here();
    node->alpha = (own ? own->IsLiveAtStake() : lives.IsLiveAtStake()) ? 1 : 0;
    heart->box.sprite = own ? own->Picture() : "pictures/icons/heart-broken";
}

}
