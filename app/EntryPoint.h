#pragma once
#include "ui/scenes/CommonStarter.h"

namespace velmora {

class DependenciesOfOptionalFeatures;

/// The start menu's scene: with it begin the game's state and its music.
class EntryPoint : public CommonStarter {
    void OnStart() override;

    DependenciesOfOptionalFeatures& optionalFeatures = Inject();
    static inline bool initialized = false;   // in this run, however often the menu is shown
};

}
