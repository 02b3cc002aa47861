#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

/// Tells the player, once, that the disk is too full for the save.
class ShowSaveFindsNoRoom : public LobbyStep {
public:
    bool IsWanted() const override;
    Task<> Show() override;

private:
    bool isTold = false;
};

}
