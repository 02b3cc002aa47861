#include "ui/camera/BoundedCamera.h"
#include "core/EventManager.h"
#include "core/events/TutorialEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<BoundedCamera>(), true);

static constexpr double doubleClickTime = 0.35;
static constexpr float doubleClickZoomTime = 0.5f, wheelTime = 0.25f;
static constexpr float resistance = 3;       // of a glide, each second
static constexpr float slowestGlide = 20;    // units of the hotel each second
static constexpr float springStrength = 9;   // each second

void BoundedCamera::Describe(Fields& f) { f(FIELDS(hotelBounds, lobbyBounds, maxSoftZoom, maxHardZoom)); }

void BoundedCamera::OnEnable() {
    isHeld = false;
    speed = {};
}

Rect BoundedCamera::OuterBounds() const { return {0, 0, node->rect.w, node->rect.h}; }
Rect BoundedCamera::HotelBounds() const { return hotelBounds.w > 0 ? hotelBounds : OuterBounds(); }
Rect BoundedCamera::LobbyBounds() const { return lobbyBounds.w > 0 ? lobbyBounds : OuterBounds(); }

Rect BoundedCamera::CameraBounds() const {
    const Vec2 size = WidestView() * (1 / zoom);
    return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
}

/// The largest part of the hotel that has the screen's shape.
Vec2 BoundedCamera::WidestView() const {
    const Rect screen = Screen(), hotel = node->rect;
    const float scale = std::max(screen.w / hotel.w, screen.h / hotel.h);
    return {screen.w / scale, screen.h / scale};
}

/// Moves the middle by the least that keeps the view inside the hotel.
Vec2 BoundedCamera::Within(Vec2 wanted, float atZoom) const {
    const Vec2 half = WidestView() * (0.5f / atZoom);
    const Rect hotel = OuterBounds();
    return {std::clamp(wanted.x, half.x, std::max(half.x, hotel.w - half.x)),
            std::clamp(wanted.y, half.y, std::max(half.y, hotel.h - half.y))};
}

BoundedCamera::View BoundedCamera::Fit(Rect bounds, float nearest) const {
    const Vec2 widest = WidestView();
    const float fitting = std::min(widest.x / std::max(bounds.w, 1.f), widest.y / std::max(bounds.h, 1.f));
    const float fitted = std::clamp(fitting, 1.f, nearest);
    return {Within(bounds.Centre(), fitted), fitted};
}

/// Nearer or farther, while the point under the finger stays there.
BoundedCamera::View BoundedCamera::Towards(Vec2 at, float newZoom) const {
    const Rect screen = Screen();
    const Vec2 share{(at.x - screen.x) / screen.w - 0.5f, (at.y - screen.y) / screen.h - 0.5f};
    const Vec2 point = centre + WidestView() * share * (1 / zoom);
    return {Within(point - WidestView() * share * (1 / newZoom), newZoom), newZoom};
}

void BoundedCamera::AutoZoom(Rect bounds, float time, bool allowControlAfterMove) {
    isControlAllowed = allowControlAfterMove;
    isHeld = false;
    speed = {};
    framed = bounds;
    MoveTo(Fit(bounds, maxSoftZoom), time, false);
}

void BoundedCamera::SetBounds(Rect bounds) {
    move.Kill();
    framed = bounds;
    Place(Fit(bounds, maxHardZoom));
}

void BoundedCamera::MoveTo(View view, float time, bool isPlayers) {
    isPlayersMove = isPlayers;
    targetZoom = view.zoom;
    Sequence both;
    both.Append(Tween::To(this, centre, view.centre, time).Ease(Ease::InOutSine));
    both.Join(Tween::To(this, zoom, view.zoom, time).Ease(Ease::InOutSine));
    both.OnUpdate([] { EventManager::Fire(CameraSizeChanged{}); });
    move.Replace(both);
}

void BoundedCamera::Place(View view) {
    centre = view.centre;
    zoom = targetZoom = view.zoom;
    EventManager::Fire(CameraSizeChanged{});
}

void BoundedCamera::OnUpdate() {
    if (isHeld || IsCameraMoving() || node->rect.w <= 0) return;
    Glide();
    SpringBack();
}

void BoundedCamera::Glide() {
    if (speed == Vec2{}) return;
    const Vec2 wanted = centre + speed * Clock::UnscaledDelta(), reached = Within(wanted, zoom);
    Place({reached, zoom});
    speed = speed * std::exp(-resistance * Clock::UnscaledDelta());
    if (reached.x != wanted.x) speed.x = 0;
    if (reached.y != wanted.y) speed.y = 0;
    if (std::hypot(speed.x, speed.y) < slowestGlide) speed = {};
}

void BoundedCamera::SpringBack() {
    if (zoom <= maxSoftZoom) return;
    const float rest = maxSoftZoom + (zoom - maxSoftZoom) * std::exp(-springStrength * Clock::UnscaledDelta());
    Place({centre, rest < maxSoftZoom + 0.002f ? maxSoftZoom : rest});
}

void BoundedCamera::OnLateUpdate() {
    const Rect screen = Screen(), hotel = node->rect;
    if (hotel.w <= 0 || hotel.h <= 0 || screen.w <= 0 || screen.h <= 0) return;
    const bool isFirst = shownOn.w <= 0;
    if (screen != shownOn && (isFirst || !IsCameraMoving())) {   // a move ends first
        shownOn = screen;
        move.Kill();
        if (isFirst && framed.w <= 0) framed = LobbyBounds();
        Place(framed.w > 0 ? Fit(framed, maxSoftZoom) : View{Within(centre, zoom), zoom});
        EventManager::Fire(HotelCameraLayoutRefreshed{});
    }
    const float scale = screen.h / CameraBounds().h;
    node->scale = {scale, scale};
    const Vec2 middle{hotel.w / 2, hotel.h / 2};
    node->position = screen.Centre() - hotel.Centre() - (centre - middle) * scale;
}

void BoundedCamera::Press(Vec2 at) {
    pressedAt = at;
    speed = {};
}

void BoundedCamera::Click() {
    const double now = Clock::RealNow();
    const bool isSecond = now - std::exchange(clickedAt, now) < doubleClickTime;
    if (!isSecond) return;
    clickedAt = -1;
    framed = {};
    MoveTo(Towards(pressedAt, zoom < (1 + maxSoftZoom) / 2 ? maxSoftZoom : 1), doubleClickZoomTime, true);
}

void BoundedCamera::Drag(Vec2, Vec2 by) {
    if (IsLocked()) return;
    isHeld = true;
    move.Kill();
    framed = {};
    const Vec2 step = by * (-CameraBounds().h / Screen().h);
    const double now = Clock::RealNow(), passed = std::max(now - std::exchange(draggedAt, now), 0.001);
    speed = step * float(0.5 / passed) + speed * 0.5f;
    Place({Within(centre + step, zoom), zoom});
}

void BoundedCamera::Drop(Vec2) {
    isHeld = false;
    if (Clock::RealNow() - draggedAt > 0.1) speed = {};   // held still before it was let go
}

void BoundedCamera::Zoom(Vec2 at, float factor, bool isSmooth) {
    framed = {};
    speed = {};
    const float wanted = (isSmooth ? targetZoom : zoom) * factor;
    if (isSmooth) return MoveTo(Towards(at, std::clamp(wanted, 1.f, maxSoftZoom)), wheelTime, true);
    move.Kill();
    Place(Towards(at, std::clamp(wanted, 1.f, maxHardZoom)));
}

}
