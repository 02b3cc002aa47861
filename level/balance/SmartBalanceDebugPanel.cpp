/*
 * Shows testers the state of the smart balance on a debug page and lets them override it. List
 * builds the rows common to all situations, then hands over to ListLevel during a level and to
 * ListLocations otherwise. What is entered goes straight to the facade or to the logger's static
 * settings, so the panel keeps no values of its own and reads them afresh whenever it lists.
 */
#include "core/debug/DebugPage.h"
#include "level/balance/SmartBalanceLogger.h"
#include "level/session/LevelController.h"
#include "level/session/PlayerCommonStatsProfile.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {
namespace {

/// How good the player is said to be, and what the level makes of that.
class SmartBalanceDebugPanel : public DebugPage {
    struct Efficiency {
        int playerEfficiency = 0;
        void Describe(Fields& f) { f(FIELDS(playerEfficiency)); }
    };
    struct FailRate {
        int maxFailRate = 0;
        void Describe(Fields& f) { f(FIELDS(maxFailRate)); }
        // Refuses negative numbers only. 0 is allowed and turns off the reset that
        // GetNextEfficiency makes after every maxFailRate losses.
        void Check() const {
            if (maxFailRate < 0) throw std::runtime_error("Failed to set the value of maxFailRate!");
        }
    };

    void List(DebugRows& rows) override {
        const std::string location = balance.CurrentLocation();
        if (!balance.IsFeatureEnabled()) rows.Text("Feature disabled");
        rows.Text("PlayerEfficiency: {0}", balance.GetPlayerEfficiency(location));
        // The hotel's name is copied into the callback because the local is gone once List
        // returns. The value therefore goes to the hotel that was current when the rows were
        // listed.
        rows.Ask<Efficiency>("Set efficiency",
                             [this, location](const Efficiency& to) { balance.SetPlayerEfficiency(location, to.playerEfficiency); });
        rows.Ask<FailRate>("Set max fail rate", [this](const FailRate& to) { balance.DebugMaxFailRate = to.maxFailRate; });
        // Offered only while an override is set; after the reset GetMaxFailRate goes by the
        // hotel's rule again.
        if (balance.DebugMaxFailRate) rows.Button("Max fail rate of the hotel", [this] { balance.DebugMaxFailRate.reset(); });
        using Logger = SmartBalanceLoggerController;
        rows.Switch("Log each level", Logger::EnabledConsoleLogger.Get(), [](bool on) { Logger::EnabledConsoleLogger.Set(on); });
        rows.Switch("Post each level", Logger::EnabledGoogleSheetLogger.Get(), [](bool on) { Logger::EnabledGoogleSheetLogger.Set(on); });
        rows.Field("Post to", Logger::GoogleSheetUrl.Get(), [](std::string url) { Logger::GoogleSheetUrl.Set(url); });
        LevelController::IsPlayingToGame() ? ListLevel(rows, location) : ListLocations(rows);
    }
    void ListLocations(DebugRows& rows) {
        const std::vector<std::string> locations = balance.GetEnabledLocations();
        rows.Text(locations.empty() ? "All locations disabled" : "Enabled Locations:");
        for (const std::string& name : locations) rows.Text("- {0}", name);
    }
    void ListLevel(DebugRows& rows, const std::string& location) {
        const LevelId level = progress.CurrentProgress().CurrentLevelId();
        const auto [id, difficulty] = balance.GetIdAndBaseDifficulty(location, level);
        rows.Text("LevelId: {0}", level.ToString());
        rows.Text("SmartBalanceEnabled: {0}", balance.IsEnabled(location, level));
        rows.Text("CohortEnabled: {0}", balance.Rules(location).winPlayerCohortEnable);
        rows.Text("BaseDifficulty: {0} ({1})", difficulty, id);
        // As many steps as GetBalancedVariables shares out, hence without the sign: -3 and 3 both
        // show 3.
        rows.Text("Priority BehaviorVariables: {0}", std::abs(balance.GetPlayerEfficiency(location)));
        // The level's own number, which can differ from the BaseDifficulty above when the hotel
        // goes by cohorts.
        if (const LevelInfo* info = session->FindActualLevelInfo()) rows.Text("Level Difficulty: {0}", info->SmartBalanceBaseDifficulty);
        rows.Text("Max Fail Rate: {0}", balance.GetMaxFailRate(location));
        rows.Text("Fail Count: {0}", stats.GetFailCount(location));
        rows.Text("Parameters:");
        // GetVariables clears this list each time, so it is empty for a level that is not balanced
        // or was prepared at efficiency 0.
        for (const BalancedVariable& each : balance.DebugParameters) rows.Text("{0}: {1}", each.id, each.value);
    }

    SmartBalanceFacade& balance = Inject();
    ProgressControllerFacade& progress = Inject();
    IPlayerCommonStatsProfile& stats = Inject();
    SceneSingleton<LevelController> session;
};

}

static const DebugPageEntry smartBalancePage("Smart balance", TypeOf<SmartBalanceDebugPanel>());
}
