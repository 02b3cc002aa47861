#pragma once
#include "core/analytics/EventParameters.h"
#include "core/events/AccountEvents.h"
#include "engine/object/Inject.h"
#include "engine/object/Owned.h"
#include "engine/task/Task.h"
#include "platform/accounts/ILoginService.h"
#include <optional>
#include <vector>

namespace velmora {

namespace state {
struct PlayerState;
}
using state::PlayerState;

class AnalyticsController;
class CloudAccounts;
class IStateProvider;
class Preferences;

/// Somebody as whom the player can keep his hotel outside this device.
class CloudAccount : public Object {
public:
    struct Kind {
        std::string_view name, signUpMethod;
        std::string_view prefix;                       // of the ids that are saved
        std::string_view route;                        // of the server that keeps saves
        std::string& (*savedId)(PlayerState& state);   // under which the save was bound
        void (*tell)(AuthenticateStatus status);
        bool isSocial;   // the player signs in himself, and into one of them at a time
    };
    CloudAccount(CloudAccounts& all, const Kind& kind, ILoginService* service) : kind(kind), all(all), service(service) {}

    const Kind& kind;
    /// False when this device has no service for it: its buttons have no place then.
    bool IsAvailable() const { return service && service->IsAvailable(); }
    AuthenticateStatus Status() const { return status; }
    bool IsLogged() const { return status == AuthenticateStatus::Success; }
    const std::string& Id() const { return id; }   // as it is saved
    /// The player has signed in on this device and not out again: the next start does it for him.
    bool WasLogged() const;

    /// `source` says where, for the statistics. A second call waits for the first.
    Task<bool> TryLogin(std::string source, bool isSilent = false);
    void TryLogout();
    /// The player's picture there, a PNG; empty when he has none.
    Task<std::string> GetPicture();

private:
    Task<> LogIn(std::string source, bool isSilent);
    Task<std::optional<std::string>> Ask(bool isSilent);   // nothing: nobody has answered
    void SetStatus(AuthenticateStatus next);
    std::string WasLoggedKey() const { return std::string(kind.name) + "_was_logged"; }

    CloudAccounts& all;
    ILoginService* service;
    AuthenticateStatus status{};
    std::string id;
    Task<> running;
    Preferences& preferences = Inject();
};

/// All of them, the one that counts first.
class CloudAccounts : public Object {
public:
    CloudAccounts();
    const std::vector<Owned<CloudAccount>>& List() const { return accounts; }
    CloudAccount& operator[](std::string_view name) const;
    /// Signs out of those into which the player signs in himself.
    void LogOutSocial(const CloudAccount* except = nullptr);
    void TellStep(const CloudAccount& account, std::string_view step, EventParameters parameters = {});
    void TellSignUp(const CloudAccount& account, const std::string& source);

private:
    std::vector<Owned<CloudAccount>> accounts;
    All<ILoginService> services = Inject();
    Lazy<AnalyticsController> analytics = Inject();
    Lazy<IStateProvider> state = Inject();
};

}
