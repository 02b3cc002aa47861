#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include <functional>

namespace velmora {

class INetworkInfoProvider;
class ToastNotificationsModel;

/// A press that asks the server something. Until there is an answer nothing below the place hears another one, and the player is told
/// when there is no network or something went wrong.
///
///     if (co_await press.Ask(node, [&] { return unions.LeaveUnionAsync(); })) Hide();
class ServerPress : public Object {
public:
    Task<bool> Ask(Ref<Node> place, std::function<Task<bool>()> question);
    /// False, and he has been told.
    bool IsOnline();

private:
    INetworkInfoProvider& network = Inject();
    ToastNotificationsModel& toasts = Inject();
};

}
