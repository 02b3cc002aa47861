#pragma once
#include <functional>
#include <vector>

namespace velmora {

/// Points that climb over thresholds: milestone 0 is reached with the first of them, and so on. Below it is milestone -1.
class Milestones {
public:
    using Changed = std::function<void(int before, int now)>;
    explicit Milestones(std::vector<int> thresholds, int points = 0, Changed pointsChanged = {}, Changed milestoneChanged = {})
        : Thresholds(std::move(thresholds)),
          CurrentPoints(points),
          pointsChanged(std::move(pointsChanged)),
          milestoneChanged(std::move(milestoneChanged)) {}

    std::vector<int> Thresholds;   // ascending
    int CurrentPoints;

    int MaxPoints() const { return Thresholds.empty() ? 0 : Thresholds.back(); }
    int CurrentMilestone() const;
    int NextMilestone() const { return MaximalMilestoneReached() ? -1 : CurrentMilestone() + 1; }
    int MaximalMilestone() const { return int(Thresholds.size()) - 1; }
    bool MaximalMilestoneReached() const { return CurrentMilestone() == MaximalMilestone(); }

    // From the current milestone, or from nothing, to the next one
    float CurrentMilestoneProgress() const;   // 0 to 1
    float PointsFromCurrentMilestone() const { return float(CurrentPoints - ThresholdOf(CurrentMilestone())); }
    float PointsFromCurrentToNextMilestone() const;

    /// Tells of the points, then of the milestone, if they change; several milestones at once are one change.
    void SetPoints(int points);
    void AddPoints(int points) { SetPoints(CurrentPoints + points); }
    void RemovePoints(int points) { SetPoints(CurrentPoints - points); }
    void SetMilestone(int milestone) { SetPoints(Thresholds.at(std::size_t(milestone))); }

private:
    int ThresholdOf(int milestone) const { return milestone < 0 ? 0 : Thresholds[std::size_t(milestone)]; }

    Changed pointsChanged, milestoneChanged;
};

}
