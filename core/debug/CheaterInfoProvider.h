#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <string>

namespace velmora {

/// The list of testers, which is kept outside the game: an empty file for each.
class ICheaterMarkers {
public:
    virtual ~ICheaterMarkers() = default;
    virtual Task<bool> Exists(std::string file) = 0;
};

/// Says who may use the tools of developers and testers.
class CheaterInfoProvider : public Object {
public:
    /// False in the players' game, whoever plays it. A developer sets VELMORA_DEVELOPER.
    static bool IsPossibleInBuild();

    bool IsCheater() const { return IsPossibleInBuild() && isCheater; }
    /// For a developer who wants to see the game as players do.
    void SetIsCheater(bool is) { isCheater = is; }
    /// Also looks whether this device is on the list of testers.
    Task<bool> IsCheaterAsync();

private:
    ICheaterMarkers& markers = Inject();
    bool isCheater = true;
};

}
