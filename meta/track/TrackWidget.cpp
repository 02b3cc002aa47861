/*
 * Draws one milestone of a track as a bar, a growing picture and a chest, and animates the way
 * from one state to the next. Init sets all parts at once; the Play methods move on from there.
 * TrackWinWidget starts at the progress the player saw last, plays forward milestone by milestone
 * and gives out waiting chests, saving its place as it goes. The widget may stop or the event
 * change during an awaited animation, which is why IsRunning() and the event id are asked again on
 * the way.
 */
#include "meta/track/TrackWidget.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/track/TrackEvent.h"
#include "ui/items/TooltipUtils.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/InterfaceBlocker.h"
#include <algorithm>
#include <optional>

namespace velmora {

static constexpr float SecondsForAWholeBar = 1.2f;

void TrackWidget::Describe(Fields& f) {
    f(FIELDS(progressBar, targetScoreLabel, growth, chest, openChest, chestTooltip, infoTooltip, timer, chestSprite, lastChestSprite));
}

void TrackWidget::OnEnable() {
    timer->CountDown([this] { return event.EventEndTimeSpan(); });
    const int actual = event.ActualMilestoneIndex();
    if (actual >= 0) Init(actual, event.Milestones()[actual].EarnedScore());
}

// The score counts from the start of the milestone, not of the track, and may be lower than what
// is earned by now.
void TrackWidget::Init(int index, int score) {
    const EventMilestone milestone = event.Milestones().at(index);
    progressBar->Init(float(std::clamp(score, 0, milestone.TargetScore())), float(std::max(milestone.TargetScore(), 1)));
    targetScoreLabel->SetText(Format("{0}/{1}", std::clamp(score, 0, milestone.TargetScore()), milestone.TargetScore()));
    growth->SetSkin(event.SkinId(), int(event.Marks().size()));
    growth->SetGrowthStage(GetGrowthStage(milestone, score));
    ShowChest(milestone);
    // Taken from what is really earned, not from the score drawn, so the tooltip tells what is
    // missing now even while an older state is shown.
    const int missing = milestone.TargetScore() - milestone.EarnedScore();
    if (missing > 0) infoTooltip->Init(Format("{0}/InfoTooltip", event.FeatureName()), {{"amount", missing}});
    else infoTooltip->Reset();
}

/// The marks are counted through the whole track, so that the flower goes on growing from chest to chest.
int TrackWidget::GetGrowthStage(const EventMilestone& milestone, int score) const {
    // With marks at 2, 5 and 9 in the first milestone, a score of 5 gives stage 2. If the next
    // milestone has firstMark 3, it begins at stage 3.
    int stage = milestone.firstMark;
    while (stage <= milestone.lastMark && event.Marks()[stage].target - milestone.startTotalScore <= score) ++stage;
    return stage;
}

void TrackWidget::ShowChest(const EventMilestone& milestone) {
    const CashData& reward = event.Marks()[milestone.lastMark].reward;
    // Also true before the chest is reached: only taking it shows the open one. A mark without a
    // reward shows neither.
    const bool isWaiting = !reward.IsEmpty() && !event.IsReceived(milestone.lastMark);
    chest->box.sprite = milestone.lastMark + 1 == int(event.Marks().size()) ? lastChestSprite : chestSprite;
    chest->SetActive(isWaiting);
    openChest->SetActive(!reward.IsEmpty() && !isWaiting);
    chestTooltip->Set(isWaiting ? reward : CashData());
}

Task<> TrackWidget::PlayShowAnim() { co_await Tween::Punch(node, 0.06f, 0.5f).Play().Ended(); }

/// Fills the bar from mark to mark; at each one the flower grows.
Task<> TrackWidget::PlayProgressChanged(EventMilestone milestone, int from, int to) {
    // A copy, as the milestone is, because the event may change its track while this coroutine is
    // suspended.
    const std::vector<TrackMark> marks = event.Marks();
    const float whole = float(std::max(milestone.TargetScore(), 1));
    if (from < to) Sound::Play(AudioEvent::FloretProgressbar);
    for (int mark = milestone.firstMark; mark <= milestone.lastMark && from < to; ++mark) {
        const int threshold = marks[mark].target - milestone.startTotalScore;
        if (threshold <= from) continue;
        const int next = std::min(threshold, to);
        targetScoreLabel->SetText(Format("{0}/{1}", next, milestone.TargetScore()));
        // The time follows the share of the bar: 7 of 10 points take 0.84 s, while 1 of 10 would
        // take 0.12 s and is held at 0.4 s.
        co_await progressBar->InitAsync(float(next), whole, std::max(0.4f, SecondsForAWholeBar * float(next - from) / whole));
        if (!IsRunning()) co_return;   // the player has gone on
        from = next;
        // Skipped when the score stops short of the mark. mark + 1 is the stage that
        // GetGrowthStage gives once this mark is reached.
        if (next == threshold) co_await growth->PlayGrowthAnim(mark + 1);
    }
}

Task<> TrackWidget::PlayMilestoneChanged(int next) {
    Ref<Node> bar = progressBar->node->Parent();
    // Folds the bar to no width, so that Init can swap the milestone unseen.
    co_await Tween::Scale(bar, {0, 1}, 0.2f).Play().Ended();
    if (!IsRunning()) co_return;
    Init(next, 0);
    co_await Tween::Scale(bar, 1, 0.3f).Ease(Ease::OutBack).Play().Ended();
}

Task<> TrackWidget::PlayChestAnim() {
    co_await Tween::Shake(chest, {9, 3}, 0.5f).Play().Ended();
    if (!IsRunning()) co_return;
    chest->SetActive(false);
    openChest->SetActive(true);
    co_await Tween::Punch(openChest, 0.4f, 0.4f).Play().Ended();
}

// After a won level

void TrackWinWidget::OnEnable() {
    TrackWidget::OnEnable();
    if (event.ActualMilestoneIndex() < 0) return;
    FindStart();
    // Replaces the present state that the base class has just drawn, so that the animation has a
    // way to go.
    Init(startMilestone, startScore);
}

/// Where the player last looked; but back to a chest that still waits for him.
void TrackWinWidget::FindStart() {
    // The members refer to the saved values, so the reset on the next line is seen through them
    // too.
    const LastShownTrack last = LastShown();
    if (last.eventId != event.EventId()) SaveLastShownInfo(0, 0);
    const std::vector<EventMilestone> milestones = event.Milestones();
    const int actual = event.ActualMilestoneIndex();
    // The score can fall after it was shown: a saved milestone 2 with milestone 1 in progress is
    // not usable, and the show starts at 0.
    const bool isKnown = last.milestone >= 0 && last.milestone <= actual;
    startMilestone = isKnown ? last.milestone : 0;
    startScore = isKnown ? std::clamp(last.score, 0, milestones[startMilestone].EarnedScore()) : 0;
    // Setting startMilestone to index also ends the loop, so the earliest waiting chest is chosen.
    for (int index = 0; index < startMilestone; ++index)
        if (event.IsAvailableToReceive(milestones[index].lastMark)) startMilestone = index, startScore = 0;
}

void TrackWinWidget::SaveLastShownInfo(int milestone, int score) {
    const LastShownTrack last = LastShown();
    last.eventId = event.EventId();
    last.milestone = milestone;
    last.score = score;
    StateChangedEvent::Fire();
}

Task<> TrackWinWidget::PlayShowAnim() {
    if (event.ActualMilestoneIndex() < 0) co_return;
    const std::string id = event.EventId();
    // Optional so that it can be lifted while a reward is given out and set again afterwards;
    // leaving the coroutine releases it as well.
    std::optional<InterfaceBlocker> blocker(std::in_place);
    co_await TrackWidget::PlayShowAnim();
    // Only the first round uses startScore; the loop step sets 0 for each later milestone.
    for (int index = startMilestone, score = startScore; event.EventId() == id && IsRunning(); score = 0) {
        const EventMilestone milestone = event.Milestones().at(index);
        co_await PlayProgressChanged(milestone, score, milestone.EarnedScore());
        if (event.EventId() != id || !IsRunning()) co_return;
        // Saved before the chest is given. If the show breaks off here, FindStart still comes back
        // to the chest, because it remains available.
        SaveLastShownInfo(index, milestone.EarnedScore());
        if (!milestone.IsReached()) co_return;
        if (event.IsAvailableToReceive(milestone.lastMark)) {
            co_await PlayChestAnim();
            blocker.reset();
            co_await GiveReward(milestone.lastMark);
            if (event.EventId() != id || !IsRunning()) co_return;   // it was the last one
            blocker.emplace();
        }
        if (index == event.ActualMilestoneIndex()) co_return;
        co_await PlayMilestoneChanged(++index);
        SaveLastShownInfo(index, 0);
    }
}

Task<> TrackWinWidget::GiveReward(int mark) {
    TrackEvent& giver = event;
    // Captures the event and not the widget, which may be gone when this runs. The id and the
    // availability are asked again, so that a mark of another occurrence, or one taken meanwhile,
    // is not received.
    co_await awards.GivingOutAwardAsync(event.Present(event.RewardOf(mark)), [&giver, mark, id = event.EventId()] {
        if (giver.EventId() == id && giver.IsAvailableToReceive(mark)) giver.Receive(mark);
    });
}

}
