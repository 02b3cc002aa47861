#pragma once
#include "engine/object/Component.h"

namespace velmora {

class LivesController;

/// Its node tells that a life is lost, and is seen only when that is true.
class LifeLooseController : public Component {
protected:
    void OnEnable() override;

private:
    LivesController& lives = Inject();
};

}
