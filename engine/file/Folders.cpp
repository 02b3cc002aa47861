/*
 * Finds the game's content by climbing from the running program, and the player's folder from the
 * environment or the user database. Each search runs once, at first use; its result stays in a
 * static string that the setters overwrite, so a reference handed out earlier shows the new folder
 * too. AssetFile asks findNewer on each call before it falls back to the assets folder.
 */
#include "engine/file/Folders.h"
#include <cstdlib>
#include <filesystem>
#include <pwd.h>
#include <unistd.h>

namespace velmora {

namespace fs = std::filesystem;

namespace {

std::string FindAssets() {
    std::error_code error;
    // /opt/game/run tries /opt/game, then /opt; the root has no relative path and ends the climb.
    // An unreadable link gives an empty path, so the loop never runs.
    for (fs::path at = fs::read_symlink("/proc/self/exe", error).parent_path(); at.has_relative_path(); at = at.parent_path())
        if (fs::is_directory(at / "assets", error)) return (at / "assets").string();
    return "assets";
}

/// Of a folder that a variable names; one that depends on where the game is started is none.
std::string FolderIn(const char* variable) {
    const char* folder = std::getenv(variable);
    return folder && *folder == '/' ? folder : "";
}

std::string FindPersistent() {
    if (std::string data = FolderIn("XDG_DATA_HOME"); !data.empty()) return data + "/velmora";
    std::string home = FolderIn("HOME");
    if (home.empty())
        if (const passwd* user = ::getpwuid(::getuid())) home = user->pw_dir;
    return home + "/.local/share/velmora";
}

std::string& AssetsFolder() {
    static std::string folder = FindAssets();
    return folder;
}

std::string& PersistentFolder() {
    static std::string folder = FindPersistent();
    return folder;
}

}

const std::string& Folders::Assets() { return AssetsFolder(); }
const std::string& Folders::Persistent() { return PersistentFolder(); }
std::string Folders::AssetFile(const std::string& address) {
    std::string newer = findNewer ? findNewer(address) : "";
    return newer.empty() ? Assets() + "/" + address : newer;
}

void Folders::SetAssets(std::string folder) { AssetsFolder() = std::move(folder); }
void Folders::SetPersistent(std::string folder) { PersistentFolder() = std::move(folder); }

}
