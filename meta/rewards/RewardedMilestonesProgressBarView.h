#pragma once
#include "engine/asset/Texts.h"
#include "engine/object/Component.h"
#include "state/wallet/CashData.h"
#include <functional>
#include <optional>

namespace velmora {

class AnimatedProgressBar;
class Text;
class TournamentPresentBubbleSummoner;

/// A chest on the way to a score.
struct RewardMilestone {
    float targetScore = 0;
    bool isReceived = false;
    std::string tooltip;   // a term
    TextParameters tooltipParameters{};
    CashData reward{};       // is shown above it
    std::string picture{};   // of the chest; empty: a present
};

/// How many steps a score is along targets that stand at equal distances, however far it is from one to the next.
float StepsAlong(const std::vector<int>& targets, int from, int score);

/// One of the chests on a bar.
class ChestGift : public Component {
public:
    void Describe(Fields& f) override;
    void Init(const RewardMilestone& milestone);
    void SetReceived(bool received);
    Task<> ShowTooltip(double seconds);

private:
    Ref<Node> chest, collectedIcon;
    Ref<TournamentPresentBubbleSummoner> tooltip;
};

/// A bar that fills with a score, and the chests along it; the last one is big. Whoever shows it decides scores and rewards.
class RewardedMilestonesProgressBarView : public Component {
public:
    void Describe(Fields& f) override;

    /// From 0 to the total.
    void RefreshView(std::vector<RewardMilestone> newMilestones, float total, float lastShownScore);
    /// What the last chest holds.
    Task<> ShowFinalPrize() { return gifts.empty() ? Task<>() : gifts.back()->ShowTooltip(3); }
    /// Tells how much has come, and grows up to the score. At each chest on the way it stops, and goes on when what
    /// `onReached` shows has ended. A lower score makes it shrink.
    Task<> ShowProgressChange(float score, std::function<Task<>(int milestone)> onReached, std::optional<int> gained = {});

protected:
    void OnCreate() override;

private:
    Task<> ShowScoreDifference(int difference);

    Ref<AnimatedProgressBar> progressBar;
    Ref<Text> progressDiffText;
    Ref<Node> chestRoot;
    Ref<ChestGift> gift, finalGift;   // one of them is copied for each milestone
    float fillDuration = 1.2f;
    std::vector<RewardMilestone> milestones;
    std::vector<Ref<ChestGift>> gifts;
    float totalScore = 1;
    int view = 0;
};

}
