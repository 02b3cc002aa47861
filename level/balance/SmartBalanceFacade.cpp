/*
 * Keeps the player's efficiency for each hotel and applies it to the levels. The start of a level
 * notes help and earlier losses, its end turns them into a new efficiency through
 * GetNextEfficiency, and the main menu reports the difference to analytics. GetVariables shifts a
 * level's numbers by the stored efficiency. Until the remote switch has answered On, levels keep
 * their configured numbers and their ends leave the efficiency alone.
 */
#include "level/balance/SmartBalanceFacade.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "level/session/PlayerCommonStatsProfile.h"
#include "messages/PlayerState.h"
#include "messages/SmartBalanceData.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/ItemIds.h"

namespace velmora {

static constexpr int CurrentPlayerEfficiencyDefaultValue = -100000;   // told as long as the feature is off

SmartBalanceFacade::SmartBalanceFacade() {
    Listen<&SmartBalanceFacade::OnLevelStarted>();
    Listen<Game_SecondChanceUsed, &SmartBalanceFacade::OnSecondChance>();
    Listen<&SmartBalanceFacade::OnLevelEnd>();
    Listen<Game_MainMenuControllerEnabled, &SmartBalanceFacade::OnMainMenu>();
    Listen<Upgrades_UpgradeTierChange, &SmartBalanceFacade::SendPlayerEfficiency>();
    ReadRemoteSwitch();
}

SmartBalanceData& SmartBalanceFacade::Saved() const { return state.State().smartBalanceData.OrNew(); }

// The stored flag is compared before it is overwritten, and a first answer counts as news even if
// it is off. The efficiency itself is told later, in OnMainMenu.
Task<> SmartBalanceFacade::ReadRemoteSwitch() {
    isEnableFeature = co_await remote.Ask() == SwitchState::On;
    SmartBalanceData& saved = Saved();
    const bool hasChanged = saved.featureRemoteDataEnabled != isEnableFeature;
    if (hasChanged) analytics.SendCustomEvent("feature_remote_data_changed", {{"id", "smart_balance"}, {"status", isEnableFeature}});
    mustTellEfficiency = hasChanged || !saved.initialized;
    saved.featureRemoteDataEnabled = isEnableFeature;
    saved.initialized = true;
    StateChangedEvent::Fire();
}

std::string SmartBalanceFacade::CurrentLocation() const {
    const LocationInfoRef hotel = progress.IsReady() ? progress.CurrentProgress().CurrentLocation() : nullptr;
    return hotel ? hotel->Name : "";
}

const SmartBalanceLocationInfo& SmartBalanceFacade::Rules(std::string_view location) const {
    static const SmartBalanceLocationInfo none;
    const LocationInfoRef hotel = locations.LocationInfosProvider().GetLocationInfo(location);
    return hotel ? hotel->Balance().SmartBalanceLocationInfo : none;   // lives as long as the configuration
}

// The remote switch, the hotel and the level all have to agree; a level without info takes no
// part.
bool SmartBalanceFacade::IsEnabled(std::string_view location, LevelId level) const {
    if (!isEnableFeature || !Rules(location).enable) return false;
    const LevelInfo* info = locations.LocationInfosProvider().FindAppropriateLevelInfo(level);
    return info && info->SmartBalanceActivateBase;
}

BehaviorVariables SmartBalanceFacade::GetVariables(std::string_view location, LevelId level, const BehaviorVariables& base) {
    // Cleared even if the level is not balanced, so that the panel and the logger do not show
    // changes of an earlier level.
    DebugParameters.clear();
    return IsEnabled(location, level) ? GetBalancedVariables(Rules(location), GetPlayerEfficiency(location), base, DebugParameters) : base;
}

// A hotel without an entry counts as 0, at which GetBalancedVariables changes nothing.
int SmartBalanceFacade::GetPlayerEfficiency(std::string_view location) const {
    const auto& saved = state.State().smartBalanceData;
    const std::int32_t* efficiency = saved ? saved->playerEfficiencyMap.Find(std::string(location)) : nullptr;
    return efficiency ? *efficiency : 0;
}

void SmartBalanceFacade::SetPlayerEfficiency(const std::string& location, int value) {
    Saved().playerEfficiencyMap[location] = value;
    StateChangedEvent::Fire();
}

void SmartBalanceFacade::SendPlayerEfficiency() const {
    // Goes by the stored answer, since isEnableFeature is false at each start until the switch has
    // answered.
    const bool isOn = Saved().featureRemoteDataEnabled;
    analytics.SetUserProperty("player_efficiency", isOn ? GetPlayerEfficiency(CurrentLocation()) : CurrentPlayerEfficiencyDefaultValue);
}

std::pair<std::string, int> SmartBalanceFacade::GetIdAndBaseDifficulty(std::string_view location, LevelId level) const {
    const SmartBalanceLocationInfo& rules = Rules(location);
    const LevelInfo* info = locations.LocationInfosProvider().FindAppropriateLevelInfo(level);
    if (info && !rules.winPlayerCohortEnable) return {"SmartBalanceBaseDifficulty", info->SmartBalanceBaseDifficulty};
    const std::optional<std::string> cohort =
        info ? rules.winPlayerCohortsConfig.TryGetCohortId(winPlayerStatistic.GetAverageValue(rules.activeDaysCohort)) : std::nullopt;
    if (cohort)
        for (const SmartBalanceBaseDifficulty& each : info->SmartBalanceBaseDifficulties)
            if (each.id == *cohort) return {each.id, each.value};
    // Reached without level info, without a cohort, or with one for which the level has no entry.
    // With a base of 1 a win at the first try adds max(0, 1 - 0 - 1) = 0, while the first loss can
    // already lower the efficiency.
    return {"none", 1};
}

int SmartBalanceFacade::GetMaxFailRate(std::string_view location) const {
    return DebugMaxFailRate ? *DebugMaxFailRate : Rules(location).maxFailRate;
}

std::vector<std::string> SmartBalanceFacade::GetEnabledLocations() const {
    std::vector<std::string> names;
    // Only the hotel's own rule is asked, so names are listed even while the remote switch is off.
    for (const char* branch : {"Core", "Bonus"})
        for (const auto& [name, hotel] : (*locations[branch]).GetAllInfos())
            if (hotel->Balance().SmartBalanceLocationInfo.enable) names.push_back(name);
    return names;
}

void SmartBalanceFacade::OnLevelStarted(const Level_Started& e) {
    hadHelp = false;
    // Instant boosters are not counted as help. The logger reads HadHelp in its own handler of
    // this event, so it needs this handler to have run first.
    for (const auto& [booster, id] : ItemIds::BoosterItemIds())
        hadHelp |= !BoostersController::IsBoosterInstant(booster) && boosters.IsBoosterActive(booster);
    // A win is judged by the losses that came before it, so the count is taken now; a loss is
    // judged by the count read at the end.
    failsBefore = stats.GetFailCount(CurrentLocation());
    startedLevel = e.LevelId ? *e.LevelId : LevelId::Unknown;
    // A change that the main menu has not reported by now is dropped.
    change.reset();
    SendPlayerEfficiency();
}

void SmartBalanceFacade::OnLevelEnd(const Level_End& e) {
    const std::string location = CurrentLocation();
    // Taking startedLevel out makes a second end without a new start leave the efficiency alone.
    if (const LevelId level = std::exchange(startedLevel, LevelId::Unknown); !level.IsUnknown() && IsEnabled(location, level)) {
        change = {location, GetPlayerEfficiency(location)};
        const LevelOutcome outcome{.isWon = e.Win,
                                   .hadHelp = hadHelp,
                                   .baseDifficulty = GetIdAndBaseDifficulty(location, level).second,
                                   .failsBefore = failsBefore,
                                   .failsNow = stats.GetFailCount(location)};
        SetPlayerEfficiency(location, GetNextEfficiency(change->before, outcome, GetMaxFailRate(location)));
    }
    // Called for balanced and other levels alike, and last, so that listeners read the new
    // efficiency.
    PlayerEfficiencyCalculationCompleted(e);
}

void SmartBalanceFacade::OnMainMenu() {
    // Emptied as it is read, so that a change is told once: going from 2 to -1 is sent as an
    // amount of -3.
    if (const std::optional<Change> last = std::exchange(change, std::nullopt)) {
        const int difference = GetPlayerEfficiency(last->location) - last->before;
        if (difference != 0) {
            analytics.SendCustomEvent("player_efficiency_changed", {{"hotel", last->location}, {"amount", difference}});
            SendPlayerEfficiency();
        }
    }
    if (std::exchange(mustTellEfficiency, false)) SendPlayerEfficiency();
}

}
