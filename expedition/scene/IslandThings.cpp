/*
 * Turns the things of an island's map into child nodes, keeps their pictures in step with the
 * rules and works out which thing a tap means. Show has to come first: it makes hidden nodes from
 * back to front and hands on to Refresh, which decides what is seen and lets SetLook change
 * pictures. The nodes are kept by the id of their thing, so others hold a Thing and ask NodeOf for
 * what stands on the screen. Taps only choose a thing here; what is done with it is up to the
 * IslandScene above.
 */
#include "expedition/scene/IslandThings.h"
#include "engine/Format.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Pictures.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Scenes.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/PointerTarget.h"
#include "expedition/ExpeditionAds.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandPictureFiles.h"
#include "expedition/scene/IslandPlaces.h"
#include "expedition/scene/IslandScene.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<IslandThings>;

namespace {

constexpr float belowAll = -100000;   // what is flat is drawn before everything that stands

/// A tap on a thing uses it, or what stands behind it when there is nothing to do with it. Its picture may reach over the one behind it
/// without showing anything there.
class IslandThing : public Component, public PointerTarget {
public:
    std::uint64_t id = 0;

private:
    void Press(Vec2 at) override { pressedAt = at; }
    void Click() override {
        IslandScene& scene = *node->FindAbove<IslandScene>();
        if (scene.IsLost()) return;
        const Thing& meant = Meant(scene.TheIsland());
        if (scene.TheIsland().DeedFor(meant) == Deed::Work && IsFreeGroundAbove(*scene.NodeOf(meant))) scene.Select(meant);
        else scene.Use(meant);
    }
    /// Who taps there may want to walk: he sees what it costs, and pays nothing yet.
    bool IsFreeGroundAbove(const Node& thing) const {
        constexpr float nearby = 30;
        const Rect place = Layout::OnScreen(thing);
        const std::string& picture = thing.box.sprite;
        // A picture may be empty at its top, so its first seen row is scaled to the screen. With a
        // place at y 200 and 100 high, and a picture 200 high that is seen from row 40 on, top is
        // 220 and only taps above 190 count.
        const float top = place.y + Pictures::SeenPartOf(picture).y * place.h / Pictures::SizeOf(picture).y;
        return pressedAt.y < top - nearby && Pointer::NodeAt(static_cast<Scenes&>(Inject()).Stage(), pressedAt) == Ref<Node>(node);
    }
    // Goes through the nodes under the tap twice. First only pictures that show something there
    // count, and even a waiting thing is taken, so that the tap does not fall through it. Then the
    // own thing goes first if it has a deed, and after it whatever there has something to do now.
    // If nothing is found, it is the own thing.
    const Thing& Meant(const Island& island) const {
        const Thing& own = *island.map.Find(id);
        const std::vector<Node*> there = Pointer::NodesAt(static_cast<Scenes&>(Inject()).Stage(), pressedAt);
        for (const bool isSeen : {true, false}) {
            // Pictures are compared only if the tap reached the uppermost node; a click handed to
            // one further down stays with that one if it has a deed.
            if (isSeen && (there.empty() || node != there[0])) continue;   // a lesson means this one
            if (!isSeen && island.DeedFor(own) != Deed::Nothing) return own;
            for (Node* at : there) {
                const Ref<IslandThing> each = at->Get<IslandThing>();
                if (!each || (isSeen && !Pointer::IsSeenAt(*at, pressedAt))) continue;
                const Thing& thing = *island.map.Find(each->id);
                const Deed deed = island.DeedFor(thing);
                if (deed != Deed::Nothing && (isSeen || deed != Deed::Wait)) return thing;
            }
        }
        return own;
    }
    Vec2 pressedAt;
};

/// Stands just behind a thing, and moves as it does.
class ThingOutline : public Component {
public:
    Ref<Node> thing;
    Color color;

private:
    // Eight copies of the shape, shifted by 5, leave a rim around the thing that covers their
    // middle. Slanting ways use 0.7, as 3.5 on both axes is about 4.95 away.
    void OnDraw(Canvas& canvas) override {
        if (!thing || !thing->IsActiveSelf()) return;
        canvas.Push(thing->position, thing->scale, thing->turn, thing->rect.Centre(), thing->alpha);
        constexpr float width = 5;
        for (const Vec2 way : {Vec2{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-0.7f, -0.7f}, {0.7f, -0.7f}, {-0.7f, 0.7f}, {0.7f, 0.7f}}) {
            const Rect place = thing->rect;
            canvas.Sprite({place.x + way.x * width, place.y + way.y * width, place.w, place.h}, thing->box.sprite + "#shape", color);
        }
        canvas.Pop();
    }
};

/// One after the other, from left to right over the fence.
class CountedSheep : public Component {
    void OnUpdate() override {
        constexpr double seconds = 2;
        // Runs from 0 to 1 every two seconds. The sheep starts at x -140, is highest at 0.5 with y
        // -170, and ends at x 140. Alpha is full from 0.125 to 0.875, so one does not see it leap
        // back to the start.
        const float way = float(std::fmod(Clock::RealNow(), seconds) / seconds);
        node->position = {280 * (way - 0.5f), -40 - 130 * std::sin(way * 3.14159f)};
        node->turn = 40 * (way - 0.5f);
        node->alpha = std::min(1.f, 8 * std::min(way, 1 - way));
    }
};
}

void IslandThings::Describe(Fields& f) { f(FIELDS(climates, unseen, isFlooded)); }

// The old outline goes first, so there is at most one. A hidden thing gets none, as NodeOf gives
// nothing for it.
void IslandThings::Outline(const Thing* thing, Color color) {
    if (outline) outline->Destroy();
    outline = {};
    const Ref<Node> there = thing ? NodeOf(*thing) : Ref<Node>();
    if (!there) return;
    Node& made = node->AddChild("outline");
    made.box.isFloating = true;
    made.box.order = there->box.order - 0.5f;
    ThingOutline& look = made.Add<ThingOutline>();
    look.thing = there;
    look.color = color;
    outline = &made;
}

// Misses are remembered too, as an empty string, so the disk is asked once for a name although
// Refresh keeps asking.
std::string IslandPicture(const std::string& name) {
    static std::map<std::string, std::string> known;
    if (const auto found = known.find(name); found != known.end()) return found->second;
    const std::string key = "pictures/island/" + name;
    return known[name] = HasFile(Folders::AssetFile(key + ".json")) ? key : "";
}

// Picks among the variants that exist by the id, so a thing keeps its picture. With all three, id
// 2006 gives 14042 + 20 = 14062, and 14062 % 3 = 1 takes "-b". Kinds with tags go by their number
// instead.
std::string IslandThings::PictureOf(const Thing& thing, const std::string& look) {
    std::vector<std::string> pictures;
    for (const char* other : {"", "-b", "-c"})
        if (const std::string picture = IslandPicture(look + other); !picture.empty()) pictures.push_back(picture);
    return pictures.empty()
               ? ""
               : pictures[(thing.kind->tags.empty() ? thing.id * 7 + thing.id / 100 : std::uint64_t(thing.number)) % pictures.size()];
}

void IslandThings::Show(const Island& island) {
    for (const auto& [id, old] : std::exchange(nodes, {}))
        if (old) old->Destroy();
    std::vector<const Thing*> all;
    for (const Thing& thing : island.map.Things()) all.push_back(&thing);
    // The same sum as box.order in SetLook; things with equal feet keep the order of the map.
    std::ranges::stable_sort(all, {}, [](const Thing* thing) { return IslandPlaces::FootOf(*thing).y + thing->kind->flat * belowAll; });
    for (const Thing* thing : all) {
        Node& made = node->AddChild(Format("{0}_{1}", thing->key, thing->id));
        made.SetActive(false);
        made.box.isFloating = true;
        if (thing->kind->is != ThingType::scenery || thing->kind->gift) made.Add<IslandThing>().id = thing->id;
        nodes[thing->id] = &made;
    }
    Refresh(island);
}

void IslandThings::Refresh(const Island& island) {
    for (const Thing& thing : island.map.Things()) {
        // What has come to the map since Show has no node and is passed over until Show runs
        // again.
        const Ref<Node>& there = nodes[thing.id];
        if (!there) continue;
        const std::string own = island.Look(thing), ready = own + "_ready";
        const std::string& look = island.DeedFor(thing) == Deed::Collect && !IslandPicture(ready).empty() ? ready : own;
        const MapObjectStatusEnum status = island.Status(thing.zone);
        const bool isSeen = !look.empty() && !left.contains(thing.id) && (isFlooded || status != MapObjectStatusEnum::Locked) &&
                            !std::ranges::count(unseen, thing.key) && (!thing.kind->gift || HasFilm());
        if (isSeen) SetLook(*there, thing, look);
        there->SetActive(isSeen);
        // True only when the zone has opened or closed since the last time, so the fade starts
        // once however often Refresh runs. What has just become dry is also spared the faint alpha
        // below, which would undo the fade.
        if (isFlooded && dry.contains(thing.id) != (status == MapObjectStatusEnum::Open)) {
            if (status == MapObjectStatusEnum::Open) dry.insert(thing.id), Tween::Fade(there, 1, 2).Play();
            else dry.erase(thing.id);
        }
        if (isFlooded && !dry.contains(thing.id)) there->alpha = 0.34f;
        if (const Ref<Node> front = fronts[thing.id]) front->SetActive(isSeen);
    }
}

bool IslandThings::HasFilm() const { return ads.IsAdAvailable(AdTypes::ExpGiftbox) && !ads.GetAdReward(AdTypes::ExpGiftbox).IsEmpty(); }

// Asks for the plain picture only; the variants of the result are sought by PictureOf.
std::string IslandThings::InItsZone(const Thing& thing, const std::string& look) const {
    const std::string* climate = climates.Find(std::string(1, thing.zone));
    return climate && !IslandPicture(look + "_" + *climate).empty() ? look + "_" + *climate : look;
}

void IslandThings::SetLook(Node& shown, const Thing& thing, const std::string& look) {
    const std::string picture = PictureOf(thing, InItsZone(thing, look));
    // While the picture stays the same, the front or sheep made with it is kept as well.
    if (shown.box.sprite == picture) return;
    const Rect place = IslandPlaces::PictureOf(thing, picture);
    shown.box.sprite = picture;
    shown.box.size = {place.w, place.h};
    shown.box.shift = {place.x, place.y};
    shown.box.order = IslandPlaces::FootOf(thing).y + thing.kind->flat * belowAll;
    if (const Ref<Node> old = std::exchange(fronts[thing.id], {})) old->Destroy();
    if (const std::string sheep = IslandPicture(look + "_jumper"); !sheep.empty()) {
        Node& made = node->AddChild("sheep");
        made.box.isFloating = true;
        made.box.sprite = sheep;
        made.box.size = Pictures::SizeOf(sheep);
        made.box.shift = IslandPlaces::FootOf(thing) - Vec2{made.box.size.x / 2, made.box.size.y / 2};
        made.box.order = shown.box.order + 1;
        made.Add<CountedSheep>();
        fronts[thing.id] = &made;
        // There is room for one node per thing in fronts, so a thing with a sheep gets no front.
        return;
    }
    const std::string front = IslandPicture(look + "_front");
    if (front.empty()) return;
    Node& nearer = node->AddChild("front");   // one walks between the two
    nearer.box = shown.box;
    nearer.box.sprite = front;
    // If a standing thing has its foot at 500, its front gets 524, and what is ordered 510 is
    // drawn between them.
    nearer.box.order = IslandPlaces::FootOf(thing).y + 24;
    fronts[thing.id] = &nearer;
}

// Hides at once; showing again is left to the next Refresh, which knows whether the thing may be
// seen.
void IslandThings::SetLeft(const Thing& thing, bool hasLeft) {
    if (hasLeft) left.insert(thing.id);
    else left.erase(thing.id);
    if (const Ref<Node> there = nodes[thing.id]; hasLeft && there) there->SetActive(false);
}

Ref<Node> IslandThings::NodeOf(const Thing& thing) const {
    const auto found = nodes.find(thing.id);
    return found != nodes.end() && found->second && found->second->IsActiveSelf() ? found->second : Ref<Node>();
}

}
