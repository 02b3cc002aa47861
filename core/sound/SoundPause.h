#pragma once
#include "engine/object/Component.h"

namespace velmora {

struct Game_Paused;

/// While the game is paused, some clips that its node and those below it play fade away.
class SoundPause : public Component {
public:
    void Describe(Fields& f) override;

    float changeDuration = 0.3f;
    std::vector<std::string> pausableSounds;   // names of clips

protected:
    void OnCreate() override;

private:
    void OnGamePause(const Game_Paused& event);
    Task<> DoPause(bool isPaused);

    AnyTask running;
    std::vector<AnyTask> volumeChanges;
};

}
