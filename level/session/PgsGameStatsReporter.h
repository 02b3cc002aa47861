/*
 * Declares the listener that reports level results, upgrades and gains, and the count that gives a
 * level its overall position. Its handlers are private, since events drive them, but a won
 * expedition must be told by a direct call. Between a level's start and its end the object
 * remembers that level and the time.
 */
#pragma once
#include "core/analytics/EventParameters.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "messages/CurrencyName.h"
#include "state/progress/LevelId.h"

namespace velmora {

class AnalyticsController;
class CloudAccounts;
class HotelLocationInfosFacade;
class HotelLocationInfosProvider;
class ILevelScore;
class ObjectivesController;
class ProgressControllerFacade;
class WalletController;
struct ItemCountDiff;
struct Level_End;
struct Level_Started;
struct Upgrades_UpgradeDelivered;
struct WalletFlowMessage;

/// Tells the device's own game services how the player gets on, while he is signed in there.
class PgsGameStatsReporter : public Object {
public:
    PgsGameStatsReporter();

    /// Where a level stands when all hotels of a branch are counted through, from 1 on.
    struct AbsoluteIndex {
        // Both begin at 1, so level 0 of the first hotel stands at level 1 in hotel 1.
        int hotel = 1, level = 1;
    };
    // Static, as it works from the hotels handed in alone and touches no state of the reporter.
    static AbsoluteIndex IndexOf(const HotelLocationInfosProvider& hotels, LevelId level);

    void ReportExpeditionWin(const std::string& expeditionId);

private:
    void OnUpgradeDelivered(const Upgrades_UpgradeDelivered& event);
    void OnLevelStarted(const Level_Started& event);
    void OnLevelEnd(const Level_End& event);
    void OnCoinsChanged(int region, int difference, const WalletFlowMessage& why);
    void OnCurrencyChanged(CurrencyName name, int difference, const WalletFlowMessage& why);
    void OnInventoryItemChanged(const ItemCountDiff& item);
    void ReportCurrencyEarned(std::string_view item, int amount);
    void Send(std::string_view event, EventParameters parameters);

    // Unknown outside a level, which makes an end without a start go untold.
    LevelId played = LevelId::Unknown;
    double startedAt = 0;   // in real seconds
    AnalyticsController& analytics = Inject();
    CloudAccounts& accounts = Inject();
    HotelLocationInfosFacade& locations = Inject();
    ProgressControllerFacade& progress = Inject();
    ObjectivesController& objectives = Inject();
    WalletController& wallet = Inject();
    All<ILevelScore> scoresOfFeatures = Inject();
};

}
