#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Owned.h"
#include <map>
#include <string>

namespace velmora {

class StateSaveBlockHolder;

/// Holds back the saves while a lesson runs, so that nobody comes back into the middle of one.
class TutorSaveBlockerator {
public:
    void AddBlocker(const std::string& uniqueTutorId);      // an error in the log when it stands already
    void RemoveBlocker(const std::string& uniqueTutorId);   // the same when it does not
    void ClearBlocker(const std::string& uniqueTutorId);    // whether it stands or not

private:
    std::map<std::string, Owned<Object>> saveBlockers;
    StateSaveBlockHolder& saveBlockHolder = Inject();
};

}
