/*
 * Counts the living blockers, so that the end of an inner one doesn't unlock the pointer.
 */
#include "ui/windows/InterfaceBlocker.h"
#include "engine/ui/Pointer.h"

namespace velmora {

InterfaceBlocker::InterfaceBlocker() {
    ++living;
    pointer.SetLocked(true);
}

InterfaceBlocker::~InterfaceBlocker() {
    if (--living == 0) pointer.SetLocked(false);
}

}
