#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletFlowMessage.h"
#include <climits>
#include <vector>

namespace velmora {

class WalletController;

struct TrackMark {
    int target = 0;      // the whole score that reaches it
    CashData reward;     // may be empty: then it only shows how far one is
    int milestone = 0;   // several marks may lead to one chest, which the last of them has
};

/// A stretch of a track that is shown as one bar.
struct EventMilestone {
    int index = 0, firstMark = 0, lastMark = 0;
    int startTotalScore = 0, targetTotalScore = 0, earnedTotalScore = 0;

    bool IsReached() const { return earnedTotalScore >= targetTotalScore; }
    int TargetScore() const { return targetTotalScore - startTotalScore; }
    int EarnedScore() const;   // within it
};

/// Marks that are reached one after another. Whoever has reached one may take its reward, once.
///
/// The track keeps nothing but its marks: its owner tells from the save how far the player is and what he has taken.
/// Where the score may fall, its owner calls ReceiveRewardsAbove(newScore) first, so that nobody loses what he had reached.
class RewardTrack {
public:
    virtual ~RewardTrack() = default;
    virtual int Score() const = 0;
    virtual bool IsReceived(int mark) const = 0;

    const std::vector<TrackMark>& Marks() const { return marks; }
    virtual bool IsReached(int mark) const { return Score() >= marks.at(mark).target; }
    bool IsAvailableToReceive(int mark) const;
    bool HasAvailableRewards() const { return !AvailableRewards().IsEmpty(); }
    CashData AvailableRewards() const;
    /// What a mark pays now. An ad may have made it more.
    virtual CashData RewardOf(int mark) const { return marks.at(mark).reward; }

    std::vector<EventMilestone> Milestones() const;
    int CompletedMilestoneIndex() const;   // up to which all are reached; -1: not even the first
    int ProgressMilestoneIndex() const;    // the one after it; -1: there is none

    /// Credits the reward, notes that it was taken, and tells. False when there is none to be had.
    virtual bool Receive(int mark);
    void ReceiveAllAvailableRewards() { ReceiveRewardsAbove(INT_MIN); }
    void ReceiveRewardsAbove(int score);
    CallbackList<int> OnRewardStatusChanged;   // the mark is reached, or its reward taken

protected:
    void SetMarks(std::vector<TrackMark> inOrder) { marks = std::move(inOrder); }
    virtual void SetReceived(int mark) = 0;
    virtual WalletFlowMessage RewardSource(int mark) const = 0;

    WalletController& wallet = Inject();

private:
    std::vector<TrackMark> marks;
};

}
