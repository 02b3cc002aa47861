#include "state/files/PlayerStateSaveLoader.h"
#include "core/Installer.h"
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

Task<Shared<PlayerState>> PlayerStateSaveLoader::LoadAsync() {
    auto saved = co_await saveLoader.LoadAsync<PlayerState>(StateSaveSettings::SavePath());
    if (IsWhole(saved)) {
        backup = SaveBackup();
        co_return saved;
    }
    auto older = co_await saveLoader.LoadAsync<PlayerState>(StateSaveSettings::BackupPath());
    if (!older || (saved && !IsWhole(older))) co_return saved;
    if (saved) FileCapture(StateSaveSettings::SavePath()).KeepAside();
    Log::Error("Failed to load save, loaded save from backup!");
    co_return older;
}

Task<bool> PlayerStateSaveLoader::SaveAsync(const PlayerState& playerState) {
    return BackUpAfter(saveLoader.SaveAsync(StateSaveSettings::SavePath(), playerState));
}

Task<bool> PlayerStateSaveLoader::BackUpAfter(Task<bool> saving) {
    bool isSaved = co_await saving;
    if (isSaved && backup.IsDone() && Clock::RealNow() - lastBackup >= StateSaveSettings::BackupInterval) backup = SaveBackup();
    co_return isSaved;
}

Task<bool> PlayerStateSaveLoader::BackUp() {
    co_await Until([this] { return backup.IsDone(); });
    co_return co_await (backup = SaveBackup());
}

/// Copies what stands on the disk, after a look whether it can be read.
Task<bool> PlayerStateSaveLoader::SaveBackup() {
    using Files = StateSaveSettings;
    bool isCopied = co_await InBackground([from = FileCapture(Files::SavePath()), to = FileCapture(Files::BackupPath())]() mutable {
        std::optional<std::string> bytes = from.Read();
        return bytes && IsWhole(UniversalProtobufMessageParser::Parse<PlayerState>(*bytes)) && to.Write(*bytes);
    });
    if (isCopied) lastBackup = Clock::RealNow();
    co_return isCopied;
}

}
