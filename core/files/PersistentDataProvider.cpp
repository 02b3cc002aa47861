/*
 * Bytes travel from disk through the serializer into the record, and back the same way. Loading
 * runs in a fixed order: read, migrate, then AfterLoad. Saving turns the record into bytes before
 * it returns to the caller, so later changes to the record cannot slip into a write still waiting
 * in the background.
 */
#include "core/files/PersistentDataProvider.h"
#include "core/events/StateEvents.h"
#include "core/files/FileCapture.h"
#include "core/files/PersistentDataSerializer.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/task/Background.h"

namespace velmora {

static std::string SaveDirectoryPath() { return Folders::Persistent() + "/PersistentData"; }

std::string PersistentDataFile::PathOf(std::string_view name) { return Format("{0}/{1}.dat", SaveDirectoryPath(), name); }

void PersistentDataFile::DeleteAllSaves() {
    for (const std::string& name : FilesIn(SaveDirectoryPath()))
        if (name.ends_with(".dat") && name.find('/') == name.npos) FileCapture(SaveDirectoryPath() + "/" + name).Delete();
}

PersistentDataFile::PersistentDataFile(std::string_view name, int version) : path(PathOf(name)), version(version) {
    Listen<ResetProgress, &PersistentDataFile::ResetData>();
}

void PersistentDataFile::ResetData() {
    Renew();
    SaveData();
}

void PersistentDataFile::LoadPersistedData() {
    bool isRead = ReadFile();
    // Set before the steps below, because a migrator or an OnBeforeSave listener that asks for
    // Data() would otherwise start the loading again.
    isLoaded = true;
    // What could not be read may be of use to someone yet: defaults take its place only with the next real change.
    if (isRead && MigrateIfNeeded(version)) SaveData();
    AfterLoad();
}

bool PersistentDataFile::ReadFile() {
    FileCapture file(path);
    std::optional<std::string> bytes = file.Read();
    try {
        // An empty file counts as read: the record keeps its defaults with PersistVersion 0, which
        // differs from a version such as 1 + 1 = 2, so the caller saves it anew.
        if (bytes && !bytes->empty()) FromText(serializer.Deserialize(*bytes));
        if (bytes) return true;
        Log::Error("Cannot read {0}", path);
    } catch (const std::exception& error) {
        Log::Error("Failed to parse persistent data: {0} ({1} bytes): {2}", path, bytes->size(), error.what());
    }
    file.KeepAside();
    // Parsing may have stopped halfway, with some fields already filled; a fresh record replaces
    // that mixture.
    Renew();
    return false;
}

Task<bool> PersistentDataFile::SaveData() {
    OnBeforeSave();
    return Write(serializer.Serialize(ToText(version)));
}

Task<bool> PersistentDataFile::Write(std::string bytes) {
    co_return co_await InBackground([file = FileCapture(path), bytes = std::move(bytes)]() mutable { return file.Write(bytes); });
}

}
