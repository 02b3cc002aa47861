/*
 * Loads the player's state, starts the controllers that work on it, updates them in each frame and
 * saves what has changed. Reload() reads the state and starts the primary controllers once; the
 * secondary ones follow when the remote configs have come, or at once on a later reload. Loading,
 * taking over another state and the start after the configs wait for each other through loads. Two
 * flags tie it together: stateDirty marks changes not yet on the disk, and controllersPostLoaded
 * says whether controllers may update and the state may be saved.
 */
#include "state/GameState.h"
#include "core/Installer.h"
#include "core/StateController.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "core/events/AccountEvents.h"
#include "core/events/ConfigEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/TimeController.h"
#include "core/utils/ApplicationDisabler.h"
#include "core/utils/TaskExceptionHelper.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include "messages/TimeState.h"
#include "state/PlayerStateRefWrapper.h"
#include "state/PlayerStateUtils.h"
#include "state/StateControllerRegistry.h"
#include "state/configs/ConfigsResolver.h"
#include "state/configs/GeneralConfigs.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "state/files/StateSaveBlockHolder.h"
#include "state/migration/StateMigrator.h"
#include "state/migration/StateMigratorXML.h"
#include <algorithm>

namespace velmora {

static const Installer gameStateInstaller("GameState", [](Container& c) { c.Single<GameState>(); });

static constexpr double SaveStateCooldown = 1;   // seconds
static constexpr int FrameShare = 16;            // milliseconds of a frame for starting things

GameState::GameState() { Listen<&GameState::OnQuit>(application.OnQuit); }

void GameState::TryCreate() {
    GameState& game = Inject();
    // Reload() sets hasStarted before it first waits, so a second call during the loading starts
    // nothing.
    if (!game.hasStarted) game.Reload();
}

Task<> GameState::Reload() {
    hasStarted = true;
    // Held until the end of the function. InitSecondaryControllers() is therefore called with the
    // turn already taken and must not enter loads itself, or it would wait for its own caller.
    auto turn = co_await loads.Enter();
    // Has to come before the flag is cleared, because MaySave() refuses as long as
    // controllersPostLoaded is false.
    if (initialized) co_await ForceSavePlayerState();
    controllersPostLoaded = false;
    Log::Info("GameState.Reload()");
    network.ForceUpdateNetworkReachability();
    co_await LoadPlayerState();
    Log::Info("State loaded.");

    Listen<EndDownloadRemoteConfigs, &GameState::OnEndDownloadRemoteConfigs>();
    Listen<StateChangedEvent, &GameState::OnStateChanged>();
    Listen<ResetProgress, &GameState::OnResetProgress>();
    Listen<Level_End, &GameState::SaveWhenAllHaveHeard>();
    Listen<PurchasePayoutsCredited, &GameState::SaveWhenAllHaveHeard>();
    Listen<Social_LoginEnded, &GameState::SaveWhenAllHaveHeard>();

    // Init() sets initialized, so the primary controllers are made on the first load and kept
    // afterwards. On that first load the secondary ones wait for OnEndDownloadRemoteConfigs().
    if (initialized) co_await InitSecondaryControllers();
    else {
        for (std::string_view service : StateControllerRegistry::PrimarySteps)
            for (auto* controller : StateControllerRegistry::Make(container, service)) primaryControllers.push_back(controller);
        Log::Info("GameState. Primary controllers InitAsync.");
        co_await Init(primaryControllers);
        Log::Info("GameState. Primary controllers PostLoading.");
        PostLoad(primaryControllers);
    }
    ConfigsResolver::ResolveConfigs(container);
}

Task<> GameState::LoadPlayerState() {
    Shared<PlayerState> saved = co_await saveLoader.LoadAsync();
    if (!saved && !stateDirty) co_return co_await LoadXmlPlayerStateAsync();
    // Unsaved changes in memory win over the file. Without them saved can't be null here, as that
    // case has gone to the old XML file above.
    PlayerState newest = stateDirty ? state.State() : *saved;
    StateMigrator::Migrate(newest);
    state.Replace(newest);
}

/// A player of the first games goes on here. Their file stays as it is until ours is on the disk.
Task<> GameState::LoadXmlPlayerStateAsync() {
    const std::string path = Folders::Persistent() + "/save.xml";
    const XmlDocument document = co_await InBackground([path] { return XmlUtils::LoadXmlDocumentFromSave(path); });
    const Shared<PlayerState> old = document ? StateMigratorXML::Migrate(*document) : nullptr;
    if (!old) co_return;
    state.Replace(*old);
    // Saved directly, since ForceSavePlayerState() would be refused while the controllers are not
    // yet loaded.
    if (!co_await SavePlayerState()) co_return;
    for (const std::string& file : {path, path + ".bac"})
        if (HasFile(file)) MoveFile(file, file + ".old");
}

// Gives true if the game now runs on the other state, and false if it was refused or could not be
// written or started. The checks come before the turn is taken, so a refused state touches
// nothing.
Task<bool> GameState::TakeOver(PlayerState other) {
    std::string fault;
    // A state of the current version skips the migration; an older one is changed in place, and
    // the level check below sees the result.
    const bool isKnown = other.stateVersion == GeneralConfigs::StateVersion || StateMigrator::Migrate(other);
    if (!isKnown || !PlayerStateUtils::CheckIsLevelsProgressValid(other, fault)) {
        Log::Warning("Another state can't be taken over: {0}", isKnown ? fault : "it can't be brought up to date");
        co_return false;
    }
    auto turn = co_await loads.Enter();
    const PlayerState before = state.State();
    controllersPostLoaded = false;   // what the features still know of the old state must not get into the new one
    bool isWritten = false;
    try {
        co_await saveLoader.BeginWithAnother();
        isWritten = co_await saveLoader.SaveAsync(other);
    } catch (const std::exception&) { Log::Exception(); }
    if (!isWritten) {
        // The state in memory has not been replaced yet, so the controllers just go on with it,
        // and the next save writes it again.
        controllersPostLoaded = stateDirty = true;
        co_return false;
    }
    if (co_await StartWith(other)) co_return true;
    // By now the disk holds the other state. Marking the old one as changed gets it written back.
    if (co_await StartWith(before)) stateDirty = true;
    co_return false;
}

Task<bool> GameState::StartWith(PlayerState next) {
    state.Replace(next);
    stateDirty = false;
    try {
        co_await InitSecondaryControllers();
        co_return true;
    } catch (const std::exception&) { Log::Exception(); }
    co_return false;
}

Task<> GameState::OnEndDownloadRemoteConfigs() {
    auto turn = co_await loads.Enter();
    co_await InitSecondaryControllers();
}

Task<> GameState::InitSecondaryControllers() {
    Log::Info("GameState. Secondary controller initialization started.");
    // The keys hold pointers to controllers, and the list of secondary ones is about to be filled
    // anew.
    failing.clear();
    co_await TaskExceptionHelper::RethrowException(featureAvailability.Initialize());
    co_await TaskExceptionHelper::RethrowException(switchboard.ShowScreenAtAppStart());
    Log::Info("OnEndDownloadRemoteConfigs. realtimeSinceStartup: {0}", Clock::RealNow());
    co_await CreateSecondaryControllers();
    Log::Info("GameState. Secondary controllers InitAsync. realtimeSinceStartup: {0}", Clock::RealNow());
    co_await Init(secondaryControllers);
    Log::Info("GameState. Secondary controllers PostLoad. realtimeSinceStartup: {0}", Clock::RealNow());
    PostLoad(secondaryControllers);
    EventManager::Fire(State_Loaded{.FirstLoad = isFirstPostLoading});
    isFirstPostLoading = false;
    // Raised last: while it is false, Update() does nothing, MaySave() refuses, and
    // OnStateChanged() sets no time.
    controllersPostLoaded = true;
    Log::Info("GameState. Secondary controller initialization finished. realtimeSinceStartup: {0}", Clock::RealNow());
}

Task<> GameState::CreateSecondaryControllers() {
    secondaryControllers.clear();
    for (std::string_view service : StateControllerRegistry::SecondarySteps(container))
        startUp.EnqueueAction([this, service] {
            for (auto* controller : StateControllerRegistry::Make(container, service)) secondaryControllers.push_back(controller);
        });
    co_await NextFrame();
    // The steps were only queued above. They run here, shared out over frames, and the list is
    // complete when this returns.
    co_await startUp.InvokeAsync(FrameShare);
    co_await NextFrame();
}

// The list is taken by value: the work stretches over several frames, and the copy lives as long
// as the task does.
Task<> GameState::Init(Controllers controllers) {
    for (IStateControllerInterface* controller : controllers)
        startUp.EnqueueAction([this, controller] { Run(*controller, "Init", &IStateControllerInterface::Init); });
    co_await startUp.InvokeAsync(FrameShare);
    initialized = true;
    EventManager::Fire(State_Init{});
}

void GameState::PostLoad(const Controllers& controllers) {
    for (IStateControllerInterface* controller : controllers) Run(*controller, "PostLoad", &IStateControllerInterface::PostLoad);
}

void GameState::Update() {
    // However often it is called, the controllers are updated once per frame.
    if (!controllersPostLoaded || std::exchange(updatedFrame, Clock::Frame()) == Clock::Frame()) return;
    Update(primaryControllers);
    Update(secondaryControllers);
    // The cooldown counts from the start of the last save: after one begun at second 10, the next
    // comes after second 11, and not before the running one is done.
    if (stateDirty && saving.IsDone() && Clock::RealNow() - lastStateSavingTime > SaveStateCooldown) ForceSavePlayerState();
}

void GameState::Update(const Controllers& controllers) {
    // An update may begin a reload, which changes the list.
    for (std::size_t i = 0; i < controllers.size() && controllersPostLoaded; ++i)
        Run(*controllers[i], "Update", &IStateControllerInterface::Update);
}

/// One that fails does not hold up the others. What fails in every frame stands in the log once.
void GameState::Run(IStateControllerInterface& controller, std::string_view step, void (IStateControllerInterface::*method)()) {
    try {
        (controller.*method)();
        // A step that works again is forgotten, so its next failure is logged anew.
        if (!failing.empty()) failing.erase({&controller, step});
    } catch (const std::exception& error) {
        if (failing.insert({&controller, step}).second) Log::Error("{0} int exc for {1}. {2}", step, controller.DebugName(), error.what());
    }
}

void GameState::OnStateChanged() {
    // The time is kept in 32 bits. From January 2038 on it stays at the largest value instead of
    // turning negative.
    if (controllersPostLoaded)   // else it is only the features that start
        state.State().time.OrNew().timestamp = std::int32_t(std::min<std::int64_t>(Clock::UtcNow().UnixSeconds(), INT32_MAX));
    stateDirty = true;
}

/// What the others change on hearing the same belongs to the same save.
Task<bool> GameState::SaveWhenAllHaveHeard() {
    co_await NextFrame();
    co_return co_await ForceSavePlayerState();
}

// Gives true if the state is on the disk. With changes it starts a save, unless MaySave() refuses;
// without them it waits for one still running, or is done at once.
Task<bool> GameState::ForceSavePlayerState() {
    stateDirty |= application.IsQuitting();   // changes are not announced any more
    if (stateDirty && !MaySave()) co_return false;
    if (stateDirty) saving = SavePlayerState();
    else if (saving.IsDone()) co_return true;
    co_return co_await saving;
}

bool GameState::MaySave() {
    if (!controllersPostLoaded || saveBlocks.IsLocked()) return false;
    std::string fault;
    bool isValid = PlayerStateUtils::CheckIsLevelsProgressValid(state.State(), fault);
    // The same fault is logged once, however often a save is tried; a different one is logged
    // again.
    if (std::exchange(progressFault, fault) != fault && !isValid) Log::Error("The state is not saved: {0}", fault);
    return isValid;
}

Task<bool> GameState::SavePlayerState() {
    struct Attempt {
        bool& stateDirty;
        bool isSaved = false;
        // Puts the mark back unless the save has succeeded, also when the task is dropped halfway.
        // The |= keeps a change that came in during the writing.
        ~Attempt() { stateDirty |= !isSaved; }
    } attempt{stateDirty};
    lastStateSavingTime = Clock::RealNow();
    // Cleared before the writing starts. If it were cleared afterwards, a change made meanwhile
    // would lose its mark and not be saved.
    stateDirty = false;
    try {
        attempt.isSaved = co_await saveLoader.SaveAsync(state.State());
    } catch (const std::exception& error) { Log::Error("SavePlayerStateAsync. e:'{0}'", error.what()); }
    if (attempt.isSaved) OnSaved();
    co_return attempt.isSaved;
}

void GameState::OnAppFocus(bool hasFocus) {
    // Saves both on losing and on gaining focus, but a repeated report of the same focus does
    // nothing.
    if (std::exchange(IsAppFocusActive, hasFocus) == hasFocus) return;
    EventManager::Fire(State_AppFocus{.Focus = hasFocus});
    ForceSavePlayerState();
}

void GameState::OnAppPause(bool isPaused) {
    if (isPaused == IsAppPausedActive) return;
    // Listeners still find the old value in IsAppPausedActive, whereas those of State_AppFocus
    // already find the new one.
    EventManager::Fire(State_AppPause{.Pause = isPaused});
    IsAppPausedActive = isPaused;
}

void GameState::PlusTime(float hours) {
    if (!CheaterInfoProvider::IsPossibleInBuild()) return;
    container.Get<TimeController>().DebugMove(TimeSpan::FromHours(hours));
}

/// The features stop first: what they still know of the old state must not get into the new one.
Task<> GameState::OnResetProgress() {
    controllersPostLoaded = false;
    state.ResetProgress();
    StateChangedEvent::Fire();
    // Goes past MaySave(), which would refuse now that the features are stopped. The game quits
    // after the attempt, whether or not it has succeeded.
    co_await SavePlayerState();
    application.Quit();
}

void GameState::OnQuit() { application.FinishBeforeEnd(SaveWhenAllHaveHeard()); }

}
