/*
 * Shows or hides the sign of a lost life whenever it is enabled, as IOwnLives::Here() says or,
 * where there is none, the LivesController.
 */
#include "level/windows/LifeLooseController.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "state/wallet/LivesController.h"
#include "ui/lobby/IOwnLives.h"

namespace velmora {

template struct Components<LifeLooseController>;

void LifeLooseController::Describe(Fields& f) { f(FIELDS(heart)); }

// Read before OnEnable writes to the same box, or a node hidden once would stay floating for good.
void LifeLooseController::OnCreate() { isFloating = node->box.isFloating; }

void LifeLooseController::OnEnable() {
    const IOwnLives* own = IOwnLives::Here();
    const bool isAtStake = own ? own->IsLiveAtStake() : lives.IsLiveAtStake();
    node->alpha = isAtStake ? 1 : 0;
    node->box.isFloating = isFloating || !isAtStake;   // unseen, it takes no room in a row
    heart->box.sprite = own ? own->Picture() : "pictures/icons/heart-broken";
}

}
