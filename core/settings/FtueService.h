#pragma once
#include "core/settings/RemoteSwitch.h"

namespace velmora {

/// What the remote setting "FtueRemoteData" says of a player's first time with the game.
struct FtueRemoteData {
    std::string ELCLimitLevelStr = "0-2-000";   // levels before this one end as soon as their goal is reached

    void Describe(Fields& f) { f(FIELDS(ELCLimitLevelStr)); }
};

/// Whether a player's first time is a short one: short lessons, only advice that counts, one level right after the other. Off until the
/// setting has come.
class FtueService : public Object {
public:
    FtueService() { InitAsync(); }

    bool IsEnabled() const { return remote.State() == SwitchState::On; }
    FtueRemoteData RemoteData;
    CallbackList<> EnabledStateChanged;

private:
    Task<> InitAsync();

    RemoteSwitch remote{"FtueRemoteData"};
};

}
