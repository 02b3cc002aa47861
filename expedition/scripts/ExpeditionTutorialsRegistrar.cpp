/*
 * Keeps the ids of the running scripts and, for those that ask for it, a block on saving and one
 * on the lobby. Both go with the entry when the script is unregistered.
 */
#include "expedition/scripts/ExpeditionTutorialsRegistrar.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "state/files/StateSaveBlockHolder.h"
#include "ui/lobby/ActivityBlocker.h"

namespace velmora {

static constexpr double longestSaveBlock = 5 * 60;   // real seconds

static const Installer registrarInstaller("ExpeditionTutorialsRegistrar", [](Container& c) { c.Single<ExpeditionTutorialsRegistrar>(); });

ExpeditionTutorialsRegistrar::ExpeditionTutorialsRegistrar() = default;
ExpeditionTutorialsRegistrar::~ExpeditionTutorialsRegistrar() = default;

void ExpeditionTutorialsRegistrar::RegisterActiveTutorial(const std::string& id, bool withSaveBlock) {
    const auto [added, isNew] = active.try_emplace(id);
    // A second registration of the same id changes nothing, even if only the second asks for a
    // save block.
    if (!isNew || !withSaveBlock) return;
    Blocks& blocks = added->second;
    blocks.saving = Make<Object>();
    blocks.lobby = std::make_unique<ActivityBlocker>(id);
    saves.AddBlocker(blocks.saving.get());
    EndLater(id, blocks.saving.get());
}

Task<> ExpeditionTutorialsRegistrar::EndLater(std::string id, Ref<Object> saveBlock) {
    co_await RealSeconds(longestSaveBlock);
    // Without this check, active[id] would create an entry for a script that has ended. Only
    // saving is dropped here; the lobby stays blocked.
    if (!saveBlock) co_return;
    active[id].saving = nullptr;
    StateChangedEvent::Fire();
}

/// What has changed meanwhile is saved now.
void ExpeditionTutorialsRegistrar::UnregisterActiveTutorial(const std::string& id) {
    if (active.erase(id)) StateChangedEvent::Fire();
}

}
