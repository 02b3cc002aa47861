#include "people/unions/windows/RatingContentManager.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<RatingContentManager>(), true);

void RatingContentManager::Describe(Fields&) {}

void RatingContentManager::UnionStateUpdateHandler() {}

}
