#pragma once
#include <string>

namespace velmora {

/// The device's own list of what its user has achieved in games.
class IGameServicesPlatform {
public:
    virtual ~IGameServicesPlatform() = default;
    /// From 0 to 1. It never goes back there.
    virtual void SetAchievementProgress(const std::string& id, float progress, const std::string& name) = 0;
};

}
