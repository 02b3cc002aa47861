/*
 * Shows a banner in the lobby when a stage of an achievement has been completed. The completion
 * only puts the achievement into a single slot; the lobby step asks HasNews and calls Show when
 * its turn comes. Show empties the slot, brings the banner in and leaves HideLater to take it away
 * after a while or at a tap. Opening the trophies' window empties the slot too, so that nothing
 * old is told afterwards.
 */
#include "people/achievements/AchievementNotification.h"
#include "core/SceneSingleton.h"
#include "core/events/SettingsEvents.h"
#include "core/events/WindowEvents.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/task/TaskGroup.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenTapTracker.h"
#include "engine/ui/Text.h"
#include "people/achievements/AchievementsProgressController.h"
#include "people/achievements/ShowAchievements.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AchievementsWindow;

template struct Components<AchievementNotificationController>;
struct ShowAchievementNotification : LobbyStep {
    // The singleton is tested first, as there may be no controller to ask.
    bool IsWanted() const override { return notifications && notifications->HasNews(); }
    Task<> Show() override { return notifications->Show(); }
    SceneSingleton<AchievementNotificationController> notifications;
};
static const LobbySteps<ShowAchievementNotification> steps;

static constexpr double stay = 3;
static constexpr float hideTime = 0.5f;

void AchievementNotificationController::Describe(Fields& f) { f(FIELDS(notificationView, achievementNameLabel, achievementIcon)); }

void AchievementNotificationController::OnCreate() {
    Listen<&AchievementNotificationController::OnAchievementStageCompleted>(achievements.OnAchievementStageCompleted);
    Listen<&AchievementNotificationController::OnWindowShow>();
    Listen<&AchievementNotificationController::OnDebugPanelVisibilityChanged>();
    Listen<&AchievementNotificationController::OnClick>(notificationView->OnClick);
}

void AchievementNotificationController::OnAchievementStageCompleted(const Ref<Achievement>& achievement, int) {
    if (!achievementToShow) achievementToShow = achievement;
}

/// There he sees it himself.
void AchievementNotificationController::OnWindowShow(const Window_Show& event) {
    if (event.Window->Is<AchievementsWindow>()) achievementToShow = nullptr;
}

// While one of these conditions fails the slot keeps its achievement, so the news is put off and
// not lost. An active banner counts as busy until its fade has ended.
bool AchievementNotificationController::HasNews() const {
    return achievementToShow && !notificationView->IsActive() && achievements.IsWindowTutorFinished() && achievements.IsReadyToPresentUI();
}

Task<> AchievementNotificationController::Show() {
    if (!achievementToShow) co_return;
    achievementNameLabel->SetTerm(achievementToShow->MetaData.NameLocalizationKey);
    achievementIcon->SetSprite(achievementToShow->MetaData.Icon);
    // Emptied once name and picture are on the banner. A stage completed while it is still up can
    // then take the slot and be told next.
    achievementToShow = nullptr;
    const Ref<Node> banner = notificationView->node;
    // The last Hide has left the alpha at 0, and the banner would come in unseen without this.
    banner->alpha = 1;
    banner->position = {0, -240};
    banner->SetActive(true);
    Sound::Play(AudioEvent::Notice);
    Tween::Move(banner, {0, 0}, 0.4f).Ease(Ease::OutBack).Play();
    // Not awaited, so Show ends here and does not hold up the lobby for as long as the banner
    // stays.
    Run(HideLater());
}

void AchievementNotificationController::OnDebugPanelVisibilityChanged(const DebugPanelsRootVisibilityChanged& event) {
    debugPanelVisible = event.IsVisible;
}

Task<> AchievementNotificationController::HideLater() {
    // The end is fixed once, before the loop. With the debug panel open, a tap after 1 second only
    // starts another wait for the 2 that are left; without it the first tap ends the loop.
    const double end = Clock::RealNow() + stay;
    do co_await InTime(taps.WaitForTap(), end - Clock::RealNow());
    while (debugPanelVisible && Clock::RealNow() < end);
    co_await Hide();
}

Task<> AchievementNotificationController::Hide() {
    // The node goes inactive only after the fade, or the banner would vanish at once.
    co_await Tween::Fade(notificationView->node, 0, hideTime).Play().Ended();
    notificationView->SetActive(false);
}

void AchievementNotificationController::OnClick() {
    show.Require(false);
    Run(Hide());
}

}
