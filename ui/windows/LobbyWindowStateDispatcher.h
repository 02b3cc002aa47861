#pragma once
#include "engine/object/Component.h"

namespace velmora {

class WindowBackgroundController;

/// Stands on a screen that covers the lobby whole: while it is enabled, the hotel behind it is not drawn.
class LobbyWindowStateDispatcher : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    WindowBackgroundController& windowBackground = Inject();
};

}
