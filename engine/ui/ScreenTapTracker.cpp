/*
 * Counts the presses that the pointer reports; a waiting task ends once the count differs from the
 * one it began with.
 */
#include "engine/ui/ScreenTapTracker.h"
#include "engine/ui/Pointer.h"

namespace velmora {

ScreenTapTracker::ScreenTapTracker() { Listen<&ScreenTapTracker::OnDown>(pointer.OnDown); }

void ScreenTapTracker::OnDown() {
    ++taps;
    Tapped();
}

Task<> ScreenTapTracker::WaitForTap() {
    co_await Until([this, before = taps] { return taps != before; });
}

}
