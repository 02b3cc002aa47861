#pragma once
#include "engine/file/File.h"
#include "engine/task/Background.h"
#include <cstdlib>
#include <filesystem>

namespace velmora {

/// A folder of its own for one test, gone with it.
class TemporaryFolder {
public:
    TemporaryFolder() : path((std::filesystem::temp_directory_path() / "velmora.XXXXXX").string()) {
        if (!::mkdtemp(path.data())) std::abort();
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    ~TemporaryFolder() {
        Background::WaitForAll();   // something may still be written
        DeleteFolder(path);
    }
    std::string operator/(std::string_view name) const { return path + "/" + std::string(name); }

private:
    std::string path;
};

}
