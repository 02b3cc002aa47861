/*
 * Asks whether a level may begin and reports the answer to whoever starts it. Ask shows the window
 * and waits until it is done; OnEnable fits the window to the level, its difficulty and the advice
 * on upgrades, and Play records consent and closes it. Any other way of closing counts as a
 * refusal. ShowAdvice runs again on events, so its buttons follow changes made while the window is
 * open.
 */
#include "level/windows/PlayWindow.h"
#include "core/Installer.h"
#include "core/events/ProgressEvents.h"
#include "core/events/WindowEvents.h"
#include "core/settings/FtueService.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "hotels/events/EventHotel.h"
#include "level/boosters/BoosterButton.h"
#include "level/boosters/BoosterShop.h"
#include "level/early/EarlyLevelCompletionFacade.h"
#include "level/goals/ObjectivesController.h"
#include "level/superhard/SuperHardLevelDeclineWindow.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/RecommendationController.h"
#include "level/upgrades/UpgradesController.h"
#include "level/windows/PlayWindowObjectivesWidget.h"
#include "shop/ads/AdsController.h"
#include "state/configs/LocksController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/BoostersController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<PlayWindow> playWindow;
static const WindowClass<LastLevelWindow> lastLevel;
static const Installer playWindowInstaller("PlayWindowInstaller",
                                           [](Container& c) { c.Single<PlayWindowUnlockController>().As<ILevelStartQuestion>(); });

void PlayWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(softHeader, hardHeader, softObjectiveRibbon, hardObjectiveRibbon, softHeaderText, hardHeaderText, softPlayButtonSprite,
             hardPlayButtonSprite, objectivesWidget, boosterButtons, overtimeButton, playButton, superHardHeader, superHardObjectiveRibbon,
             superHardButtonsRoot, superHardPlayButton, superHardCancelButton, goToJournalButton, speedUpRecommendationButton,
             noEarlyCompletionIndicator));
}

/// Whatever the player wanted besides, when the window was open before, is forgotten.
void PlayWindow::Setup() {
    // Ask tells consent from refusal by WasPlayPressed after the window has gone, so a click from
    // the last time must not remain.
    playButtonClicked = false;
    objectives.Reload(true);
}

void PlayWindow::OnEnable() {
    Listen<&PlayWindow::AskToDecline>(superHardCancelButton->OnClick);
    // Play switches both buttons off when it is pressed, so they are switched on again here.
    for (const Ref<Button>& each : {playButton, superHardPlayButton}) {
        Listen<&PlayWindow::Play>(each->OnClick);
        each->SetInteractable(true);
    }
    Listen<&PlayWindow::OpenJournal>(goToJournalButton->OnClick);
    Listen<&PlayWindow::HurryDelivery>(speedUpRecommendationButton->OnClick);
    Listen<Upgrades_RecommendationUpdated, &PlayWindow::ShowAdvice>();
    Listen<Window_TopWindowChange, &PlayWindow::ShowAdvice>();   // he may have done it in the journal
    if (boosterShop.IsFeatureEnabled())
        for (const Ref<BoosterButton>& button : boosterButtons) Listen<&PlayWindow::OpenBoosterShop>(button->OnNoneLeft);
    // Without a matching level the goals, boosters and headers are left as they are, and
    // ShowAdvice still runs.
    if (const LevelInfo* level = locations.LocationInfosProvider().FindAppropriateLevelInfo(progress.CurrentProgress().CurrentLevelId())) {
        objectivesWidget->SetupObjectives(*level);
        // Nobody buys anything at a race: more time is worth more there than more coins.
        overtimeButton->SetActive(level->IsGrandPrix);
        // The last booster button gives way to overtimeButton at a race, so boosterButtons must
        // not be empty.
        boosterButtons.back()->SetActive(!level->IsGrandPrix);
        ShowDifficulty(*level);
        noEarlyCompletionIndicator->SetActive(earlyLevelCompletion.IsFeatureAvailableForHotel() &&
                                              !earlyLevelCompletion.IsFeatureAvailableForLevel(*level));
    }
    // Comes after ShowDifficulty, which sets whether playButton is active; ShowAdvice reads that.
    ShowAdvice();
}

/// Who lacks an upgrade for which it is high time is led to it, also when it is on its way and an ad would hurry it.
void PlayWindow::ShowAdvice() {
    const auto advice = recommendations.RecommendationInfo();
    // On a super hard level playButton is hidden, so neither of the two advice buttons appears
    // there.
    const bool isCritical =
        ftue.IsEnabled() && playButton->node->IsActiveSelf() && advice && advice->RecommendationType == RecommendationType::Critical;
    goToJournalButton->SetActive(isCritical);
    const bool canHurry = !isCritical && playButton->node->IsActiveSelf() && !UpgradeToHurry().empty();
    speedUpRecommendationButton->SetActive(canHurry);
}

void PlayWindow::OpenJournal() { windows.ShowWindow<JournalWindow>("level_start", recommendations.RecommendedUpgradeId()); }

/// Empty: none is on its way, or no ad is there for it.
std::string PlayWindow::UpgradeToHurry() {
    const auto advice = recommendations.CriticalRecommendationInDeliveryInfo();
    const UpgradeState* saved = advice ? upgrades.GetUpgradeData(advice->UpgradeId) : nullptr;
    // The tests run from left to right: without advice saved is null, and without saved data
    // neither the delivery nor the ad is asked about.
    const bool canHurry = saved && delivery.IsOnItsWay(*saved) && ads.IsAdAvailableAndLoaded(AdTypes::DeliveryBoost);
    return canHurry ? advice->UpgradeId : "";
}

void PlayWindow::HurryDelivery() {
    // Asked anew at the click, for the delivery may have come or the ad gone since the button was
    // shown. Then nothing opens.
    if (const std::string upgrade = UpgradeToHurry(); !upgrade.empty()) windows.ShowWindow<JournalWindow>("level_start", upgrade);
}

void PlayWindow::ShowDifficulty(const LevelInfo& level) {
    const bool isSuperHard = superHardLevelController.IsSuperHardLevelInfo(&level);
    // Super hard outranks hard, so a linear level with both gets the super hard header alone. A
    // level that is neither linear nor super hard gets no header here, and the return below leaves
    // the button's skin as it was.
    const bool isNormal = level.IsLinear() && !level.IsHard && !isSuperHard, isHard = level.IsLinear() && level.IsHard && !isSuperHard;
    for (const Ref<Node>& each : {superHardHeader, superHardObjectiveRibbon, superHardButtonsRoot}) each->SetActive(isSuperHard);
    playButton->SetActive(!isSuperHard);
    for (const Ref<Node>& each : {softHeader, softObjectiveRibbon}) each->SetActive(isNormal);
    for (const Ref<Node>& each : {hardHeader, hardObjectiveRibbon}) each->SetActive(isHard);
    if (!isNormal && !isHard) return;
    playButton->node->box.skin = isHard ? hardPlayButtonSprite : softPlayButtonSprite;
    (isHard ? hardHeaderText : softHeaderText)
        ->SetTerm("Windows/Play/Title", {{"LEVEL", progress.CurrentProgress().CurrentLevelId().level + 1}});
}

void PlayWindow::OpenBoosterShop() { windows.ShowWindow<JournalWindow>("level_start", std::string(), JournalWindowPageType::BoostersShop); }

void PlayWindow::AskToDecline() { windows.ShowWindow<SuperHardLevelDeclineWindow>("level_start"); }

void PlayWindow::Play() {
    if (std::exchange(playButtonClicked, true)) return;
    for (const Ref<Button>& each : {playButton, superHardPlayButton}) each->SetInteractable(false);
    // Done before Hide, since Ask goes on once the window is done.
    boosters.PreserveActiveAutoBoosters();
    Hide();
}

/// Whose first time is a short one plays the first levels without it.
bool PlayWindowUnlockController::IsLocked() const {
    // With ftue on, the window stays locked until level {0, 0, 5} is reached, and the
    // LocksController is not asked.
    if (ftue.IsEnabled()) return !progress.IsLevelReached({0, 0, 5}, "Core");
    return locks.IsLocked("PlayWindow");
}

Task<bool> PlayWindowUnlockController::Ask() {
    if (const EventHotel* here = EventHotel::Here(); here && !here->IsOpen()) co_return false;   // the lobby leads home
    if (!locations->LocationInfosProvider().FindAppropriateLevelInfo(progress.CurrentProgress().CurrentLevelId())) {
        // No level is left to play, so the player is told and nothing starts.
        co_await windows.ShowWindowCoroutine<LastLevelWindow>("lobby");
        co_return false;
    }
    // A locked window means that the level begins unasked, hence true.
    if (IsLocked()) co_return true;
    Ref<PlayWindow> shown;
    Task<> window = windows.ShowWindowCoroutine<PlayWindow>("lobby");
    while (!window.IsDone()) {
        // Kept while the window is up, since CurrentWindow may no longer give it once the task is
        // done, and the answer is read after that. If it was not seen in any frame, shown stays
        // empty and the answer is no.
        if (Ref<PlayWindow> current = windows.CurrentWindow<PlayWindow>()) shown = current;
        co_await NextFrame();
    }
    const bool isPlayed = shown && shown->WasPlayPressed();
    if (!isPlayed) boosters->DeactivateAllBoosters();   // what was chosen counts only for a level that is played
    co_return isPlayed;
}

}
