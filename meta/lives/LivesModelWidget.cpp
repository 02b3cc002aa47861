/*
 * Instantiates the component template for the plate with an event's lives.
 */
#include "meta/lives/LivesModelWidget.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<LivesModelWidget>;
}
