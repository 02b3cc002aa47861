/*
 * Makes one record of each finished level for those who tune the balance, and sends it to the log,
 * to a web address or to both. The start of a level notes efficiency and boosters, later events
 * add the second chance and the time, and MakeRecord joins these with what the facade says at the
 * end. It listens to the facade's PlayerEfficiencyCalculationCompleted instead of the level's end
 * itself, because the record holds the efficiency before and after. Both singletons are installed
 * here too.
 */
#include "level/balance/SmartBalanceLogger.h"
#include "core/AtStart.h"
#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/net/Http.h"
#include "engine/object/Container.h"
#include "engine/record/Json.h"
#include "level/goals/ObjectivesController.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

const TesterSetting<bool> SmartBalanceLoggerController::EnabledConsoleLogger("EnabledConsoleLogger", false);
const TesterSetting<bool> SmartBalanceLoggerController::EnabledGoogleSheetLogger("EnabledGoogleSheetLogger", false);
const TesterSetting<std::string> SmartBalanceLoggerController::GoogleSheetUrl("SmartBalanceGoogleSheetUrl", "");

namespace {

/// As the script of the table reads it.
struct DictionarySerialization {
    // Parallel lists: keys[i] names values[i], so both have to grow together.
    std::vector<std::string> keys, values;
    void Describe(Fields& f) { f(FIELDS(keys, values)); }
};

}

// Both classes work through handlers that their constructors register, so they have to exist
// before the first level starts, even if nothing has asked for them.
static const Installer smartBalanceInstaller("SmartBalanceInstaller", [](Container& c) {
    c.Single<SmartBalanceFacade>();
    c.Single<SmartBalanceLoggerController>();
    AtStart<SmartBalanceFacade, SmartBalanceLoggerController>(c);
});

SmartBalanceLoggerController::SmartBalanceLoggerController() {
    // After this return no handler is registered, and the logger stays idle.
    if (!CheaterInfoProvider::IsPossibleInBuild()) return;
    Listen<&SmartBalanceLoggerController::OnLevelStarted>();
    Listen<Objective_TimeForceReset, &SmartBalanceLoggerController::OnTimeForceReset>();
    Listen<Game_SecondChanceUsed, &SmartBalanceLoggerController::OnSecondChance>();
    Listen<&SmartBalanceLoggerController::OnLevelEnd>(balance.PlayerEfficiencyCalculationCompleted);
}

void SmartBalanceLoggerController::OnLevelStarted(const Level_Started& e) {
    startedLevel = *e.LevelId;
    startEfficiency = balance.GetPlayerEfficiency(balance.CurrentLocation());
    // Read at the start, when HadHelp can tell of boosters only. A second chance sets it as well,
    // but has a column of its own.
    usedBooster = balance.HadHelp();
    usedSecondChance = false;
    duration.reset();
}

// Keeps the time the clock shows at the reset, which MakeRecord prefers to the one at the end.
// With several resets the last one counts.
void SmartBalanceLoggerController::OnTimeForceReset() { duration = objectives.TimeObjective.Time(); }

void SmartBalanceLoggerController::OnLevelEnd(const Level_End& e) {
    if (startedLevel.IsUnknown()) return;
    const Record record = MakeRecord(e);
    if (EnabledConsoleLogger.Get()) {
        std::string text = "<color=red>SmartBalanceInfo</color>:";
        for (const auto& [key, value] : record) text += Format("\n{0} : {1}", key, value);
        Log::Info("{0}", text);
    }
    if (EnabledGoogleSheetLogger.Get() && !GoogleSheetUrl.Get().empty()) Post(record);
    // Cleared last because MakeRecord still needs it; another end without a start is then not
    // recorded.
    startedLevel = LevelId::Unknown;
}

static std::string YesOrNo(bool is) { return is ? "True" : "False"; }

SmartBalanceLoggerController::Record SmartBalanceLoggerController::MakeRecord(const Level_End& e) const {
    const std::string location = balance.CurrentLocation();
    const bool isEnabled = balance.IsEnabled(location, startedLevel);
    const auto [id, difficulty] = balance.GetIdAndBaseDifficulty(location, startedLevel);
    const int seconds = int(duration.value_or(objectives.TimeObjective.Time()));
    // A duration of 125 seconds reads 2:05. The apostrophe before the level id makes a spreadsheet
    // take it as text, not as a number or a date. The steps come from the efficiency at the start,
    // as the stored one may have changed by now.
    Record record{{"location_name", location},
                  {"levelId", "'" + startedLevel.ToString()},
                  {"level_duration", Format("{0}:{1}{2}", seconds / 60, seconds % 60 < 10 ? "0" : "", seconds % 60)},
                  {"start_player_efficiency", std::to_string(startEfficiency)},
                  {"enabled_smart_balance", YesOrNo(isEnabled)},
                  {"enabled_smart_balance_win_player_cohort", YesOrNo(balance.Rules(location).winPlayerCohortEnable)},
                  {"base_difficulty", Format("{0} ({1})", difficulty, id)},
                  {"priority_behaviour_variable", std::to_string(isEnabled ? std::abs(startEfficiency) : 0)},
                  {"use_boosters", YesOrNo(usedBooster)},
                  {"use_second_chance", YesOrNo(usedSecondChance)},
                  {"level_win", YesOrNo(e.Win)},
                  {"end_player_efficiency", std::to_string(balance.GetPlayerEfficiency(location))}};
    if (e.LevelInfo) AddVariables(*e.LevelInfo, record);
    return record;
}

void SmartBalanceLoggerController::AddVariables(const LevelInfo& level, Record& record) const {
    const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
    if (!hotel) return;
    BehaviorVariables configured;
    // The first entry with the level's director name counts. If there is none, configured stays
    // empty, and numbers that were not changed are told as "null".
    for (const LevelBehaviorVariables& each : hotel->Balance().LevelBehaviorVariables)
        if (each.BehaviorVariables.Get("DirectorName", "") == level.DirectorName) {
            configured = each.BehaviorVariables;
            break;
        }
    for (const auto& [name, value] : TellVariables(hotel->Balance().SmartBalanceLocationInfo, configured, balance.DebugParameters))
        record[name] = value;
}

// Takes the record by value, since OnLevelEnd does not wait for the answer and its own record ends
// with it. A failed post is logged and not tried again.
Task<> SmartBalanceLoggerController::Post(Record record) {
    DictionarySerialization told;
    for (const auto& [key, value] : record) told.keys.push_back(key), told.values.push_back(value);
    const HttpResponse answer = co_await http.Send({.url = GoogleSheetUrl.Get(), .body = ToJson(told), .contentType = "application/json"});
    if (answer.IsSuccess()) Log::Info("[SmartBalanceGoogleSheetLogger] Post successful");
    else Log::Error("[SmartBalanceGoogleSheetLogger] Error: {0}", answer.error);
}

}
