/*
 * Shows the expedition energy that a level brings, in the windows around playing it. A table ties
 * each window to a prefab and to one of two amounts: what the next level will bring or what the
 * last one earned. The widget makes the same choice by its own isNext field, so prefab and table
 * row must agree. The lesson explains the energy in the play window, and its flag on the main
 * expedition keeps it from being shown again.
 */
#include "expedition/lobby/ExpeditionLevelWidgets.h"
#include "core/Installer.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionCoreEnergy.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorialSkip.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "ui/external/LevelWidget.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class PlayWindow;

template struct Components<ExpeditionCoreEnergyWidget, ExpeditionCoreEnergyPlayWindowTutorial>;

namespace {

struct ExpeditionCoreEnergyExternalWidget : LevelWidget {
    explicit ExpeditionCoreEnergyExternalWidget(ExpeditionCoreEnergy& energy = Inject())
        : LevelWidget("ExpeditionCoreEnergy", Rows(energy)) {}

private:
    // Static because it runs to build the base's argument, before this object is complete. The
    // rows hold functions instead of numbers, so the amount is asked for when it is needed.
    static std::vector<LevelWidgetRow> Rows(ExpeditionCoreEnergy& energy) {
        const auto next = [&energy] { return energy.NextLevelAmount(); };
        const auto last = [&energy] { return energy.LastEarned(); };
        return {{WidgetPlace::PlayWindow, "expedition/PlayWidget", next},
                {WidgetPlace::WinWindow, "expedition/WinWidget", last},
                {WidgetPlace::SecondChanceWindow, "expedition/StakeBadge", last},
                {WidgetPlace::LevelExitWindow, "expedition/LoseWidget", last},
                {WidgetPlace::RetryLevelWindow, "expedition/LoseWidget", last},
                {WidgetPlace::SuperHardLevelDeclineWindow, "expedition/DeclineWidget", next}};
    }
};
const Installer levelWidgets("ExpeditionCoreEnergyInstaller",
                             [](Container& c) { c.Single<ExpeditionCoreEnergyExternalWidget>().As<IExternalWidget>(); });

}

void ExpeditionCoreEnergyWidget::Describe(Fields& f) { f(FIELDS(isNext, format, counter, hardLevelRoot, tooltip)); }

/// That a super-hard level brings twice as much its window says for all that it brings.
void ExpeditionCoreEnergyWidget::OnEnable() {
    const LevelInfo* level = superHard.FindCurrentLevelInfo();
    // The coming level is judged by its level info, and no info means not hard. The last one is
    // already behind, so the energy controller has to remember it.
    const bool isHard = isNext ? level && level->IsHard : energy.WasLastHard();
    const int amount = isNext ? energy.NextLevelAmount() : energy.LastEarned();
    counter->SetText(
        Format(format, isNext && superHard.IsOnSuperHardLevel() ? SuperHardLevelController::DeMultiplyLevelReward(amount) : amount));
    hardLevelRoot->SetActive(isHard);
    // The first-try text needs a coming hard level without a single fail. All other cases, past
    // levels among them, get the next-try text.
    const bool isFirstTry = isNext && isHard && progress.CurrentProgress().FailCount() == 0;
    tooltip->Init(isFirstTry ? "Expedition/CoreEnergy/FirstTry" : "Expedition/CoreEnergy/NextTry");
}

void ExpeditionCoreEnergyWidget::ShowTooltip() { tooltip->ShowTooltip(); }

Task<> ExpeditionCoreEnergyWidget::PlayShowAnim() { co_await Tween::Punch(node, 0.06f, 0.5f).Play().Ended(); }

// The first time

static constexpr const char* lessonId = "expedition_core_energy_play_window_tutorial";

bool ExpeditionCoreEnergyPlayWindowTutorial::CheckCanBeShowed() {
    // Without energy to be had there is nothing to point at, so the lesson waits for a level that
    // brings some.
    return energy.NextLevelAmount() > 0 && !expeditions.main.GetFlag(lessonId);
}

Task<> ExpeditionCoreEnergyPlayWindowTutorial::Play() {
    co_await Until([this] { return windows.IsWindowOpenedAndShown<PlayWindow>(); });
    // The wait may outlast the widget, and the lesson step needs its node.
    if (!widget) co_return;
    Lesson lesson(lessonId);
    const bool isSeen =
        co_await lesson.Step({.says = "Expedition/Tutorial/BellBoy_lobbyenergy", .at = {widget->node}, .tap = LessonTap::Anywhere});
    // A lesson that was broken off leaves the flag unset, so it can come again.
    if (!isSeen) co_return;
    expeditions.main.SetFlag(lessonId);
    lesson.End();
}

static bool SkipExpedition() {
    Expeditions& expeditions = Inject();
    // The flag is set even without an active expedition, so a skipped lesson stays skipped for it.
    // The announcement is marked as shown only if one is active.
    expeditions.main.SetFlag(lessonId);
    if (expeditions.main.IsActive()) expeditions.main.HandleAnnounceShown();
    // Asked anew, since handling the announcement comes in between.
    return expeditions.main.IsActive();
}
static const TutorialSkip skipExpedition("Expedition", {.level = &FirstLevelOf<MainExpedition>, .skip = &SkipExpedition});

}
