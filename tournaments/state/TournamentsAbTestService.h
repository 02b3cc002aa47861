#pragma once
#include "engine/task/Task.h"
#include <string>

namespace velmora {

class IRemoteSettingsProvider;
class IStateProvider;
namespace state::tournaments {
struct TournamentAbTestState;
}

/// In which test group the player's tournaments are played. It changes only between them: {"AbTestGroup": "B"} in
/// "TournamentAbTestRemoteData".
class TournamentsAbTestService : public Object {
public:
    Task<> Initialize();

    const std::string& CurrentAbTestGroup() const;
    const std::string& RemoteAbTestGroup() const { return wanted; }   // in which he will be next
    /// In which one that tournament has begun.
    std::string GetTournamentAbTestGroup(std::string_view tournamentId) const;
    void RegisterTournamentAbTestGroup(const std::string& tournamentId);

private:
    void RefreshAbTestGroup();
    state::tournaments::TournamentAbTestState& Saved() const;

    std::string wanted;   // empty: not known yet
    IRemoteSettingsProvider& remoteSettings = Inject();
    IStateProvider& state = Inject();
};

}
