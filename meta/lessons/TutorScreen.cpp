#include "meta/lessons/TutorScreen.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/TutorialEvents.h"
#include "core/sound/Sound.h"
#include "core/time/PauseController.h"
#include "engine/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorHighlightView.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/camera/CameraInputManager.h"
#include "ui/lobby/GameController.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/BackButtonController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class AdditionalWindow;
class PauseWindow;

static constexpr Color dark{18, 14, 56};
static constexpr float darkest = 0.7f;
static constexpr float fadeTime = 0.25f;
static constexpr float softEdge = 2;   // of a picture

namespace {

/// A lesson can be skipped where a tap anywhere would do. Else the back key does nothing in it, nor between its steps.
class TutorHandler : public BackButtonHandler {
public:
    TutorHandler() : BackButtonHandler(BackKeyTurn::Lesson) {}

private:
    std::function<void()> GetCommand() override {
        if (!screen || screen->GivesWay()) return nullptr;
        if (screen->IsShown()) return screen->BackCommand();
        if (ScreenLock::IsAny()) return [] {};
        return nullptr;
    }
    SceneSingleton<TutorScreen> screen;
};

}

template struct Components<TutorScreen>;
static const Installer tutorHandlerInstaller("TutorHandler", [](Container& c) { c.Single<TutorHandler>().As<BackButtonHandler>(); });

void TutorScreen::Describe(Fields& f) { f(FIELDS(talkers, pool, holesLayer)); }

/// Whoever has led the view elsewhere would never find what is pointed at.
void TutorScreen::BringIntoView(const std::vector<HoleTarget>& holes) const {
    SceneSingleton<BoundedCamera> camera;
    if (!camera || !GameController::IsPlayingToGame()) return;
    const Rect seen = Layout::OnScreen(*node);
    const bool isAllSeen = std::ranges::all_of(
        holes, [&](const HoleTarget& hole) { return !hole.target || seen.Contains(Layout::OnScreen(*hole.target).Centre()); });
    if (!isAllSeen || camera->IsCameraMoving()) camera->AutoZoom(camera->HotelBoundsSampled(), 0.3f, true);
}

void TutorScreen::Play(TutorScreenArgs args) {
    step = std::move(args);
    BringIntoView(step.Targets);
    tapsCountFrom = Clock::RealNow() + step.InteractionDelay;
    SetActive(true);
    Layout::Arrange(scenes.Stage(), scenes.Stage().rect);   // what it points at may have come this moment
    std::vector<Rect> lit;
    for (const HoleTarget& hole : step.Targets) {
        if (!hole.target) Log::Warning("Hole target is null.");
        else lit.push_back(SetHighlight(hole));
    }
    for (std::size_t i = 0; i < std::min(step.TalkerDates.size(), talkers.size()); ++i) talkers[i]->Show(step.TalkerDates[i], lit);
    hideOnTap = lit.empty() || step.NoFingers || step.ForceHideOnTap;
    fade = step.Fade;
    fadeOnTap = !fade && !hideOnTap;
    reactToTap = step.ReactToTap;
    if (step.LockCameraInput) LockCamera(true);
    pause.PauseBy(*this);
}

Task<> TutorScreen::PlayAsync(TutorScreenArgs args) {
    Play(std::move(args));
    co_await Until([this] { return !IsShown(); });
}

Rect TutorScreen::SetHighlight(const HoleTarget& hole) {
    const Ref<TutorHighlightView> view = pool->Get(*holesLayer).Get<TutorHighlightView>();
    view->Init(hole, step);
    return view->Lit();
}

std::vector<Ref<TutorHighlightView>> TutorScreen::Holes() const { return holesLayer->FindAll<TutorHighlightView>(false); }

bool TutorScreen::IsShown() const {
    return IsActive() && (!Holes().empty() || std::ranges::any_of(talkers, [](const Ref<Talker>& each) { return each->IsShow(); }));
}

void TutorScreen::OnActionCompleted(Ref<Node> target) {
    const auto tell = step.OnActionCompleted;
    if (std::exchange(reactToTap, false)) HideTutor();
    if (tell) tell(target);
}

void TutorScreen::OnDragStarted() {
    for (const Ref<Talker>& talker : talkers) talker->Hide();
}

void TutorScreen::HideTutor() {
    tapsCountFrom = 0;
    OnHideTutorAction();
    pause.UnpauseBy(*this);
    if (!IsActive()) return;
    fade = fadeOnTap = hideOnTap = false;
    for (const Ref<Talker>& talker : talkers) talker->Hide();
    for (const Ref<TutorHighlightView>& hole : Holes()) hole->HideView();
    LockCamera(false);
}

void TutorScreen::OnDisable() { pause.UnpauseBy(*this); }

void TutorScreen::LockCamera(bool locked) {
    SceneSingleton<CameraInputManager> hand;
    if (!hand) return;
    if (locked) hand->Lock(*this);
    else hand->Unlock(*this);
}

void TutorScreen::OnLockChange() {
    const bool locked = ScreenLock::IsAny();
    EventManager::Fire(Tutor_LockState_Changed{locked});
    Log::Info("Tutor screen {0}.", locked ? "lock" : "unlock");
    if (locked) SetActive(true);
    SceneSingleton<MainMenuController> lobby;
    if (lobby) lobby->SetPauseActivities(locked);
}

void TutorScreen::Click() {
    if (Clock::RealNow() < tapsCountFrom) return;
    if (hideOnTap) Sound::Play(AudioEvent::CommonButtonTap), HideTutor();
    else if (std::exchange(fadeOnTap, false)) fade = true;
    EventManager::Fire(Tutor_Tapped());
}

std::function<void()> TutorScreen::BackCommand() {
    const bool maySkip = step.BackButtonAllowed && std::ranges::any_of(talkers, [](const Ref<Talker>& each) { return each->AwaitsTap(); });
    if (!maySkip) return [] {};
    if (step.BackButtonOverrideCommand) return step.BackButtonOverrideCommand;
    return [screen = Ref<TutorScreen>(this)] {
        if (screen) screen->Click();
    };
}

/// Whoever pauses the level in the middle of a lesson can leave it. So does he who looks at what a booster costs when it begins.
bool TutorScreen::GivesWay() const { return windows.IsWindowOpened<PauseWindow>() || windows.IsWindowOpened<AdditionalWindow>(); }

void TutorScreen::OnUpdate() {
    node->box.order = GivesWay() ? -1.f : 0.f;
    const float way = Clock::UnscaledDelta() / fadeTime;
    darkness = std::clamp(darkness + (fade ? way : -way), 0.f, 1.f);
    if (!ScreenLock::IsAny() && darkness == 0 && !IsShown()) SetActive(false);
}

/// Darkens a place but for the holes from that one on.
static void Darken(Canvas& canvas, Rect place, const std::vector<Rect>& holes, std::size_t from) {
    if (place.w <= 0 || place.h <= 0) return;
    while (from < holes.size() && !holes[from].Touches(place)) ++from;
    if (from == holes.size()) return canvas.Shape(place, 0, dark, dark);
    const Rect hole = holes[from].Within(place);
    const float bottom = hole.y + hole.h, right = hole.x + hole.w;
    Darken(canvas, {place.x, place.y, place.w, hole.y - place.y}, holes, from + 1);
    Darken(canvas, {place.x, bottom, place.w, place.y + place.h - bottom}, holes, from + 1);
    Darken(canvas, {place.x, hole.y, hole.x - place.x, hole.h}, holes, from + 1);
    Darken(canvas, {right, hole.y, place.x + place.w - right, hole.h}, holes, from + 1);
}

/// Each corner is a quarter of a picture, which reaches over its own soft edge.
static void DarkenCorners(Canvas& canvas, Rect hole, float radius) {
    const float right = hole.x + hole.w, bottom = hole.y + hole.h;
    for (const Vec2 corner :
         {Vec2{hole.x, hole.y}, {right - radius, hole.y}, {hole.x, bottom - radius}, {right - radius, bottom - radius}}) {
        const Vec2 round{corner.x == hole.x ? hole.x : right - 2 * radius, corner.y == hole.y ? hole.y : bottom - 2 * radius};
        canvas.Clip({corner.x, corner.y, radius, radius}, 0);
        canvas.Sprite(Rect{round.x, round.y, 2 * radius, 2 * radius}.Grown(softEdge), "pictures/hud/hole", dark);
        canvas.Pop();
    }
}

void TutorScreen::OnDraw(Canvas& canvas) {
    if (darkness == 0) return;
    const std::vector<Ref<TutorHighlightView>> shown = Holes();
    std::vector<Rect> holes;
    for (const Ref<TutorHighlightView>& hole : shown) holes.push_back(canvas.OnWholePixels(hole->OnScreen()));
    canvas.Push({}, {1, 1}, 0, {}, darkest * darkness);
    Darken(canvas, node->rect, holes, 0);
    for (std::size_t i = 0; i < holes.size(); ++i) DarkenCorners(canvas, holes[i], shown[i]->Radius());
    canvas.Pop();
}

}
