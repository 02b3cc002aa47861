#pragma once
#include "core/utils/FixedFrameTimeActionsInvoker.h"
#include "engine/object/Inject.h"
#include "engine/task/Semaphore.h"
#include <set>
#include <string>
#include <string_view>

namespace velmora {

class ApplicationDisabler;
class Container;
class FeatureAvailability;
class IConcentratedDevelopment;
class INetworkInfoProvider;
class IStateControllerInterface;
class PlayerStateRefWrapper;
class PlayerStateSaveLoader;
class StateSaveBlockHolder;
namespace state {
struct PlayerState;
}
using state::PlayerState;

/// The heart of a running game: it loads the player's state, brings the features to life that keep parts of it,
/// runs them in each frame, and saves what they change.
class GameState : public Object {
public:
    GameState();

    /// Starts it, unless it has started.
    static void TryCreate();
    /// Takes the state from the disk again and starts all features anew.
    Task<> Reload();
    /// Puts another state in place of the player's own, and starts all features anew. All or nothing: when it fails,
    /// the player goes on with what he had.
    Task<bool> TakeOver(PlayerState other);
    /// Once a frame, however many scenes ask for it.
    void Update();

    /// Saves what has changed now, and ends when it is on the disk. False while it is still to be saved.
    Task<bool> ForceSavePlayerState();
    CallbackList<> OnSaved;   // something new is on the disk

    /// Every scene may tell; the game hears of a change once.
    void OnAppFocus(bool hasFocus);
    static void OnAppPause(bool isPaused);
    static inline bool IsAppFocusActive = true;
    static inline bool IsAppPausedActive = false;

    /// For testers: all that takes time goes on as if so much had passed.
    void PlusTime(float hours);

    bool Initialized() const { return initialized; }
    /// The state is loaded and all features run.
    bool ControllersPostLoaded() const { return controllersPostLoaded; }

private:
    using Controllers = std::vector<IStateControllerInterface*>;

    Task<> LoadPlayerState();
    Task<> LoadXmlPlayerStateAsync();
    Task<> OnEndDownloadRemoteConfigs();
    Task<> InitSecondaryControllers();
    Task<bool> StartWith(PlayerState next);
    Task<> CreateSecondaryControllers();
    Task<> Init(Controllers controllers);
    void PostLoad(const Controllers& controllers);
    void Update(const Controllers& controllers);
    void Run(IStateControllerInterface& controller, std::string_view step, void (IStateControllerInterface::*method)());

    void OnStateChanged();
    Task<> OnResetProgress();
    void OnQuit();
    Task<bool> SaveWhenAllHaveHeard();
    bool MaySave();
    Task<bool> SavePlayerState();

    Container& container = Inject();
    PlayerStateRefWrapper& state = Inject();
    PlayerStateSaveLoader& saveLoader = Inject();
    StateSaveBlockHolder& saveBlocks = Inject();
    FeatureAvailability& featureAvailability = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    INetworkInfoProvider& network = Inject();
    ApplicationDisabler& application = Inject();

    Controllers primaryControllers, secondaryControllers;
    FixedFrameTimeActionsInvoker startUp;
    Semaphore loads;   // one after the other
    bool hasStarted = false, initialized = false, controllersPostLoaded = false, isFirstPostLoading = true;
    std::int64_t updatedFrame = -1;
    std::set<std::pair<IStateControllerInterface*, std::string_view>> failing;   // in which step

    bool stateDirty = false;
    double lastStateSavingTime = 0;
    Task<bool> saving;
    std::string progressFault;   // the one in the log
};

}
