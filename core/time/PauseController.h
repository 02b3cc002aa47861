#pragma once
#include "core/StateController.h"

namespace velmora {

/// Stops the game's time as long as anyone wants it to stand still.
class PauseController : public StateControllerBase {
public:
    bool IsPaused() const { return !holders.empty(); }
    void PauseBy(Object& holder);
    void UnpauseBy(Object& holder);   // however often it has paused
    void UnpauseAll();

    bool Autopause = false;   // the player was elsewhere: nobody has asked for the pause window

private:
    void End(bool wasPaused);

    std::vector<Ref<Object>> holders;
};

}
