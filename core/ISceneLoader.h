#pragma once
#include "engine/task/Task.h"
#include <string>

namespace velmora {

/// Where everyone asks for another scene.
class ISceneLoader {
public:
    virtual ~ISceneLoader() = default;
    virtual bool LoadingInProgress() const = 0;
    /// Ends when the scene is in place.
    virtual Task<> LoadScene(std::string name) = 0;
};

}
