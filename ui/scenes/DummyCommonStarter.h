#pragma once
#include "ui/scenes/CommonStarter.h"

namespace velmora {

class WindowManager;

/// For a scene that is opened without the start menu: the player's state and the windows come to life with it,
/// and only then what needs them.
class DummyCommonStarter : public CommonStarter {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    WindowManager& windows = Inject();
    std::vector<Ref<Node>> deferredActivates;
};

}
