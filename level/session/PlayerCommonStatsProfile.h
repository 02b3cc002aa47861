#pragma once
#include "engine/object/Inject.h"
#include <string>

namespace velmora {

class IStateProvider;

/// Small facts about the player that many features ask for.
class IPlayerCommonStatsProfile {
public:
    virtual ~IPlayerCommonStatsProfile() = default;
    /// Levels that were lost in a location since the last win there.
    virtual int GetFailCount(const std::string& location) const = 0;
    virtual void SetFailCount(const std::string& location, int value) = 0;
};

class PlayerCommonStatsProfile : public IPlayerCommonStatsProfile {
public:
    int GetFailCount(const std::string& location) const override;
    void SetFailCount(const std::string& location, int value) override;

private:
    IStateProvider& stateProvider = Inject();
};

}
