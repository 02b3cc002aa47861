#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <optional>
#include <string>

namespace velmora {

class CloudAccount;

/// Keeps saves outside this device, one for each account.
class ISaveServer {
public:
    virtual ~ISaveServer() = default;
    virtual bool IsAvailable() const = 0;
    /// Nothing when it has none yet. Throws when that can't be told: then nobody may decide anything.
    virtual Task<std::optional<std::string>> Get(const CloudAccount& account) = 0;
    /// Throws when it was not taken; the old one still stands then.
    virtual Task<> Put(const CloudAccount& account, std::string save) = 0;

    /// Where the player finds it himself. Empty: nowhere.
    virtual std::string PlaceOf(const CloudAccount& account) const { return {}; }
    /// The small world that belongs to the save: without it his league, his club and the prizes that wait would stay behind.
    virtual Task<std::optional<std::string>> GetWorld(const CloudAccount& account) = 0;
    virtual Task<> PutWorld(const CloudAccount& account, std::string world) = 0;

    /// None: the cloud sleeps.
    static ISaveServer* FirstOf(const All<ISaveServer>& servers) {
        for (ISaveServer& server : servers)
            if (server.IsAvailable()) return &server;
        return nullptr;
    }
};

}
