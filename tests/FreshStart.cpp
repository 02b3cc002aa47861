#include "core/EventManager.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/task/Background.h"
#include <gtest/gtest.h>
#include <optional>

namespace velmora {

/// No test reads or writes what belongs to the player of this machine.
static std::optional<TemporaryFolder> ownFolder;

static void UseOwnFolder() {
    ownFolder.emplace();
    Folders::SetPersistent(*ownFolder / "player");
}

/// Each test begins as if the game had just been started, whatever the one before has done.
class FreshStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        Background::WaitForAll();
        Tasks::StopAll();
        Tasks::Update();   // tells what failed because of that
        UseOwnFolder();
        EventManager::isQuitting = false;
        Clock::SetScale(1);
    }
};

/// The process of a death test has no listeners.
class OwnFolder : public testing::Environment {
    void SetUp() override { UseOwnFolder(); }
    void TearDown() override { ownFolder.reset(); }
};

static testing::Environment* const ownFolderOfAll = testing::AddGlobalTestEnvironment(new OwnFolder);
static const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshStart), true);

}
