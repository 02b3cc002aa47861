/*
 * Loads the player's state from the save or its backup, writes it, and decides when the backup may
 * be renewed. A load or a takeover puts the save in doubt; a hotel that lasts long enough proves
 * it, and only then are copies made. A small file on disk counts the starts that crashed before
 * that proof, and so carries the doubt over a restart. Work on the disk runs in background lambdas
 * that own their file objects, while the flags and tasks of the loader change outside of them.
 */
#include "state/files/PlayerStateSaveLoader.h"
#include "core/Installer.h"
#include "core/events/SceneEvents.h"
#include "core/logging/AnrCachedLogsPlatform.h"
#include "engine/Log.h"
#include "engine/file/Folders.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"

namespace velmora {

static const Installer playerStateSaveLoaderInstaller("PlayerStateSaveLoader", [](Container& c) { c.Single<PlayerStateSaveLoader>(); });

std::string StateSaveSettings::SavePath() { return Folders::Persistent() + "/save.dat"; }

/// Parts are written in the order of their numbers, and every state in use has this one, nearly the last.
/// Without it, the file was cut between two parts.
bool PlayerStateSaveLoader::IsWhole(const Shared<PlayerState>& state) { return state && state->socialGooglePlay; }

static FileCapture CrashedStarts() { return FileCapture(AnrCachedLogsPlatform::CrashedStartsPath()); }

PlayerStateSaveLoader::PlayerStateSaveLoader() { Listen<LoadingHotelComplete, &PlayerStateSaveLoader::OnHotel>(); }

// Stops a running proof as well, or the timer begun for the former state would soon vouch for the
// new one.
void PlayerStateSaveLoader::Doubt() {
    isProven = false;
    proving.Stop();
}

void PlayerStateSaveLoader::OnHotel() {
    // A second hotel event within the waiting time changes nothing, as the first proof is still
    // running.
    if (!isProven && proving.IsDone()) proving = Prove();
}

Task<> PlayerStateSaveLoader::Prove() {
    co_await RealSeconds(StateSaveSettings::TimeToProve);
    isProven = true;
    // The copy is started but not awaited here; as the member holds its task, other callers see
    // that one is under way.
    backup = SaveBackup();
    co_await InBackground([starts = CrashedStarts()]() mutable { starts.Delete(); });
}

Task<> PlayerStateSaveLoader::BeginWithAnother() {
    Doubt();
    // Empties the file instead of deleting it: old crashes no longer count, but those of the new
    // state do.
    co_await InBackground([starts = CrashedStarts()]() mutable { starts.Write(""); });
}

/// False when there is nothing better.
static bool PutBackupInPlace(FileCapture& save, FileCapture& backup) {
    const std::optional<std::string> older = backup.Read();
    Shared<PlayerState> state;
    // If the bytes can't be parsed, the state stays null and the backup is turned down below.
    Log::Guarded([&] {
        if (older) state = UniversalProtobufMessageParser::Parse<PlayerState>(*older);
    });
    // A backup equal to the save would crash in the same way, so there is no use in the exchange.
    if (!PlayerStateSaveLoader::IsWhole(state) || older == save.Read()) return false;
    save.KeepAside();
    return save.Write(*older);
}

Task<Shared<PlayerState>> PlayerStateSaveLoader::LoadAsync() {
    using Files = StateSaveSettings;
    Doubt();
    co_await InBackground(
        [starts = CrashedStarts(), save = FileCapture(Files::SavePath()), copy = FileCapture(Files::BackupPath())]() mutable {
            // Each crash adds one byte, so the length is the count: "xx" has size 2 and reaches
            // MostCrashedStarts.
            std::string crashes = starts.Read().value_or("");
            if (crashes.size() >= Files::MostCrashedStarts && PutBackupInPlace(save, copy)) {
                Log::Error("{0} starts have crashed, this one goes on with the backup", crashes.size());
                crashes.clear();
            }
            starts.Write(crashes);   // whoever crashes now finds it
        });
    auto saved = co_await saveLoader.LoadAsync<PlayerState>(StateSaveSettings::SavePath());
    if (IsWhole(saved)) co_return saved;
    auto older = co_await saveLoader.LoadAsync<PlayerState>(StateSaveSettings::BackupPath());
    // A cut save gives way only to a whole backup. Without any readable save, even a cut backup is
    // better than nothing.
    if (!older || (saved && !IsWhole(older))) co_return saved;
    if (saved) FileCapture(StateSaveSettings::SavePath()).KeepAside();
    Log::Error("Failed to load save, loaded save from backup!");
    co_return older;
}

// The message is turned into bytes before this returns, so the caller may change or free the state
// while the write goes on.
Task<bool> PlayerStateSaveLoader::SaveAsync(const PlayerState& playerState) {
    return BackUpAfter(saveLoader.SaveAsync(StateSaveSettings::SavePath(), playerState));
}

Task<bool> PlayerStateSaveLoader::BackUpAfter(Task<bool> saving) {
    bool isSaved = co_await saving;
    // With a copy made at second 4, a save at second 123 makes none, and one at 124 does.
    if (isSaved && isProven && backup.IsDone() && Clock::RealNow() - lastBackup >= StateSaveSettings::BackupInterval) backup = SaveBackup();
    co_return isSaved;
}

Task<bool> PlayerStateSaveLoader::BackUp() {
    // Without a proof this goes on waiting, so a caller must not block on it before a hotel is
    // reached.
    co_await Until([this] { return isProven && backup.IsDone(); });
    co_return co_await (backup = SaveBackup());
}

/// Copies what stands on the disk, after a look whether it can be read.
Task<bool> PlayerStateSaveLoader::SaveBackup() {
    using Files = StateSaveSettings;
    bool isCopied = co_await InBackground([from = FileCapture(Files::SavePath()), to = FileCapture(Files::BackupPath())]() mutable {
        std::optional<std::string> bytes = from.Read();
        return bytes && IsWhole(UniversalProtobufMessageParser::Parse<PlayerState>(*bytes)) && to.Write(*bytes);
    });
    // A failed copy leaves the time as it was, so it doesn't put off the next attempt.
    if (isCopied) lastBackup = Clock::RealNow();
    co_return isCopied;
}

}
