#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <string>
#include <vector>

namespace velmora {

class Assets;
class Http;

class IConnectionTester {
public:
    virtual ~IConnectionTester() = default;
    virtual bool HasLink() const = 0;   // as far as the device can tell
    virtual Task<bool> TestConnectionAsync() = 0;
    /// The game's own server: whatever it answers, it is there.
    virtual void AskServer(std::string address) {}
};

/// Asks the game's server, where there is one, and then others for a page, beginning with the one that answered last.
/// assets/Configs/ConnectionTargets.json names them; where nobody is named, a link is enough.
class ConnectionTester : public Object, public IConnectionTester {
public:
    ConnectionTester();
    bool HasLink() const override;
    Task<bool> TestConnectionAsync() override;
    void AskServer(std::string address) override { server = std::move(address); }

private:
    Assets& assets = Inject();
    Http& http = Inject();
    std::string server;
    std::vector<std::string> pages;
    std::size_t current = 0;
};

}
