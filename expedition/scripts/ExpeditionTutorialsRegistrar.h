#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Owned.h"
#include "engine/task/Task.h"
#include <map>
#include <string>

namespace velmora {

class ActivityBlocker;
class StateSaveBlockHolder;

/// Which scripts of an expedition run now. One with a save block holds saving back, so that nobody comes back into the middle of it, but
/// for five minutes at most, as it may wait for the player. Nothing pops up meanwhile.
class ExpeditionTutorialsRegistrar : public Object {
public:
    ExpeditionTutorialsRegistrar();
    ~ExpeditionTutorialsRegistrar() override;

    bool IsActiveAnyTutorial() const { return !active.empty(); }
    bool ContainsActiveTutorial(const std::string& id) const { return active.contains(id); }
    void RegisterActiveTutorial(const std::string& id, bool withSaveBlock);
    void UnregisterActiveTutorial(const std::string& id);

private:
    struct Blocks {
        Owned<Object> saving;
        std::unique_ptr<ActivityBlocker> lobby;
    };
    Task<> EndLater(std::string id, Ref<Object> saveBlock);

    std::map<std::string, Blocks> active;
    StateSaveBlockHolder& saves = Inject();
};

}
