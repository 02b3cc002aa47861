/*
 * Turns the callbacks of a stake tournament into analytics events and offers testers a page to see
 * and set its numbers. Changes of the collection and of the board's score end in the same
 * currency-flow event, told apart by their flow message. The page writes through the Debug methods
 * of the tournament, which keep the values in range.
 */
#include "tournaments/stake/StakeReports.h"
#include "core/analytics/AnalyticsController.h"
#include "state/wallet/WalletEventsHelper.h"
#include "tournaments/stake/StakeTournament.h"
#include <algorithm>

namespace velmora {

StakeAnalytics::StakeAnalytics(StakeTournament& stake) : stake(stake) {
    Listen<&StakeAnalytics::OnLevelSettled>(stake.LevelSettled);
    Listen<&StakeAnalytics::OnCountChanged>(stake.OnCountChanged);
    Listen<&StakeAnalytics::OnScoreEarned>(stake.OnScoreEarned);
}

void StakeAnalytics::UpdateLevelScoresParameter(EventParameters& scores) const {
    // Without a tournament the key is left out altogether, which differs from a level that brought
    // 0.
    if (stake.ActiveTournament()) scores[std::string(stake.kind.item)] = std::max(0, stake.LevelCount());
}

void StakeAnalytics::OnLevelSettled() {
    if (!stake.IsQualified()) return;
    analytics.SendCustomEvent("event_multiplier", {{"multiplier", stake.CurrentMultiplier()},
                                                   {"result", stake.Level().isWon ? "win" : "lose"},
                                                   {"type", std::string(stake.kind.mode.type)}});
}

/// What a level has changed. What is sent is reported when it counts.
void StakeAnalytics::OnCountChanged(const ItemCountDiff& change) {
    // Changes whose source is "reset" or "debug" stop here. A collection that was sent would
    // otherwise show up twice: as a loss here, and as a score in OnScoreEarned.
    if (change.flowMessage.source == "level") OnScoreEarned(change);
}

void StakeAnalytics::OnScoreEarned(const ItemCountDiff& change) {
    wallet.SendCurrencyFlowAnalyticsEvent(change.itemName, change.diff, change.newCount, change.flowMessage);
}

// For testers

void StakeAmount::Check() const {
    if (amount < 0) throw std::runtime_error("at least 0");
}

void StakeDebugPage::List(DebugRows& rows) {
    std::string ladder = stake.CurrentMultiplierIndex() < 0 ? "[off]" : "off";
    // The index may lie one beyond the ladder, so it is cut to the last step: with three
    // multipliers, index 3 marks the third. An index of -1 matches no step, and "[off]" is marked
    // instead.
    const int last = int(stake.Multipliers().size()) - 1, now = std::min(stake.CurrentMultiplierIndex(), last);
    for (int i = 0; i <= last; ++i) ladder += Format(i == now ? "   [{0}]" : "   {0}", stake.Multipliers()[i]);
    rows.Text("Score {0}, place {1}", stake.Score(), stake.LeaderboardPlace());
    rows.Text("Collected {0}, in the level {1}", stake.Count(), stake.LevelCount());
    rows.Text("Multiplier: {0}", ladder)
        .Button("-", [this] { stake.DebugSetCurrentMultiplayerIndex(stake.CurrentMultiplierIndex() - 1); })
        .Button("+", [this] { stake.DebugSetCurrentMultiplayerIndex(stake.CurrentMultiplierIndex() + 1); });
    rows.Button("Forget the lessons", [this] { stake.DebugForgetLessons(); });
    rows.Ask<StakeAmount>("Set what is collected", [this](const StakeAmount& asked) { stake.DebugSetCount(asked.amount); });
    rows.Ask<StakeAmount>("Set the score", [this](const StakeAmount& asked) { return stake.DebugSetScore(asked.amount); });
}

}
