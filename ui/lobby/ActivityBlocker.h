#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include <string>
#include <vector>

namespace velmora {

/// Who holds back the lobby's activities, in every lobby. What begins and ends in one function takes an ActivityBlocker;
/// these are for steps that data names.
struct ActivityBlockers {
    void AddActivityBlocker(std::string blockerId);           // an error in the log when it stands already
    void RemoveActivityBlocker(std::string_view blockerId);   // the same when it does not
    void ClearActivityBlocker(std::string_view blockerId);    // whether it stands or not
    bool HasActivityBlocker(std::string_view blockerId) const;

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
