/*
 * Declares the counter of level events and the interface through which features add to its
 * reports. Starts, leaving guests, luggage and cleaned suites reach LevelStats as events it
 * listens to, while LevelEnded is called directly with the outcome. Features are injected as a
 * collection, so a new one needs no change here.
 */
#pragma once
#include "core/analytics/EventParameters.h"
#include "engine/object/Component.h"
#include "engine/record/OrderedMap.h"

namespace velmora {

class AnalyticsController;
template <class DataSet> class ApplicationConfig;
class ApplicationDisabler;
class BoostersController;
class HotelLocationInfosFacade;
class GrandPrixAnyMusicShowOrderStatsHandler;
class GrandPrixDoubleMusicShowOrderStatsHandler;
class MultiOrderStatsHandler;
class ObjectivesController;
class OrderStatsHandler;
class ProgressControllerFacade;
class SecondChanceController;
class SmartBalanceFacade;
struct AnalyticsInfoDataSet;
struct Game_GuestLeaveFromReception;
struct Game_LuggageSpawned;

/// A feature that counts something of its own in levels. Bound `.As<ILevelScore>()`.
class ILevelScore {
public:
    virtual ~ILevelScore() = default;
    // The defaults do nothing, so a feature overrides only what it has something to tell for. All
    // three are const: they report what was counted elsewhere.
    virtual void UpdateLevelScoresParameter(EventParameters& scores) const {}
    /// What tells about the level as a whole, when it begins and when it ends.
    virtual void UpdateLevelParameters(EventParameters& parameters) const {}
    virtual void UpdateLevelStart(EventParameters& parameters) const {}   // only when it begins
};

/// Counts what happens in a level, and tells analytics how it began and ended.
class LevelStats : public Component {
public:
    // Set back to 0 when a level starts and when LevelEnded is done.
    int SuiteCleanCount = 0;
    // Of the three outcomes `ragequit` outranks `exited`, and that outranks `allComplete`.
    // `isEarlyCompletion` is told only for a win.
    void LevelEnded(bool allComplete, bool exited, bool ragequit, bool isEarlyCompletion = false);
    // Adds up both ways of leaving, and is 0 again after LevelEnded.
    int LeavedGuests() const { return leftAtMoveIn + leftAtMoveOut; }
    std::string GetLoseReasonString() const;

protected:
    void OnCreate() override;

private:
    void OnLevelStarted();
    void OnGuestLeave(const Game_GuestLeaveFromReception& e);
    void OnLuggageSpawned(const Game_LuggageSpawned& e);
    void OnSuiteClean() { ++SuiteCleanCount; }
    void OnQuit();
    void ResetStats();
    void Tell(std::string event, EventParameters parameters);
    std::string GetLevelReasonsString() const;
    bool IsSmartBalanceEnabled() const;

    // The first two add up over the level; the last is the highest count seen at once.
    int leftAtMoveIn = 0, leftAtMoveOut = 0, maxLuggagesAtLevel = 0;
    AnalyticsController& analytics = Inject();
    ApplicationConfig<AnalyticsInfoDataSet>& analyticsConfig = Inject();
    ApplicationDisabler& application = Inject();
    BoostersController& usedBoosters = Inject();
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& locations = Inject();
    ObjectivesController& objectives = Inject();
    SecondChanceController& secondChance = Inject();
    SmartBalanceFacade& smartBalance = Inject();
    OrderStatsHandler& singleOrders = Inject();
    MultiOrderStatsHandler& multiOrders = Inject();
    GrandPrixAnyMusicShowOrderStatsHandler& shows = Inject();
    GrandPrixDoubleMusicShowOrderStatsHandler& doubleShows = Inject();
    // Asked in turn for each start and end, and once more for the scores.
    All<ILevelScore> scoresOfFeatures = Inject();
};

}
