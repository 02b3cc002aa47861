#pragma once
#include "engine/object/Component.h"

namespace velmora {

class WindowController;
class WindowManager;

/// A scene's own windows, which are opened there in place of the usual ones:
/// `"components": {"InitialWindows": {"initial": ["#festiveQuitWindow"]}}`.
class InitialWindows : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    std::vector<Ref<WindowController>> initial;
    WindowManager& windows = Inject();
};

}
