/*
 * Draws the house's prestige score as a bar over at most two milestones, and plays its growth.
 * OnEnable copies the current score and builds the widget; after that shownPoints, floorId and
 * firstMark describe what is on screen, which may lag behind the house. PlayProgress catches up by
 * turns of Grow and Receive, rebuilding when the floor or the group of marks changes, while
 * UpdateProgress moves the bar without giving presents. FillOf and ViewOf count from firstMark, so
 * Rebuild has to set it before either is used.
 */
#include "headquarters/house/PrestigeBarWidgetView.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "headquarters/Headquarters.h"
#include "headquarters/house/HouseBalances.h"
#include "headquarters/house/HouseWindows.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/items/TooltipUtils.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<PrestigeMilestoneView, PrestigeBarWidgetView>;

// FirstToShow aligns to this size, and Rebuild and FillOf end the group by it, so all three agree
// on which marks are on show.
static constexpr int marksAtOnce = 2;

void PrestigeMilestoneView::Describe(Fields& f) { f(FIELDS(icon, checkImage, points, tooltip)); }

void PrestigeMilestoneView::SetData(int mark) {
    const CashData reward = house.prestige.RewardOf(mark);
    UICashDataProvider& visuals = Inject();
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(reward, "Core");
    // A single item shows its own picture; none or several share the general present.
    icon->SetSprite(items.size() == 1 ? items[0].SpriteBig : "pictures/icons/present");
    points->SetText(ToCounterFormat(house.prestige.Marks()[std::size_t(mark)].target));
    tooltip->Set(reward, "");
    SetReceived(house.prestige.IsReceived(mark));
}

void PrestigeMilestoneView::SetReceived(bool isReceived) {
    checkImage->SetActive(isReceived);
    icon->node->alpha = isReceived ? 0.5f : 1;
}

void PrestigeBarWidgetView::Describe(Fields& f) {
    f(FIELDS(progressBar, prestigeCounterText, milestoneParent, prototypeMilestone, prestigeInfoButton));
}

void PrestigeBarWidgetView::OnCreate() { prototypeMilestone->SetActive(false); }

void PrestigeBarWidgetView::OnEnable() {
    Listen<&PrestigeBarWidgetView::Explain>(prestigeInfoButton->OnClick);
    // Rebuild draws shownPoints and not the score, so it is set first. Enabling therefore jumps to
    // the current score without any growth.
    shownPoints = house.prestige.Score();
    Rebuild();
}

void PrestigeBarWidgetView::Explain() { windows.ShowWindow<HeadquartersPrestigeInfoWindow>("headquarters"); }

/// Marks come in pairs: those with the first that has not been received.
int PrestigeBarWidgetView::FirstToShow() const {
    // The search stops at the last mark, so a fully received track still shows its last group.
    // With five marks of which 0 to 2 are received, first becomes 3, and 3 - 3 % 2 gives 2: marks
    // 2 and 3 are shown. With no marks the result is 0.
    const int count = int(house.prestige.Marks().size());
    int first = 0;
    while (first < count - 1 && house.prestige.IsReceived(first)) ++first;
    return first - first % marksAtOnce;
}

Ref<PrestigeMilestoneView> PrestigeBarWidgetView::ViewOf(int mark) const {
    // A mark outside the group on show gives an empty Ref, which Receive tests before it touches
    // the view.
    const int place = mark - firstMark;
    return place >= 0 && place < int(milestoneViews.size()) ? milestoneViews[std::size_t(place)] : Ref<PrestigeMilestoneView>();
}

/// The next two presents halve the bar, however far they are.
float PrestigeBarWidgetView::FillOf(int points) const {
    const std::vector<TrackMark>& marks = house.prestige.Marks();
    const int end = std::min(firstMark + marksAtOnce, int(marks.size()));
    // Here from trails one target behind, beginning at startPoints. With startPoints 100, targets
    // 200 and 600 and 300 points, the first part is full and the second a quarter: (1 + 100 / 400)
    // / 2 = 0.625. Points below from count as 0, so the fill is never negative.
    for (int mark = firstMark, from = startPoints; mark < end; from = marks[std::size_t(mark++)].target) {
        const int target = marks[std::size_t(mark)].target;
        if (points < target)
            return (float(mark - firstMark) + float(std::max(0, points - from)) / float(target - from)) / float(end - firstMark);
    }
    return 1;
}

void PrestigeBarWidgetView::Rebuild() {
    // The list is emptied before the nodes are destroyed, so milestoneViews keeps no Ref to an old
    // view.
    for (const Ref<PrestigeMilestoneView>& old : std::exchange(milestoneViews, {})) old->node->Destroy();
    floorId = house.prestige.FloorId();
    firstMark = FirstToShow();
    const std::vector<TrackMark>& marks = house.prestige.Marks();
    // Without marks the bar is simply full, and the return keeps the lookup below from reading
    // past the end.
    if (marks.empty()) return progressBar->Init(1, 1);
    startPoints = house.prestige.Described()[std::size_t(firstMark)].previousTargetPoints;
    const int end = std::min(firstMark + marksAtOnce, int(marks.size()));
    for (int mark = firstMark; mark < end; ++mark) {
        PrestigeMilestoneView& view = Templates::Copy(*prototypeMilestone, *milestoneParent);
        Box& box = view.node->box;
        // Two marks stand at 0.5 and 1; a mark left alone in its group stands at 1 and has the
        // whole bar.
        const float share = float(mark - firstMark + 1) / float(end - firstMark);
        box.isFloating = true;
        box.anchor = {share, 0.5f};
        box.shift = {(share - 0.5f) * box.size.x, 0};   // its middle stands there
        view.SetData(mark);
        view.SetActive(true);
        // Views are added in the order of the marks, as ViewOf finds one by its distance from
        // firstMark.
        milestoneViews.emplace_back(&view);
    }
    // The fill comes from shownPoints, so a rebuild in the middle of PlayProgress does not run
    // ahead of the growth still to be played.
    progressBar->Init(FillOf(shownPoints), 1);
    prestigeCounterText->SetText(Format("{0}/{1}", ToCounterFormat(shownPoints), ToCounterFormat(house.prestige.MaxProgress())));
}

bool PrestigeBarWidgetView::IsDirty() const {
    // A waiting reward counts even when the score is already shown, because UpdateProgress may
    // have grown the bar past a present without giving it.
    return shownPoints != house.prestige.Score() || floorId != house.prestige.FloorId() || house.prestige.HasAvailableRewards();
}

Task<> PrestigeBarWidgetView::Grow(int points) {
    // The bar only grows here. When UpdateProgress has already passed a target, PlayProgress gets
    // through this at once and goes on to the present.
    if (points <= shownPoints) co_return;
    shownPoints = points;
    prestigeCounterText->SetText(Format("{0}/{1}", ToCounterFormat(points), ToCounterFormat(house.prestige.MaxProgress())));
    Tween::Punch(prestigeInfoButton->node, 0.15f, 0.5f).Play();
    Sound::Play(AudioEvent::HousePraise);
    co_await progressBar->InitAsync(FillOf(points), 1, 1);
}

/// Another save may have fewer, or another floor.
void PrestigeBarWidgetView::UpdateProgress() {
    const int points = house.prestige.Score();
    if (floorId == house.prestige.FloorId() && points >= shownPoints) return Run(Grow(points));
    shownPoints = points;
    Rebuild();
}

Task<> PrestigeBarWidgetView::PlayProgress() {
    for (;;) {
        // Checked on every round: once marks 0 and 1 are both received, FirstToShow moves to 2 and
        // the next pair must be built before the bar grows on.
        if (floorId != house.prestige.FloorId() || firstMark != FirstToShow()) {
            Rebuild();
            for (const Ref<PrestigeMilestoneView>& view : milestoneViews) Tween::Punch(view->node, 0.25f, 0.5f).Play();
        }
        const std::vector<TrackMark>& marks = house.prestige.Marks();
        int next = 0;
        while (next < int(marks.size()) && !house.prestige.IsAvailableToReceive(next)) ++next;
        if (next == int(marks.size())) break;
        // The bar halts at each present before it is given. With a score of 500 and presents
        // waiting at 200 and 400, it grows to 200, then to 400, and the call after the loop brings
        // it to 500.
        co_await Grow(marks[std::size_t(next)].target);
        co_await Receive(next);
    }
    co_await Grow(house.prestige.Score());
    // Grow ignores a lower score, so the field is set directly before the last Rebuild.
    shownPoints = house.prestige.Score();   // testers may have taken some
    Rebuild();
}

/// Only the last of the whole house has a window; the others are seen here, and in the house.
Task<> PrestigeBarWidgetView::Receive(int mark) {
    // The reward and isLast are read first, while the mark is still unreceived.
    const CashData reward = house.prestige.RewardOf(mark);
    const bool isLast = house.prestige.IsFinalMilestone(mark);
    if (!house.prestige.Receive(mark)) co_return;
    if (const Ref<PrestigeMilestoneView> view = ViewOf(mark)) {
        view->SetReceived(true);
        Tween::Punch(view->node, 0.3f, 0.5f).Play();
        const auto isSeenInHouse = [this](const auto& item) { return house.data.FindDecor(item.key) || house.data.FindFloor(item.key); };
        // Items fly from the icon only if none of them is a decor or a floor; the last reward is
        // left to the award controller below.
        if (!isLast && std::ranges::none_of(reward.Items(), isSeenInHouse)) flying.Collect(reward, view->icon->node);
    }
    Sound::Play(AudioEvent::BPRewardCollection);
    if (isLast) {
        co_await awards.GivingOutAwardAsync({.CashData = reward, .AnalyticsSource = reward.CashId});
    } else co_await RealSeconds(1.2);
}

// What flies to it

bool PrestigeBarWidgetView::Takes(std::string_view itemId) const { return itemId == ItemIds::HeadquartersPrestigePoint; }
Vec2 PrestigeBarWidgetView::Position() const { return Layout::OnScreen(*prestigeInfoButton->node).Centre(); }
// The amount is not used: an arrival only punches the widget, and the numbers change through Grow
// or Rebuild.
void PrestigeBarWidgetView::Release(int) { Tween::Punch(node, 0.08f, 0.16f, 1).Play(); }

}
