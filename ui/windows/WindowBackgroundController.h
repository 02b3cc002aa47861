#pragma once
#include "core/SceneSingleton.h"

namespace velmora {

class BoundedCamera;
class WindowManager;

/// A hotel that a window covers whole is not drawn.
class WindowBackgroundController : public Object {
public:
    WindowBackgroundController();

private:
    void UpdateBackgroundState();

    WindowManager& windows = Inject();
    SceneSingleton<BoundedCamera> hotel;
};

}
