#include "expedition/scripts/ExpeditionTutorialsRegistrar.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "engine/task/Task.h"
#include "state/files/StateSaveBlockHolder.h"
#include "ui/lobby/ActivityBlocker.h"

namespace velmora {

static constexpr double longestSaveBlock = 5 * 60;   // real seconds

static const Installer registrarInstaller("ExpeditionTutorialsRegistrar", [](Container& c) { c.Single<ExpeditionTutorialsRegistrar>(); });

namespace {

class ScriptSaveBlock : public Object {
public:
    explicit ScriptSaveBlock(const std::string& id) : lobby(id) {
        saves.AddBlocker(this);
        limit = GiveUp();
    }
    ~ScriptSaveBlock() override { Release(); }

private:
    Task<> GiveUp() {
        co_await RealSeconds(longestSaveBlock);
        Release();
    }
    void Release() {
        if (std::exchange(isReleased, true)) return;
        saves.RemoveBlocker(this);
        StateChangedEvent::Fire();   // what has changed meanwhile is saved now
    }

    ActivityBlocker lobby;
    StateSaveBlockHolder& saves = Inject();
    Task<> limit;
    bool isReleased = false;
};

}

void ExpeditionTutorialsRegistrar::RegisterActiveTutorial(const std::string& id, bool withSaveBlock) {
    const auto [added, isNew] = active.try_emplace(id);
    if (isNew && withSaveBlock) added->second = Make<ScriptSaveBlock>(id);
}

void ExpeditionTutorialsRegistrar::UnregisterActiveTutorial(const std::string& id) { active.erase(id); }

}
