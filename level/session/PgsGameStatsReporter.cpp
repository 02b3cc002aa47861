/*
 * Turns level, upgrade and wallet events into statistics for the game services. A level's start
 * stores its id and the time, and its end takes them up again to work out the duration and the
 * level's place among all hotels. Gains of coins, crystals and some items pass through one filter
 * that drops losses. Each report leaves through Send, which looks at the sign-in at that moment,
 * so what happens while the player is signed out is dropped and not kept for later.
 */
#include "level/session/PgsGameStatsReporter.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/DebugLog.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "level/goals/ObjectivesController.h"
#include "level/session/LevelStats.h"
#include "platform/accounts/CloudAccounts.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressBranchAnalyticsUtility.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include <map>

namespace velmora {

static const Installer pgsGameStatsReporterInstaller("PgsGameStatsReporter", [](Container& c) { c.Single<PgsGameStatsReporter>(); });

// Coins and crystals are not listed, as they come through wallet events of their own.
static constexpr std::string_view TrackedInventoryItems[] = {"ExpeditionEnergy", ItemIds::BonusHotelKey, ItemIds::AlternativeHotelBanknote,
                                                             ItemIds::RenovationHotelBlueprint};

PgsGameStatsReporter::PgsGameStatsReporter() {
    Listen<&PgsGameStatsReporter::OnLevelStarted>();
    Listen<&PgsGameStatsReporter::OnLevelEnd>();
    Listen<&PgsGameStatsReporter::OnUpgradeDelivered>();
    Listen<&PgsGameStatsReporter::OnCoinsChanged>(wallet.OnCoinsChanged);
    Listen<&PgsGameStatsReporter::OnCurrencyChanged>(wallet.OnCurrencyChanged);
    Listen<&PgsGameStatsReporter::OnInventoryItemChanged>(wallet.OnInventoryItemChanged);
}

void PgsGameStatsReporter::OnCoinsChanged(int, int difference, const WalletFlowMessage&) {
    ReportCurrencyEarned(ItemIds::Coins, difference);
}
void PgsGameStatsReporter::OnCurrencyChanged(CurrencyName name, int difference, const WalletFlowMessage&) {
    if (name == CurrencyName::Crystal) ReportCurrencyEarned(ItemIds::Crystals, difference);
}
void PgsGameStatsReporter::OnInventoryItemChanged(const ItemCountDiff& item) {
    if (Contains(TrackedInventoryItems, item.itemName)) ReportCurrencyEarned(item.itemName, item.diff);
}

void PgsGameStatsReporter::Send(std::string_view event, EventParameters parameters) {
    if (accounts["GameServices"].IsLogged()) analytics.SendTypedEventTo({AnalyticsAdapterType::GameServices}, event, std::move(parameters));
    else DebugLog("[PgsGameStats] skip: {0}: not authenticated", event);
}

void PgsGameStatsReporter::ReportCurrencyEarned(std::string_view item, int amount) {
    // A difference of 50 is sent, while 0 and -50 are not, so that only gains count.
    if (amount > 0) Send("currencyEarned", {{"currencyType", item}, {"amount", amount}});
}

void PgsGameStatsReporter::ReportExpeditionWin(const std::string& expeditionId) {
    Send("expeditionWin", {{"expeditionType", expeditionId}});
}

void PgsGameStatsReporter::OnUpgradeDelivered(const Upgrades_UpgradeDelivered& event) {
    ProgressStrategy& branch = progress.CurrentProgress();
    // Only the hotel part of the position is needed here; it depends on region and location, not
    // on the level's number.
    Send("upgradeCompleted", {{"hotelNumber", IndexOf(locations.LocationInfosProvider(), branch.CurrentLevelId()).hotel},
                              {"hotelType", branch.Id()},
                              {"upgradeId", ComposeUpgradeId(branch.CurrentLevelId(), branch.Id(), event.Name)}});
}

void PgsGameStatsReporter::OnLevelStarted(const Level_Started& event) {
    played = *event.LevelId;
    startedAt = Clock::RealNow();
}

/// Levels of the story only: those that begin again and again would never end the count.
void PgsGameStatsReporter::OnLevelEnd(const Level_End& event) {
    // Taking the id out leaves Unknown behind, so a second end without a new start stops at the
    // check for the hotel and is not told twice.
    const LevelId level = std::exchange(played, LevelId::Unknown);
    const HotelLocationInfosProvider& hotels = locations.LocationInfosProvider();
    const LocationInfoRef hotel = level.IsUnknown() ? nullptr : hotels.GetLocationInfo(level, true);
    if (!hotel) return;
    const LevelId cycled = hotel->FirstCycledLevel();
    // Without a cycled level every level of the hotel counts. With the first cycled one at 40,
    // level 39 is told and level 40 is not.
    if (!cycled.IsUnknown() && level >= cycled) return DebugLog("[PgsGameStats] skip: cycled level");

    const AbsoluteIndex index = IndexOf(hotels, level);
    if (event.Win) {
        // Progress is told for wins only, while the report on the level further down goes out for
        // losses as well.
        EventParameters reached{{"currentProgress", index.level}};
        // The last level before the cycle completes the hotel: with the cycle at 40, winning level
        // 39 adds the hotel's number and the branch.
        if (!cycled.IsUnknown() && level.level + 1 == cycled.level) {
            reached["currentHotelProgress"] = index.hotel;
            reached["hotelType"] = hotels.Id();
        }
        Send("progressUpdate", std::move(reached));
    }
    const int gold = event.Win ? ObjectivesController::GetLevelWinTotalCoins(objectives.GetEarnedCoins(),
                                                                             event.LevelInfo->IsHard || event.LevelInfo->IsSuperHard())
                               : 0;
    const auto earned = [&](ObjectiveType type) { return event.Win ? objectives.ScoreObjective.Score()[type] : 0; };
    EventParameters ofFeatures;
    // The features' scores are gathered only to see whether one of them wrote "feedback"; the set
    // itself is not sent.
    for (const ILevelScore& each : scoresOfFeatures) each.UpdateLevelScoresParameter(ofFeatures);
    const bool hasLetters = ofFeatures.Has("feedback");   // they come in the place of smiles
    // Of 12 smiles the report makes 12 smiles and 0 feedbacks, or 0 and 12 when letters take their
    // place.
    const int smiles = earned(ObjectiveType::Smile);
    Send("mainLevelCompleted", {{"levelNumber", index.level},
                                {"duration", Clock::RealNow() - startedAt},
                                {"isWin", event.Win},
                                {"attempt", event.FailCount + 1},
                                {"likesEarned", earned(ObjectiveType::Likes)},
                                {"smilesEarned", hasLetters ? 0 : smiles},
                                {"feedbacksEarned", hasLetters ? smiles : 0},
                                {"matchesEarned", earned(ObjectiveType::MatchKey)},
                                {"goldEarned", gold}});
}

// Walks the hotels in order up to the wanted one and adds up the levels of those before. If the
// first hotel has 40 levels before its cycle, level 2 of the second one stands at 1 + 40 + 2 = 43,
// in hotel 2.
PgsGameStatsReporter::AbsoluteIndex PgsGameStatsReporter::IndexOf(const HotelLocationInfosProvider& hotels, LevelId level) {
    // The map sorts the regions by number, so the count does not depend on the order in which the
    // provider lists them.
    std::map<int, int> locationsOf;   // by region
    for (const auto& [number, region] : hotels.GetRegions()) locationsOf[number] = int(region.Locations.size());
    AbsoluteIndex index;
    for (auto [region, count] : locationsOf)
        for (int location = 0; location < count; ++location, ++index.hotel) {
            if (region == level.region && location == level.location) return {index.hotel, index.level + level.level};
            const LocationInfoRef before = hotels.GetLocationInfo(region, location, true);
            // A location without info adds no levels, yet the loop's step still counts it as a
            // hotel.
            if (!before) continue;
            const LevelId cycled = before->FirstCycledLevel();
            // Cycled levels stay out of the sum. Levels are numbered from 0, so the number of the
            // first cycled one is also the count of those before it.
            index.level += cycled.IsUnknown() ? before->Balance().DefaultLevelsCount() : cycled.level;
        }
    // Reached only if no region holds the level: the hotel is then one past the last, and the
    // levels of all known hotels are in the sum.
    return {index.hotel, index.level + level.level};
}

}
