#pragma once
#include "engine/object/Object.h"
#include <vector>

namespace velmora {

class WindowController;
struct ComponentType;

/// Closed windows, one of each class, ready to be opened again.
class WindowsCache {
public:
    void Push(const Ref<WindowController>& window);
    Ref<WindowController> TryPop(const ComponentType& component);

private:
    std::vector<Ref<WindowController>> cached;
};

}
