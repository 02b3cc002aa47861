/*
 * Computes the game's time afresh on request from the device's clock and three corrections: the
 * difference to the server, the gap left by a device that lost its date, and a tester's offset.
 * Init restores the saved difference first and then asks the server. UpdateTimeDiff measures,
 * saves and applies a new difference, or sets the retry alarm when there is no answer. A return of
 * focus starts the measuring again, and a changed difference is announced with
 * ServerTimeDiffChanged.
 */
#include "core/time/TimeController.h"
#include "core/EventManager.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/events/StateEvents.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "engine/file/Preferences.h"

namespace velmora {

struct TimeControllerRemoteSettings {
    bool Enabled = false;
    void Describe(Fields& f) { f(FIELDS(Enabled)); }
};

static constexpr std::string_view ConfigKey = "ServerTime";
static constexpr std::string_view ServerTimeDisabledPrefsKey = "ServerTime_Disabled", DebugOffsetKey = "Debug_TimeOffsetSeconds";
static constexpr TimeSpan synchronizationAccuracy(TimeSpan::PerMinute);
static const DateTime earliest(2025, 1, 1);                // before it nobody has played
static constexpr double retrySynchronizationTimeout = 1;   // seconds

TimeController::TimeController() : isDebugBuild(CheaterInfoProvider::IsPossibleInBuild()) {
    if (isDebugBuild) debugOffset = TimeSpan::FromSeconds(preferences.GetInt(DebugOffsetKey));
    Listen<&TimeController::OnAppFocusChanged>();
    Listen<&TimeController::OnRetry>(retry.OnRing);
}

DateTime TimeController::DateTimeNowUtc() const {
    // A device at 14:00 with a deltaTime of two hours gives 12:00. The gap is added only while the
    // result lies before earliest, so it drops out by itself once the device or the server
    // supplies a real date.
    const DateTime device = Clock::UtcNow(), known = ServerTimeEnabled() ? device - deltaTime : device;
    return (known < earliest ? known + lost : known) + debugOffset;
}

Task<> TimeController::WaitPersistedDataLoaded() {
    co_await Until([this] { return persistedDataLoaded; });
}

bool TimeController::ServerTimeEnabled() const {
    // Outside debug builds a setting that has not arrived yet counts as off, so until then the
    // device's clock is used as it is.
    return isDebugBuild ? !preferences.GetInt(ServerTimeDisabledPrefsKey) : isEnabledRemotely.value_or(false);
}
void TimeController::SetServerTimeEnabled(bool enabled) { preferences.SetInt(ServerTimeDisabledPrefsKey, !enabled); }

std::string TimeController::GetDebugInfo() const {
    return Format(
        "Initialized : {0} \nServerTime : {1} \nServerTimeUnix : {2} \nDeltaTime : {3} \nDateTimeNow : {4} \nDateTimeNowUtc : {5}",
        timeDiffUpdated, DateTime::FromUnixSeconds(UnixTimeNowSeconds()), UnixTimeNowSeconds(), deltaTime, DateTimeNow(), DateTimeNowUtc());
}

void TimeController::DebugMove(TimeSpan by) {
    debugOffset = debugOffset + by;
    preferences.SetInt(DebugOffsetKey, int(debugOffset.TotalSeconds()));
    preferences.Save();
    EventManager::Fire(ServerTimeDiffChanged{DateTimeNowUtc()});
}

void TimeController::Init() {
    ApplyTimeDiff(TimeSpan(savedData.Data().TimeDiffTicks));
    // Must be read before NoteTime replaces LastTicks. If the game was left at 12:00 on 1 June
    // 2025 and the device now says 1970, lost is the distance between the two, and five minutes
    // later the clock reads 12:05.
    const DateTime last(savedData.Data().LastTicks);
    lost = last >= earliest ? last - Clock::UtcNow() : TimeSpan();
    NoteTime();
    persistedDataLoaded = true;
    LoadRemoteSettings();
    UpdateTimeDiff();
}

Task<> TimeController::LoadRemoteSettings() {
    if (isEnabledRemotely) co_return;
    TimeControllerRemoteSettings remote;
    if (TryParse(co_await remoteSettings.GetStringAsync(std::string(ConfigKey)), remote)) isEnabledRemotely = remote.Enabled;
}

void TimeController::NoteTime() {
    // A date before earliest is not written, as it would replace the good one that Init needs to
    // work out lost.
    if (Clock::UtcNow() >= earliest) savedData.Set(&TimeControllerSaveData::LastTicks, Clock::UtcNow().Ticks());
}

/// A question that fails is one without an answer: it is asked again.
Task<std::int64_t> TimeController::AskServer() {
    try {
        co_return co_await serverTime.GetServerTimeAsync();
    } catch (const std::exception&) { Log::Exception(); }
    co_return 0;
}

Task<> TimeController::UpdateTimeDiff() {
    std::int64_t server = co_await AskServer();
    if (server == 0) {
        retry.Set(retrySynchronizationTimeout);
        co_return;
    }
    retry.Stop();
    TimeSpan difference = Clock::UtcNow() - DateTime::FromUnixSeconds(server);
    // Both directions are tested: 58 seconds ahead or behind become zero, while exactly 60 are
    // kept.
    if (difference < synchronizationAccuracy && -difference < synchronizationAccuracy) difference = TimeSpan();
    if (savedData.Data().TimeDiffTicks != difference.Ticks()) savedData.Set(&TimeControllerSaveData::TimeDiffTicks, difference.Ticks());
    ApplyTimeDiff(difference);
    timeDiffUpdated = true;
}

void TimeController::OnAppFocusChanged(const State_AppFocus& event) {
    // The old series of requests is stopped before a new one starts, so quick changes of focus do
    // not leave two side by side.
    retry.Stop();
    updateAfterFocus.Stop();
    NoteTime();
    if (event.Focus) updateAfterFocus = UpdateAfterFocus();
}

/// The first answers after a return may still be old ones.
Task<> TimeController::UpdateAfterFocus() {
    co_await UpdateTimeDiff();
    co_await Seconds(1);
    co_await UpdateTimeDiff();
    co_await Seconds(5);
    co_await UpdateTimeDiff();
}

void TimeController::ApplyTimeDiff(TimeSpan difference) {
    // The exchange stores the new difference before the event is fired, so the time sent with it
    // is already the corrected one. An equal difference ends here without an event.
    if (difference == std::exchange(deltaTime, difference)) return;
    EventManager::Fire(ServerTimeDiffChanged{DateTimeNowUtc()});
}

}
