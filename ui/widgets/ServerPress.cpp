/*
 * Guards a server question: it locks the pressed place, waits for the answer, unlocks the place
 * and shows a toast on failure.
 */
#include "ui/widgets/ServerPress.h"
#include "core/network/INetworkInfoProvider.h"
#include "engine/AtEnd.h"
#include "ui/widgets/ToastNotifications.h"

namespace velmora {

bool ServerPress::IsOnline() {
    if (network.IsNetworkReachable()) return true;
    toasts.Invoke("Televisor/Connection_Tooltip", {}, 2);
    return false;
}

Task<bool> ServerPress::Ask(Ref<Node> place, std::function<Task<bool>()> question) {
    // The lock is looked at first, so a press on a locked place brings no network toast.
    if (!place->isInteractable || !IsOnline()) co_return false;
    ToastNotificationsModel& told = toasts;   // whoever asked may be gone when the answer comes
    place->isInteractable = false;
    AtEnd answered([place] {
        // The node may have gone while the answer was awaited.
        if (place) place->isInteractable = true;
    });
    const bool isDone = co_await question();
    if (!isDone) told.InvokeUnknownError();
    co_return isDone;
}

}
