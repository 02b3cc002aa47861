/*
 * Keeps a list of holders that object to multi-touch and, after each change of it, sets the
 * pointer's flag to whether the list is empty. A holder is also read for the log, so it must not
 * be null.
 */
#include "ui/widgets/MultiTouchController.h"
#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/object/ClassName.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"

namespace velmora {

static const Installer multiTouch("MultiTouchController", [](Container& c) { c.Single<MultiTouchController>(); });
template struct Components<MultiTouchDisableComponent>;

void MultiTouchController::DisableMultiTouchFrom(const Ref<Object>& holder) {
    disableMultiTouchHolders.push_back(holder);
    CheckMultiTouchEnabled(*holder);
}

void MultiTouchController::ResumeMultiTouchFrom(const Ref<Object>& holder) {
    std::erase(disableMultiTouchHolders, holder);
    CheckMultiTouchEnabled(*holder);
}

void MultiTouchController::CheckMultiTouchEnabled(const Object& from) {
    // The exchange sets the flag and yields its old value, so a second holder changes nothing and
    // writes no log line.
    const bool isEnabled = IsMultiTouchEnabled(), wasEnabled = std::exchange(pointer.isMultiTouchEnabled, isEnabled);
    if (isEnabled == wasEnabled) return;
    Log::Info("[MultiTouchController] CheckMultiTouchEnabled: from={0}; lastStatus={1}; newStatus={2};", ClassName(from), wasEnabled,
              isEnabled);
}

}
