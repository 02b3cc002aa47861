/*
 * Draws a score bar with reward chests along it and plays how the score moves past them.
 * RefreshView rebuilds the chests and sets the bar at once; ShowProgressChange then animates from
 * what the bar shows to a new score, pausing at each chest newly reached for the caller's
 * callback. The two share `view`, a number that each rebuild raises: a running animation compares
 * it after waiting and stops when the chests it knew have been replaced.
 */
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/AnimatedProgressBar.h"

namespace velmora {

template struct Components<ChestGift, RewardedMilestonesProgressBarView>;

// The targets must rise. With targets 10 and 30, from 0, a score of 20 passes the first and is
// halfway to the second: 1 + 10/20 = 1.5. A score equal to a target counts as the whole step, and
// past the last target the result stays at their number.
float StepsAlong(const std::vector<int>& targets, int from, int score) {
    for (std::size_t i = 0; i < targets.size(); from = targets[i++])
        if (score < targets[i]) return float(i) + float(std::max(0, score - from)) / float(targets[i] - from);
    return float(targets.size());
}

void ChestGift::Describe(Fields& f) { f(FIELDS(chest, collectedIcon, tooltip)); }

void ChestGift::Init(const RewardMilestone& milestone) {
    Texts& texts = Inject();
    if (milestone.reward.IsEmpty()) tooltip->Init(milestone.tooltip, milestone.tooltipParameters);
    else tooltip->Set(milestone.reward, milestone.tooltip.empty() ? "" : texts.Get(milestone.tooltip, milestone.tooltipParameters));
    if (!milestone.picture.empty()) chest->box.sprite = milestone.picture;
    SetReceived(milestone.isReceived);
}

void ChestGift::SetReceived(bool received) {
    collectedIcon->SetActive(received);
    chest->alpha = received ? 0.5f : 1;
}

Task<> ChestGift::ShowTooltip(double seconds) {
    tooltip->ShowTooltip();
    co_await RealSeconds(seconds);
    tooltip->HideTooltip();
}

void RewardedMilestonesProgressBarView::Describe(Fields& f) {
    f(FIELDS(progressBar, progressDiffText, chestRoot, gift, finalGift, fillDuration));
}

void RewardedMilestonesProgressBarView::OnCreate() {
    progressDiffText->SetActive(false);
    gift->SetActive(false);
    finalGift->SetActive(false);
}

void RewardedMilestonesProgressBarView::RefreshView(std::vector<RewardMilestone> newMilestones, float total, float lastShownScore) {
    ++view;
    milestones = std::move(newMilestones);
    totalScore = total;
    for (const Ref<ChestGift>& old : std::exchange(gifts, {}))
        if (old) old->node->Destroy();
    for (const RewardMilestone& milestone : milestones) {
        // The comparison of addresses finds the last chest, so the loop must go over the member by
        // reference.
        ChestGift& shown = Templates::Copy(&milestone == &milestones.back() ? *finalGift : *gift, *chestRoot);
        const float ratio = milestone.targetScore / total;
        Box& box = shown.node->box;
        box.isFloating = true;
        box.anchor = {ratio, 0.5f};
        box.shift = {(ratio - 0.5f) * box.size.x, 0};   // its middle stands there
        shown.Init(milestone);
        shown.SetActive(true);
        gifts.push_back(&shown);
    }
    progressBar->Init(lastShownScore, total);
}

Task<> RewardedMilestonesProgressBarView::ShowScoreDifference(int difference) {
    progressDiffText->SetText(Format("+ {0}", difference));
    progressDiffText->SetActive(true);
    // Hides the text also if the task is dropped midway; the captured Ref is checked since the
    // text may be gone by then.
    AtEnd hidden([text = progressDiffText] {
        if (text) text->SetActive(false);
    });
    co_await Tween::Punch(progressDiffText->node, 0.4f, 0.5f).Play().Ended();
}

Task<> RewardedMilestonesProgressBarView::ShowProgressChange(float score, std::function<Task<>(int milestone)> onReached,
                                                             std::optional<int> gained) {
    const int shown = view;
    const float before = progressBar->CurrentValue();
    if (const int difference = gained.value_or(int(score - before))) co_await ShowScoreDifference(difference);
    if (shown != view) co_return;
    if (score < before) {
        auto fall = [bar = progressBar, total = totalScore](float now) { bar->Init(now, total); };
        co_return co_await Tween::Value(before, score, fillDuration, fall).For(this).Play().Ended();
    }
    for (int i = 0; i < int(milestones.size()); ++i) {
        const RewardMilestone& milestone = milestones[i];
        // Only chests newly passed stop the bar: going from 10 to 50 with chests at 10, 30 and 60,
        // just the one at 30 does.
        if (milestone.isReceived || milestone.targetScore <= before || milestone.targetScore > score) continue;
        co_await progressBar->InitAsync(milestone.targetScore, totalScore, fillDuration);
        if (shown != view) co_return;
        co_await Tween::Punch(gifts[i]->node, 0.3f, 0.4f).Play().Ended();
        co_await onReached(i);
        if (shown != view) co_return;   // another chapter meanwhile
        // Written by index and after the check, since RefreshView may have replaced both vectors
        // during the wait.
        milestones[i].isReceived = true;
        gifts[i]->SetReceived(true);
    }
    co_await progressBar->InitAsync(score, totalScore, fillDuration);
}

}
