/*
 * Keeps something unread until a moment on the real clock, and looks for such a mark on a node and
 * everything above it.
 */
#include "engine/ui/Unread.h"
#include "engine/object/Node.h"
#include "engine/time/Clock.h"

namespace velmora {

bool Unread::IsUnread() const { return Clock::RealNow() < unreadUntil; }
void Unread::BeginReading(double seconds) { unreadUntil = Clock::RealNow() + seconds; }

bool Unread::IsAround(const Node& node) {
    for (const Node* at = &node; at; at = at->Parent())
        if (const Ref<Unread> one = at->Get<Unread>(); one && one->IsUnread()) return true;
    return false;
}

}
