#pragma once
#include "engine/object/Owned.h"
#include <map>
#include <string>

namespace velmora {

/// Which scripts of an expedition run now. One with a save block holds saving back, so that nobody comes back into the middle of it, but
/// for five minutes at most, as it may wait for the player. Nothing pops up meanwhile.
class ExpeditionTutorialsRegistrar : public Object {
public:
    bool IsActiveAnyTutorial() const { return !active.empty(); }
    bool ContainsActiveTutorial(const std::string& id) const { return active.contains(id); }
    void RegisterActiveTutorial(const std::string& id, bool withSaveBlock);
    void UnregisterActiveTutorial(const std::string& id);
    void ForceUnregisterAllActiveTutorials() { active.clear(); }

private:
    std::map<std::string, Owned<Object>> active;   // with what holds back saving, if it does
};

}
