#pragma once
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"

namespace velmora {

/// Stands in for the folder of assets during one test.
class TemporaryAssets : public TemporaryFolder {
public:
    TemporaryAssets() { Folders::SetAssets(*this / ""); }
    ~TemporaryAssets() { Folders::SetAssets(before); }

private:
    std::string before = Folders::Assets();
};

}
