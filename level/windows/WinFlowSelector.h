#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class FtueService;
class HotelLocationInfosFacade;
class LocksController;
class PlayWindowUnlockController;
class ProgressControllerFacade;
struct Level_End;

enum class WinDestination { MainMenu, NextLevel };

/// Where a won level leads. From the second hotel on one follows the other, but for those before which the lobby has something to tell
/// or to give. Every third win leads there in any case.
class WinFlowSelector : public Object {
public:
    WinFlowSelector();
    WinDestination GetDestinationAfterWin() const;
    /// The player wants to see something there.
    void LeadToLobby() { isLobbyWanted = true; }

private:
    bool IsFastLevelActive() const;
    bool IsStoryOver() const;
    bool IsLessonDue() const;
    void OnLobby() { wins = 0, isLobbyWanted = false; }
    void OnLevelEnd(const Level_End& event);

    FtueService& ftue = Inject();
    HotelLocationInfosFacade& locations = Inject();
    ProgressControllerFacade& progress = Inject();
    LocksController& locks = Inject();
    PlayWindowUnlockController& playWindow = Inject();
    int wins = 0;   // both since the lobby was last seen
    bool isLobbyWanted = false;
};

}
