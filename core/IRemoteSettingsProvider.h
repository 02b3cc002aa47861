#pragma once
#include "engine/object/Callbacks.h"
#include "engine/record/Enum.h"
#include "engine/task/Task.h"
#include <string>
#include <vector>

namespace velmora {

ENUM(InitStatus, Failed = -1, InProgress, Success);

/// Named texts with which the game is tuned from outside. Who asks before they have come waits.
/// An empty text means that nothing was said: keep what you have.
///
///     if (TryParse(co_await remoteSettings.GetStringAsync("DailyBonus"), remote)) Apply(remote);
class IRemoteSettingsProvider {
public:
    virtual ~IRemoteSettingsProvider() = default;
    virtual std::string_view SourceName() const = 0;
    virtual int SourceBasePriority() const = 0;
    virtual velmora::InitStatus InitStatus() const = 0;

    virtual Task<std::vector<std::string>> GetKeysAsync() = 0;
    virtual Task<std::string> GetStringAsync(std::string key) = 0;
    virtual Task<velmora::InitStatus> GetReadyAsync() = 0;
    virtual std::string TestingToken() const { return ""; }   // names this installation to the service

    CallbackList<> OnInitializationFinished;
};

}
