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
    static constexpr double TimeToProve = 3;        // seconds in a hotel, where the first windows open by themselves
    static constexpr std::size_t MostCrashedStarts = 2;
};

/// The player's whole state on this device: "save.dat", and beside it the last copy that was found whole, and with which
/// the game has reached a hotel: its lobby, or a new player's first level.
class PlayerStateSaveLoader : public Object {
public:
    PlayerStateSaveLoader();

    /// False for one that was cut off between two of its parts.
    static bool IsWhole(const Shared<PlayerState>& state);

    /// The save, else its backup, else nothing: a new player. After two starts that crashed on their way, the backup.
    Task<Shared<PlayerState>> LoadAsync();

    /// Saves the state as it is now. False when it did not reach the disk: it is still to be saved.
    Task<bool> SaveAsync(const PlayerState& playerState);
    /// What is saved next comes from elsewhere: the backup waits until that has reached a hotel, too.
    Task<> BeginWithAnother();
    /// Copies what is on the disk, for what must not be lost with a damaged save, once the game has reached a hotel with it.
    /// False: there is no such copy.
    Task<bool> BackUp();
    /// The game could start with this save: in some seconds it is copied.
    void OnHotel();
    bool IsSavingStateInProgress() const { return saveLoader.IsSavingStateInProgress(); }

private:
    void Doubt();
    Task<> Prove();
    Task<bool> BackUpAfter(Task<bool> saving);
    Task<bool> SaveBackup();

    ProtobufMessageSaveLoader& saveLoader = Inject();
    double lastBackup = Clock::RealNow();
    Task<bool> backup;
    Task<> proving;
    bool isProven = false;   // the game can start with this save
};

}
