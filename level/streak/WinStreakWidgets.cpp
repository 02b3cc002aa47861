/*
 * Shows the streak in the lobby and in the windows around a level. The views take their numbers
 * from WinStreakController, mostly as they are enabled, and keep none of their own.
 * WinStreakExternalWidget decides from the controller's state whether a window gets a part and
 * which template that is. After a win the tray first stands one cup short, and PlayShowAnim then
 * adds the missing one.
 */
#include "level/streak/WinStreakWidgets.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "level/streak/WinStreakWindows.h"
#include "messages/MilestoneConfig.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/lobby/NewPoints.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<WinStreakTray, WinStreakWidget, WinStreakWidgetPlace, WinStreakCard, WinStreakLevelRewardView>;

// The tray

void WinStreakTray::Describe(Fields& f) { f(FIELDS(cups, scale)); }

void WinStreakTray::SetCups(int count) {
    // The cast keeps the comparison signed: a count of -1 shows no cup, where an unsigned one
    // would show them all. A count above the size fills the tray.
    for (std::size_t i = 0; i < cups.size(); ++i) cups[i]->SetActive(int(i) < count);
}

Task<> WinStreakTray::AddCup(int count) {
    SetCups(count);
    // Past the last cup the tray is simply full, and there is nothing to animate.
    if (count < 1 || count > int(cups.size())) co_return;
    const Ref<Node> cup = cups[count - 1];
    // The cup starts off its place and bounces to zero, so zero must be where it rests in its
    // parent.
    cup->position = {0, -90};
    co_await Tween::Move(cup, {}, 0.45f).Ease(Ease::OutBounce).Play().Ended();
}

// The lobby

void WinStreakWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(wonLevels, timer, points));
}

Task<> WinStreakWidget::AddCup() { return points->Fly(1, "pictures/streak/cup"); }

Task<> WinStreakWidget::Answer() { return windows.ShowWindowCoroutine<WinStreakWindow>("lobby"); }

bool WinStreakWidget::HasPresent() {
    // The answer is fixed, but the number and the timer are refreshed on this call.
    wonLevels->SetText(std::to_string(streak.WonLevels()));
    timer->Set(streak.StreakTimeLeft());
    return false;   // nothing is free or finished there
}

Node& WinStreakWidgetPlace::CreateInstance() { return *Templates::MakeView<WinStreakWidget>(*node).node; }

void WinStreakWidgetPlace::OnEnable() {
    Listen<&WinStreakWidgetPlace::CheckWidgetLoad>(streak.OnWidgetAvailableChanged);
    // The callback tells only of later changes, so the present state is checked once here.
    CheckWidgetLoad();
}

// Around a level

bool WinStreakExternalWidget::CheckCanBeShowed(WidgetPlace place) {
    switch (place) {
        case WidgetPlace::PlayWindow: return streak.GoldenOrdersCount() > 0 && streak.WidgetsAvailable();
        // The streak may have ended with this very win. Its config is still there until the reward
        // is applied, so the last cup can be shown too.
        case WidgetPlace::WinWindow: return streak.LevelWon && streak.ActiveStreakConfig();
        case WidgetPlace::SecondChanceWindow:
        // With no level won yet there is nothing to lose, so the warning is left out.
        case WidgetPlace::SecondChanceTooltip: return streak.IsAtStake() && streak.WonLevels() > 0;
        case WidgetPlace::RetryLevelWindow: return streak.CurrentState() == StreakState::Lose;
        default: return false;
    }
}

std::string WinStreakExternalWidget::GetTemplate(WidgetPlace place) {
    switch (place) {
        case WidgetPlace::PlayWindow: return "widgets/WinStreakPlayWidget";
        case WidgetPlace::WinWindow: return "widgets/WinStreakWinWidget";
        case WidgetPlace::RetryLevelWindow: return "widgets/WinStreakLostWidget";
        default: return "widgets/WinStreakStakeWidget";
    }
}

void WinStreakCard::Describe(Fields& f) { f(FIELDS(tray, ordersLabel)); }

void WinStreakCard::OnEnable() {
    tray->SetCups(streak.WonLevels());
    ordersLabel->SetText(std::to_string(streak.GoldenOrdersCount()));
}

void WinStreakLevelRewardView::Describe(Fields& f) { f(FIELDS(tray, reward, nextMilestoneLabel)); }

void WinStreakLevelRewardView::OnEnable() {
    const WinStreakConfig* shown = streak.ActiveStreakConfig();
    if (!shown) return;
    const int level = streak.CurrentLevel().level;
    // Starts from the goal, which caps the search. At level 12 with milestones at 11 and 14 and
    // the end at 16, next becomes 14 and the label says 2.
    int next = shown->endLevel;
    for (const auto& milestone : shown->milestones)
        if (milestone.level > level) next = std::min(next, milestone.level);
    // Leaves out the cup just won, which PlayShowAnim puts on.
    tray->SetCups(streak.WonLevels() - 1);
    reward->SetReward(streak.LastReward());
    if (next > level)
        nextMilestoneLabel->SetTerm(next == shown->endLevel ? "WinStreak/LevelsToGoal" : "WinStreak/LevelsToMilestone",
                                    {{"LEVELS", next - level}});
    else nextMilestoneLabel->SetTerm("WinStreak/AtGoal");
}

Task<> WinStreakLevelRewardView::PlayShowAnim() {
    Sound::Play(AudioEvent::FloretProgressbar);
    co_await tray->AddCup(streak.WonLevels());
    // The view may have stopped while the cup was falling, so this is asked again after the wait.
    if (IsRunning()) co_await Tween::Punch(reward->node, 0.3f, 0.4f).Play().Ended();
}

}
