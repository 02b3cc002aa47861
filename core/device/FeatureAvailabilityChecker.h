#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <map>
#include <string>

namespace velmora {

class IRemoteSettingsProvider;

/// Whether the remote settings allow or lock something by its name, or by that of its group.
class FeatureAvailabilityChecker : public Object {
public:
    FeatureAvailabilityChecker();
    Task<bool> GetAvailabilityStatusAsync(std::string name, bool otherwise);
    /// Each of the two may lock it. The other answer is for when neither is mentioned.
    Task<bool> GetAvailabilityStatusAsync(std::string name, std::string group, bool otherwise);

private:
    Task<> ReadNames();
    Task<> AddNames(std::string listKey, bool isAllowed);
    void Add(std::string_view names, bool isAllowed);

    All<IRemoteSettingsProvider> providers = Inject();
    std::map<std::string, bool, std::less<>> configuredNames;   // true: allowed
    Task<> reading;
};

}
