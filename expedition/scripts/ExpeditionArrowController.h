#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/task/Task.h"
#include <set>
#include <vector>

namespace velmora {

class IslandStage;
class Node;
class ToastNotificationsModel;
struct Thing;
struct Tutor_Tapped;

struct ShowArrowArgs {
    bool NeedBlockOtherObjects = false;
    float AutoHideTimer = -1;   // seconds; below 0: until somebody taps there
};

/// Points at things of the island that is on the screen, and says which of all can be tapped.
class ExpeditionArrowController : public Object {
public:
    /// Gives what was tapped. Null: its time is over, something else is pointed at now, or there is nothing to point at.
    Task<const Thing*> Point(std::vector<const Thing*> at, ShowArrowArgs args = {});
    void HideAllArrows() { ++request; }
    bool IsShowArrows() const { return isShown; }

    void SetLockMapObjectsState(bool isLocked, std::vector<const Thing*> but = {});
    void ChangeMapObjectBlockedState(const Thing& thing, bool isBlocked);
    bool IsLockSelectableMapObject(const Thing& thing) const;
    void UnlockAll();

private:
    void Tell();

    bool isLocked = false, isShown = false;
    std::set<const Thing*> allowed;   // while all others are locked
    std::set<const Thing*> blocked;   // in any case
    int request = 0;
    IslandStage& stage = Inject();
};

}
