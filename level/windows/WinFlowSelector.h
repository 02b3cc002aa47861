#pragma once
#include "engine/object/Inject.h"

namespace velmora {

class FtueService;
class HotelLocationInfosFacade;
class IProgressControllerFacade;
class LocksController;
class PlayWindowUnlockController;

enum class WinDestination { MainMenu, NextLevel };

/// Where a won level leads. From the second hotel on one follows the other, but for those before which the lobby has something to tell.
class WinFlowSelector {
public:
    WinDestination GetDestinationAfterWin() const;

private:
    bool IsFastLevelActive() const;
    bool IsStoryOver() const;
    bool IsLessonDue() const;

    FtueService& ftue = Inject();
    HotelLocationInfosFacade& locations = Inject();
    IProgressControllerFacade& progress = Inject();
    LocksController& locks = Inject();
    PlayWindowUnlockController& playWindow = Inject();
};

}
