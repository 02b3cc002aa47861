/*
 * Runs the park's lobby: it draws the road as the player last saw it, then plays what has changed
 * since. OnEnable shows the stored place, HasNews compares it with the model, and
 * PlayStartAnimations moves the car and hands out rewards until both agree. The place last shown
 * lives in the persistent data, and Drive moves it on. The map must be shown before anything is
 * played on it.
 */
#include "events/lunapark/LunaParkLobbyWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "events/lunapark/LunaParkMapController.h"
#include "events/lunapark/LunaParkModel.h"
#include "events/lunapark/LunaParkStartingTutorial.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "ui/lobby/EventLobby.h"
#include "ui/widgets/PrettyTimer.h"
#include <algorithm>

namespace velmora {

template struct Components<LunaParkLobbyWindow>;

void LunaParkLobbyWindow::Describe(Fields& f) { f(FIELDS(map, milestonesBar, timer, exitButton)); }

void LunaParkLobbyWindow::OnCreate() { Listen<&LunaParkLobbyWindow::OnExitPressed>(exitButton->OnClick); }

void LunaParkLobbyWindow::OnEnable() {
    timer->CountDown([this] { return park.EventEndTimeSpan(); });
    if (park.IsActive()) Show();
}

/// Of another player it may be one that this road hasn't got.
float LunaParkLobbyWindow::SeenPlace() const {
    // With RoadEnd 12, a stored 15 becomes 12. The inner max keeps the upper bound from falling
    // below 0, which std::clamp doesn't allow.
    return std::clamp(seen.Data().milestoneBarLastShownPinNumber, 0.f, float(std::max(park.RoadEnd(), 0)));
}

/// As the player last saw it.
void LunaParkLobbyWindow::Show() {
    if (park.Marks().empty()) return;
    map->Show(SeenPlace());
    ShowMilestones();
}

void LunaParkLobbyWindow::ShowMilestones() {
    std::vector<RewardMilestone> chests;
    for (const EventMilestone& milestone : park.Milestones())
        if (const int mark = milestone.lastMark; mark != park.RoadEnd() - 1)   // the road's end stands for the last one
            chests.push_back({float(mark), park.IsReceived(mark), "LunaPark/Milestone/Tooltip", {}, park.Marks()[mark].reward});
    milestonesBar->RefreshView(std::move(chests), float(park.RoadEnd()), SeenPlace());
}

bool LunaParkLobbyWindow::HasNews() const {
    // IsShown comes first, as the animations need a road with its pins laid. Once Drive has stored
    // the place it reached, the comparison of places no longer counts as news.
    return map->IsShown() && (SeenPlace() != park.Place() || park.HasAvailableRewards() || park.hasBraked || tutorial.IsDue() ||
                              (park.IsBonusActivated() && !seen.Data().isShowedAnimChangeCar));
}

Task<> LunaParkLobbyWindow::PlayStartAnimations() {
    co_await map->UpdateCarView();
    if (tutorial.IsDue()) co_await tutorial.Show(this);
    // The flag is cleared before the animation starts, so the brake plays once for it.
    if (std::exchange(park.hasBraked, false)) co_await map->PlayCarStopRollbackAnimation();
    if (const int waiting = park.LastWaitingPin(); waiting >= 0) {
        // The car doesn't roll back to fetch a present: seen at 5.4 with pin 4 waiting, the goal
        // stays 5.4, Drive returns at once and the rewards up to 4 are given there.
        co_await Drive(std::max(float(waiting), SeenPlace()));
        co_await GiveRewards(0, waiting);
    }
    co_await Drive(park.Place());
    // The main reward comes last, after the car has reached its true place, and getting it leads
    // out of the park.
    if (!park.IsAvailableToReceive(park.RoadEnd())) co_return;
    co_await Drive(float(park.RoadEnd()));
    co_await GiveRewards(park.RoadEnd(), park.RoadEnd());
    eventLobby.ExitToCore();
}

/// The bar tells no number: on the way to a far station a won level would be less than one.
Task<> LunaParkLobbyWindow::Drive(float place) {
    if (place < 0 || place == SeenPlace()) co_return;
    // The bar runs alongside without being awaited; only the car's arrival holds up what follows.
    Run(milestonesBar->ShowProgressChange(
        place, [](int) { return Task<>(); }, 0));
    co_await map->MoveCarAsync(place);
    // Stored after the arrival, so a drive that is cut short leaves the old place to start from
    // next time.
    seen.Set(&LunaParkPersistentData::milestoneBarLastShownPinNumber, place);
}

/// They are the player's before they show, all together in the finest of their boxes.
Task<> LunaParkLobbyWindow::GiveRewards(int first, int last) {
    CashData sum;
    std::string box = "pictures/lunapark/present";
    std::vector<Task<>> opening;
    for (int mark = first; mark <= last; ++mark) {
        // The reward is read before Receive changes the mark's state. A mark that isn't available
        // gives empty cash and is skipped without a call to Receive.
        const CashData reward = park.IsAvailableToReceive(mark) ? park.RewardOf(mark) : CashData();
        if (reward.IsEmpty() || !park.Receive(mark)) continue;
        sum.Add(reward);
        // Marks rise, so a finer box replaces a plainer one, and a common pin after a chest leaves
        // the chest.
        if (mark == park.RoadEnd()) box = "pictures/lunapark/bear";
        else if (mark == park.LastPin(mark)) box = "pictures/lunapark/chest";
        opening.push_back(map->GetPinUI(mark).AnimReceiveRewardsAsync());
    }
    for (const Task<>& each : opening) co_await each;
    if (!sum.IsEmpty()) {
        RewardDisplayingModel window = park.Present(std::move(sum));
        window.ChestPicture = box;
        co_await awards.GivingOutAwardAsync(std::move(window));
    }
    ShowMilestones();
}

void LunaParkLobbyWindow::OnExitPressed() { eventLobby.ExitToCore(); }

}
