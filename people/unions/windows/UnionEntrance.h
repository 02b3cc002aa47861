#pragma once
#include "people/unions/UnionRecords.h"
#include "ui/widgets/ServerPress.h"

namespace velmora {

class UnionController;
class UnionsTournamentController;
class WindowManager;

/// The player's way into a union and out of his own. It looks at the union anew and tells him why not.
class UnionEntrance : public Object {
public:
    /// Joins an open one, asks a closed one, or takes back what he has asked it. False: all is as it was.
    Task<bool> Join(Ref<Node> place, Union wanted);
    Task<bool> Leave(Ref<Node> place);
    /// Another player, into the player's own union.
    Task<> Invite(Ref<Node> place, std::string playerId);
    bool MayEnter(const Union& wanted);   // tells why not
    /// Asks a member whether he really gives up his own.
    Task<bool> AgreesToLeave();

private:
    Task<bool> JoinAsItIsNow(Union wanted);

    ServerPress press;
    ToastNotificationsModel& toasts = Inject();
    UnionController& unions = Inject();
    UnionsTournamentController& tournament = Inject();
    WindowManager& windows = Inject();
};

}
