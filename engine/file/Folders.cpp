#include "engine/file/Folders.h"
#include <cstdlib>
#include <filesystem>

namespace velmora {

namespace fs = std::filesystem;

namespace {

std::string FindAssets() {
    std::error_code error;
    for (fs::path at = fs::read_symlink("/proc/self/exe", error).parent_path(); at.has_relative_path(); at = at.parent_path())
        if (fs::is_directory(at / "assets", error)) return (at / "assets").string();
    return "assets";
}

std::string FindPersistent() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/velmora";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/velmora";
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
