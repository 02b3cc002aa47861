#pragma once
#include "core/StateController.h"
#include "engine/task/Task.h"

namespace velmora {

/// Stops the game's time as long as anyone wants it to stand still who is still there.
class PauseController : public StateControllerBase {
public:
    bool IsPaused() const { return !holders.empty(); }
    void PauseBy(Object& holder);
    void UnpauseBy(Object& holder);   // however often it has paused
    void UnpauseAll();

    bool Autopause = false;   // the player was elsewhere: nobody has asked for the pause window

private:
    void End(bool wasPaused);
    Task<> EndWithHolders();

    std::vector<Ref<Object>> holders;
    Task<> watching;
};

}
