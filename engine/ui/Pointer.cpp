/*
 * Turns the events of a finger, a wheel and some keys into presses, clicks, drags, scrolling and
 * zooming of the nodes on a stage. Down finds the target and keeps it in pressed; Move may turn
 * the press into a drag or a scroll, and Up lets go and clicks if the finger is still on the
 * target. Tick runs on with the speed that Move left behind. For buttons with costs, MeantAt also
 * asks whether the player can have meant them, from the record of earlier taps that NoteTap keeps.
 * The functions at the end tap nodes from code through the same Down and Up.
 */
#include "engine/ui/Pointer.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "engine/object/Scenes.h"
#include "engine/time/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/EmulatedTap.h"
#include "engine/ui/Hideaway.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LetsThrough.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Unread.h"
#include <algorithm>
#include <cmath>
#include <functional>
#include <optional>
#include <ranges>

namespace velmora {

static constexpr float dragBegins = 18, wheelStep = 120, wheelZoom = 1.15f, slowestThrow = 30, friction = 4;
static constexpr float finger = 120, reach = 24;   // 7 mm on a phone, and how far beside a large button it may come down
static constexpr double secondTap = 0.4;           // seconds in which another tap at the same place means the same

// Who taps on and on at one place means what he has met there before: until he pauses, or for so many seconds at most.
static constexpr float samePlace = 40;
static constexpr double pause = 1.25, untilHeMustMeanIt = 3, withoutPrice = 1.2;

static bool Scrolls(const Node& node) { return node.scrollRange != Vec2{}; }
static bool IsPlain(const Node& node) { return node.position == Vec2{} && node.scale == Vec2{1, 1} && node.turn == 0; }

/// Adds the nodes there that stop the pointer, the topmost first, until there are enough. What does not hear it now lets it through,
/// unless it is a panel.
static void FindAt(Node& node, Vec2 at, std::size_t enough, std::vector<Node*>& found, bool hears = true) {
    if (!node.IsActiveSelf() || node.alpha <= 0) return;
    // The point is taken back through the transform of this node, so that it can be compared with
    // the untransformed rect. The children get it in that form and apply their own transforms on
    // top.
    if (!IsPlain(node)) at = TransformOf(node).Back(at);
    const bool isInside = node.rect.Contains(at);
    // A mask or a scrolling node cuts off its children at its edge. Children of other nodes may
    // stick out, so there the search goes on.
    if (!isInside && (node.box.isMask || Scrolls(node))) return;
    hears = hears && node.isInteractable;
    // What is drawn last lies on top, so the children are asked in reverse and before the node
    // itself.
    for (Node* child : ChildrenAsDrawn(node) | std::views::reverse) {
        FindAt(*child, at, enough, found, hears);
        if (found.size() >= enough) return;
    }
    const bool isPanel = !node.box.skin.empty() && !node.Get<LetsThrough>();
    // A panel and a scrolling node are found even while they do not hear the pointer, and so keep
    // it from what lies below them.
    if (isInside && (isPanel || Scrolls(node) || (hears && node.Get<PointerTarget>()))) found.push_back(&node);
}

// One ancestor that is not interactable is enough to make the node unusable.
static bool IsUsable(const Node* node) {
    for (; node; node = node->Parent())
        if (!node->isInteractable) return false;
    return true;
}

/// A button that a finger just missed.
struct Near {
    Button* button = nullptr;
    Vec2 point;   // of it, on the screen
    float distance = 0;
};

static void FindNear(Node& node, Vec2 at, Near& nearest) {
    if (!node.IsActiveSelf() || node.alpha <= 0 || !node.isInteractable) return;
    if (!IsPlain(node)) at = TransformOf(node).Back(at);
    // Buttons with costs are passed over: they must be hit exactly.
    if (Ref<Button> button = node.Get<Button>(); button && !button->costs) {
        const Vec2 size{node.rect.w, node.rect.h}, middle = node.rect.Centre(), away = at - middle;
        // How far the point lies outside the button on each axis, 0 within its span. On a button
        // 60 wide, a finger 50 from the middle has missed by 20.
        const Vec2 missed{std::max(0.f, std::abs(away.x) - size.x / 2), std::max(0.f, std::abs(away.y) - size.y / 2)};
        // A small button is felt as if it were 120 wide, a large one 24 beyond its edge: 60 wide
        // gives (120 - 60) / 2 = 30 on each side, 200 wide gives 24.
        const Vec2 felt{std::max(reach, (finger - size.x) / 2), std::max(reach, (finger - size.y) / 2)};
        const float distance = std::hypot(missed.x, missed.y);
        if (distance > 0 && missed.x <= felt.x && missed.y <= felt.y && (!nearest.button || distance < nearest.distance)) {
            // The nearest point of the button, moved 1 inside its edge, so that a search at that
            // point can find the button itself.
            const Vec2 inside{std::clamp(away.x, 1 - size.x / 2, size.x / 2 - 1), std::clamp(away.y, 1 - size.y / 2, size.y / 2 - 1)};
            nearest = {&*button, Layout::ToScreen(node)(middle + inside), distance};
        }
    }
    for (Node* child : node.Children()) FindNear(*child, at, nearest);
}

// The cast throws if the target is not also a Component, so a class that takes the pointer has to
// be both.
static Node& NodeOf(PointerTarget& target) { return *dynamic_cast<Component&>(target).node; }

/// The nearest above that hears the pointer.
static Ref<PointerTarget> TargetOf(const Ref<Node>& hit) {
    if (!hit || !IsUsable(&*hit)) return {};
    return hit->FindAbove<PointerTarget>();
}

Pointer::Pointer() : Pointer(static_cast<Scenes&>(Inject()).Stage()) {}

/// What lies behind everything: the hotel, or the dimmed ground below a window.
static bool IsGround(const Node& hit, const Node& root) { return hit.rect.w * 2 > root.rect.w && hit.rect.h * 2 > root.rect.h; }

Ref<Node> Pointer::NodeAt(Node& root, Vec2 at) {
    std::vector<Node*> found;
    FindAt(root, at, 1, found);
    return found.empty() ? nullptr : found[0];
}
std::vector<Node*> Pointer::NodesAt(Node& root, Vec2 at) {
    std::vector<Node*> found;
    // The largest size_t is never reached, so the search does not stop early.
    FindAt(root, at, std::size_t(-1), found);
    return found;
}

bool Pointer::IsSeenAt(const Node& node, Vec2 at) {
    if (!Pictures::IsPicture(node.box.sprite)) return false;
    const Rect seen = Pictures::SeenPartOf(node.box.sprite), &place = node.rect;
    // The point is scaled from the place of the node to the pixels of its picture: 25 into a place
    // 100 wide is pixel 100 of a picture 400 wide.
    const Vec2 size = Pictures::SizeOf(node.box.sprite), inside = Layout::ToScreen(node).Back(at) - Vec2{place.x, place.y};
    return seen.Contains({inside.x * size.x / place.w, inside.y * size.y / place.h});
}

// An exact hit wins, unless the node hit covers more than half of the root in both directions;
// then a button nearly hit goes before it. Without such a button the exact target stays, which may
// be empty.
Ref<PointerTarget> Pointer::TargetAt(Node& root, Vec2 at) {
    const Ref<Node> hit = NodeAt(root, at);
    const Ref<PointerTarget> exact = TargetOf(hit);
    if (exact && !IsGround(*hit, root)) return exact;
    Near near;
    FindNear(root, at, near);
    if (!near.button) return exact;
    // FindNear does not look at what covers a button, so the topmost target at the point found
    // must be that same button.
    const Ref<PointerTarget> seen = TargetOf(NodeAt(root, near.point));
    return seen == Ref<PointerTarget>(near.button) ? seen : exact;
}

/// The numbers written on it.
static void AddPrices(const Node& node, std::vector<double>& prices) {
    if (!node.IsActiveSelf()) return;
    std::string digits;
    // All digits of one text make one number, so "1 200" is read as 1200. A text without digits
    // adds nothing.
    std::ranges::copy_if(node.box.text, std::back_inserter(digits), [](char letter) { return letter >= '0' && letter <= '9'; });
    if (!digits.empty()) prices.push_back(std::stod(digits));
    for (const Node* child : node.Children()) AddPrices(*child, prices);
}
static std::vector<double> PricesOn(const Button& button) {
    std::vector<double> prices;
    if (button.costs) AddPrices(*button.node, prices);
    return prices;
}

/// Nobody sees what lies there below a panel that lets the pointer through.
static bool IsCoveredAt(const Node& root, Vec2 at) {
    return std::ranges::any_of(root.FindAll<LetsThrough>(false), [at](const Ref<LetsThrough>& panel) {
        return panel->node->alpha > 0 && Layout::OnScreen(*panel->node).Contains(at);
    });
}

/// A finger wanders: it is still the same place where what lies below it now would have heard the last tap, too.
bool Pointer::IsTappingOnAt(Vec2 at) const {
    // After a pause of 1.25 seconds since the last tap, the row is over and a tap counts by
    // itself.
    if (Clock::RealNow() - row.lastAt >= pause) return false;
    const Vec2 away = at - row.place;
    const Ref<PointerTarget> target = TargetAt(*stage, at);
    return std::hypot(away.x, away.y) < samePlace || (target && TargetAt(*stage, row.place) == target);
}
/// Another than he has met there, or it wants another price by now. A smaller number may be what he has left, as on a booster.
bool Pointer::IsAnother(Button& button) const {
    // The prices must be as many as before and none larger. After 100, a price of 80 is still the
    // same offer, while 120, or no price at all, makes it another.
    return !(row.met == Ref<PointerTarget>(&button)) || !std::ranges::equal(PricesOn(button), row.prices, std::less_equal());
}

// Must run after MeantAt: it overwrites the place and time of the last tap, from which MeantAt
// tells whether the player is tapping on.
void Pointer::NoteTap(Vec2 at, const Ref<PointerTarget>& meant) {
    const double now = Clock::RealNow();
    const Ref<PointerTarget> target = TargetAt(*stage, at);
    // A tap that was meant, or that begins a new row, replaces the whole record and so clears
    // heldBack too. Otherwise met and the prices stay, and the time of holding back starts when
    // the target changes, not at each tap.
    if (meant || !IsTappingOnAt(at)) {
        auto* button = target ? dynamic_cast<Button*>(&*target) : nullptr;
        row = {.met = target, .prices = button ? PricesOn(*button) : std::vector<double>()};
    } else if (target && !(row.heldBack == target)) row.heldBack = target, row.heldBackAt = now;
    row.place = at;
    row.lastAt = now;
}

// The target at the point, or nothing when a button with costs was probably not meant. Say a tap
// at 0 s meets one button and at 0.6 s another with a price lies there: that tap is held back, and
// so are the next ones until more than 3 seconds have passed since 0.6 s. A pause of 1.25 seconds
// ends the row sooner.
Ref<PointerTarget> Pointer::MeantAt(Vec2 at) const {
    const Ref<PointerTarget> target = TargetAt(*stage, at);
    auto* button = target ? dynamic_cast<Button*>(&*target) : nullptr;
    if (!button || !button->costs) return target;
    const Vec2 away = at - heardPlace;
    // Measured from the last tap that was heard, not from the last tap: Down leaves heardAt as it
    // is for a tap that was held back.
    const bool isSecondTap = Clock::RealNow() - heardAt < secondTap && std::hypot(away.x, away.y) < finger;
    const double patience = PricesOn(*button).empty() ? withoutPrice : untilHeMustMeanIt;   // "Leave" may not feel dead
    const bool mustMeanIt = row.heldBack == target && Clock::RealNow() - row.heldBackAt > patience;
    const bool meansWhatWas = IsTappingOnAt(at) && IsAnother(*button) && !mustMeanIt;
    return isSecondTap || meansWhatWas || Unread::IsAround(*button->node) || IsCoveredAt(*stage, at) ? nullptr : target;
}

void Pointer::Down(Vec2 at) {
    // A second Down without an Up between them still releases the first target.
    if (Ref<PointerTarget> before = std::exchange(pressed, {})) before->Release(place);
    const Ref<PointerTarget> meant = IsLocked() ? nullptr : MeantAt(at);
    const bool isHeldBack = !meant && !IsLocked() && TargetAt(*stage, at);
    if (!isHeldBack) heardPlace = at, heardAt = Clock::RealNow();   // who was not heard may press again at once
    NoteTap(at, meant);
    place = start = at;
    speed = {};
    isDown = true;
    // Forgetting scrolled also ends a list that is still running on from an earlier throw.
    hit = scrolled = {};
    dragged = {};
    // Is called while locked, too; pressing and dragging come after the check below.
    OnDown(at);
    if (IsLocked()) return;
    hit = NodeAt(*stage, at);
    pressed = meant;
    // The point of the target under the finger, in the target's own coordinates. Up needs it when
    // the target has changed its size meanwhile.
    if (pressed) grip = Layout::ToScreen(NodeOf(*pressed)).Back(at);
    InputField::Leave(pressed);
    if (pressed && pressed->IsInteractable()) pressed->Press(at);
}

void Pointer::Move(Vec2 at) {
    // place follows the pointer even when nothing is pressed, because Wheel acts on what lies
    // there.
    const Vec2 by = at - std::exchange(place, at);
    if (!isDown || IsLocked()) return;
    if (!dragged && !scrolled && hit) BeginDrag(at - start);
    if (dragged) dragged->Drag(at, by);
    if (!scrolled) return;
    Scroll(by * -1);
    // The lower limit keeps two moves at the same clock time from dividing by zero.
    const double now = Clock::RealNow(), passed = std::max(now - std::exchange(movedAt, now), 0.001);
    // The mean of the old speed and that of this step, against the finger as the scroll is. A
    // finger going 10 to the left in 0.02 s gives 250 from rest and 375 after a second such step.
    speed = by * float(-0.5 / passed) + speed * 0.5f;
}

// Waits until the finger is 18 away from its start, then climbs from the node hit. The nearest one
// that takes a drag, or can scroll in the main direction of the movement, gets it; a list that
// runs the other way is passed over.
void Pointer::BeginDrag(Vec2 by) {
    if (std::hypot(by.x, by.y) < dragBegins) return;
    const bool isUpright = std::abs(by.y) > std::abs(by.x);
    for (Node* at = IsUsable(&*hit) ? &*hit : nullptr; at && !scrolled && !dragged; at = at->Parent()) {
        if (Ref<PointerTarget> own = at->Get<PointerTarget>(); own && own->TakesDrag()) dragged = own;
        else if ((isUpright ? at->scrollRange.y : at->scrollRange.x) > 0) scrolled = at;
    }
    movedAt = Clock::RealNow();
    if (!scrolled && !dragged) return;
    // The press ends here unless the target itself is dragged, so that letting go after scrolling
    // does not click.
    if (pressed && !(pressed == dragged)) std::exchange(pressed, {})->Release(place);
}

void Pointer::Up(Vec2 at) {
    place = at;
    // After LetGo nothing is down any more, so the end of a pinch does not click.
    if (!std::exchange(isDown, false)) return;
    if (Clock::RealNow() - movedAt > 0.1) speed = {};   // held still before it was let go
    // The members are emptied before the calls below, so whatever those calls start finds no press
    // or drag still open.
    Ref<PointerTarget> wasPressed = std::exchange(pressed, {}), wasDragged = std::exchange(dragged, {});
    if (wasDragged) wasDragged->Drop(at);
    if (!wasPressed) return;
    wasPressed->Release(at);
    // The target and the lock are asked after Release, since that call may have changed them.
    if (wasDragged || IsLocked() || !wasPressed || !wasPressed->IsInteractable()) return;
    // With a button 100 wide, pressed 48 from its middle and shrunk to 0.9, the finger is outside
    // the new half width of 45, but the gripped point has moved to 43.2 and is still inside. The
    // way of the finger since Down is added, so sliding off still cancels the click.
    const Vec2 gripped = Layout::ToScreen(NodeOf(*wasPressed))(grip) + at - start;   // a button shrinks below the finger
    if (TargetAt(*stage, at) == wasPressed || TargetAt(*stage, gripped) == wasPressed) wasPressed->Click();
}

// scrolled must be set; the callers see to that.
void Pointer::Scroll(Vec2 by) {
    scrolled->scroll += by;
    scrolled->scroll.x = std::clamp(scrolled->scroll.x, 0.f, scrolled->scrollRange.x);
    scrolled->scroll.y = std::clamp(scrolled->scroll.y, 0.f, scrolled->scrollRange.y);
}

void Pointer::Wheel(float steps) {
    if (IsLocked()) return;
    Ref<Node> under = NodeAt(*stage, place);
    for (Node* at = under ? &*under : nullptr; at; at = at->Parent()) {
        // Climbing from the node below the pointer, whatever takes zoom or scrolls first gets the
        // wheel. Two steps zoom by 1.15 * 1.15 = 1.3225.
        if (Ref<PointerTarget> own = at->Get<PointerTarget>(); own && own->TakesZoom())
            return own->Zoom(place, std::pow(wheelZoom, steps), true);
        if (!Scrolls(*at)) continue;
        scrolled = at;
        speed = {};
        // Scrolls upright where the node can, otherwise sideways. A positive step goes back
        // towards the start by 120.
        return Scroll(Vec2{at->scrollRange.y > 0 ? 0.f : 1.f, at->scrollRange.y > 0 ? 1.f : 0.f} * (-steps * wheelStep));
    }
}

void Pointer::Pinch(Vec2 at, float factor) {
    if (IsLocked() || !isMultiTouchEnabled) return;
    // The first finger has pressed something by now; it is released without a click before the
    // zoom begins.
    LetGo();
    Ref<Node> under = NodeAt(*stage, at);
    for (Node* above = under ? &*under : nullptr; above; above = above->Parent())
        if (Ref<PointerTarget> own = above->Get<PointerTarget>(); own && own->TakesZoom()) return own->Zoom(at, factor, false);
}

/// The first finger presses and drags nothing any more.
void Pointer::LetGo() {
    isDown = false;
    if (Ref<PointerTarget> wasDragged = std::exchange(dragged, {})) wasDragged->Drop(place);
    if (Ref<PointerTarget> wasPressed = std::exchange(pressed, {})) wasPressed->Release(place);
}

void Pointer::Tick() {
    if (isDown || !scrolled || std::hypot(speed.x, speed.y) < slowestThrow) return;
    const float passed = Clock::UnscaledDelta();
    Scroll(speed * passed);
    // The exponential makes the slowing independent of the frame rate. A speed of 600 falls to 30,
    // where the throw ends, after ln(20) / 4, about 0.75 seconds.
    speed = speed * std::exp(-friction * passed);
}

void Pointer::Type(std::string_view text) {
    if (Ref<InputField> field = InputField::Focused(); field && !IsLocked()) field->Type(text);
}
void Pointer::Erase() {
    if (Ref<InputField> field = InputField::Focused(); field && !IsLocked()) field->Erase();
}
void Pointer::Enter() {
    if (Ref<InputField> field = InputField::Focused(); field && !IsLocked()) field->Finish();
}
void Pointer::BackKey() {
    if (!IsLocked()) OnBackKey();
}

/// The first that fits of the node's names: its own, and those as the part of components around it.
template <class F> static std::string NameOf(const Node& node, F fits) {
    if (!node.name.empty() && fits(node.name)) return node.name;
    for (const Node* at = &node; at; at = at->Parent())
        for (Component* component : at->Components())
            for (const PartSlot& part : Description(*component).parts)
                if (fits(part.name) && std::ranges::count(part.Nodes(), &node)) return std::string(part.name);
    return {};
}

/// Where the finger reaches the node; nowhere when it is covered or rests.
static std::optional<Vec2> PlaceToTap(const Pointer& finger, Node& stage, Node& node) {
    const Ref<PointerTarget> target = node.Get<PointerTarget>();
    if (!target || !target->IsInteractable() || !node.IsActive()) return {};
    // The stage may not have been laid out yet, so it is arranged first, at 1920 by 1080 if it has
    // no size. Reveal comes before OnScreen because the place is needed as it is afterwards.
    Layout::Arrange(stage, stage.rect.w > 0 ? stage.rect : Rect{0, 0, 1920, 1080});
    Layout::Reveal(node, stage);
    const Rect seen = Layout::OnScreen(node);
    // The middle first, then points at a fifth from each side, for a node that is partly covered.
    // The first point that reaches the target decides: if MeantAt refuses there, the others are
    // not tried.
    for (Vec2 share : {Vec2{0.5f, 0.5f}, {0.2f, 0.5f}, {0.8f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}}) {
        const Vec2 at{seen.x + seen.w * share.x, seen.y + seen.h * share.y};
        if (stage.rect.Contains(at) && !IsCoveredAt(stage, at) && Pointer::TargetAt(stage, at) == target)
            return finger.MeantAt(at) == target ? std::optional(at) : std::nullopt;
    }
    return {};
}

// True means that Down and Up were sent, not that something was clicked. The stage must be that of
// the injected Pointer, since Down searches its own.
bool TapNode(Node& stage, Node& node) {
    if (Ref<Hideaway> hideaway = node.FindAbove<Hideaway>(); hideaway && !hideaway->OpenByTap(stage)) return false;
    Pointer& finger = Inject();
    const std::optional<Vec2> at = PlaceToTap(finger, stage, node);
    if (!at) return false;
    busOf<EmulatedTap>(EmulatedTap{*at});
    finger.Down(*at);
    finger.Up(*at);
    return true;
}

bool TapButton(Node& stage, Button& button) { return button.IsInteractable() && TapNode(stage, *button.node); }

// Goes through the buttons from the last found to the first, and on to the next if a tap fails.
// Buttons also match by the name of a part that holds them, other targets just by the name of
// their node.
bool TapByName(Node& stage, std::string_view name) {
    std::vector<Ref<Button>> buttons = stage.FindAll<Button>(false);
    for (std::size_t i = buttons.size(); i-- > 0;)
        if (buttons[i]->IsInteractable() && !NameOf(*buttons[i]->node, [name](std::string_view one) { return one == name; }).empty())
            if (TapButton(stage, *buttons[i])) return true;
    std::vector<Ref<PointerTarget>> things = stage.FindAll<PointerTarget>(false);
    for (std::size_t i = things.size(); i-- > 0;) {
        Node& node = *dynamic_cast<Component&>(*things[i]).node;
        if (node.name == name && TapNode(stage, node)) return true;
    }
    return false;
}

// Lists the buttons that have a name and a point where a tap would be heard now, or "none".
// PlaceToTap arranges the stage and reveals the button, so asking is not without effect on the
// layout.
std::string ButtonsToTap(Node& stage) {
    std::string all;
    Pointer& finger = Inject();
    for (const Ref<Button>& button : stage.FindAll<Button>(false))
        if (const std::string name = NameOf(*button->node, [](std::string_view) { return true; });
            !name.empty() && PlaceToTap(finger, stage, *button->node))
            all.append(all.empty() ? "" : ", ").append(name);
    return all.empty() ? "none" : all;
}

}
