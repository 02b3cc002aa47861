#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

/// Gives memory back: after some levels, which are more the more of it there is, when a hotel is left, and when the system asks for it.
class UnusedResourcesCleaner : public Object {
public:
    explicit UnusedResourcesCleaner(int megabytes);
    UnusedResourcesCleaner();

    /// Whoever keeps what nobody uses lets go of it.
    CallbackList<> OnCleanMemory;

private:
    void OnLevelEnd();
    void CleanMemory();

    const int maxLevelsBetweenCleaning;
    int endedLevelsCount = 0;
};

}
