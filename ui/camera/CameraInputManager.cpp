/*
 * Turns presses, drags, taps and zooms into views for the camera beside it. A drag moves the view
 * at once and measures a speed, with which OnUpdate lets it glide on after Drop. From the first
 * drag until Stop the camera's rubber is locked, so whatever ends a drag or glide must go through
 * Stop.
 */
#include "ui/camera/CameraInputManager.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/GameController.h"

namespace velmora {

template struct Components<CameraInputManager>;

static constexpr double doubleClickTime = 0.35;
static constexpr float doubleClickZoomTime = 0.5f, wheelTime = 0.25f;
static constexpr float resistance = 3;      // of a glide, each second
// With this resistance a glide of 1000 units a second falls below it after about 1.3 seconds.
static constexpr float slowestGlide = 20;   // units of the hotel each second

void CameraInputManager::Describe(Fields& f) { f(FIELDS(defaultPoint)); }

void CameraInputManager::OnCreate() { camera = node->Get<BoundedCamera>(); }

void CameraInputManager::OnEnable() {
    Stop();
    isArriving = bool(defaultPoint);
}

void CameraInputManager::Lock(Object& locker) {
    // Takes out an earlier entry of the same locker, so one Unlock always suffices.
    Unlock(locker);
    lockers.push_back(&locker);
    Stop();
}

void CameraInputManager::Unlock(Object& locker) {
    std::erase_if(lockers, [&](const Ref<Object>& each) { return !each || &*each == &locker; });
}

bool CameraInputManager::IsLocked() const {
    return GameController::IsPlayingToGame() || std::any_of(lockers.begin(), lockers.end(), [](const Ref<Object>& each) { return bool(each); });
}

void CameraInputManager::Stop() {
    isHeld = false;
    speed = {};
    if (camera) camera->UnlockRubber(*this);
}

/// Its place is known after the first layout.
void CameraInputManager::ShowDefaultPoint() {
    // Without a size it has not been laid out; isArriving stays set and the next frame tries
    // again.
    if (defaultPoint->rect.w <= 0) return;
    isArriving = false;
    camera->MoveToPoint(defaultPoint->rect.Centre() - Vec2{node->rect.x, node->rect.y});
}

/// It glides on after a throw.
void CameraInputManager::OnUpdate() {
    if (isArriving) ShowDefaultPoint();
    if (isHeld || speed == Vec2{}) return;
    const float passed = Clock::UnscaledDelta();
    const Rect before = camera->CameraBounds();
    camera->SetBounds({before.x + speed.x * passed, before.y + speed.y * passed, before.w, before.h});
    const Vec2 moved = camera->CameraBounds().Centre() - before.Centre();
    // Exponential, so the glide slows alike at any frame rate; about 5% is left after a second.
    speed = speed * std::exp(-resistance * passed);
    // The hard limits cut the step short. Each direction ends by itself, so a view at the side can
    // still glide up or down.
    if (std::abs(moved.x) < std::abs(speed.x * passed) / 2) speed.x = 0;   // at the edge
    if (std::abs(moved.y) < std::abs(speed.y * passed) / 2) speed.y = 0;
    if (std::hypot(speed.x, speed.y) < slowestGlide) Stop();
}

void CameraInputManager::Press(Vec2 at) {
    pressedAt = at;
    Stop();
}

void CameraInputManager::Click() {
    const double now = Clock::RealNow();
    const bool isSecond = now - std::exchange(clickedAt, now) < doubleClickTime;
    if (!isSecond) return;
    // A third quick tap begins a new pair instead of leading straight back.
    clickedAt = -1;
    const float nearest = camera->MaxSoftZoomBoundsExtents().y, widest = camera->MinSoftZoomBoundsExtents().y;
    // A greater zoom means a smaller size, so the nearest view has the lesser number. Between 270
    // and 514 the choice turns at 392.
    MoveTo(pressedAt, camera->OrthographicSize() > (nearest + widest) / 2 ? nearest : widest, doubleClickZoomTime);
}

void CameraInputManager::Drag(Vec2, Vec2 by) {
    if (IsLocked()) return;
    isHeld = true;
    camera->LockRubber(*this);
    camera->TryToStopCameraMoving();
    const Rect before = camera->CameraBounds();
    // Pixels become units of the hotel, and the sign turns because the view goes against the hand.
    const Vec2 step = by * (-before.h / node->Parent()->rect.h);
    const double now = Clock::RealNow(), passed = std::max(now - std::exchange(draggedAt, now), 0.001);
    // Half the newest speed and half the old smooth an uneven hand: steady steps at 600 give 300,
    // 450, 525. The floor of 0.001 above avoids dividing by zero.
    speed = step * float(0.5 / passed) + speed * 0.5f;
    camera->SetBounds({before.x + step.x, before.y + step.y, before.w, before.h});
}

void CameraInputManager::Drop(Vec2) {
    isHeld = false;
    if (Clock::RealNow() - draggedAt > 0.1) Stop();   // held still before it was let go
}

Vec2 CameraInputManager::PivotAt(Vec2 at) const {
    const Rect screen = node->Parent()->rect;
    return {(at.x - screen.x) / screen.w, (at.y - screen.y) / screen.h};
}

void CameraInputManager::MoveTo(Vec2 at, float orthographicSize, float time) {
    targetOrthographicSize = orthographicSize;
    // The point under the pointer keeps its place unless the soft limits push the view away from
    // it.
    const Rect view = camera->RestingView(camera->GetZoomedBounds(orthographicSize, PivotAt(at)));
    camera->Play(camera->GetMovingSeq(view, time));
}

void CameraInputManager::Zoom(Vec2 at, float factor, bool isSmooth) {
    Stop();
    // Quick turns of the wheel build on the size being moved to: two of 1.2 from 514 lead to 429,
    // then 357, however far the first has come.
    const float before = isSmooth && camera->IsCameraMoving() ? targetOrthographicSize : camera->OrthographicSize();
    const float wanted = before / factor;
    if (isSmooth)
        return MoveTo(at, std::clamp(wanted, camera->MaxSoftZoomBoundsExtents().y, camera->MinSoftZoomBoundsExtents().y), wheelTime);
    camera->TryToStopCameraMoving();
    // Only the hard limits hold here, so fingers can pass the soft ones and the view springs back
    // later.
    const float size = std::clamp(wanted, camera->MaxHardZoomBoundsExtents().y, camera->MinHardZoomExtents().y);
    camera->SetBounds(camera->GetZoomedBounds(size, PivotAt(at)));
}

}
