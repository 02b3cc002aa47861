#pragma once
#include "core/debug/DebugPage.h"
#include "engine/object/Inject.h"
#include "level/session/LevelStats.h"
#include "state/wallet/WalletFlowMessage.h"

namespace velmora {

class AnalyticsController;
class StakeTournament;
class WalletEventsHelper;

/// Reports what a StakeTournament's levels bring and cost.
class StakeAnalytics : public Object, public ILevelScore {
public:
    explicit StakeAnalytics(StakeTournament& stake);
    void UpdateLevelScoresParameter(EventParameters& scores) const override;

private:
    void OnLevelSettled();
    void OnCountChanged(const ItemCountDiff& change);
    void OnScoreEarned(const ItemCountDiff& change);

    StakeTournament& stake;
    AnalyticsController& analytics = Inject();
    WalletEventsHelper& wallet = Inject();
};

struct StakeAmount {
    int amount = 50;
    void Describe(Fields& f) { f(FIELDS(amount)); }
    void Check() const;
};

/// For testers: all numbers of one, to be seen and set. Its tournament itself is led on the page "Tournaments".
class StakeDebugPage : public DebugPage {
public:
    explicit StakeDebugPage(StakeTournament& stake) : stake(stake) {}
    void List(DebugRows& rows) override;

private:
    StakeTournament& stake;
};

}
