/*
 * Builds a bubble's content, places it beside its target and removes it again. Show makes the
 * content at once, but Present waits for its size before GetAnchor picks a side and Place sets
 * body and arrow. Taps, opening windows, the timer and a lost target all end in Hide, which fades
 * the bubble, calls OnHide and destroys the node. A tooltip therefore serves for one showing.
 */
#include "ui/tooltips/TooltipBase.h"
#include "core/events/WindowEvents.h"
#include "engine/object/Scenes.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/PointerTarget.h"
#include "engine/ui/Templates.h"
#include <algorithm>

namespace velmora {

template struct Components<TooltipBase>;

static constexpr float margin = 48;       // to the edges of the screen
static constexpr float corner = 120;      // so near to the margin a tooltip reaches to one side only
static constexpr float arrowInside = 6;   // of the arrow's length, below the body's edge
static constexpr float bubbleFadeTime = 0.2f;

/// By anchor: the way from the target to the tooltip, and how the arrow is turned, which points down by itself.
static constexpr struct {
    // In screen coordinates y grows downwards, so Top is {0, -1}. The rows must keep the order of
    // TooltipAnchor, whose value is the index.
    Vec2 away;
    float turn;
} sides[] = {{{0, -1}, 0}, {{0, 1}, 180}, {{-1, 0}, -90}, {{1, 0}, 90}};

static bool IsUpright(TooltipAnchor anchor) { return anchor == TooltipAnchor::Top || anchor == TooltipAnchor::Bottom; }

bool HearsPress(Node& stage, const Node& inside, Vec2 at) {
    const Ref<PointerTarget> hit = Pointer::TargetAt(stage, at);
    // Climbs from the node that was hit until it meets inside or runs out of parents. A press that
    // hits no target gives false, even if it lies over the bubble.
    const Node* place = hit ? &*dynamic_cast<Component&>(*hit).node : nullptr;
    while (place && place != &inside) place = place->Parent();
    return place;
}

void TooltipBase::Describe(Fields& f) { f(FIELDS(body, arrow, angleArrow, hideByClickEnabled, hideByClickEnd)); }

void TooltipBase::Show(const Ref<Node>& newTarget, const TooltipContentData& data, const TooltipOptions& options) {
    target = newTarget;
    // Unseen until Place has run, else it would flash in the wrong spot.
    node->alpha = 0;
    const std::string kind = "tooltips/" + std::string(ToText(data.Type()));
    content = Templates::Make(options.contentPrefab.empty() ? kind : options.contentPrefab, *body).Get<TooltipContent>();
    if (content) content->Init(data);
    Run(Present(options));
}

void TooltipBase::OnEnable() {
    Listen<Window_Show, &TooltipBase::Hide>();
    Listen<&TooltipBase::OnDown>(pointer.OnDown);
}

// Takes the options by value: the coroutine outlives Show's caller, whose options may be a
// temporary.
Task<> TooltipBase::Present(TooltipOptions options) {
    co_await NextFrame();
    co_await NextFrame();   // now the content has its size
    if (isHiding || !target) co_return Hide();
    anchor = GetAnchor(Layout::OnScreen(*target), {body->rect.w, body->rect.h}, {node->rect.w, node->rect.h}, options.defaultAnchor);
    Place();
    if (options.autoHideDelay > 0) hidesAt = Clock::RealNow() + options.autoHideDelay;
    Tween::Fade(node, 1, bubbleFadeTime).Play();
}

TooltipAnchor TooltipBase::GetAnchor(Rect target, Vec2 size, Vec2 screen, TooltipAnchor wanted) {
    const Vec2 middle = target.Centre();
    const bool fitsAbove = target.y - size.y - margin >= 0, fitsBelow = target.y + target.h + size.y + margin <= screen.y;
    const bool fitsLeft = target.x - size.x - margin >= 0, fitsRight = target.x + target.w + size.x + margin <= screen.x;
    const bool isBeside = middle.x - margin >= 0 && middle.x + size.x + margin <= screen.x;
    // In the order of TooltipAnchor, like sides. Example: a 400 x 200 body, a 1920 x 1080 screen
    // and a 100 x 100 target at (900, 100). Above, 100 - 200 - 48 is below 0; below, 100 + 100 +
    // 200 + 48 = 448 fits, so a wanted Top becomes Bottom.
    const bool isValid[] = {fitsAbove && isBeside, fitsBelow && isBeside, fitsLeft, fitsRight};
    if (isValid[int(wanted)]) return wanted;
    // Left is the last resort and is taken without a check.
    if (!fitsAbove && !fitsBelow) return fitsRight ? TooltipAnchor::Right : TooltipAnchor::Left;
    if (middle.x - margin < 0) return TooltipAnchor::Right;
    if (middle.x + margin > screen.x) return TooltipAnchor::Left;
    return fitsAbove ? TooltipAnchor::Top : TooltipAnchor::Bottom;
}

void TooltipBase::Place() {
    const Rect aim = Layout::OnScreen(*target);
    const bool isUpright = IsUpright(anchor);
    const auto& [away, turn] = sides[int(anchor)];
    const float reach = isUpright ? aim.h : aim.w, thickness = isUpright ? body->rect.h : body->rect.w;
    const float width = isUpright ? body->rect.w : body->rect.h, room = isUpright ? node->rect.w : node->rect.h;
    const float length = arrow->rect.h;

    const Vec2 tip = aim.Centre() + away * (reach / 2);
    const float aimed = isUpright ? tip.x : tip.y;
    // Along the edge, with room 1920 and width 400: a target at 100 is within 48 + 120 of the
    // start, so the body runs from 100 to 500. One at 200 is clamped to 248, and the body starts
    // at the margin. The width check before the clamp keeps its lower bound below the upper one.
    const bool isAtEnd = aimed >= room - margin - corner, isAtStart = aimed <= margin + corner;
    float along = room / 2;
    if (isAtEnd) along = aimed - width / 2;
    else if (isAtStart) along = aimed + width / 2;
    else if (width + 2 * margin < room) along = std::clamp(aimed, margin + width / 2, room - margin - width / 2);

    // Measured from the target's edge. With an arrow of 40 and a body 200 thick, the body's centre
    // is 134 away and its near edge 34, so the arrow's last 6 lie over the body.
    Vec2 middle = tip + away * (length - arrowInside + thickness / 2), point = tip + away * (length / 2);
    (isUpright ? middle.x : middle.y) = along;
    const bool isAtCorner = isAtEnd || isAtStart;
    // Moves the angled arrow by half its width towards the side on which the body lies.
    if (isAtCorner) (isUpright ? point.x : point.y) += (isAtEnd ? -0.5f : 0.5f) * angleArrow->box.size.x;
    body->position = middle - node->rect.Centre();
    for (const Ref<Node>& each : {arrow, angleArrow}) {
        each->position = point - node->rect.Centre();
        each->turn = turn;
    }
    const bool isTurnedOver = anchor == TooltipAnchor::Bottom || anchor == TooltipAnchor::Left;
    // The angled arrow is mirrored between start and end, and turning it swaps the two: at the
    // start, Top gives -1 and Bottom gives 1.
    angleArrow->scale.x = isAtEnd == isTurnedOver ? -1 : 1;
    arrow->SetActive(!isAtCorner);
    angleArrow->SetActive(isAtCorner);
}

void TooltipBase::OnUpdate() {
    // Down in the last frame and up in this one.
    const bool isReleased = std::exchange(wasDown, pointer.IsDown()) && !pointer.IsDown();
    if (hideByClickEnd && isReleased && !HearsPress(scenes.Stage(), *node, pointer.Place())) Hide();
    if (!target || !target->IsActive() || (hidesAt > 0 && Clock::RealNow() >= hidesAt)) Hide();
}

void TooltipBase::OnDown(Vec2 at) {
    if (hideByClickEnabled && !hideByClickEnd && !HearsPress(scenes.Stage(), *node, at)) Hide();
}

void TooltipBase::Hide() {
    // Several causes may call this, even in one frame; only the first starts the fade, so OnHide
    // comes once.
    if (std::exchange(isHiding, true)) return;
    Tween::Fade(node, 0, bubbleFadeTime)
        .OnComplete([self = Ref<TooltipBase>(this)] {
            self->OnHide();
            self->node->Destroy();
        })
        .Play();
}

}
