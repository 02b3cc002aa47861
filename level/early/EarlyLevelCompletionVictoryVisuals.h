#pragma once
#include "core/SceneSingleton.h"
#include "engine/task/Task.h"

namespace velmora {

class EarlyLevelCompletionTutorialController;
class WindowManager;

/// The party with which a level ends early: guests cheer, rockets fly, and the bonus is announced.
class EarlyLevelCompletionVictoryVisuals : public Object {
public:
    EarlyLevelCompletionVictoryVisuals();
    /// Ends at once when the player leaves the level.
    Task<> PlayLevelEndAnimations(int bonusCoins);

private:
    Task<> Play(int bonusCoins);
    void Stop() { playing.Stop(); }
    static void RevealGuestsInSuites();
    Task<> CheerAgainAndAgain();
    Task<> FireRockets();
    Task<> PlaySkippable(int bonusCoins);
    Task<> Announce(int bonusCoins);
    Task<> WaitForTap();
    void OnTap() { wasTapped = true; }

    Task<> playing;
    bool wasTapped = false;
    EarlyLevelCompletionTutorialController& tutorial = Inject();
    WindowManager& windows = Inject();
};

}
