/*
 * Gives derived controllers their debug name, taken from the object itself.
 */
#include "core/StateController.h"
#include "engine/object/ClassName.h"

namespace velmora {

std::string_view StateControllerBase::DebugName() const { return ClassName(*this); }

}
