/*
 * Carries players' letters to the server, and stores, finds and removes them there. A letter is
 * saved before it is sent and leaves the save only when the server reports success. It may
 * therefore arrive more than once, and the table's unique pair of user and letter keeps one copy.
 * Reading and removing share FindReports, which also decides whose letters a caller can reach.
 */
#include "people/opinion/RateUsConnectionController.h"
#include "core/BuildConfigsSettings.h"
#include "core/Installer.h"
#include "core/device/DeviceInfo.h"
#include "core/network/INetworkInfoProvider.h"
#include "engine/Random.h"
#include "engine/object/Container.h"
#include "platform/accounts/UserIdSaveDataProvider.h"
#include "platform/client/GameServerUtils.h"
#include "platform/server/ServerRules.h"
#include <stdexcept>

namespace velmora {

static constexpr const char* platform = "standalone";

static const Installer rateUsConnectionInstaller("RateUsConnectionInstaller", [](Container& c) {
    c.Single<RateUsConnectionController>().As<IStateControllerInterface>();
});

// A missing date gives the other value, which leaves that end of the range open; a text that
// cannot be read as a date throws.
static std::int64_t SecondsOf(const std::string& date, std::int64_t otherwise) {
    if (date.empty()) return otherwise;
    const std::optional<DateTime> parsed = DateTime::Parse(date, GameServerUtils::datePattern);
    if (!parsed) throw std::invalid_argument(Format("{0} is no date", date));
    return parsed->UnixSeconds();
}

void RateUsReportFilter::Check() const {
    if (SecondsOf(MinDate, INT64_MIN) >= SecondsOf(MaxDate, INT64_MAX)) throw std::invalid_argument("maxDate cant be less then minDate");
}

RateUsConnectionController::RateUsConnectionController() {
    Listen<&RateUsConnectionController::OnReachabilityChanged>(network.OnReachabilityChanged);
}

void RateUsConnectionController::OnReachabilityChanged(bool isReachable) {
    if (isReachable) SendWaiting();
}

void RateUsConnectionController::CreateRateUsReport(std::string report, std::string email) {
    // The id is drawn once and saved with the letter, so every new attempt carries the same one
    // and the server can recognise it. The version and build are also those at the time of
    // writing, even if the letter goes out after an update.
    saved.Data().unsent.push_back({DrawId(), player.UserId(), std::move(report), std::move(email), DeviceCountry(),
                                   build.applicationVersion, build.buildNumber, platform});
    saved.SaveData();
    SendWaiting();
}

void RateUsConnectionController::SendWaiting() {
    // One run at a time, since two would send the same letters side by side. A call that does
    // nothing here loses nothing: the letter stays saved for a later call.
    if (sending.IsDone() && auth.IsAllowed() && network.IsNetworkReachable()) sending = Send();
}

/// Also those that are written meanwhile.
Task<> RateUsConnectionController::Send() {
    // Counts the letters that failed in this run. Of x, y, z, if x fails it becomes 1; if y then
    // arrives and is erased, z moves to place 1 and is next. The size is asked for at each step,
    // so letters added during a wait are reached too.
    for (std::size_t at = 0; at < UnsentReports();) {
        // A copy, because the list may grow during the wait and a reference into it would no
        // longer hold.
        const RateUsCreateReportPayload letter = saved.Data().unsent[at];
        const bool hasArrived = (co_await calls.Send("rateus_create_report", letter)).IsSuccess();
        // The letter is sought by its Id, as its place may have changed during the wait.
        if (!hasArrived) ++at;
        else if (std::erase_if(saved.Data().unsent, [&](const auto& each) { return each.Id == letter.Id; })) saved.SaveData();
    }
}

Task<ServerResponse<RateUsGetReportsResponse>> RateUsConnectionController::GetRateUsReportsAsync(RateUsReportFilter which) {
    return calls.Send<RateUsGetReportsResponse>("rateus_get_reports", which);
}

Task<bool> RateUsConnectionController::RemoveRateUsReportsAsync(RateUsReportFilter which) {
    co_return (co_await calls.Send("rateus_remove_reports", which)).IsSuccess();
}

// The server's side.

static constexpr std::size_t longestReport = 4000, longestDetail = 500;   // bytes
static constexpr int mostLettersInAnHour = 100;
static constexpr int mostAtOnce = 100;

// The column "letter" holds the sender's Id, "user" the account that called, and "player" whatever
// the letter itself says. AUTOINCREMENT never gives a removed letter's number to a new one, so an
// old id cannot hit a later letter.
static const ServerTable reports("rateus_report", R"(CREATE TABLE IF NOT EXISTS rateus_report (
    id INTEGER PRIMARY KEY AUTOINCREMENT, user TEXT NOT NULL, letter TEXT NOT NULL, player TEXT NOT NULL, report TEXT NOT NULL,
    created INTEGER NOT NULL, email TEXT NOT NULL, region TEXT NOT NULL, version TEXT NOT NULL, build INTEGER NOT NULL,
    platform TEXT NOT NULL, UNIQUE (user, letter)) STRICT)");
// Being listed here opens the letters of all players, for reading and for removal. No answer below
// writes to it.
static const ServerTable staff("staff", "CREATE TABLE IF NOT EXISTS staff (player TEXT PRIMARY KEY) STRICT");

static const ServerAnswer createReport("rateus_create_report", [](ServerPlayer& caller, const RateUsCreateReportPayload& asked) {
    if (asked.Id.empty() || asked.Report.empty()) throw RpcException(RpcStatus::InvalidArgument, "an empty letter");
    // Sizes are in bytes, so a letter such as "ä" counts as two.
    bool isTooLong = asked.Report.size() > longestReport;
    for (const std::string* detail : {&asked.Id, &asked.PlayerId, &asked.Email, &asked.Region, &asked.AppVersion, &asked.AppPlatform})
        isTooLong |= detail->size() > longestDetail;
    if (isTooLong) throw RpcException(RpcStatus::InvalidArgument, "a letter that is too long");
    // Comes after the checks of the content, so a malformed letter is refused before it gets here.
    // A repeated one does pass through, as only the INSERT recognises it.
    CheckPace(caller, "rateus_create_report", mostLettersInAnHour, 3600);
    // A repeated letter changes nothing and still succeeds. A sender whose first answer was lost
    // thus gets its success and can drop its copy.
    caller.world.Do(
        "INSERT INTO rateus_report (user, letter, player, report, created, email, region, version, build, platform) "
        "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?) ON CONFLICT (user, letter) DO NOTHING",
        caller.id, asked.Id, asked.PlayerId, asked.Report, caller.now, asked.Email, asked.Region, asked.AppVersion, asked.BuildNumber,
        asked.AppPlatform);
});

/// The newest first. A player finds his own letters, the house's staff those of all.
static std::vector<std::int64_t> FindReports(ServerPlayer& caller, const RateUsReportFilter& asked, int limit, int offset) {
    // The whole filter goes in as JSON, and a list of length 0 switches its condition off. Both
    // dates are included in the range. The id settles the order of letters from the same second,
    // so that pages taken with LIMIT and OFFSET do not shuffle them.
    return caller.world.Find<std::int64_t>(
        "SELECT id FROM rateus_report WHERE (user = ?1 OR EXISTS (SELECT 1 FROM staff WHERE staff.player = ?1)) "
        "AND (json_array_length(?2, '$.ReportIds') = 0 OR id IN (SELECT value FROM json_each(?2, '$.ReportIds'))) "
        "AND (json_array_length(?2, '$.PlayerIds') = 0 OR player IN (SELECT value FROM json_each(?2, '$.PlayerIds'))) "
        "AND created BETWEEN ?3 AND ?4 ORDER BY created DESC, id DESC LIMIT ?5 OFFSET ?6",
        caller.id, ToJson(asked), SecondsOf(asked.MinDate, INT64_MIN), SecondsOf(asked.MaxDate, INT64_MAX), limit, offset);
}

static const ServerAnswer getReports("rateus_get_reports", [](ServerPlayer& caller, const RateUsReportFilter& asked) {
    RateUsGetReportsResponse found;
    // A Limit of 1000 gives 100 letters and one of -5 gives none; a negative Offset starts at the
    // newest.
    for (const std::int64_t id : FindReports(caller, asked, std::clamp(asked.Limit, 0, mostAtOnce), std::max(asked.Offset, 0))) {
        auto [user, player, report, created, email, region, version, build, platform] =
            *caller.world
                 .First<std::string, std::string, std::string, std::int64_t, std::string, std::string, std::string, int, std::string>(
                     "SELECT user, player, report, created, email, region, version, build, platform FROM rateus_report WHERE id = ?", id);
        found.Reports.push_back({id, user, player, report, GameServerUtils::ToGameServerString(DateTime::FromUnixSeconds(created)), email,
                                 region, version, build, platform});
    }
    return found;
});

static const ServerAnswer removeReports("rateus_remove_reports", [](ServerPlayer& caller, const RateUsReportFilter& asked) {
    // SQLite takes a negative LIMIT as no limit. The filter's own Limit and Offset are ignored
    // here, so an empty filter removes all that the caller can reach: his own letters, or
    // everybody's if he is staff.
    constexpr int all = -1;
    for (const std::int64_t id : FindReports(caller, asked, all, 0)) caller.world.Do("DELETE FROM rateus_report WHERE id = ?", id);
});

}
