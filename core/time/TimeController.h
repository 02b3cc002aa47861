#pragma once
#include "core/IRemoteSettingsProvider.h"
#include "core/StateController.h"
#include "core/time/IServerTimeProvider.h"
#include "core/time/TimeControllerSaveData.h"
#include "engine/task/Alarm.h"

namespace velmora {

class Preferences;
struct State_AppFocus;

/// The game's clock: that of the device, less what it is ahead of the server's. The difference is kept for the next start.
///
/// A device whose battery was empty may begin in 1970. Until it knows better the clock goes on from where the game was last left.
class TimeController : public StateControllerBase {
public:
    TimeController();

    DateTime DateTimeNowUtc() const;
    DateTime DateTimeNow() const { return DateTimeNowUtc().ToLocal(); }
    std::int64_t UnixTimeNowSeconds() const { return DateTimeNowUtc().UnixSeconds(); }

    /// Ends when the difference of the last run is in force: who reads the clock at the start awaits it.
    Task<> WaitPersistedDataLoaded();

    /// Whether the correction is in force: the remote settings decide, for developers it always is, and this device may refuse.
    bool ServerTimeEnabled() const;
    void SetServerTimeEnabled(bool enabled);
    std::string GetDebugInfo() const;

    /// A tester's clock goes ahead of the real one by this, also after a restart. Everything that has a date then moves as in life.
    TimeSpan DebugOffset() const { return debugOffset; }
    void DebugMove(TimeSpan by);

    void Init() override;

private:
    Task<> LoadRemoteSettings();
    Task<std::int64_t> AskServer();
    Task<> UpdateTimeDiff();
    Task<> UpdateAfterFocus();
    void OnRetry() { UpdateTimeDiff(); }
    void OnAppFocusChanged(const State_AppFocus& event);
    void ApplyTimeDiff(TimeSpan difference);
    void NoteTime();

    Preferences& preferences = Inject();
    TimeControllerDataProvider& savedData = Inject();
    IServerTimeProvider& serverTime = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    Alarm retry;
    AnyTask updateAfterFocus;
    TimeSpan deltaTime;   // device less server
    TimeSpan debugOffset;
    TimeSpan lost;   // by a device that has forgotten the date
    bool timeDiffUpdated = false, persistedDataLoaded = false;
    std::optional<bool> isEnabledRemotely;   // not known yet
    const bool isDebugBuild;
};

}
