#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/PointerTarget.h"
#include "level/people/Guest.h"
#include "level/stations/Interactable.h"

namespace velmora {

namespace {

/// A tap on a guest whose turn it is means the station that serves him, as one on his bubble. Else it goes to what is behind him.
class GuestTouch : public Component, public PointerTarget {
    void OnUpdate() override { node->isInteractable = bool(Station()); }
    void Press(Vec2 at) override {
        if (const Ref<Interactable> station = Station()) station->Press(at);
    }
    Ref<Interactable> Station() const {
        const Ref<Guest> guest = node->FindAbove<Guest>();
        const Ref<IOrder> order = guest ? guest->Order() : nullptr;
        if (!order || order->IsLocked() || order->State() != Order_State::SERVABLE) return {};
        const Ref<Interactable> station = order->Interactable();
        if (!station || !station->IsActive()) return {};
        const bool isBehindHim = Layout::OnScreen(*station->node).Contains(Layout::OnScreen(*node).Centre());
        return isBehindHim ? nullptr : station;
    }
};

}

template struct Components<GuestTouch>;

}
