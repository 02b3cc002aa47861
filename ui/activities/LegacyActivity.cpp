/*
 * Holds a request that Require sets, TryGetActivity reads without changing, and the step clears
 * once it has begun or ended.
 */
#include "ui/activities/LegacyActivity.h"
#include "engine/AtEnd.h"

namespace velmora {

void RequirableActivityGenerator::Require(bool cancel) {
    cancelOnTried = cancel;
    isRequired = true;
}

FocusActivity RequirableActivityGenerator::TryGetActivity() {
    if (!isRequired) return {};
    return [this] { return StartActivityInner(); };
}

Task<> RequirableActivityGenerator::StartActivityInner() {
    AtEnd answered([this] { isRequired = false; });
    if (cancelOnTried) isRequired = false;
    co_await Activity();
}

}
