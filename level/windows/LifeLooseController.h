#pragma once
#include "engine/object/Component.h"

namespace velmora {

class LivesController;

/// Its node tells that a life is lost, and is seen only when that is true. Where levels cost something else, that is what is lost.
class LifeLooseController : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Ref<Node> heart;
    bool isFloating = false;   // as the template has it
    LivesController& lives = Inject();
};

}
