#pragma once
#include "core/ISceneLoader.h"
#include "engine/object/Inject.h"

namespace velmora {

/// Begins the game anew when something asks for it.
class EventHelper : public Object {
public:
    EventHelper();

private:
    void OnReload() { scenes->LoadScene("RestartScene"); }

    Lazy<ISceneLoader> scenes = Inject();
};

}
