/*
 * Leads the player from a window to the next level of the newest core hotel, and loads that
 * hotel's scene first if he is elsewhere. The event window adds a countdown, plays the growth of
 * the track, and hides itself when the event's time runs out while it is open.
 */
#include "meta/track/RedirectToPlayWindow.h"
#include "core/ISceneLoader.h"
#include "core/SceneSingleton.h"
#include "engine/record/Fields.h"
#include "meta/levels/LevelInPlay.h"
#include "meta/track/GrowthView.h"
#include "meta/track/TrackEvent.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

Task<> GoToNewestHotel() {
    ISceneLoader& scenes = Inject();
    ProgressControllerFacade& progress = Inject();
    if (!progress.TargetBranchIsCore()) progress.SwitchProgressStrategy("Core");
    co_await scenes.LoadScene(progress["Core"]->LastLocationName());
}

Task<> GoAndPlay(bool isInRightHotel) {
    if (!isInRightHotel) co_await GoToNewestHotel();
    // Looked up only after the scene has loaded, since it belongs to the scene; without one no
    // level starts.
    if (const SceneSingleton<LevelStarter> starter; starter) starter->StartFromMenu();
}

void RedirectToPlayWindow::OnAgreeButtonClick() {
    AgreeWindowBase::OnAgreeButtonClick();
    GoAndPlay(CanPlayHere());
}

/// Each special hotel is the last one of its own line.
bool RedirectToPlayWindow::CanPlayHere() const {
    LevelInPlay& level = Inject();
    return level.IsNextIn(Hotels::NewestOfCore);
}

TextParameters RedirectToPlayWindow::NextLevel() {
    Texts& texts = Inject();
    ProgressControllerFacade& progress = Inject();
    ProgressStrategy& core = *progress["Core"];
    // The words show one more than the level in the id: 4 is told as 5.
    return {{"HOTELNAME", texts.Get("Hotels/" + core.LastLocationName() + "/Name")}, {"HOTELLEVEL", core.LastLocationLevelId().level + 1}};
}

Task<> RedirectToPlayWindow::CloseWhen(std::function<bool()> isOver) {
    // Both must hold at the same check, once a second.
    WindowManager& windows = Inject();
    while (!isOver() || windows.CurrentWindow() != Ref<WindowController>(this)) co_await RealSeconds(1);
    Hide();
}

void TrackEventWindow::Describe(Fields& f) {
    RedirectToPlayWindow::Describe(f);
    f(FIELDS(growth, timer));
}

void TrackEventWindow::OnEnable() {
    RedirectToPlayWindow::OnEnable();
    timer->CountDown([this] { return event.EventEndTimeSpan(); });
    // A window that opens after the end must stay readable; CloseWhen() would hide it at once.
    if (!event.IsTimeOver()) Run(CloseWhen([this] { return event.IsTimeOver(); }));
    Run(Grow());
}

Task<> TrackEventWindow::Grow() {
    // Counts from the first mark to the first one not reached. Of 5 marks with 2 reached it grows
    // to stage 2; with none reached it grows to stage 5.
    const int marks = int(event.Marks().size());
    int reached = 0;
    while (reached < marks && event.IsReached(reached)) ++reached;
    growth->SetSkin(event.SkinId(), marks);
    growth->SetGrowthStage(0);
    co_await RealSeconds(0.6);
    co_await growth->PlayGrowthAnim(reached > 0 ? reached : marks);
}

}
