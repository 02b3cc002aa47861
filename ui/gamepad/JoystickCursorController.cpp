/*
 * Turns the state of a game pad into pointer moves, presses and releases, drawn as a finger on the
 * screen. Each Tick reads the pads, shows or hides the finger, moves it, and then handles the
 * button, so that a press lands where the finger has just arrived. Loading events set a flag that
 * hides the finger, and a hidden finger ends a press that is under way. The speed is read once in
 * the background, and the default holds until then.
 */
#include "ui/gamepad/JoystickCursorController.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/Installer.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/GamePads.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static const Installer joystickCursorInstaller("JoystickCursorInstaller", [](Container& c) {
    c.Single<GamePads>();
    c.Single<JoystickCursorController>().As<ITickable>();
});

static constexpr Vec2 tip{42, 6};   // of the finger, in its picture
static constexpr float pressedScale = 0.85f, pressDuration = 0.07f;

struct JoystickCursorRemoteData {
    float CursorSpeed = JoystickCursorController::DefaultCursorSpeed;
    void Describe(Fields& f) { f(FIELDS(CursorSpeed)); }
};

JoystickCursorController::JoystickCursorController() {
    Listen<&JoystickCursorController::OnLoadingScreenAction>();
    Listen<StartMenuLoaded, &JoystickCursorController::OnStartMenuLoaded>();
    ReadSpeed();
}

Task<> JoystickCursorController::ReadSpeed() {
    JoystickCursorRemoteData remote;
    if (!TryParse(co_await remoteSettings.GetStringAsync("JoystickCursorRemoteData"), remote)) co_return;
    // A speed that is zero, negative or not finite would freeze, reverse or lose the finger, so
    // the default of 1600 stays.
    if (std::isfinite(remote.CursorSpeed) && remote.CursorSpeed > 0) cursorSpeed = remote.CursorSpeed;
}

void JoystickCursorController::OnLoadingScreenAction(const LoadingScreenAction& action) {
    if (action.Subj != LoadingScreenAction::Subject::Initialized) isLoading = action.Subj == LoadingScreenAction::Subject::Shown;
}

void JoystickCursorController::Tick() {
    pads.Read();
    Show(pads.AreThere() && !isLoading && scenes.Stage().rect.w > 0);
    const bool isUsable = view && view->IsActiveSelf();
    if (isUsable) MoveCursor();
    HandlePointerInteraction(isUsable);
}

void JoystickCursorController::Show(bool isVisible) {
    if (isVisible && !std::exchange(isViewMade, true)) {   // once, also when that fails
        view = &Templates::Make("widgets/JoystickCursor", scenes.Kept());
        place = scenes.Stage().rect.Centre();
    }
    if (view && view->IsActiveSelf() != isVisible) view->SetActive(isVisible);
}

void JoystickCursorController::MoveCursor() {
    const Rect screen = scenes.Stage().rect;
    const Vec2 push = pads.Push();
    // The speed grows with the screen: 1600 at a width of 2668, 800 at 1334, so crossing takes
    // equally long on both. Unscaled time keeps the finger moving when game time is slowed or
    // stopped.
    place += push * (cursorSpeed * screen.w / ReferenceScreenWidth * Clock::UnscaledDelta());
    // The inner max keeps the upper bound from falling below the lower one on a screen narrower
    // than a pixel, which std::clamp doesn't allow.
    place.x = std::clamp(place.x, screen.x, screen.x + std::max(0.f, screen.w - 1));
    place.y = std::clamp(place.y, screen.y, screen.y + std::max(0.f, screen.h - 1));
    // The box is placed by its corner, so the tip's offset is taken away to put the fingertip
    // itself on the place.
    view->box.shift = place - Vec2{screen.x, screen.y} - tip;
    // A stick at rest sends no move, so the pointer stays where it last was.
    if (push != Vec2()) pointer.Move(place);
}

/// What is still held when the finger comes back presses nothing anew.
void JoystickCursorController::HandlePointerInteraction(bool isUsable) {
    // Noted even while the finger is hidden; otherwise a button held through a loading screen
    // would look like a new press afterwards.
    const bool wasHeld = std::exchange(isHeld, pads.IsClickHeld());
    if (isUsable && isHeld && !wasHeld) {
        isPressing = true;
        pressedAt = place;
        pointer.Down(place);
        Tween::Scale(view, pressedScale, pressDuration).Play();
    }
    // The exchange is reached only once the press is over, and clears the flag, so each Down gets
    // exactly one Up.
    if ((isUsable && isHeld) || !std::exchange(isPressing, false)) return;
    const Vec2 by = place - pressedAt;
    // A slip of 60 across and 80 down is 100, still a tap, and is released where it began.
    // Anything further is released where the finger is now, as the end of a pull.
    pointer.Up(std::hypot(by.x, by.y) <= PointerClickMaxDistance ? pressedAt : place);
    if (view) Tween::Scale(view, 1, pressDuration).Play();
}

}
