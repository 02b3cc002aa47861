/*
 * Keeps a set of bubbles over the island's things and decides in each frame which of them can be
 * seen. Refresh works out what is wanted, takes over the nodes that still fit, makes the others,
 * fills them all and destroys what is left over. The wanted list is sorted by importance, and the
 * late update relies on that order when bubbles overlap. Selecting a thing starts a timer that
 * deselects it again, unless hiding is locked.
 */
#include "expedition/scene/UIButtonsManager.h"
#include "core/SceneSingleton.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/draw/Pictures.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandScene.h"
#include "expedition/scene/TransitionButtonView.h"
#include "expedition/windows/ProducerRow.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/widgets/CanvasPin.h"
#include <algorithm>

namespace velmora {

template struct Components<UIButtonsManager>;

static constexpr std::size_t mostOfStation = 3;
static constexpr float farthestHeight = 950;   // from farther away only the price of what was tapped shows

void UIButtonsManager::Describe(Fields& f) { f(FIELDS(hideDelay)); }

void UIButtonsManager::Show(Ref<IslandScene> shown) {
    scene = shown;
    Refresh();
}

// What was tapped

void UIButtonsManager::Select(std::uint64_t thing) {
    // The timer is handled before the check for a change, so tapping the same thing again gives
    // its price the full delay anew.
    hiding.Stop();
    if (thing && !isLocked) Run(hiding = HideLater());
    // Without a change there is no refresh and listeners aren't told.
    if (std::exchange(selected, thing) == thing) return;
    Refresh();
    OnSelected();
}

void UIButtonsManager::SetLockAutoHideButton(bool locked) {
    isLocked = locked;
    hiding.Stop();
    // Unlocking starts a whole new delay; the time that had passed before the lock doesn't count.
    if (selected && !isLocked) Run(hiding = HideLater());
}

Task<> UIButtonsManager::HideLater() {
    co_await Seconds(hideDelay);
    Select(0);
}

// What hangs where

static bool CanBeBuilt(const Island& island, const Thing& thing) {
    const Deed deed = island.DeedFor(thing);
    return deed == Deed::Work || deed == Deed::Upgrade;
}

std::vector<UIButtonsManager::Hanging> UIButtonsManager::Wanted() const {
    const Island& island = scene->TheIsland();
    std::vector<Hanging> wanted;
    const Thing* tapped = island.map.Find(selected);
    // A tapped thing gets a price only if it has a node to hang it on and can be worked on,
    // upgraded or opened with a film.
    if (tapped && scene->NodeOf(*tapped) && (CanBeBuilt(island, *tapped) || island.DeedFor(*tapped) == Deed::Film))
        wanted.push_back({Kind::Price, selected});
    for (const IslandStory::Running& running : island.story.Quests())
        for (const StoryProgress& counter : running.counters) {
            if (counter.isFull) continue;
            // The tapped thing is left out, as its price already says more than a quest bubble
            // would.
            for (const Thing* thing : island.story.Meant(*counter.trigger))
                if (thing->kind->is == ThingType::building && thing != tapped && CanBeBuilt(island, *thing))
                    wanted.push_back({Kind::Quest, thing->id});
        }
    for (const Thing& thing : island.map.Things()) {
        const Deed deed = island.DeedFor(thing);
        if (deed == Deed::Wait) wanted.push_back({Kind::Production, thing.id});
        if (deed != Deed::Craft) continue;
        std::vector<std::string> shown;
        for (const Production& made : island.Productions(thing)) {
            // Each recipe gets one bubble, and a station gets at most three. Productions A, A, B,
            // C, D give A, B and C, and the first A decides whether its bubble is ready or still
            // in production.
            if (std::ranges::count(shown, made.recipe->CraftId) || shown.size() == mostOfStation) continue;
            shown.push_back(made.recipe->CraftId);
            wanted.push_back({made.left > TimeSpan() ? Kind::Production : Kind::Ready, thing.id, made.recipe->CraftId});
        }
    }
    // Kinds sort in the order of the enum: price, ready, quest, production. A stable sort keeps
    // equals in the order in which they were found, so recipes of one station don't change places.
    std::ranges::stable_sort(wanted, {}, &Hanging::kind);
    return wanted;
}

void UIButtonsManager::Refresh() {
    if (!scene || scene->IsLost()) return;
    std::vector<Hanging> wanted = Wanted();
    for (Hanging& bubble : wanted) {
        // Ready and production bubbles count as one kind here, so when an item is finished its
        // bubble is filled anew instead of vanishing and fading in again.
        const bool isMade = bubble.kind == Kind::Ready || bubble.kind == Kind::Production;
        const auto same = std::ranges::find_if(hanging, [&](const Hanging& old) {
            const bool wasMade = old.kind == Kind::Ready || old.kind == Kind::Production;
            return old.node && old.thing == bubble.thing && old.recipe == bubble.recipe && (old.kind == bubble.kind || (isMade && wasMade));
        });
        // Taking the node out of the old entry keeps it from being matched twice, and from being
        // destroyed below.
        if (same != hanging.end()) bubble.node = std::exchange(same->node, {});
        else Hang(bubble);
        Fill(bubble);
    }
    // Old entries that still have a node found no match in the new list.
    for (const Hanging& old : std::exchange(hanging, std::move(wanted)))
        if (old.node) old.node->Destroy();
}

/// Over it there is a station, which must be seen.
static bool IsBeforeStation(const Island& island, const Thing& thing) {
    // For a thing whose first cell is (5, 8) this looks at (5, 6).
    const Thing* behind = island.map.At({thing.cells[0].x, thing.cells[0].y - 2});
    return behind && thing.kind->size.y > 1 && behind->Does(ThingType::station);
}

void UIButtonsManager::Hang(Hanging& bubble) {
    const Island& island = scene->TheIsland();
    const Thing& thing = *island.map.Find(bubble.thing);
    const Ref<Node> over = scene->NodeOf(thing);
    // The entry then stays without a node. Filling and layout skip it, and the next refresh tries
    // to hang it again.
    if (!over) return;
    const char* look = bubble.kind == Kind::Price   ? "widgets/island/TransitionButton"
                       : bubble.kind == Kind::Quest ? "widgets/island/UpgradeBubble"
                                                    : "widgets/island/Production";
    Node& made = Templates::Make(look, *node);
    // It starts out invisible; the late update fades it in once its place proves free.
    made.alpha = 0;
    CanvasPin& pin = made.Add<CanvasPin>();
    const float top = Pictures::SeenPartOf(over->box.sprite).y - 8, foot = over->box.size.y - 40;
    // The offset counts from the middle of the node. With a height of 200 and a picture seen from
    // y 30, the top is 22 and the offset -78; in front of a station the foot is 160 and the offset
    // 60.
    pin.SetOffset({0, (IsBeforeStation(island, thing) ? foot : top) - over->box.size.y / 2});
    pin.SetTarget(over);
    bubble.node = &made;
    // Listening begins when the node is made, so refreshes that keep the node add no further
    // listeners.
    if (const Ref<TransitionButtonView> price = made.Find<TransitionButtonView>()) {
        Listen<&UIButtonsManager::Pay>(price->OnPay);
        Listen<&UIButtonsManager::Find>(price->OnFind);
    }
}

void UIButtonsManager::Fill(const Hanging& bubble) const {
    if (!bubble.node) return;
    const Island& island = scene->TheIsland();
    const Thing& thing = *island.map.Find(bubble.thing);
    if (const Ref<TransitionButtonView> price = bubble.node->Find<TransitionButtonView>()) return price->Show(island, thing);
    // Every look without a price view must hold a ProducerRow, as the result is used without a
    // test.
    bubble.node->Find<ProducerRow>()->Show(thing, FindBy(island.data.craftData, bubble.recipe, &CraftData::CraftId));
}

/// Those of one station stand above each other; else what matters less gives way.
void UIButtonsManager::OnLateUpdate() {
    std::vector<Rect> taken;
    const SceneSingleton<BoundedCamera> camera;
    const bool isFar = camera && camera->OrthographicSize() > farthestHeight;
    for (const Hanging& bubble : hanging) {
        if (!bubble.node || bubble.node->Children().empty()) continue;
        Node& root = *bubble.node;
        Rect place = Layout::OnScreen(*root.Children().front());
        // Something without width takes no place and stays hidden. From far away only prices
        // remain.
        bool isFree = place.w > 0 && (!isFar || bubble.kind == Kind::Price);
        for (const Rect& other : taken) isFree &= !other.Touches(place);
        // Only bubbles that show take up room, so a hidden one doesn't push away those after it.
        if (isFree) taken.push_back(place);
        // Fading in takes a sixth of a second of unscaled time, while hiding is immediate.
        root.alpha = isFree ? std::min(1.f, root.alpha + float(Clock::UnscaledDelta()) * 6) : 0;
        root.isInteractable = isFree;
    }
}

}
