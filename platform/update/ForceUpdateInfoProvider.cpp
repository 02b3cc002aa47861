/*
 * Decides once per start whether an update is offered or demanded. InitAsync runs Find, which
 * takes the remote line or a tester's, parses it, compares versions and dates and sets the flags.
 * The getters first wait for ready, the task of that run; as InitAsync logs exceptions and ends
 * normally, they then return whatever was set by then. Ready is declared last in the class, so the
 * injected members exist before its initialiser starts the run.
 */
#include "platform/update/ForceUpdateInfoProvider.h"
#include "core/BuildConfigsSettings.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/network/NetworkController.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "engine/task/TaskGroup.h"
#include <map>
#include <sstream>

namespace velmora {

static constexpr double networkTimeout = 3;   // seconds

const TesterSetting<std::string> ForceUpdateInfoProvider::DebugAppVersion("ForceUpdateDebugAppVersion", "",
                                                                          "The game's version, to try updates"),
    ForceUpdateInfoProvider::DebugRemoteData("ForceUpdateDebugRemoteData", "", "What is said of updates");

static AppVersion ReadVersion(const std::string& text) {
    const std::optional<AppVersion> version = AppVersion::Parse(text);
    if (!version) Log::Error("[ForceUpdate] \"{0}\" is no version", text);
    // The default, 0.0 without further parts, is not above any version that Parse accepts, so no
    // game counts as outdated by it.
    return version.value_or(AppVersion());
}

static DateTime ReadDate(const std::string& text) {
    const std::optional<DateTime> date = DateTime::Parse(text, "dd_MM_yyyy");
    if (!date) Log::Error("[ForceUpdate] \"{0}\" is no date", text);
    return date.value_or(DateTime::Max);
}

static TimeSpan ReadDays(const std::string& text) {
    int days = 0;
    // No text means 0 days. Text that is no number throws and rejects the whole line, since a
    // silent 0 would bring the dates forward.
    if (!text.empty() && !TryParseWhole(text, days)) throw std::runtime_error("\"" + text + "\" is no number of days");
    return TimeSpan::FromDays(days);
}

ForceUpdateRemoteData ForceUpdateRemoteData::Parse(std::string_view text) {
    std::map<std::string, std::string> values;
    std::istringstream words{std::string(text)};
    for (std::string word; words >> word;) {
        const std::size_t equals = word.find('=');
        if (equals == word.npos) throw std::runtime_error("\"" + word + "\" has no value");
        // Splits at the first "="; a repeated name keeps its last value.
        values[word.substr(0, equals)] = word.substr(equals + 1);
    }
    // Operator [] gives an empty text for a name that was not sent, which the readers treat as a
    // wrong version or date, or as 0 days.
    ForceUpdateRemoteData data{.ActualAppVersion = ReadVersion(values["ActualAppVersion"]),
                               .MinAppVersion = ReadVersion(values["MinAppVersion"]),
                               .ReleaseDate = ReadDate(values["ReleaseDateDd_mm_yyyy"])};
    const TimeSpan softDays = ReadDays(values["SoftUpdateDays"]), hardDays = ReadDays(values["HardUpdateDays"]);
    if (data.ReleaseDate == DateTime::Max) return data;   // an unknown date never comes
    data.SoftUpdateDate = data.ReleaseDate + softDays;
    data.HardUpdateDate = data.SoftUpdateDate + hardDays;
    return data;
}

/// Whatever fails here asks nobody for an update.
Task<> ForceUpdateInfoProvider::InitAsync() {
    try {
        co_await Find();
    } catch (const std::exception&) { Log::Exception(); }
}

Task<> ForceUpdateInfoProvider::Find() {
    co_await time.WaitPersistedDataLoaded();
    const std::string tried = DebugRemoteData.Get(), triedVersion = DebugAppVersion.Get();
    const std::string said = tried.empty() ? co_await remoteSettings.GetStringAsync("ForceUpdateDataAndroid") : tried;
    const std::optional<AppVersion> version = AppVersion::Parse(triedVersion.empty() ? build.applicationVersion : triedVersion);
    if (!version) throw std::runtime_error("the game has no version");
    // Set before the early return and the parse below, so without usable data the getters name the
    // running version.
    remoteData.ActualAppVersion = remoteData.MinAppVersion = *version;
    if (said.empty()) co_return;
    remoteData = ForceUpdateRemoteData::Parse(said);

    const DateTime now = time.DateTimeNow();
    const bool isUpToDate = *version >= remoteData.ActualAppVersion;
    // Set even when this game is up to date, because the analytics ask for it after a finished
    // update.
    isHardUpdateTime = now > remoteData.HardUpdateDate;
    // With 1.3.0 as minimum and 1.5.0 as newest, 1.2.0 must update on any day, but 1.4.0 only
    // after the hard date.
    const bool isHard = *version < remoteData.MinAppVersion || (isHardUpdateTime && !isUpToDate);
    const bool isSoft = !isUpToDate && now > remoteData.SoftUpdateDate;
    if (!isHard && !isSoft) co_return;
    // Without a network within three seconds both flags stay false until the next start.
    if (!co_await InTime(network.WaitForNetworkReachable(), networkTimeout)) co_return;   // there is no way to the store
    hardUpdateRequired = isHard;
    softUpdateRequired = isSoft;
    Log::Info("[ForceUpdate] HardUpdateRequired: {0}, SoftUpdateRequired: {1}", isHard, isSoft);
}

Task<bool> ForceUpdateInfoProvider::GetIsHardUpdateRequiredAsync() {
    co_await ready;
    co_return hardUpdateRequired;
}

Task<bool> ForceUpdateInfoProvider::GetIsSoftUpdateRequiredAsync() {
    co_await ready;
    co_return softUpdateRequired;
}

Task<bool> ForceUpdateInfoProvider::GetIsHardUpdateTime() {
    co_await ready;
    co_return isHardUpdateTime;
}

Task<AppVersion> ForceUpdateInfoProvider::GetActualVersion() {
    co_await ready;
    co_return remoteData.ActualAppVersion;
}

Task<AppVersion> ForceUpdateInfoProvider::GetMinVersion() {
    co_await ready;
    co_return remoteData.MinAppVersion;
}

}
