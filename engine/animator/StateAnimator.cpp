/*
 * Reads and writes the integer parameter "state" of the animator it refers to; the value lives in
 * the animator and nowhere here.
 */
#include "engine/animator/StateAnimator.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<StateAnimator>;

static constexpr AnimatorName StateAnimHash = "state";

void StateAnimator::Describe(Fields& f) { f(FIELDS(animator)); }
int StateAnimator::GetState() const { return animator->GetInt(StateAnimHash); }
void StateAnimator::SetState(int value) { animator->SetInt(StateAnimHash, value); }

}
