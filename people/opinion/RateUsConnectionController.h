#pragma once
#include "core/StateController.h"
#include "core/files/PersistentDataProvider.h"
#include "platform/client/ServerCalls.h"

namespace velmora {

class INetworkInfoProvider;
class UserIdSaveDataProvider;
struct BuildConfigsSettings;

/// What a player writes to the house.
struct RateUsCreateReportPayload {
    std::string Id;   // drawn with the letter: one that comes twice is kept once
    std::string PlayerId, Report, Email, Region, AppVersion;
    int BuildNumber = 0;
    std::string AppPlatform;
    void Describe(Fields& f) { f(FIELDS(Id, PlayerId, Report, Email, Region, AppVersion, BuildNumber, AppPlatform)); }
};

/// Which letters are meant: those for which all holds that it says. Dates as "2026-12-24T08:00:00Z".
struct RateUsReportFilter {
    std::vector<std::int64_t> ReportIds;
    std::vector<std::string> PlayerIds;
    std::string MinDate, MaxDate;
    int Limit = 100, Offset = 0;   // of those that are read, the newest first
    void Describe(Fields& f) { f(FIELDS(ReportIds, PlayerIds, MinDate, MaxDate, Limit, Offset)); }
    void Check() const;
};

struct RateUsUserReport {
    std::int64_t Id = 0;
    std::string UserId, PlayerId, Report, CreateTime, Email, Region, AppVersion;
    int BuildNumber = 0;
    std::string AppPlatform;
    void Describe(Fields& f) { f(FIELDS(Id, UserId, PlayerId, Report, CreateTime, Email, Region, AppVersion, BuildNumber, AppPlatform)); }
};
struct RateUsGetReportsResponse {
    std::vector<RateUsUserReport> Reports;
    void Describe(Fields& f) { f(FIELDS(Reports)); }
};

struct RateUsReportsPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "RateUsReports";
    static constexpr int LocalVersion = 1;

    std::vector<RateUsCreateReportPayload> unsent;
    void Describe(Fields& f) { f(FIELDS(unsent)); }
};

/// Brings letters to the game's server. One that can't go now waits on this device until it has arrived.
class RateUsConnectionController : public StateControllerBase {
public:
    RateUsConnectionController();

    void CreateRateUsReport(std::string report, std::string email);
    std::size_t UnsentReports() { return saved.Data().unsent.size(); }

    // For testers. The server lets a player see and remove his own, and its staff all.
    Task<ServerResponse<RateUsGetReportsResponse>> GetRateUsReportsAsync(RateUsReportFilter which);
    Task<bool> RemoveRateUsReportsAsync(RateUsReportFilter which);

    void PostLoad() override { SendWaiting(); }

private:
    void OnReachabilityChanged(bool isReachable);
    void SendWaiting();
    Task<> Send();

    PersistentDataProvider<RateUsReportsPersistentData> saved;
    ServerCalls calls{ServerCalls::Words::Private};
    Task<> sending;
    GameServerAuth& auth = Inject();
    INetworkInfoProvider& network = Inject();
    UserIdSaveDataProvider& player = Inject();
    BuildConfigsSettings& build = Inject();
};

}
