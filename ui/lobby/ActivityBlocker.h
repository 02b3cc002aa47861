#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include <string>
#include <vector>

namespace velmora {

/// Who holds back the lobby's activities, in every lobby.
struct ActivityBlockers {
    std::vector<std::string> ids;
    CallbackList<> OnChanged;
};

/// Nothing pops up in a lobby as long as one of these stands: `ActivityBlocker blocker("LevelStarter.LevelStartTask");`
class ActivityBlocker {
public:
    explicit ActivityBlocker(std::string blockerId);
    ActivityBlocker(const ActivityBlocker&) = delete;
    ~ActivityBlocker();

private:
    const std::string blockerId;
    ActivityBlockers& blockers = Inject();
};

}
