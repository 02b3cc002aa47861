/*
 * Keeps a view of the hotel, as a centre and half a height, and moves and scales the hotel's node
 * so that this view fills the screen. Derive works out the limits from the config and the screen;
 * it has to run before a view is placed. Setters and moves change centre and orthographicSize,
 * OnUpdate draws a view that went too far back to the soft limits, and OnLateUpdate puts the
 * result on the node. Width is never stored: it follows from the height and the screen's ratio.
 */
#include "ui/camera/BoundedCamera.h"
#include "core/EventManager.h"
#include "core/events/SceneEvents.h"
#include "core/events/TutorialEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "ui/camera/CameraInputManager.h"
#include "ui/lobby/GameController.h"
#include "ui/widgets/SafeArea.h"

namespace velmora {

template struct Components<BoundedCamera>;

static constexpr int maxLayoutSettleFrames = 15;
static constexpr float slowestRubber = 0.1f;           // nobody sees it
static constexpr float longestRubberStep = 1 / 30.f;   // a frame that took long throws it nowhere

static Rect Around(Vec2 centre, Vec2 extents) { return {centre.x - extents.x, centre.y - extents.y, extents.x * 2, extents.y * 2}; }

void BoundedCamera::Describe(Fields& f) {
    f(FIELDS(config, rubberEnabled, sidesForWideScreens, compensateSafeArea, compensate16To9Ratio));
    f(FIELDS(maxRatioDeltaFor16To9, xCenterOffsetFor16To9, ySizeOffsetFor16To9));
}

void BoundedCamera::OnCreate() {
    ShowAll();
    Listen<SafeAreaChanged, &BoundedCamera::OnSafeAreaChanged>();
    Listen<FoldableDevicePostureChanged, &BoundedCamera::OnPostureChanged>();
}

void BoundedCamera::OnEnable() { Derive(); }

void BoundedCamera::ShowAll() {
    Derive();
    SetBoundsInternal(Around(OuterBounds().Centre(), MinSoftZoomBoundsExtents()));
}

/// Before the first layout, what is around it has its size already.
Rect BoundedCamera::Screen() const {
    for (const Node* around = node->Parent(); around; around = around->Parent())
        if (around->rect.w > 0 && around->rect.h > 0) return around->rect;
    return {0, 0, 1920, 1080};
}

Rect BoundedCamera::WholeHotel() const {
    // Before its layout the node's rect is empty, and the size in its box stands in.
    return node->rect.w > 0 ? Rect{0, 0, node->rect.w, node->rect.h} : Rect{0, 0, node->box.size.x, node->box.size.y};
}

Rect BoundedCamera::OuterBounds() const {
    if (settings.outerBounds.w > 0) return settings.outerBounds;
    const Rect whole = WholeHotel();
    // What a narrow screen can't show at full height is cut from the sides, up to
    // sidesForWideScreens on each. For 2400 by 1000, a ratio of 1.6 and sides of 300, the surplus
    // of 800 is held to 600, which leaves a width of 1800 from x = 300.
    const float unneeded = std::clamp(whole.w - Aspect() * whole.h, 0.f, sidesForWideScreens * 2);
    return {whole.x + unneeded / 2, whole.y, whole.w - unneeded, whole.h};
}
// Half the size of the view at a zoom: 1 shows the whole sampled outer bounds, 2 half their width
// and height. CurrentZoom is the inverse.
Vec2 BoundedCamera::ExtentsAt(float zoom) const { return Vec2{outerBoundsSampled.w, outerBoundsSampled.h} * (0.5f / zoom); }
Rect BoundedCamera::CameraBounds() const { return Around(centre, {Aspect() * orthographicSize, orthographicSize}); }
float BoundedCamera::CurrentZoom() const { return outerBoundsSampled.h / 2 / orthographicSize; }

/// Where a view that reaches from `from` to `to` has to move to lie inside.
static float IntoRange(float from, float to, float least, float most) {
    const float moved = std::max(0.f, least - from);
    // The upper limit wins if the view is too long for the range: 0 to 100 in 20 to 110 moves by
    // 20, then back by 10, and ends at 10 to 110.
    return moved + std::min(0.f, most - (to + moved));
}

// Only the height of `content` decides the size; if its width matters, it must go through
// GetEnvelopedSampledBounds first. With a ratio of 2, a height of 400 asks for a width of 800. If
// `outer` is 600 wide, the view becomes 600 by 300, even if that is below minOrthographicSize.
// Then it is pushed inside.
Rect BoundedCamera::Sample(Rect content, Rect outer, float minOrthographicSize) const {
    const float aspect = Aspect();
    float height = content.h / 2;
    if (height < minOrthographicSize) height = minOrthographicSize;
    else height = std::min(height, outer.h / 2);
    Vec2 extents{aspect * height, height};
    if (extents.x > outer.w / 2) extents = {outer.w / 2, outer.w / 2 / aspect};
    Rect view = Around(content.Centre(), extents);
    view.x += IntoRange(view.x, view.x + view.w, outer.x, outer.x + outer.w);
    view.y += IntoRange(view.y, view.y + view.h, outer.y, outer.y + outer.h);
    return view;
}

Rect BoundedCamera::GetEnvelopedSampledBounds(Rect bounds) const {
    const float aspect = Aspect();
    const bool isWider = aspect * bounds.h < bounds.w;
    // The smallest view of the screen's ratio that holds all of `bounds`, round the same centre:
    // at a ratio of 2, 300 by 100 becomes 300 by 150.
    return Around(bounds.Centre(), isWider ? Vec2{bounds.w, bounds.w / aspect} * 0.5f : Vec2{bounds.h * aspect, bounds.h} * 0.5f);
}

Rect BoundedCamera::RestingView(Rect bounds) const {
    Rect view = GetEnvelopedSampledBounds(bounds);
    const Vec2 widest = MinSoftZoomBoundsExtents();
    // Capped before Sample, which would otherwise limit the height by the soft bounds alone and
    // not by the widest soft zoom.
    if (view.h > widest.y * 2) view = Around(view.Centre(), widest);
    return Sample(view, outerSoftBounds, MaxSoftZoomBoundsExtents().y);
}

Rect BoundedCamera::GetZoomedBounds(Rect origin, float newOrthographicSize, Vec2 pivot) const {
    const Vec2 size = Vec2{Aspect(), 1} * (newOrthographicSize * 2);
    // The pivot, given as shares of the view, keeps its place: shrinking a width of 200 to 100
    // moves the left edge by 0 for a pivot of 0, by 50 for 0.5 and by 100 for 1.
    return {origin.x + pivot.x * (origin.w - size.x), origin.y + pivot.y * (origin.h - size.y), size.x, size.y};
}

void BoundedCamera::SetConfig(CameraConfig changed) {
    changed.Check();
    config = std::move(changed);
    Derive();
}

void BoundedCamera::Derive() {
    if (!inputManager) inputManager = node->Get<CameraInputManager>();
    settings = config;
    // Noted before the early return below, or OnLateUpdate would ask for a refresh in each frame
    // of an upright screen.
    shownOn = Screen();
    const bool isFirst = outerBoundsSampled.w <= 0;
    // An upright screen keeps the bounds of the last wide one. The first time there are none to
    // keep, so they are worked out in any case.
    if (Aspect() < 1 && !isFirst) return;   // on its way from one side to the other
    const Rect outer = OuterBounds();
    // Comes before the other bounds, because ExtentsAt scales this one.
    outerBoundsSampled = Sample(outer, outer, 0);
    outerSoftBounds = outer.Grown(-settings.softBoundsOffset);
    lobbyBoundsSampled = Around((settings.lobbyBounds.w > 0 ? settings.lobbyBounds : outer).Centre(), MinSoftZoomBoundsExtents());
    CalculateFinalHotelBounds();
}

void BoundedCamera::CalculateFinalHotelBounds() {
    hotelBoundsFinal = GetEnvelopedSampledBounds(settings.hotelBounds.w > 0 ? settings.hotelBounds : OuterBounds());
    if (compensateSafeArea) hotelBoundsFinal = GetSafeAreaCompensatedSampledHotelBounds(hotelBoundsFinal);
    if (compensate16To9Ratio) hotelBoundsFinal = Get16To9RatioCompensatedBounds(hotelBoundsFinal);
}

Rect BoundedCamera::GetSafeAreaCompensatedSampledHotelBounds(Rect bounds) const {
    const Rect screen = Screen();
    const float covered = (safeArea->GetSafeArea(screen).x - screen.x) / screen.w;
    // `covered` is the share of the screen's width that is lost at its left. With 0.05 and a ratio
    // of 1.6, bounds of 1600 by 1000 become 1125 high and move 40 to the left. The greater height
    // makes the later view wider, and the shift brings the hotel out from under the covered strip.
    const Vec2 extents{bounds.w / 2, bounds.h / 2 * (1 + covered * 4 / Aspect())};
    return Around(bounds.Centre() - Vec2{covered * extents.x, 0}, extents);
}

Rect BoundedCamera::Get16To9RatioCompensatedBounds(Rect bounds) const {
    const float delta = std::abs(1.7778f - Aspect());
    if (delta > maxRatioDeltaFor16To9) return bounds;
    // Full effect at exactly 16 to 9, none at the largest allowed difference; halfway there, half
    // of each offset is applied. A largest difference of 0 lets just the exact ratio through, and
    // the 1 avoids dividing by it.
    const float share = maxRatioDeltaFor16To9 == 0 ? 1 : 1 - delta / maxRatioDeltaFor16To9;
    const Vec2 extents{bounds.w / 2, bounds.h / 2 + share * ySizeOffsetFor16To9};
    return Around(bounds.Centre() + Vec2{share * xCenterOffsetFor16To9, 0}, extents);
}

void BoundedCamera::SetBoundsInternal(Rect view) {
    // The view is taken as it is, so callers limit it first. Its width is dropped.
    centre = view.Centre();
    orthographicSize = view.h / 2;
    EventManager::Fire(CameraSizeChanged{});
}

void BoundedCamera::SetBounds(Rect bounds) {
    framed = {};
    // Held by the hard limits, not the soft ones: if it lies beyond the soft ones, the rubber
    // draws it back afterwards.
    SetBoundsInternal(Sample(GetEnvelopedSampledBounds(bounds), OuterBounds(), MaxHardZoomBoundsExtents().y));
}

void BoundedCamera::MoveToPoint(Vec2 point) {
    TryToStopCameraMoving();
    framed = {};
    SetBoundsInternal(Sample(Around(point, MinSoftZoomBoundsExtents()), outerSoftBounds, MinSoftZoomBoundsExtents().y));
}

void BoundedCamera::FitHotelBoundsImmediate() {
    TryToStopCameraMoving();
    // AutoZoom may have left the input locked, and a move that is stopped early may not reach the
    // step that unlocks it.
    if (inputManager) inputManager->Unlock(*this);
    framed = {};
    SetBoundsInternal(RestingView(hotelBoundsFinal));
}

void BoundedCamera::AutoZoom(Rect bounds, float time, bool allowControlAfterMove) {
    if (inputManager) inputManager->Lock(*this);
    Sequence move = GetMovingSeq(RestingView(bounds), time);
    // Without this the input stays locked after the move, until someone unlocks it.
    if (allowControlAfterMove && inputManager) move.Call([this] { inputManager->Unlock(*this); });
    Play(move);
    // After Play, which clears it. The wish is kept rather than the view, so that a changed screen
    // can frame the same place anew.
    framed = bounds;
}

Rect BoundedCamera::Surroundings(const Node& person) const {
    const Rect screen = Screen(), seen = CameraBounds(), him = Layout::OnScreen(person);
    // From the screen into the hotel's coordinates: if the view starts at 200 and 960 of the hotel
    // fill 1920 of the screen, a person at 800 stands at 200 + 800 * 0.5 = 600.
    const float scale = seen.w / screen.w;
    const Vec2 middle{seen.x + (him.Centre().x - screen.x) * scale, seen.y + (him.Centre().y - screen.y) * scale};
    return {middle.x - 300, middle.y - 300, 600, 450};
}

Sequence BoundedCamera::GetMovingSeq(Rect bounds, float time) {
    Sequence both;
    // Size and centre share time and ease, so they arrive together. The tweens write the fields
    // directly and limit nothing on the way; hence the event in OnUpdate, which SetBoundsInternal
    // would have fired.
    both.Append(Tween::To(this, orthographicSize, bounds.h / 2, time).Ease(Ease::InOutSine));
    both.Join(Tween::To(this, centre, bounds.Centre(), time).Ease(Ease::InOutSine));
    both.OnUpdate([] { EventManager::Fire(CameraSizeChanged{}); });
    return both;
}

void BoundedCamera::Play(Sequence move) {
    framed = {};
    movingSeq.Replace(move);
}

void BoundedCamera::TryToStopCameraMoving() { movingSeq.Kill(); }

void BoundedCamera::LockRubber(Object& locker) {
    // Taken out first, so that nobody is listed twice and one unlock is enough.
    UnlockRubber(locker);
    rubberLockers.push_back(&locker);
}

void BoundedCamera::UnlockRubber(Object& locker) {
    std::erase_if(rubberLockers, [&](const Ref<Object>& each) { return !each || &*each == &locker; });
}

/// How far an edge is from its soft limit towards the hard one; positive where the way back leads to higher values.
static float Coef(float soft, float current, float hard) {
    if (soft == hard) return 0;
    // For a left edge with its soft limit at 100 and its hard one at 0, a view at 50 gives 0.5,
    // which leads right. For a right edge with 900 and 1000, a view at 950 gives -0.5. Within the
    // soft limit it is 0; beyond the hard one it exceeds 1.
    const float share = std::max(0.f, (current - soft) / (hard - soft));
    return soft > hard ? share : -share;
}

CameraVelocity BoundedCamera::GetRubberPowerCoefs() const {
    const Rect view = CameraBounds(), soft = outerSoftBounds, hard = OuterBounds();
    // Both edges count: a view that is larger than the soft place comes to rest in its middle.
    return {Coef(soft.x, view.x, hard.x) + Coef(soft.x + soft.w, view.x + view.w, hard.x + hard.w),
            Coef(soft.y, view.y, hard.y) + Coef(soft.y + soft.h, view.y + view.h, hard.y + hard.h),
            Coef(MinSoftZoomBoundsExtents().y, orthographicSize, MinHardZoomExtents().y) +
                Coef(MaxSoftZoomBoundsExtents().y, orthographicSize, MaxHardZoomBoundsExtents().y)};
}

CameraVelocity BoundedCamera::RubberVelocity() const {
    const CameraVelocity coefs = GetRubberPowerCoefs(), most = settings.rubberMaxVelocity;
    return {coefs.x * most.x, coefs.y * most.y, coefs.z * most.z};
}

void BoundedCamera::OnUpdate() {
    // A locker that is gone without unlocking must not hold the rubber for good.
    std::erase_if(rubberLockers, [](const Ref<Object>& each) { return !each; });
    if (rubberEnabled && rubberLockers.empty() && !IsCameraMoving()) ReturnToSoftBounds();
}

void BoundedCamera::ReturnToSoftBounds() {
    const CameraVelocity velocity = RubberVelocity();
    // The pull weakens as the soft limit comes near, so the view would creep on without ever
    // arriving; here it stops.
    if (velocity.Length() < slowestRubber) return;
    const float passed = std::min(Clock::UnscaledDelta(), longestRubberStep), size = orthographicSize + velocity.z * passed;
    const Rect moved = Around(centre + Vec2{velocity.x, velocity.y} * passed, {Aspect() * size, size});
    // The minimum of 0 leaves the zoom to the rubber; the hard bounds still hold.
    SetBoundsInternal(Sample(moved, OuterBounds(), 0));
}

bool BoundedCamera::IsLayerVisible(Layer layer) const {
    const Rect view = CameraBounds(), outer = OuterBounds();
    const Vec2 share = settings.layersZoomConfigs.GetMinSizeMultiplier(layer);
    // One direction is enough: with shares of 0.5 and outer bounds of 2000 by 1000, a view of 1100
    // by 400 counts as visible.
    return view.w > share.x * outer.w || view.h > share.y * outer.h;
}

BoundedCamera::Layer BoundedCamera::CurrentLayer() const {
    // Asked in this order, and the first visible one wins; Details is what remains when the view
    // is too small for all three.
    for (Layer layer : {Layer::General, Layer::Facade, Layer::Interior})
        if (IsLayerVisible(layer)) return layer;
    return Layer::Details;
}

Vec2 BoundedCamera::GetLayerZoomExtents(Layer layer, float rangeProgress) const {
    const auto [least, most] = settings.layersZoomConfigs.GetLayerMultipliersRange(layer);
    const Rect outer = OuterBounds();
    return (least + (most - least) * std::clamp(rangeProgress, 0.f, 1.f)) * Vec2{outer.w / 2, outer.h / 2};
}

void BoundedCamera::SetLayerMaxZoom(Layer layer, Vec2 share) {
    // Changed in a copy, so that the new value passes Check and the bounds are derived again.
    CameraConfig changed = config;
    changed.layersZoomConfigs.SetMinSizeMultiplier(layer, share);
    SetConfig(changed);
}

float BoundedCamera::AutoZoomToLayer(Layer layer, Vec2 pivot, float time) {
    const Vec2 room = GetLayerZoomExtents(layer, 0.5f);
    // The smaller size fits both ways: room for 600 by 500 at a ratio of 1.5 gives 400 by the
    // width, and 400 is taken. This is the size asked for; RestingView may still limit where the
    // move ends.
    const float size = std::min(room.x / Aspect(), room.y);
    AutoZoom(GetZoomedBounds(size, pivot), time, true);
    return size;
}

void BoundedCamera::RequestScreenLayoutRefresh(bool deferUntilEndOfFrame) {
    if (!deferUntilEndOfFrame) return ApplyScreenLayoutRefresh();
    // A newer request replaces the waiting one, so several in a row end in one refresh.
    refreshing.Stop();
    Run(refreshing = RefreshWhenSettled());
}

Task<> BoundedCamera::RefreshWhenSettled() {
    float last = -1;
    // The start value of -1 makes it wait at least one frame. It goes on until two frames in a row
    // have the same ratio, but no longer than maxLayoutSettleFrames.
    for (int frame = 0; frame < maxLayoutSettleFrames && std::abs(Aspect() - last) > 1e-6f * Aspect(); ++frame) {
        last = Aspect();
        co_await NextFrame();
    }
    ApplyScreenLayoutRefresh();
}

void BoundedCamera::ApplyScreenLayoutRefresh() {
    Derive();
    // During play the hotel is fitted again, even if that cuts a move short. Otherwise a running
    // move is left alone; a view at rest returns to what AutoZoom last framed, or else stays where
    // it is within the new limits.
    if (GameController::IsPlayingToGame()) FitHotelBoundsImmediate();
    else if (!IsCameraMoving() && framed.w > 0) SetBoundsInternal(RestingView(framed));
    else if (!IsCameraMoving()) SetBounds(CameraBounds());
    EventManager::Fire(HotelCameraLayoutRefreshed{});
}

void BoundedCamera::OnLateUpdate() {
    if (orthographicSize <= 0) ShowAll();   // a hotel that is as large as what stands in it has its size only now
    // Still without a size: the scale below would divide by zero.
    if (orthographicSize <= 0) return;
    if (Screen() != shownOn && !IsCameraMoving()) RequestScreenLayoutRefresh(false);   // a move ends first
    // Limited once more for drawing, because a move or a new screen may have left the fields
    // outside the hard bounds. The fields themselves stay as they are.
    const Rect screen = Screen(), seen = Sample(CameraBounds(), OuterBounds(), 0);
    const float scale = screen.h / seen.h;
    node->scale = {scale, scale};
    const Rect hotel = node->rect;
    // Brings the middle of the view to the middle of the screen, with the hotel scaled about its
    // own middle. For a hotel 2000 wide, a screen of 1920, a view centred at 1200 and a scale of
    // 2: 960 - 1000 - 200 * 2 = -440.
    node->position = screen.Centre() - hotel.Centre() - (seen.Centre() - Vec2{hotel.w / 2, hotel.h / 2}) * scale;
}

}
