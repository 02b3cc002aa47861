#include "engine/asset/DataFile.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"

namespace velmora {

std::optional<std::string> ReadDataFile(std::string_view folder, const std::string& name) {
    if (!StaysInside(name)) return {};
    return ReadWhole(Folders::AssetFile(std::string(folder) + "/" + name + ".json"));
}

void LogWrongDataFile(std::string_view folder, const std::string& name) {
    try {
        throw;
    } catch (const std::exception& error) { Log::Error("{0}/{1}.json is missing: {2}", folder, name, error.what()); }
}

}
