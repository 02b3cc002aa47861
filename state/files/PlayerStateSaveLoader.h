#pragma once
#include "engine/object/Inject.h"
#include "state/files/ProtobufMessageSaveLoader.h"

namespace velmora {

namespace state {
struct PlayerState;
}
using state::PlayerState;

struct StateSaveSettings {
    static std::string SavePath();
    static std::string BackupPath() { return SavePath() + ".bac"; }
    static constexpr double BackupInterval = 120;   // seconds
};

/// The player's whole state on this device: "save.dat", and beside it the last copy that was found whole.
class PlayerStateSaveLoader : public Object {
public:
    /// False for one that was cut off between two of its parts.
    static bool IsWhole(const Shared<PlayerState>& state);

    /// The save, else its backup, else nothing: a new player.
    Task<Shared<PlayerState>> LoadAsync();

    /// Saves the state as it is now. False when it did not reach the disk: it is still to be saved.
    Task<bool> SaveAsync(const PlayerState& playerState);
    /// Copies what is on the disk now, for what must not be lost with a damaged save. False: there is no such copy.
    Task<bool> BackUp();
    bool IsSavingStateInProgress() const { return saveLoader.IsSavingStateInProgress(); }

private:
    Task<bool> BackUpAfter(Task<bool> saving);
    Task<bool> SaveBackup();

    ProtobufMessageSaveLoader& saveLoader = Inject();
    double lastBackup = Clock::RealNow();
    Task<bool> backup;
};

}
