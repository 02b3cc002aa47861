#pragma once

namespace velmora {

/// The frame loop's side of nodes and components.
class NodeHooks {
public:
    static void Start();
    static void Update();
    static void LateUpdate();
    static void Destroy();

private:
    friend class Component;
    struct Running;
    static Running updating, lateUpdating;
};

}
