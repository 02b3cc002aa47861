/*
 * Gives testers two pages about asking for opinions: one shows and changes the state of the
 * question, the other writes, loads and removes letters. The first reads its controllers afresh
 * whenever it is listed, while the second shows the letters kept from the last load that
 * succeeded. Letters go to and from the server through RateUsConnectionController.
 */
#include "core/debug/DebugPage.h"
#include "core/time/TimeController.h"
#include "people/opinion/RateUsConnectionController.h"
#include "people/opinion/RateUsController.h"
#include "platform/accounts/UserIdSaveDataProvider.h"
#include "platform/client/GameServerUtils.h"

namespace velmora {
namespace {

struct LetterWords {
    std::string report, email;
    void Describe(Fields& f) { f(FIELDS(report, email)); }
    void Check() const {
        if (report.empty()) throw std::invalid_argument("empty report");
    }
};

/// What players have written. Whom the server doesn't know as staff sees his own letters only.
class RateUsFeedbacksDebugPanel : public DebugPage {
    struct Question {
        std::string playerId, minDate, maxDate;
        void Describe(Fields& f) { f(FIELDS(playerId, minDate, maxDate)); }
        RateUsReportFilter Filter() const {
            RateUsReportFilter filter{.MinDate = minDate, .MaxDate = maxDate};
            // Left empty, the id sets no condition, and the filter is narrowed by the dates alone.
            // Limit and Offset keep their defaults, so one request covers up to 100 letters.
            if (!playerId.empty()) filter.PlayerIds = {playerId};
            return filter;
        }
        void Check() const { Filter().Check(); }
    };

    void List(DebugRows& rows) override {
        rows.Text("Waiting on this device: {0}", connection.UnsentReports());
        rows.Ask(
            "Write", [this](const LetterWords& asked) { connection.CreateRateUsReport(asked.report, asked.email); }, LetterWords());
        using GameServerUtils::ToGameServerString;
        const DateTime now = time.DateTimeNowUtc();
        // At 12:30 UTC the forms begin with 11:30 to 13:30 and this player's id. Remove starts
        // with the same values as Load, so sent unchanged it means his letters of that time.
        const Question latest{player.UserId(), ToGameServerString(now - TimeSpan::FromHours(1)),
                              ToGameServerString(now + TimeSpan::FromHours(1))};
        rows.Ask(
            "Load", [this](const Question& asked) { return Load(asked.Filter()); }, latest);
        rows.Ask(
            "Remove", [this](const Question& asked) { return Remove(asked.Filter()); }, latest);
        // The buttons keep copies of the ids, since a load replaces the list these rows are read
        // from.
        for (const RateUsUserReport& each : reports)
            rows.Text("{0}, {1}: {2} ({3}, {4}, {5} {6})", each.CreateTime, each.PlayerId, each.Report, each.Email, each.Region,
                      each.AppVersion, each.AppPlatform)
                .Button("Remove", [this, id = each.Id] { return Remove({.ReportIds = {id}}); })
                .Button("All of this player", [this, id = each.PlayerId] { return Remove({.PlayerIds = {id}}); });
    }
    Task<bool> Load(RateUsReportFilter which) {
        const ServerResponse<RateUsGetReportsResponse> answer = co_await connection.GetRateUsReportsAsync(which);
        if (answer.IsSuccess()) reports = answer.ResponseMessage.Reports;
        co_return answer.IsSuccess();
    }
    Task<bool> Remove(RateUsReportFilter which) {
        const bool isDone = co_await connection.RemoveRateUsReportsAsync(which);
        // Asks for the newest letters of all dates, not those last looked for. Whether this works
        // doesn't change the answer, which speaks of the removal alone.
        if (isDone) co_await Load({});
        co_return isDone;
    }

    std::vector<RateUsUserReport> reports;
    RateUsConnectionController& connection = Inject();
    UserIdSaveDataProvider& player = Inject();
    TimeController& time = Inject();
};

/// Whether players are asked for their opinion now, and how.
class RateUsDebug : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("Is initialize: {0}", controller.IsInitialized());
        rows.Text("Type: {0}", controller.CurrentRateUsType());
        // Asked before the end date is shown, because it may pull that date nearer.
        rows.Text("Is cooldown active: {0}", cooldown.IsCooldownActive());
        rows.Text("Cooldown end date: {0}", cooldown.CooldownEndDate().ToText("yyyy-MM-dd HH:mm:ss"));
        const RateUsShowArgs now = controller.CanShowRateUsActivity();
        rows.Text("He is asked: {0} {1}", now.CanShow, now.TriggerId);
        // "Ask him" passes over cooldown, level and triggers, but with type None no window opens.
        rows.Text("").Button("Reset cooldown", [this] { cooldown.ResetCooldown(); }).Button("Ask him", [this] {
            controller.ShowRateUsWindow({"Debug", ""}), CloseScreen();
        });
        // The place in this list is the number of the type, so the texts must keep the order of
        // RateUsType.
        rows.Choice("From the next start on", int(RateUsController::DebugRateUsType.Get()),
                    {"as its setting says", "Simple", "WithFeedback"},
                    [](int chosen) { RateUsController::DebugRateUsType.Set(RateUsType(chosen)); });
        rows.Open<RateUsFeedbacksDebugPanel>("Letters");
    }

    RateUsController& controller = Inject();
    CooldownRateUsController& cooldown = Inject();
};

const DebugPageEntry opinionsPage("Opinions", TypeOf<RateUsDebug>());
}
}
