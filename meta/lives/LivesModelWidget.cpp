#include "meta/lives/LivesModelWidget.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<LivesModelWidget>(), true);

}
