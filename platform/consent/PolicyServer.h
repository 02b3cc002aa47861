#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/task/Task.h"
#include <string>

namespace velmora {

class NetworkController;
class Preferences;
struct BuildConfigsSettings;
struct HttpResponse;

/// The publisher's server, which wants to hear who has agreed to the policy, and knows when there is a newer one.
/// A build without its address sends nothing.
class PolicyServer : public Object {
public:
    PolicyServer() { Follow(); }

    /// The player has agreed, or has taken it back. The server is told until it has heard, also after a restart.
    void Decide(bool isAccepted);
    /// Since the player agreed there is a newer policy.
    bool IsOutdated() const;

private:
    void Follow();
    Task<> TalkToServer();
    Task<bool> UploadToServer();
    Task<bool> CheckNewPolicy();
    std::string Token(std::int64_t time) const;

    BuildConfigsSettings& build = Inject();
    NetworkController& network = Inject();
    Preferences& preferences = Inject();
    Task<> following;
};

}
