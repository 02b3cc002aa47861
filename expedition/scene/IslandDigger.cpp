/*
 * Runs her errands on the island as coroutines. Begin and Go count as jobs and wait for their turn
 * in a semaphore, so one walk or piece of work follows another; a stroll takes no turn, but is
 * stopped by both and refused while a job is open. Work walks there, plays the animation, changes
 * the island and drops what was found. The island or a node may disappear during a wait, so they
 * are checked again afterwards, and guards tidy up however a coroutine ends.
 */
#include "expedition/scene/IslandDigger.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Random.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandBits.h"
#include "expedition/scene/IslandPictureFiles.h"
#include "expedition/scene/IslandPlaces.h"
#include "expedition/scene/IslandThings.h"
#include "expedition/scene/IslandWalker.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/place/PlaceBurst.h"
#include "ui/widgets/ResourceFlyingController.h"
#include <algorithm>

namespace velmora {

template struct Components<IslandDigger>;

static constexpr std::size_t longestWalk = 7;   // cells; from farther away she is there in a moment
static constexpr float workTime = 0.9f, itemSize = 66;

/// The tune of the line grows with it.
static int LaidRails(const Island& island) {
    // Counts things tagged as part of the line that no longer have their first look.
    return int(std::ranges::count_if(island.map.Things(), [&](const Thing& thing) {
        return std::ranges::count(thing.kind->tags, "Line") > 0 && island.Look(thing) != thing.looks[0];
    }));
}

void IslandDigger::Describe(Fields& f) { f(FIELDS(walker, things, bits, goal)); }
void IslandDigger::OnEnable() { Listen<&IslandDigger::OnStruck>(walker->OnStruck); }

void IslandDigger::Show(Ref<Island> shown) {
    island = shown;
    walker->PlaceAt(IslandPlaces::FootOf(island->Stands()));
}

// Where she goes

Task<bool> IslandDigger::Approach(std::vector<Cell> path) {
    if (path.empty()) co_return false;
    if (path.size() > longestWalk) {
        // Only the last seven cells are kept: with a path of ten she jumps to the fourth and walks
        // the remaining six.
        path.erase(path.begin(), path.end() - longestWalk);
        co_await walker->Jump(IslandPlaces::FootOf(path.front()));
    }
    Cell reached = path.front();
    // Records the last cell she actually reached, even if the walk is cut short, so the next path
    // starts from there.
    AtEnd stands([island = island, &reached] {
        if (island) island->StandAt(reached);
    });
    for (const Cell cell : path) {
        // In a longer path the first cell is where she already is, so walking starts with the
        // second.
        if (cell == path.front() && path.size() > 1) continue;
        co_await walker->Walk(IslandPlaces::FootOf(cell));
        reached = cell;
    }
    co_return bool(island);
}

Task<bool> IslandDigger::Go(Cell cell) {
    // Counted before the wait, so IsBusy already holds while she is queued and no stroll can
    // start.
    ++jobs;
    AtEnd done([this] { --jobs; });
    strolling.Stop();
    auto turn = co_await turns.Enter();
    if (!island) co_return false;
    co_return co_await Approach(island->Ways().PathTo(cell));
}

void IslandDigger::Stroll(Cell cell) {
    if (IsBusy() || !island->Ways().Reaches(cell)) return;
    // The old stroll must end first: its guard hides the mark that the new one is about to show.
    strolling.Stop();
    Run(strolling = Wander(cell));
}

Task<> IslandDigger::Wander(Cell cell) {
    const Vec2 foot = IslandPlaces::FootOf(cell);
    goal->box.shift = {foot.x - goal->box.size.x / 2, foot.y - goal->box.size.y / 2};
    goal->SetActive(true);
    AtEnd reached([goal = goal] {
        if (goal) goal->SetActive(false);
    });
    co_await Approach(island->Ways().PathTo(cell));
}

// What she does

void IslandDigger::Begin(const Thing& thing) {
    // A second tap on a thing that is still awaited does nothing. Work takes the id out again at
    // its end.
    if (!awaited.insert(thing.id).second) return;
    strolling.Stop();
    Run(Work(thing.id));
}

Task<> IslandDigger::Work(std::uint64_t id) {
    ++jobs;
    const Ref<Node> there = things->NodeOf(*island->map.Find(id));
    {
        // Runs on every way out, success included, so CallOff is called after a finished change as
        // well.
        AtEnd done([this, id, there, island = island] {
            --jobs;
            worked = 0;
            awaited.erase(id);
            if (there) there->alpha = 1;
            if (island) island->CallOff(*island->map.Find(id));
        });
        // Half transparent while it waits in the queue.
        if (there) there->alpha = 0.5f;
        auto turn = co_await turns.Enter();
        // The thing is looked up again by its id after the wait instead of being held across it.
        // An empty path ends the work here.
        if (!island || !co_await Approach(island->Ways().PathTo(*island->map.Find(id))) || !island) co_return;
        const Thing& thing = *island->map.Find(id);
        if (there) there->alpha = 1;
        walker->Face(IslandPlaces::FootOf(thing));
        worked = id;
        const ObjectsTransitionData* next = island->data.FindTransition(island->Look(thing));
        // Copied now, as are the place, the reward and the opened picture further down, because
        // the look they depend on is different after Change.
        const std::string kind = next ? next->particleKey : "";
        co_await walker->Work(next ? next->characterAnimation : "", workTime);
        if (!island || !there) co_return;
        const Rect place = IslandPlaces::PictureOf(thing, there->box.sprite);
        if (thing.kind->is == ThingType::building) {
            Node& dust = there->Parent()->AddChild("burst");
            dust.box.isFloating = true;
            dust.box.size = {place.w, place.h};
            dust.box.shift = {place.x, place.y};
            dust.box.order = there->box.order + 1;
            dust.Add<PlaceBurst>();
            // The cloud of dust gets time to cover the building before its look changes.
            co_await RealSeconds(PlaceBurst::covered);
            if (!island) co_return;
        }
        const CashData found = island->RewardOf(thing);
        const std::string last = IslandPicture(island->Look(thing) + "_open");
        // If the change fails there is no sound, no find and no OnDone.
        if (!island->Change(thing)) co_return;
        // Only when the thing has no look left does the opened picture take its place for a
        // moment.
        if (!last.empty() && island->Look(thing).empty()) Run(Bloom(last, IslandPlaces::PictureOf(thing, last), there->box.order));
        // The rail just laid is counted already, so the first plays step 0 and the third step 2.
        if (std::ranges::count(thing.kind->tags, "Line")) Sound::PlayStep(AudioEvent::RailLaid, LaidRails(*island) - 1);
        else Sound::Play(AudioEvent::ExpDestroyMapObject);
        bits->Throw(kind, place, 14);
        if (there && there->IsActiveSelf()) Tween::Punch(there, 0.1f, 0.5f).Play();
        Drop(found, IslandPlaces::FootOf(thing));
    }
    // Outside the inner block on purpose: the guard has run and the turn is free, so listeners
    // find this job closed and the thing no longer awaited.
    OnDone();
}

/// A rose that was watered opens before it is gone.
Task<> IslandDigger::Bloom(std::string picture, Rect place, float order) {
    Node& made = things->node->AddChild("bloom");
    AtEnd gone([bloom = Ref<Node>(&made)] {
        if (bloom) bloom->Destroy();
    });
    made.box.isFloating = true;
    made.box.sprite = picture;
    made.box.size = {place.w, place.h};
    made.box.shift = {place.x, place.y};
    made.box.order = order;
    Tween::Punch(&made, 0.12f, 0.6f).Play();
    co_await RealSeconds(1);
}

void IslandDigger::OnStruck() {
    // No thing is being worked on when the id is 0, and then a blow has no effect.
    const Thing* thing = island && worked ? island->map.Find(worked) : nullptr;
    const Ref<Node> there = thing ? things->NodeOf(*thing) : Ref<Node>();
    if (!there) return;
    const ObjectsTransitionData* next = island->data.FindTransition(island->Look(*thing));
    Sound::Play(next && next->characterAnimation == "Pickaxe" ? AudioEvent::PickaxeHits : AudioEvent::ShovelDigs);
    Tween::Punch(there, 0.07f, 0.25f, 2).Play();
    bits->Throw(next ? next->particleKey : "", IslandPlaces::PictureOf(*thing, there->box.sprite), 4);
}

// What comes out of it

void IslandDigger::Drop(CashData found, Vec2 from) {
    Random& chance = Random::Shared();
    // Items land 90 apart, centred on the place: three of them start from -90, 0 and 90 before the
    // random shift.
    float aside = -float(found.ItemsCount() - 1) * 45;
    for (const auto& [item, count] : found.Items()) {
        Run(Hop(item, count, from + Vec2{0, -30}, from + Vec2{aside + chance.Float(-12, 12), chance.Float(6, 30)}));
        aside += 90;
    }
}

Task<> IslandDigger::Hop(std::string item, int count, Vec2 from, Vec2 to) {
    UICashDataProvider& visuals = Inject();
    const std::vector<ItemVisualData> looks = visuals.GetItemsVisualData({{item, count}});
    // An item without a picture neither hops nor flies.
    if (looks.empty()) co_return;
    Node& made = things->node->AddChild("found");
    const Ref<Node> picture = &made;
    AtEnd gone([picture] {
        if (picture) picture->Destroy();
    });
    made.box.isFloating = true;
    made.box.size = {itemSize, itemSize};
    made.box.sprite = looks[0].SpriteSmall;
    made.box.shift = {from.x - itemSize / 2, from.y - itemSize / 2};
    // Sorted by where it lands, not by where it starts.
    made.box.order = to.y + 20;
    co_await Tween::Jump(picture, to - from, 110, 1, 0.45f).Play().Ended();
    co_await RealSeconds(0.35);
    if (picture) flying.Launch(item, count, Layout::OnScreen(*picture).Centre());
}

}
