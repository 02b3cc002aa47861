/*
 * Draws the road in three layers: the road shows its marks, each mark its presents, and a press on
 * a present climbs back up to the road's Take. What is drawn follows `shown`, the progress the
 * player has seen, and not the pass's newest state. Advance moves `shown` step by step towards the
 * new progress and stores each step in the pass, so a broken-off show goes on from there. `score`
 * is the running value between two steps, which the bar and the rider follow.
 */
#include "meta/rewards/PassRoadView.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/widgets/WayBack.h"
#include <algorithm>

namespace velmora {

template struct Components<PassRewardView, PassMarkView, PassRoadView>;

static constexpr float stretch = 0.9f;           // seconds from mark to mark
static constexpr int marksAtLeisure = 3;         // more of them go by faster
static constexpr double untilLocksAreOpen = 2;   // seconds

// A present

void PassRewardView::Describe(Fields& f) {
    f(FIELDS(line, opensWindow, goods, locked, needsTicket, needsAd, ready, taken, lock, frame, takeButton, watchButton));
}

void PassRewardView::OnCreate() {
    Listen<&PassRewardView::OnPressed>(takeButton->OnClick);
    Listen<&PassRewardView::OnPressed>(watchButton->OnClick);
}

void PassRewardView::OnPressed() {
    if (const Ref<PassRoadView> road = node->FindAbove<PassRoadView>()) road->Take(*this);
}

/// One that follows another shows when its turn has come.
void PassRewardView::Show(const Pass& pass, int itsMark, PassSeen seen) {
    const PassReward present = pass.Mark(mark = itsMark)[line];
    // The state as the player has seen it, which may lag behind the pass. Take therefore asks the
    // pass again before it claims.
    state = pass.State(mark, line, seen);
    isBig = present.type != PassRewardType::Common;
    hasWindow = present.hasWindow;
    // A bonus stays out of sight until it is offered, while free and paid presents show even when
    // locked.
    SetActive(!present.reward.IsEmpty() && (line != PassLine::Bonus || state != PassState::Locked));
    if (present.reward != shown) goods->SetReward(shown = present.reward);
    const std::pair<Ref<Node>&, PassState> parts[] = {{locked, PassState::Locked},
                                                      {needsTicket, PassState::NeedsTicket},
                                                      {needsAd, PassState::NeedsAd},
                                                      {ready, PassState::Ready},
                                                      {taken, PassState::Taken}};
    for (const auto& [part, itsState] : parts) part->SetActive(state == itsState);
    takeButton->SetActive(state == PassState::Ready);
    watchButton->SetActive(state == PassState::NeedsAd);
    // It hangs on the seen ticket, so it stays in place while its animation plays and goes with
    // the Refresh after it.
    lock->SetActive(line == PassLine::Paid && !seen.hasTicket && state != PassState::Taken);
    frame->SetActive(isBig);
    goods->node->alpha = state == PassState::Taken ? 0.45f : 1;
}

void PassRewardView::Reveal() {
    if (IsActive() && state != PassState::Taken && state != PassState::Locked) Tween::Punch(node, 0.2f, 0.6f).Play();
}

void PassRewardView::OpenLock() {
    if (lock->IsActive()) Animator::PlayToEnd(lock->Get<Animator>(), "Open");
}

// A mark

void PassMarkView::Describe(Fields& f) {
    f(FIELDS(rewards, caption, startCaption, showsTarget, number, progress, medal, reached, way, walked));
}

const std::string& PassMarkView::Caption() const { return number->GetText(); }

void PassMarkView::Show(const Pass& pass, int mark, PassSeen seen) {
    const PassMark there = pass.Mark(mark);
    const bool isReached = there.target <= seen.score;
    const std::string& words = mark == 0 && !startCaption.empty() ? startCaption : caption;
    // A start caption wins at mark 0, then the caption, else a number: mark 1 with target 20 reads
    // "20" with showsTarget and "1" without.
    number->SetText(words.empty() ? Format("{0}", showsTarget ? there.target : mark) : words);
    medal->SetActive(!isReached);
    reached->SetActive(isReached);
    way->SetActive(there.target > there.from);
    // Only full or empty here. The part of a way comes from ShowScore, which must therefore run
    // after this.
    ShowWay(isReached ? 1 : 0, "");
    for (const Ref<PassRewardView>& reward : rewards) reward->Show(pass, mark, seen);
}

void PassMarkView::ShowWay(float share, std::string words) {
    walked->box.fill = share;
    progress->SetActive(!words.empty());
    progress->SetText(std::move(words));
}

// The end of the filled part. With x 100, width 200 and a share of 0.25 it lies at 150, or at 250
// if the way fills from the right.
Vec2 PassMarkView::PlaceOnWay() const {
    const Rect place = walked->rect;
    const float share = walked->box.fill;
    switch (walked->box.fillFrom) {
        case FillFrom::Right: return {place.x + place.w * (1 - share), place.Centre().y};
        case FillFrom::Top: return {place.Centre().x, place.y + place.h * share};
        case FillFrom::Bottom: return {place.Centre().x, place.y + place.h * (1 - share)};
        default: return {place.x + place.w * share, place.Centre().y};
    }
}

Task<> PassMarkView::PlayReached() {
    Tween::Punch(reached, 0.5f, 0.5f).Play();
    Reveal();
    co_await RealSeconds(0.5);
}

void PassMarkView::Reveal() {
    for (const Ref<PassRewardView>& reward : rewards) reward->Reveal();
}

void PassMarkView::OpenLocks() {
    for (const Ref<PassRewardView>& reward : rewards) reward->OpenLock();
}

// The road

void PassRoadView::Describe(Fields& f) {
    f(FIELDS(road, samples, rider, confetti, bar, points, next, countsFromStart, back, forward, ahead, rewardTitle));
}

void PassRoadView::OnCreate() {
    Pointer& pointer = Inject();
    Listen<&PassRoadView::OnPointer>(pointer.OnDown);
    confetti->SetActive(false);
}

void PassRoadView::Show(Pass& newPass, int count, bool hasEnd) {
    // The old pass must be let go before the pointer changes, or its changes would still redraw
    // this road.
    if (pass && pass != &newPass) Ignore<&PassRoadView::OnPassChanged>(pass->OnPassChanged);
    Listen<&PassRoadView::OnPassChanged>(newPass.OnPassChanged);
    pass = &newPass;
    // An end of its own needs a second sample. It takes one of the places: a count of 10 gives 9
    // copies and the end sample.
    hasEnd = hasEnd && samples.size() > 1 && count > 0;
    const auto usual = copies.SetActiveObjectsCount(*samples[0], count - hasEnd);
    marks.assign(usual.begin(), usual.end());
    if (samples.size() > 1) samples.back()->SetActive(hasEnd);
    if (hasEnd) {
        samples.back()->node->BringToFront();   // behind the others
        marks.push_back(samples.back());
    }
    // Starts from what was last shown, so that Advance has a difference to play.
    shown = pass->Shown();
    isUnseen = true;
    Refresh();
}

// Out of range gives the nearest mark: -1 the first, too high a number the last. There must be at
// least one mark.
PassMarkView& PassRoadView::MarkAt(int mark) const { return *marks.at(std::clamp(mark, 0, int(marks.size()) - 1)); }

PassRewardView* PassRoadView::RewardAt(int mark, PassLine line) const {
    for (const Ref<PassRewardView>& reward : MarkAt(mark).Rewards())
        if (reward->Line() == line) return &*reward;
    return nullptr;
}

Tween PassRoadView::ScrollTo(int mark, float seconds) {
    if (seconds > 0) return ScrollHelper::CentredOnChildByTime(*road, *MarkAt(mark).node, seconds);
    // A scroll still under way would pull the road off again after the jump.
    Tweens::Kill(*road);
    ScrollHelper::CentredOnChild(*road, *MarkAt(mark).node);
    return {};
}

/// At the last place the oldest that still waits, else the one that comes next.
int PassRoadView::ShownMark(int place) const {
    int mark = place;
    if (place + 1 < int(marks.size())) return mark;
    // `mark` is captured by reference, so each round tests the next mark. With 5 places, and marks
    // 4 and 5 taken in both rows, the last place shows 6. An unreached mark isn't taken and stops
    // the search.
    auto isTaken = [&](PassLine line) { return pass->State(mark, line, shown) == PassState::Taken; };
    while (isTaken(PassLine::Free) && isTaken(PassLine::Paid) && !pass->Mark(mark + 1).IsEnd()) ++mark;
    return mark;
}

void PassRoadView::Refresh() {
    // Marks first, then the score: each mark resets its own way, and ShowScore fills the coming
    // one again.
    for (int place = 0; place < int(marks.size()); ++place) marks[place]->Show(*pass, ShownMark(place), shown);
    ShowScore(float(shown.score));
}

void PassRoadView::OnPassChanged() {
    // While it advances, Play decides what is seen. A refresh from here would put the running
    // score back to the last step.
    if (IsRunning() && !isAdvancing) Refresh();
}

/// Nothing of it shows a mark that the road hasn't got.
void PassRoadView::ShowScore(float newScore) {
    score = newScore;
    // The number of marks reached is also the index of the next one. With marks at 10, 20 and 30 a
    // score of 25 gives 2, the mark at 30.
    const int coming = pass->ReachedMarks(int(score));
    const PassMark mark = pass->Mark(coming);
    const bool isOver = mark.IsEnd() || marks.empty();
    // At least 1, so that a mark without a distance doesn't divide by zero.
    const float whole = isOver ? 1 : float(std::max(mark.target - mark.from + pass->SpentPoints(), 1)),
                gone = std::clamp(score - float(mark.from), 0.f, whole);
    const std::string words = isOver ? "" : Format("{0}/{1}", int(gone), int(whole));
    // If the last place still shows an older mark with something to take, that mark's way stays
    // full and the coming progress isn't written on it.
    const bool isShown = !isOver && ShownMark(std::min(coming, int(marks.size()) - 1)) == coming;   // the last place may wait for a tap
    if (isShown) MarkAt(coming).ShowWay(gone / whole, words);
    bar->box.fill = isOver ? 1 : gone / whole;
    // Past the end it aims at the last mark, so the total stays readable. On the way from 20 to 30
    // a score of 25 reads "25/30" counted from the start, else "5/10" if no points are spent.
    const PassMark aim = pass->Mark(mark.IsEnd() ? coming - 1 : coming);
    points->SetText(countsFromStart && !aim.IsEnd() ? Format("{0}/{1}", int(score), aim.target) : words);
    next->SetText(isOver ? "" : MarkAt(coming).Caption());
}

// Where the player is

void PassRoadView::OnLateUpdate() {
    if (marks.empty()) return;
    // Until the layout is done there is no range to scroll in, so the first jump waits here, frame
    // by frame.
    if (isUnseen && road->scrollRange != Vec2{}) {   // everything has its place
        isUnseen = false;
        ScrollTo(pass->ReachedMarks(shown.score), 0);
    }
    PlaceRider();
    LeadBack();
}

void PassRoadView::PlaceRider() { rider->position = MarkAt(pass->ReachedMarks(int(score))).PlaceOnWay() - rider->rect.Centre(); }

void PassRoadView::LeadBack() {
    // The mark reached last. Before the first one the index is -1, which MarkAt turns into the
    // first mark.
    const PassMarkView& last = MarkAt(pass->ReachedMarks(int(score)) - 1);
    back->LeadTo(last.node, "", last.Caption());
    forward->LeadTo(last.node, "", last.Caption());
    Ref<PassRewardView> big;
    // The first big present along the road that is still locked and out of sight.
    for (const Ref<PassMarkView>& mark : marks)
        for (const Ref<PassRewardView>& reward : mark->Rewards())
            if (!big && reward->IsBig() && reward->State() == PassState::Locked && ahead->IsOutOfSight(*mark->node)) big = reward;
    // The way to the player goes first: while `forward` shows, `ahead` is withdrawn.
    if (!big || forward->IsShown()) return ahead->LeadTo({});
    ahead->LeadTo(big->node->FindAbove<PassMarkView>()->node, big->Goods().FirstPicture());
}

// Presents

void PassRoadView::Take(PassRewardView& present) {
    const int mark = present.Mark();
    const PassLine line = present.Line();
    // Asks for the real state, since the view may still show a present as ready that is already
    // claimed. For an ad nothing is claimed here; that is left to the listeners of OnAdWanted.
    switch (pass->State(mark, line)) {
        case PassState::NeedsAd: return OnAdWanted(mark, line);
        case PassState::Ready: break;
        default: return;   // a second quick tap
    }
    // Copied before the claim, as the display needs it afterwards.
    const CashData reward = pass->Mark(mark)[line].reward;
    if (!pass->Claim(mark, line)) return;
    ShowComing(present, reward);
    // Taking the free present can bring the bonus out. Reveal does nothing for one that is still
    // hidden or locked.
    if (PassRewardView* more = RewardAt(mark, PassLine::Bonus)) more->Reveal();
}

void PassRoadView::ShowComing(const PassRewardView& present, const CashData& reward) {
    Sound::Play(AudioEvent::BPRewardCollection);
    if (present.OpensWindow())
        awards->GivingOutAwardAsync({.CashData = reward, .TitleLocalizeKey = rewardTitle, .AnalyticsSource = "pass_chest"});
    else flying.Collect(reward, present.Goods().node);
}

// What has changed

void PassRoadView::OnPointer(Vec2) {
    if (!isAdvancing) return;
    // The flag ends the waits and the loop over the marks, and completing the tween ends the step
    // in progress. Play then jumps to the final state.
    isHurried = true;
    moving.Complete();
}

Task<> PassRoadView::Rest(double seconds) {
    const double end = Clock::RealNow() + seconds;
    co_await Until([this, end] { return isHurried || Clock::RealNow() >= end; });
}

Task<> PassRoadView::Advance(PassSeen seen, PassSeen now) {
    // A second call during a show returns at once and doesn't wait for the first.
    if (isAdvancing || !IsRunning()) co_return;
    const Task<> playing = Play(seen, now);
    Run(playing);
    co_await Until([playing] { return playing.IsDone(); });
}

Task<> PassRoadView::Play(PassSeen seen, PassSeen now) {
    // Runs on every way out, also when the task is dropped halfway. The nodes may be gone by then,
    // hence the checks.
    AtEnd free([this] {
        isAdvancing = false;
        if (road) road->isInteractable = true;
        if (confetti) confetti->SetActive(false);
        if (const Ref<Animator> driving = rider ? rider->Get<Animator>() : nullptr) driving->SetBool("IsDriving", false);
    });
    isAdvancing = true;
    isHurried = false;
    road->isInteractable = false;
    // Nothing is played backwards: seen at 80 and now at 20, it starts at 20.
    if (seen.score > now.score || (seen.hasTicket && !now.hasTicket)) seen = now;   // another road, or another player's
    shown = seen;
    Refresh();
    co_await NextFrame();   // everything has its place
    ScrollTo(pass->ReachedMarks(shown.score), 0);
    // Locks before points, so that the paid presents of the marks to come already show as ready.
    if (now.hasTicket && !shown.hasTicket) co_await OpenLocks();
    // Sets the pace: with 2 marks to come 3/3 gives the full 0.9 seconds a step, with 5 it is 3/6
    // and so 0.45.
    const int marksToCome = pass->ReachedMarks(now.score) - pass->ReachedMarks(shown.score);
    while (shown.score < now.score && !isHurried) co_await GoOn(now.score, std::min(1.f, float(marksAtLeisure) / float(marksToCome + 1)));
    // What a tap has cut short. From 2 reached marks to 5, marks 2, 3 and 4 bounce together, and
    // nothing waits for them.
    if (shown != now) {
        const int before = pass->ReachedMarks(shown.score), reached = pass->ReachedMarks(now.score);
        shown = now;
        Refresh();
        ScrollTo(reached, 0);
        for (int mark = before; mark < std::min(reached, int(marks.size())); ++mark) MarkAt(mark).PlayReached();
    }
    pass->SetShown(now);
}

Task<> PassRoadView::OpenLocks() {
    Sound::Play(AudioEvent::BPTicketUnlock);
    Sound::Play(AudioEvent::Confetti);
    confetti->SetActive(true);
    for (const Ref<PassMarkView>& mark : marks) mark->OpenLocks();
    co_await Rest(untilLocksAreOpen);
    confetti->SetActive(false);
    // Only after the rest, because a Refresh with the ticket hides the locks. Stored at once, so a
    // window closed during the points doesn't open the locks again. Reveal comes last since it
    // goes by the new states.
    shown.hasTicket = true;
    pass->SetShown(shown);
    Refresh();
    for (const Ref<PassMarkView>& mark : marks) mark->Reveal();
}

/// To the next mark, or as far as he has come.
Task<> PassRoadView::GoOn(int target, float pace) {
    const int coming = pass->ReachedMarks(shown.score);
    // One step goes no further than the next mark. With marks every 10, the way from 25 to 47 is
    // 30, 40, then 47.
    const int end = std::min(pass->Mark(coming).target, target);
    if (const Ref<Animator> driving = rider->Get<Animator>()) driving->SetBool("IsDriving", true);
    Sound::Play(AudioEvent::BPAddScore);
    ScrollTo(coming, stretch * pace);
    moving = Tween::Value(score, float(end), stretch * pace, [this](float now) { ShowScore(now); }).For(this).Ease(Ease::InOutQuad).Play();
    co_await moving.Ended();
    // Stored after each step: if the window closes now, the next show starts from here.
    shown.score = end;
    pass->SetShown(shown);
    Refresh();
    // Stopped between two marks, so there is no arrival to play.
    if (end < pass->Mark(coming).target) co_return;
    const Task<> reaching = MarkAt(coming).PlayReached();
    co_await Until([this, reaching] { return isHurried || reaching.IsDone(); });
}

}
