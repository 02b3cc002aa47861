/*
 * Brings residents onto the island and moves the things that float, nod or sidestep. Refresh
 * compares who should be here with who is present, removes those whose time is over, and starts
 * one Live task for each walker it makes; that task leads him until he or the island is gone.
 * OnUpdate works apart from this and sets the offsets of moving things anew from the clock. Until
 * Show has given an island, both do nothing.
 */
#include "expedition/scene/IslandLife.h"
#include "engine/Random.h"
#include "engine/animator/Animator.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandPlaces.h"
#include "expedition/scene/IslandThings.h"
#include "expedition/scene/IslandWalker.h"
#include "ui/people/Person.h"
#include <cmath>

namespace velmora {

template struct Components<IslandLife>;

void IslandLife::Describe(Fields& f) { f(FIELDS(residents, things, character)); }

void IslandLife::Show(Ref<Island> shown) {
    island = shown;
    Refresh();
}

// People

static bool IsDone(const Island& island, const std::string& name) {
    // Only the first thing of that name counts, and a name that nothing has is not done.
    const std::vector<const Thing*> meant = island.map.Named(name);
    return !meant.empty() && island.IsFinished(*meant[0]);
}

bool IslandLife::IsHere(const Resident& resident) const {
    // Somebody who was a thing is here once it is finished; `since` and `until` are not asked
    // then.
    if (!resident.was.empty()) return IsDone(*island, resident.was);
    const bool hasCome = resident.since.empty() || IsDone(*island, resident.since) || island->IsRegionOpen(resident.since);
    return hasCome && (resident.until.empty() || !IsDone(*island, resident.until));
}

/// A free cell beside his thing.
Cell IslandLife::HomeOf(const Resident& resident) const {
    const std::vector<const Thing*> beside = island->map.Named(resident.was.empty() ? resident.near : resident.was);
    if (!beside.empty())
        for (const Cell cell : beside[0]->cells)
            for (const Cell next : Beside(cell))
                if (island->IsFree(next)) return next;
    return island->Stands();
}

void IslandLife::Refresh() {
    if (!island) return;
    for (std::size_t i = 0; i < residents.size(); ++i) {
        Ref<IslandWalker>& walker = present[i];
        const bool isHere = IsHere(residents[i]);
        for (const Thing* left : island->map.Named(residents[i].was)) things->SetLeft(*left, isHere);
        // The entry is emptied, so that a later Refresh can make him again.
        if (!isHere && walker) walker->node->Destroy(), walker = {};
        if (!isHere || walker) continue;
        Node& made = Templates::Make("widgets/island/Resident", *things->node);
        walker = made.Get<IslandWalker>();
        walker->SetSize(residents[i].size);
        walker->person->SetLook({residents[i].look});
        walker->PlaceAt(IslandPlaces::FootOf(HomeOf(residents[i])) + Vec2{residents[i].follows ? -60.f : 0.f, 0});
        Run(Live(i, walker));
    }
}

/// He looks around, goes a few steps and waits again. Who follows her comes after when she has gone on.
Task<> IslandLife::Live(std::size_t number, Ref<IslandWalker> walker) {
    Random& chance = Random::Shared();
    while (walker && island) {
        const Resident& resident = residents[number];
        const Vec2 here = walker->Place();
        if (resident.follows) {
            // He keeps to the side of her that he is already on, 75 away.
            const Vec2 spot = character->Place() + Vec2{here.x < character->Place().x ? -75.f : 75.f, 4};
            if (Distance(here, spot) > 900) co_await walker->Jump(spot);
            else if (Distance(here, spot) > 130) co_await walker->Walk(spot);
            else co_await Seconds(0.3);
            continue;
        }
        co_await Seconds(chance.Float(2, 7));
        if (!walker || !island) co_return;
        if (chance.Int(0, 4) == 0) walker->person->node->Get<Animator>()->SetTrigger("Attract");
        const std::vector<Cell> around = Beside(IslandPlaces::CellAt(walker->Place() - Vec2{0, 20}));
        const Cell next = around[chance.Int(0, int(around.size()))], home = HomeOf(resident);
        // He stays within three steps of home: with home at (5, 5) he may go to (7, 6), but not to
        // (7, 7).
        if (island->IsFree(next) && std::abs(next.x - home.x) + std::abs(next.y - home.y) <= 3)
            co_await walker->Walk(IslandPlaces::FootOf(next) + Vec2{chance.Float(-25, 25), 0});
    }
}

// Things

void IslandLife::OnUpdate() {
    if (!island) return;
    // Kept below 3600, so that a float still has room for small steps.
    const float now = float(std::fmod(Clock::RealNow(), 3600));
    for (const Thing& thing : island->map.Things()) {
        const std::string& moves = thing.kind->moves;
        if (moves.empty()) continue;
        const Ref<Node> there = things->NodeOf(thing);
        if (!there) continue;
        // Shifts the phase by the thing's number, so that neighbours do not all move in step.
        const float own = float(thing.id % 97);
        if (moves == "floats") there->position.y = island->IsFinished(thing) ? 12 * std::sin(now * 0.9f + own) : 0;
        if (moves == "nods") {   // around its foot
            const float turn = 1.6f * std::sin(now * 1.1f + own) + 0.7f * std::sin(now * 2.3f + own), angle = turn * 0.01745f;
            // The turn is around the picture's middle, so the picture is moved along to keep its
            // foot, 40 above the lower edge, in place. At a height of 280 `high` is 100, and a
            // turn of 2 degrees moves it about 3.5 sideways.
            const float high = there->box.size.y / 2 - 40;
            there->turn = turn;
            there->position = {high * std::sin(angle), high * (1 - std::cos(angle))};
            const Vec2 foot = IslandPlaces::FootOf(thing), behind = character->Place() - foot;   // nobody hides her
            const bool isHiding = std::abs(behind.x) < 85 && behind.y < -10 && behind.y > -there->box.size.y + 60;
            // The cap at 1 keeps a long frame from overshooting.
            there->alpha += ((isHiding ? 0.5f : 1.f) - there->alpha) * std::min(1.f, 6 * float(Clock::UnscaledDelta()));
            if (there->alpha > 0.99f) there->alpha = 1;
        }
        if (moves == "sidesteps") {   // two to the left, two to the right, with rests
            // At a `way` of 2.25 it is going back: `at` is 0.75, which gives x = 11 and a full hop
            // of 7 upwards.
            const float way = std::fmod(now * 0.5f + own, 4.f), at = way < 1 ? way : way < 2 ? 1 : way < 3 ? 3 - way : 0;
            const float step = std::abs(std::sin(at * 2 * 3.14159f));
            there->position = {44 * (at - 0.5f), -7 * step};
        }
    }
}

}
