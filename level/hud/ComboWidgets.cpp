/*
 * Keeps two widgets in line with the combo meter: a bar with the points towards the next
 * milestone, and the reward that waits there. Each has a Refresh that draws its state anew from
 * the meter and the level, called on enabling, when a level is prepared or ends, and on the
 * meter's events. A change of points is counted up on the bar by a tween, which ends in Refresh so
 * that the display settles on the meter's own numbers.
 */
#include "level/hud/ComboWidgets.h"
#include "core/events/LevelEvents.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "level/combo/ComboHotelController.h"
#include "level/combo/ComboLevelController.h"
#include "level/combo/ComboMeter.h"
#include "ui/widgets/ItemPicture.h"
#include <cmath>

namespace velmora {

static constexpr float countTime = 0.4f;   // seconds

template struct Components<ComboPointsProgressBarController, ComboComboRewardViewController>;

void ComboPointsProgressBarController::Describe(Fields& f) { f(FIELDS(view, fillImage, pointsTextUi, milestoneTextUi)); }

void ComboPointsProgressBarController::OnEnable() {
    view->SetActive(false);
    // Without the combo nothing is listened to, so the view stays hidden until the widget is
    // enabled again.
    if (!comboHotelController.ComboEnabled()) return;
    Listen<Level_Prepare, &ComboPointsProgressBarController::Refresh>();
    Listen<Level_End, &ComboPointsProgressBarController::Refresh>();
    Listen<ComboMeter_Changed, &ComboPointsProgressBarController::Refresh>();
    Listen<&ComboPointsProgressBarController::Animate>();
    Refresh();
}

void ComboPointsProgressBarController::Refresh() {
    // A tween still running would draw its old numbers over the fresh ones.
    animation.Kill();
    const Milestones& meter = comboMeter.Milestones;
    view->SetActive(meter.MaximalMilestone() > 0);
    // Past the last milestone there is no next number to show, so the bar and texts stay as they
    // are.
    if (meter.MaximalMilestoneReached()) return;
    Show(meter.PointsFromCurrentMilestone());
    milestoneTextUi->SetText(Format("{0}", meter.NextMilestone()));
}

void ComboPointsProgressBarController::Show(float points) {
    const float way = comboMeter.Milestones.PointsFromCurrentToNextMilestone();
    // 3 points on a way of 12 fill a quarter. A way of 0 gives an empty bar instead of a division
    // by zero.
    fillImage->SetFill(way > 0 ? std::clamp(points / way, 0.f, 1.f) : 0);
    // Rounded down, so 2.9 still reads 2 while the tween runs.
    pointsTextUi->SetText(Format("{0}", std::max(0, int(std::floor(points)))));
}

void ComboPointsProgressBarController::Animate(const ComboMeter_PointsChanged& e) {
    const Milestones& meter = comboMeter.Milestones;
    if (meter.MaximalMilestoneReached()) return;
    // The meter has already moved on. With 5 points now and a change from 12 to 15, the count
    // starts at 2. If the gain crossed a milestone, say 1 point now after a gain of 3, the start
    // would be -2 and is raised to 0.
    const float now = meter.PointsFromCurrentMilestone(), before = std::max(0.f, now - (e.Current - e.Previous));
    animation.Kill();
    Show(before);
    animation = Tween::Value(before, now, countTime, [this](float points) { Show(points); }).For(this).OnComplete([this] { Refresh(); });
    animation.Play();
}

void ComboComboRewardViewController::Describe(Fields& f) { f(FIELDS(earned, unearned, picture, amountTextMesh)); }

void ComboComboRewardViewController::OnEnable() {
    Listen<Level_Prepare, &ComboComboRewardViewController::Refresh>();
    Listen<Level_End, &ComboComboRewardViewController::Refresh>();
    // Points alone change nothing here, so this widget listens for milestones and not for each
    // gain.
    Listen<ComboMeter_MilestoneChanged, &ComboComboRewardViewController::Refresh>();
    Listen<ComboMeter_RewardEarned, &ComboComboRewardViewController::OnRewardEarned>();
    Refresh();
}

void ComboComboRewardViewController::Refresh() {
    // Milestones are asked for by index, and the one after the current is what the player works
    // towards.
    const Opt<CashData> reward = comboLevelController.GetUnearnedCashAtMilestone(comboMeter.Milestones.CurrentMilestone() + 1);
    const bool isThere = reward && !reward->Items().IsEmpty();
    earned->SetActive(!isThere);
    unearned->SetActive(isThere);
    // Of a reward with several items, only the first gives the amount and the picture.
    amountTextMesh->SetText(isThere ? Format("{0}", reward->Items().begin()->value) : "");
    if (isThere) picture->SetSprite(ItemPicture(reward->Items().begin()->key));
}

/// By then it is decided whether the next pack has begun.
Task<> ComboComboRewardViewController::OnRewardEarned() {
    Sound::Play(AudioEvent::StarGaining);
    co_await NextFrame();
    Refresh();
}

}
