/*
 * Draws the marathon as a road with one stone for each mark, and lets a courier run along it to
 * the player's present score. Setup does what matters for the save: it reads the model, lays out
 * the stones, notes that the player has looked and receives the rewards. PlayShow only plays this
 * back from marks, milestones, reached and score, so Setup has to come first. It ends by waiting
 * for the marathon to be over, and then closes the window.
 */
#include "events/marathon/ShoppingMarathonWindow.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/animator/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/IBankUIProvider.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

template struct Components<ShoppingMarathonWindowMilestone>;
static const WindowClass<ShoppingMarathonWindow> shoppingMarathonWindow;

void ShoppingMarathonWindowMilestone::Describe(Fields& f) { f(FIELDS(numberLabel, present, completedPoint, rewardTooltip)); }

void ShoppingMarathonWindowMilestone::Init(const TrackMark& mark, bool isReceived) {
    numberLabel->SetText(Format("{0}", mark.target));
    rewardTooltip->Set(mark.reward);
    // A mark without a reward has no present to show, so it looks completed even before it is
    // reached.
    SetReceived(isReceived || mark.reward.IsEmpty());
}

void ShoppingMarathonWindowMilestone::SetReceived(bool isReceived) {
    present->SetActive(!isReceived);
    completedPoint->SetActive(isReceived);
}

void ShoppingMarathonWindowMilestone::ShowReward() { rewardTooltip->ShowTooltip(); }

void ShoppingMarathonWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(nextLabel, speechLabel, windowTimer, playButton, road, runner, progressBar, courier, ribbon, milestone));
    f(FIELDS(startX, lastStoneX, finishX, beforeStone, roadRibbonOffset, secondsForTheRoad, walkDistance));
}

/// Whoever closes the window or ends the game while the courier still runs has his presents already.
void ShoppingMarathonWindow::Setup() {
    marks = marathon.Marks();
    // Purchases beyond the last mark add nothing to the road: with marks at 1, 2 and 5, a score of
    // 20 becomes 5.
    score = marks.empty() ? 0 : std::min(marathon.Score(), marks.back().target);
    shownScore = std::min(marathon.ShownScore(), score);
    // The list is emptied before the old stones are destroyed, so a second Setup doesn't keep
    // stones of the road before.
    for (const Ref<ShoppingMarathonWindowMilestone>& old : std::exchange(milestones, {})) old->node->Destroy();
    for (int mark = 0; mark < int(marks.size()); ++mark) {
        ShoppingMarathonWindowMilestone& stone = Templates::Copy(*milestone, *road);
        stone.Init(marks[mark], marathon.IsReceived(mark));
        // PlaceOf reads marks, which therefore has to be filled by now.
        stone.node->position.x = PlaceOf(marks[mark].target);
        stone.SetActive(true);
        milestones.push_back(&stone);
    }
    runner->BringToFront();
    runner->position.x = RunnerAt(shownScore);
    progressBar->box.fill = WalkedAt(runner->position.x);
    // RunTo leaves this set after a finish, and the window may be set up again for another road.
    courier->SetBool("HasWon", false);
    windowTimer->Set(marathon.EventEndTimeSpan());
    SayNext();
    isFirst = marathon.NeedShowAnnounceWindow();
    // Moves the shown score up to the present one, so ShownScore has to be read before this.
    marathon.SetShown();
    reached.clear();
    // Only marks whose reward was really received are kept, in rising order, so that the courier
    // runs forward from one to the next.
    for (int mark = 0; mark < int(marks.size()); ++mark)
        if (marathon.IsAvailableToReceive(mark) && marathon.Receive(mark)) reached.push_back(mark);
}

void ShoppingMarathonWindow::OnEnable() {
    Listen<&ShoppingMarathonWindow::OnPlayButtonClick>(playButton->OnClick);
    // A marathon that is over gets no countdown, and the timer keeps the span that Setup gave it.
    if (marathon.IsRunning()) windowTimer->CountDown([this] { return marathon.EventEndTimeSpan(); });
}

/// All stones are equally far from each other, however many purchases lie between them.
float ShoppingMarathonWindow::PlaceOf(int purchases) const {
    // Each mark adds up to one whole step, and the one in progress adds a part. With marks at 1, 2
    // and 5, three purchases give 1 + 1 + 1/3, which is 0.78 of the way from startX to lastStoneX.
    // Targets must rise strictly, as each gap is a divisor.
    float way = 0;
    int before = 0;
    for (const TrackMark& mark : marks) {
        way += std::clamp(float(purchases - before) / float(mark.target - before), 0.0f, 1.0f);
        before = mark.target;
    }
    return startX + (lastStoneX - startX) * way / float(std::max<std::size_t>(marks.size(), 1));
}

/// He stops before a stone, so that one can read it. From the last one he runs on into the ribbon.
float ShoppingMarathonWindow::RunnerAt(int purchases) const {
    return !marks.empty() && purchases >= marks.back().target ? finishX : PlaceOf(purchases) - beforeStone;
}

/// The share of the road that lies behind him.
float ShoppingMarathonWindow::WalkedAt(float x) const { return 0.5f + x / progressBar->box.size.x; }

void ShoppingMarathonWindow::SayNext() {
    const auto next = std::ranges::find_if(marks, [this](const TrackMark& mark) { return mark.target > score; });
    if (next == marks.end()) nextLabel->SetTerm("ShoppingMarathon/Last");
    else nextLabel->SetTerm("ShoppingMarathon/Milestone", {{"COUNT", next->target - score}});
    // Speech 0 is for the way to the first mark, 1 for the way to a later one, and 2 when none is
    // left.
    speechLabel->SetTerm(Format("ShoppingMarathon/Courier/{0}", next == marks.end() ? 2 : std::min<int>(int(next - marks.begin()), 1)));
}

Task<> ShoppingMarathonWindow::RunTo(int purchases) {
    const float to = RunnerAt(purchases), way = to - runner->position.x;
    // He is there already, as when the score stands exactly on the mark that was handed over last.
    if (way < 1) co_return;
    auto steps = Sound::Loop(AudioEvent::Steps, this);
    courier->SetFloat("Speed", way < walkDistance ? 1 : 1.6f);
    // If the road is 1000 long and takes 4 seconds, 500 takes 2, while 100 would take 0.4 and is
    // raised to 0.6.
    const float seconds = std::max(0.6f, secondsForTheRoad * way / (finishX - startX));
    // The same time and easing as the runner's, so that the bar's end stays with him.
    Tween::Fill(progressBar, WalkedAt(to), seconds).Ease(Ease::InOutSine).Play();
    const Tween running = Tween::Move(runner, {to, runner->position.y}, seconds).Ease(Ease::InOutSine).Play();
    if (to == finishX) {
        // The ribbon tears while he still moves, roadRibbonOffset before the finish. A negative
        // offset would never be reached, and the wait would not end.
        co_await Until([this] { return runner->position.x + roadRibbonOffset >= finishX; });
        ribbon->SetTrigger("Tear");
    }
    co_await running.Ended();
    courier->SetFloat("Speed", 0);
    courier->SetBool("HasWon", to == finishX);
}

Task<> ShoppingMarathonWindow::PlayShow() {
    co_await Until([this] { return IsShown(); });
    // Taking the list out means that a second showing without a Setup doesn't hand over the same
    // presents again.
    for (int mark : std::exchange(reached, {})) {
        co_await RunTo(marks[mark].target);
        milestones[mark]->SetReceived(true);
        co_await awards.GivingOutAwardAsync({.CashData = marks[mark].reward,
                                             .TitleLocalizeKey = "Monetization/ProgressionOffer/Reward/Title",
                                             .AnalyticsSource = "shopping_marathon"});
    }
    // Purchases past the last mark handed over still move him: with marks at 2 and 5, a score of 3
    // ends between the two.
    co_await RunTo(score);
    // Without marks there is no last stone to point at, and the window stays until it is closed by
    // other means.
    if (marks.empty()) co_return;
    if (isFirst && marathon.IsRunning()) milestones.back()->ShowReward();
    co_await Until([this] { return !marathon.IsRunning(); });   // nothing that is bought afterwards counts
    Hide();
}

void ShoppingMarathonWindow::OnPlayButtonClick() {
    Hide();
    IBankUIProvider::ShowBank("shopping_marathon");
}

}
