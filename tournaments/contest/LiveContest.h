/*
 * Shows a contest as a live feature: activity, announcement and score are worked out from the
 * contest at every query, and the contest's change event is the trigger for the feature's own
 * events.
 */
#pragma once
#include "core/ILiveFeature.h"
#include "tournaments/contest/Contest.h"

namespace velmora {

/// A contest as conditions and offers know it: "during the race".
class LiveContest : public Object, public ILiveFeature {
public:
    LiveContest(Contest& contest, std::string_view name) : contest(contest), name(name) {
        // The contest is held by reference, so it must outlive this object.
        Listen<&LiveContest::OnContestChanged>(contest.OnChanged);
    }
    std::string_view FeatureName() const override { return name; }
    bool IsFeatureActive() const override {
        // A race the player has not joined (WithoutMe) counts too.
        return contest.IsFeatureActive() && (contest.Phase() == ContestPhase::WithoutMe || contest.Phase() == ContestPhase::Running);
    }
    bool IsFeatureAnnounced() const override { return IsFeatureActive() && contest.IsAnnounceShown(); }
    // A negative score is reported as 0.
    int FeatureScore() const override { return std::max(contest.Score(), 0); }

private:
    void OnContestChanged() {
        if (std::exchange(wasActive, IsFeatureActive()) != wasActive) OnActiveChanged();
        if (std::exchange(lastScore, FeatureScore()) != lastScore) OnFeatureScoreChanged();
    }

    Contest& contest;
    const std::string_view name;
    bool wasActive = false;
    int lastScore = 0;
};

}
