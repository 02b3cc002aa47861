#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <string>
#include <vector>

namespace velmora {

class Assets;
class Fields;
class Http;

class IConnectionTester {
public:
    virtual ~IConnectionTester() = default;
    virtual bool HasLink() const = 0;   // as far as the device can tell
    virtual Task<bool> TestConnectionAsync() = 0;
};

/// Asks hosts for an echo and servers for a page. assets/Configs/ConnectionTargets.json names them; where it names none, a link is enough.
class ConnectionTester : public Object, public IConnectionTester {
public:
    ConnectionTester();
    bool HasLink() const override;
    Task<bool> TestConnectionAsync() override;

private:
    /// Asked in turn, beginning with the one that answered last.
    struct Targets {
        std::vector<std::string> addresses;
        std::size_t current = 0;
        bool hasAnswered = false;
    };
    enum Way { Echo, Page };

    Task<bool> TestAll(Way way);
    Task<bool> Test(Way way, std::string address);

    Assets& assets = Inject();
    Http& http = Inject();
    Targets targets[2];
};

}
