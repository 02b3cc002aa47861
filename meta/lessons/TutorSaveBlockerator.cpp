#include "meta/lessons/TutorSaveBlockerator.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "state/files/StateSaveBlockHolder.h"

namespace velmora {

static const Installer tutorSaveBlockeratorInstaller("TutorSaveBlockerator", [](Container& c) { c.Single<TutorSaveBlockerator>(); });

void TutorSaveBlockerator::AddBlocker(const std::string& uniqueTutorId) {
    const auto [added, isNew] = saveBlockers.try_emplace(uniqueTutorId);
    if (!isNew) return Log::Error("TutorSaveBlocker. Already contains blocker:'{0}'.", uniqueTutorId);
    added->second = Make<Object>();
    saveBlockHolder.AddBlocker(added->second.get());
}

void TutorSaveBlockerator::RemoveBlocker(const std::string& uniqueTutorId) {
    if (!saveBlockers.erase(uniqueTutorId)) return Log::Error("TutorSaveBlocker. There is no such blocker:'{0}'.", uniqueTutorId);
    EventManager::Fire(StateChangedEvent());   // what has changed meanwhile is saved now
}

void TutorSaveBlockerator::ClearBlocker(const std::string& uniqueTutorId) {
    if (saveBlockers.contains(uniqueTutorId)) RemoveBlocker(uniqueTutorId);
}

}
