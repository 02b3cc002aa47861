#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class StateSaveBlockHolder;

/// Lets a tester try things without saving them. Each start of the game saves again.
class DebugStateSaveBlockController : public Object {
public:
    bool IsLocked() const { return isLocked; }
    void SetLocked(bool locked);

private:
    StateSaveBlockHolder& saveBlocks = Inject();
    bool isLocked = false;
};

}
