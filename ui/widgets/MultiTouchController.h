#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Pointer;

/// Two fingers do something only while nobody is against it.
class MultiTouchController : public Object {
public:
    bool IsMultiTouchEnabled() const { return disableMultiTouchHolders.empty(); }
    void DisableMultiTouchFrom(const Ref<Object>& holder);
    /// However often it was against it.
    void ResumeMultiTouchFrom(const Ref<Object>& holder);

private:
    void CheckMultiTouchEnabled(const Object& from);

    Pointer& pointer = Inject();
    std::vector<Ref<Object>> disableMultiTouchHolders;
};

/// Is against it while it is shown.
class MultiTouchDisableComponent : public Component {
protected:
    void OnEnable() override { multiTouchController.DisableMultiTouchFrom(this); }
    void OnDisable() override { multiTouchController.ResumeMultiTouchFrom(this); }

private:
    MultiTouchController& multiTouchController = Inject();
};

}
