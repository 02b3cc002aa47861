#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class WindowManager;

/// Tells the player, once, that the disk is too full for the save.
class ShowSaveFindsNoRoom : public Object, public LegacyActivityBase {
public:
    FocusActivity TryGetActivity() override;

private:
    Task<> Tell();

    WindowManager& windows = Inject();
    bool isTold = false;
};

}
