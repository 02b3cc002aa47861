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
};

/// Asks servers for a page, one after the other, beginning with the one that answered last.
/// assets/Configs/ConnectionTargets.json names them; where it names none, a link is enough.
class ConnectionTester : public Object, public IConnectionTester {
public:
    ConnectionTester();
    bool HasLink() const override;
    Task<bool> TestConnectionAsync() override;

private:
    Assets& assets = Inject();
    Http& http = Inject();
    std::vector<std::string> pages;
    std::size_t current = 0;
};

}
