/*
 * Finds and reads the files behind DataFile records and reports the wrong ones. ReadDataFile
 * throws when there is nothing to read, and the template catches that and calls LogWrongDataFile
 * while the exception is still being handled.
 */
#include "engine/asset/DataFile.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"

namespace velmora {

std::string FindDataFile(std::string_view folder, const std::string& name) {
    return StaysInside(name) ? Folders::AssetFile(std::string(folder) + "/" + name + ".json") : "";
}

std::string ReadDataFile(const std::string& path) {
    if (std::optional<std::string> text = ReadWhole(path)) return *text;
    throw std::runtime_error("it can't be read");
}

UnknownFields UnknownFieldsIn(const std::string& path) {
    return path.starts_with(Folders::Assets()) ? UnknownFields::Refused : UnknownFields::Ignored;
}

void LogWrongDataFile(std::string_view folder, const std::string& name) {
    try {
        // Throws the handled exception again to reach its message; outside a catch block this
        // would end the program.
        throw;
    } catch (const std::exception& error) { Log::Error("{0}/{1}.json is missing: {2}", folder, name, error.what()); }
}

void TellNamedFile(Fields& f, std::string_view folder, const std::string& name) {
    if (auto* reader = dynamic_cast<INamedFiles*>(&f)) reader->OnNamedFile(folder, name);
}

}
