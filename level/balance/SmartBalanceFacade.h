#pragma once
#include "core/events/LevelEvents.h"
#include "core/settings/RemoteSwitch.h"
#include "level/balance/SmartBalance.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class AnalyticsController;
class BoostersController;
class HotelLocationInfosFacade;
class IPlayerCommonStatsProfile;
class IStateProvider;
class ProgressControllerFacade;
namespace state::smart_balance {
struct SmartBalanceData;
}

/// Makes levels easier for who loses again and again, and harder for who wins at once. How good a player is shows in each hotel anew.
///
/// The remote setting "SmartBalanceRemoteData" turns it on; hotels and levels say whether they take part.
class SmartBalanceFacade : public Object {
public:
    SmartBalanceFacade();

    bool IsFeatureEnabled() const { return isEnableFeature; }
    bool IsEnabled(std::string_view location, LevelId level) const;
    /// The numbers with which the level is directed.
    BehaviorVariables GetVariables(std::string_view location, LevelId level, const BehaviorVariables& base);

    int GetPlayerEfficiency(std::string_view location) const;
    void SetPlayerEfficiency(const std::string& location, int value);
    void SendPlayerEfficiency() const;   // of the hotel that is played
    /// So many tries are usual, and who says so.
    std::pair<std::string, int> GetIdAndBaseDifficulty(std::string_view location, LevelId level) const;
    int GetMaxFailRate(std::string_view location) const;
    const SmartBalanceLocationInfo& Rules(std::string_view location) const;
    std::string CurrentLocation() const;

    bool HadHelp() const { return hadHelp; }   // in the level that is played

    /// A level has ended, and the player's efficiency is known.
    CallbackList<Level_End> PlayerEfficiencyCalculationCompleted;

    // For testers
    std::optional<int> DebugMaxFailRate;             // instead of the hotel's
    std::vector<BalancedVariable> DebugParameters;   // of the last level that was prepared
    std::vector<std::string> GetEnabledLocations() const;

private:
    Task<> ReadRemoteSwitch();
    void OnLevelStarted(const Level_Started& e);
    void OnSecondChance() { hadHelp = true; }
    void OnLevelEnd(const Level_End& e);
    void OnMainMenu();
    state::smart_balance::SmartBalanceData& Saved() const;

    RemoteSwitch remote{"SmartBalanceRemoteData"};
    bool isEnableFeature = false, mustTellEfficiency = false;
    LevelId startedLevel = LevelId::Unknown;
    bool hadHelp = false;
    int failsBefore = 0;
    /// The change that the statistics will hear of in the lobby.
    struct Change {
        std::string location;
        int before = 0;
    };
    std::optional<Change> change;

    IStateProvider& state = Inject();
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& locations = Inject();
    IPlayerCommonStatsProfile& stats = Inject();
    BoostersController& boosters = Inject();
    WinPlayerStatistic& winPlayerStatistic = Inject();
    AnalyticsController& analytics = Inject();
};

}
