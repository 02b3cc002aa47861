#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include <gtest/gtest.h>
#include <optional>

namespace velmora {

/// No test reads or writes what belongs to the player of this machine.
class OwnFolders : public testing::Environment {
    void SetUp() override {
        folder.emplace();
        Folders::SetPersistent(*folder / "player");
    }
    void TearDown() override { folder.reset(); }
    std::optional<TemporaryFolder> folder;
};

static testing::Environment* const ownFolders = testing::AddGlobalTestEnvironment(new OwnFolders);

}
