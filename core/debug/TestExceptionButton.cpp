/*
 * Counts presses down in the log, 4, 3, 2, 1, and throws out of the click callback at the fifth.
 */
#include "core/debug/TestExceptionButton.h"
#include "engine/Log.h"
#include "engine/ui/ComponentTypes.h"
#include <stdexcept>

namespace velmora {

template struct Components<TestExceptionButton>;

void TestExceptionButton::OnCreate() { Listen<&TestExceptionButton::OnPressed>(OnClick); }

void TestExceptionButton::OnPressed() {
    constexpr int clicksNeeded = 5;
    if (++clicks < clicksNeeded) return Log::Info("{0}", clicksNeeded - clicks);
    // Reset before the throw, so that the next round takes five presses again.
    clicks = 0;
    Log::Info("Going to throw test exception");
    throw std::runtime_error("Test exception!");
}

}
