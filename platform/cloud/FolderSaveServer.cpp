/*
 * Keeps saves and worlds as plain files in a folder whose path is stored in the preferences. Each
 * account has its own file names there, and reading and writing run in the background. A missing
 * file is an ordinary answer, while a missing folder or an unreadable file throws, so the caller
 * can tell an empty place from one that can't be reached.
 */
#include "platform/cloud/FolderSaveServer.h"
#include "core/Installer.h"
#include "engine/Format.h"
#include "engine/file/File.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include "platform/accounts/CloudAccounts.h"
#include <filesystem>
#include <stdexcept>

namespace velmora {

static const Installer folderSaveServerInstaller("FolderSaveServer", [](Container& c) { c.Single<FolderSaveServer>().As<ISaveServer>(); });

static constexpr std::string_view folderKey = "CloudFolder";
// 64 MiB for a save or world, 16 MiB for the picture.
static constexpr std::uint64_t mostBytes = 1 << 26, mostPictureBytes = 1 << 24;

void FolderSaveServer::Choose(const std::string& folder, Preferences& preferences) {
    if (folder.empty()) preferences.Delete(folderKey);
    else preferences.SetText(folderKey, folder);
    preferences.Save();
}

bool FolderSaveServer::TryChoose(std::string folder, Preferences& preferences) {
    std::error_code error;
    // Shells expand the tilde, the file system doesn't. With HOME at /home/me, ~/Cloud becomes
    // /home/me/Cloud; a tilde elsewhere stays as it is.
    if (const char* home = std::getenv("HOME"); home && folder.starts_with("~/")) folder.replace(0, 1, home);
    if (!std::filesystem::is_directory(folder, error)) return false;
    // Stored as an absolute path, so the folder is found again when the game is started from
    // another directory.
    folder = std::filesystem::absolute(folder, error).lexically_normal().string();
    if (error) return false;
    Choose(folder, preferences);
    return true;
}

std::string FolderSaveServer::Chosen(const Preferences& preferences) { return preferences.GetText(folderKey); }

Task<std::string> FolderSaveServer::GetPicture(const Preferences& preferences) {
    // The path is read from the preferences here, before the work moves to the background.
    return InBackground([folder = Chosen(preferences)] {
        return folder.empty() ? std::string() : ReadWhole(folder + "/velmora.png", mostPictureBytes).value_or("");
    });
}

std::string FolderSaveServer::FileOf(const CloudAccount& account, std::string_view kind) const {
    std::string name = account.Id();
    for (char& c : name)
        if (c == '/') c = '_';
    return Folder() + "/velmora-" + name + std::string(kind);
}

/// A drive that is away must not look like a cloud without a save.
static void CheckIsThere(const std::string& file) {
    std::error_code error;
    const std::string folder = std::filesystem::path(file).parent_path().string();
    if (!std::filesystem::is_directory(folder, error)) throw std::runtime_error(folder + " isn't there");
}

static Task<std::optional<std::string>> ReadThere(std::string path) {
    return InBackground([file = std::move(path)]() -> std::optional<std::string> {
        CheckIsThere(file);
        // No file in a folder that is there means no save yet, and the caller may write one. A
        // file that is empty or unreadable throws instead, or a copy still being synced would be
        // written over.
        if (!IsThere(file)) return {};
        std::optional<std::string> save = ReadWhole(file, mostBytes);
        if (!save || save->empty()) throw std::runtime_error(file + " has not arrived yet, or can't be read");
        return save;
    });
}

static Task<> WriteThere(std::string path, std::string content) {
    return InBackground([file = std::move(path), save = std::move(content)] {
        // Tested again for each write, as the drive may have gone since the last read. SaveUpload
        // catches the error and tries later.
        CheckIsThere(file);
        DeleteUnfinished(file);
        if (!WriteWhole(file, save)) throw std::runtime_error(file + " can't be written");
    });
}

Task<std::optional<std::string>> FolderSaveServer::Get(const CloudAccount& account) { return ReadThere(FileOf(account, ".save")); }
Task<> FolderSaveServer::Put(const CloudAccount& account, std::string save) { return WriteThere(FileOf(account, ".save"), std::move(save)); }
Task<std::optional<std::string>> FolderSaveServer::GetWorld(const CloudAccount& account) { return ReadThere(FileOf(account, ".world")); }
Task<> FolderSaveServer::PutWorld(const CloudAccount& account, std::string world) {
    return WriteThere(FileOf(account, ".world"), std::move(world));
}

}
