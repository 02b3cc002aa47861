/*
 * Derives the milestone from the points at each call instead of storing it, so the two can't
 * disagree. SetPoints compares it before and after.
 */
#include "core/utils/Milestones.h"
#include <algorithm>

namespace velmora {

// Counts the thresholds not above the points: with 5, 10, 25 and 9 points that is one, so
// milestone 0.
int Milestones::CurrentMilestone() const { return int(std::ranges::upper_bound(Thresholds, CurrentPoints) - Thresholds.begin()) - 1; }

float Milestones::PointsFromCurrentToNextMilestone() const {
    const int next = NextMilestone();
    return next < 0 ? 0 : float(ThresholdOf(next) - ThresholdOf(next - 1));
}

float Milestones::CurrentMilestoneProgress() const {
    if (NextMilestone() < 0) return 1;
    const float way = PointsFromCurrentToNextMilestone();
    // The way is 0 when the first threshold is 0 and the points are negative.
    return way == 0 ? 0 : PointsFromCurrentMilestone() / way;
}

void Milestones::SetPoints(int points) {
    const int before = CurrentPoints, milestoneBefore = CurrentMilestone();
    if (points == before) return;
    CurrentPoints = points;
    const int milestone = CurrentMilestone();
    const Changed tellPoints = pointsChanged, tellMilestone = milestoneChanged;   // who hears of it may begin a new count in this place
    if (tellPoints) tellPoints(before, points);
    if (tellMilestone && milestone != milestoneBefore) tellMilestone(milestoneBefore, milestone);
}

}
