/*
 * Works out what can be done with each thing on an island, takes the payment, moves the thing on
 * and opens new ground. DeedFor chooses the deed; for work, Pay debits the price and saves it with
 * the thing, then Change advances the step and pays the reward, or CallOff gives the price back.
 * Change, Read and SetLook end in Follow, which opens zones and lets the story react until nothing
 * more moves. Progress lies in the rows of Saved(), while open zones and reachable ways are held
 * in memory.
 */
#include "expedition/Island.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/events/WindowEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/IslandRows.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowController.h"
#include <algorithm>
#include <cmath>
#include <deque>
#include <set>

namespace velmora {

using state::expedition::StateObjectSaveData;

Island::Island(Expedition& expedition, const ExpeditionEventData& data) : data(data), map(data.skinId), expedition(expedition) {
    Ticker& ticker = Inject();
    Listen<&Island::OnWindowShown>();
    Listen<&Island::KeepPace>(ticker.OnOneSecondTickUnscaled);
}

SaveDataObject& Island::Saved() const { return expedition.Current(); }
void Island::OnWindowShown(const Window_Show& shown) { story.WindowShown(shown.Window->Kind()); }

void Island::Follow() {
    mustFollow = true;
    // A call from within, say by the story or a listener, only sets mustFollow and returns. The
    // loop below then takes another round instead of recursing.
    if (std::exchange(isFollowing, true)) return;
    {
        // Reset before the events at the end are fired, so that a listener which calls Follow
        // there gets a full run of its own.
        AtEnd done([this] { isFollowing = false; });
        KeepPace();
        while (std::exchange(mustFollow, false)) {
            // Finished things may have freed cells, so the ways are dropped and worked out anew
            // when next asked for.
            ways.reset();
            while (OpenZones()) {}
            Grow();
            mustFollow |= story.Follow();
        }
    }
    StateChangedEvent::Fire();
    OnChanged();
}

// The ground

/// One that has been open stays so, also when a story sets back what opened it: its first thing remembers it.
bool Island::OpenZones() {
    bool isNew = false;
    for (const auto& [letter, zone] : map.Zones()) {
        if (open.contains(letter)) continue;
        const auto* first = FindBy(map.Things(), letter, &Thing::zone);
        const auto* saved = first ? FindRow(MapRows(Saved()).defaultObjects, first->id) : nullptr;
        // A way is met when enough of the things it names are finished. With the names campfire
        // and workbench and a count of 2, both are needed; a zone opens as soon as one of its ways
        // is met.
        const auto opens = [this](const ZoneData::Way& way) {
            int finished = 0;
            for (const std::string& name : way.of)
                for (const Thing* thing : map.Named(name)) finished += IsFinished(*thing);
            return finished >= way.count;
        };
        const bool wasOpen = saved && saved->status == int(MapObjectStatusEnum::Open);
        // A zone with a count of 0 needs nothing and opens at once.
        if (!wasOpen && zone.count > 0 && std::ranges::none_of(zone.ways, opens)) continue;
        open.insert(letter);
        isNew = true;
        // Written before OnZoneOpened, so listeners find the zone open in the saved state too.
        if (zone.count > 0 && !wasOpen && first) RowOf(MapRows(Saved()).defaultObjects, first->id).status = int(MapObjectStatusEnum::Open);
        OnZoneOpened(letter);
    }
    return isNew;
}

MapObjectStatusEnum Island::Status(char zone) const {
    if (open.contains(zone)) return MapObjectStatusEnum::Open;
    // Unlocked means that a zone already open names this one among its children; it is the next
    // that can be reached.
    const bool isNext = std::ranges::any_of(
        open, [&](char parent) { return std::ranges::count(map.Zones().at(parent).children, std::string(1, zone)) > 0; });
    return isNext ? MapObjectStatusEnum::Unlocked : MapObjectStatusEnum::Locked;
}

bool Island::IsRegionOpen(std::string_view name) const {
    return std::ranges::any_of(open, [&](char zone) { return map.Zones().at(zone).name == name; });
}

// Tells whether the player can walk on a cell. A cleared bush leaves its cell free, while a
// finished building still blocks it unless it is flat.
bool Island::IsFree(Cell cell) const {
    if (!open.contains(map.ZoneAt(cell))) return false;
    const Thing* thing = map.At(cell);
    if (!thing) return true;
    if (thing->kind->is == ThingType::scenery) return thing->kind->flat || thing->kind->gift;
    return IsFinished(*thing) && (thing->kind->is == ThingType::bush || thing->kind->flat);
}

Cell Island::Stands() const {
    const auto& saved = Saved().CharacterPosition;
    const Cell cell = saved ? Cell{int(saved->x), int(saved->y)} : map.Start();
    // The saved cell may no longer be free, and then he stands at the start of the map.
    return IsFree(cell) ? cell : map.Start();
}

void Island::StandAt(Cell cell) {
    auto& saved = Saved().CharacterPosition.OrNew();
    saved.x = float(cell.x);
    saved.y = float(cell.y);
    // The ways begin where he stands, so they don't hold after a move.
    ways.reset();
    StateChangedEvent::Fire();
}

const Ways& Island::Ways() const {
    // Worked out on first use and kept until StandAt or Follow drops it. Code that changes what
    // IsFree answers has to end in Follow, or paths go by the old ground.
    if (!ways) ways.emplace(Stands(), [this](Cell cell) { return IsFree(cell); });
    return *ways;
}

bool Island::IsInReach(const Thing& thing) const { return open.contains(thing.zone) && Ways().Reaches(thing); }

// Things

const StateObjectSaveData* Island::FindSaved(const Thing& thing) const { return FindRow(MapRows(Saved()).stateObjects, thing.id); }

int Island::Step(const Thing& thing) const {
    const StateObjectSaveData* saved = FindSaved(thing);
    // No row means the thing is untouched. The clamp keeps a saved step within the steps that the
    // thing has now.
    return saved ? std::clamp(saved->currentIndex, 0, thing.Steps()) : 0;
}

std::string Island::Look(const Thing& thing) const {
    const int step = Step(thing);
    // A step past the last look gives an empty one, by which DeedFor knows that nothing is left to
    // do there.
    return step < int(thing.looks.size()) ? thing.looks[step] : "";
}

std::string Island::NextLook(const Thing& thing) const {
    // Stays at the last look: with three looks and step 2, min(3, 2) is 2.
    return thing.looks[std::min<std::size_t>(Step(thing) + 1, thing.looks.size() - 1)];
}

// Bushes, buildings and gifts are finished by their step, generators by the number of harvests,
// and the rest by a flag in their row. A generator with harvests of 0 has no limit and is never
// finished.
bool Island::IsFinished(const Thing& thing) const {
    if (thing.kind->is == ThingType::bush || thing.kind->is == ThingType::building || thing.kind->gift) return Step(thing) >= thing.Steps();
    if (thing.kind->is == ThingType::generator) {
        const auto* saved = FindRow(MapRows(Saved()).generators, thing.id);
        return thing.kind->harvests > 0 && saved && saved->currentCycle >= thing.kind->harvests;
    }
    const auto* saved = FindRow(MapRows(Saved()).defaultObjects, thing.id);
    return saved && saved->completed;
}

bool Island::IsWorkLeft() const {
    return std::ranges::any_of(map.Things(), [this](const Thing& thing) {
        return (thing.kind->is == ThingType::bush || thing.kind->is == ThingType::building) && !IsFinished(thing);
    });
}

Deed Island::DeedFor(const Thing& thing) const {
    const ThingType is = thing.kind->is;
    // The order of the checks decides the answer: clouds come before a missing way, since
    // IsInReach fails for both, and an unfinished building is worked on before it can serve as a
    // station or generator.
    if ((is == ThingType::scenery && !thing.kind->gift) || Look(thing).empty()) return Deed::Nothing;
    if (!open.contains(thing.zone)) return Deed::UnderClouds;
    if (!IsInReach(thing)) return Deed::NoWay;
    if (thing.kind->gift) return Deed::Film;
    if (is == ThingType::bush || (is == ThingType::building && !IsFinished(thing))) {
        const ObjectsTransitionData* next = data.FindTransition(Look(thing));
        const auto isAsked = [](const auto& line) { return line.value < 0; };
        // A price that asks for two or more resources, or a transition marked for it, gives
        // Upgrade. One that asks for energy alone is plain Work.
        return next && (next->isActiveOneResourceWindow || std::ranges::count_if(next->prices, isAsked) > 1) ? Deed::Upgrade : Deed::Work;
    }
    if (is == ThingType::sign) return Deed::Read;
    if (thing.Does(ThingType::station)) return Deed::Craft;
    if (!thing.Does(ThingType::generator)) return Deed::Nothing;
    const auto* saved = FindRow(MapRows(Saved()).generators, thing.id);
    if (thing.kind->harvests > 0 && saved && saved->currentCycle >= thing.kind->harvests) return Deed::Nothing;
    return IsReady(thing) ? Deed::Collect : Deed::Wait;
}

// Negative amounts are asked and positive ones are given. A look without a transition gets an
// empty list that lives as long as the program, so the reference stays valid.
static const Exchanged& ExchangedFor(const Island& island, const Thing& thing) {
    static const Exchanged nothing;
    const ObjectsTransitionData* next = island.data.FindTransition(island.Look(thing));
    return next ? next->prices : nothing;
}

/// What was paid is saved as it is asked for, which tells how many times.
int Island::TimesPaid(const Thing& thing) const {
    const StateObjectSaveData* saved = FindSaved(thing);
    if (!saved) return 0;
    // If 2 energy are asked for and 6 were saved, it was paid 3 times. At least 1 comes out, so a
    // payment still counts when the price has since risen above the saved amount.
    for (const auto& line : saved->currentTransitionPrice)
        if (const int asked = -ExchangedFor(*this, thing).Get(line.locationResource); line.paid && asked > 0)
            return std::max(1, line.amount / asked);
    return 0;
}

/// Tickets may make energy cheaper, by so many percent.
static int Discounted(WalletController& wallet, int energy) {
    const int percent = std::clamp(wallet.GetItemCount(ItemIds::ExpeditionEnergyPriceDiscount), 0, 100);
    // Halves are rounded to the even number by default: at 50 percent, 5 energy cost 2 and 7 cost
    // 4. The amount arrives already multiplied, so it is rounded once for all the times together.
    return int(std::nearbyint(float(100 - percent) / 100 * float(energy)));
}

static CashData PriceIn(WalletController& wallet, const Exchanged& exchanged, int times = 1) {
    CashData price;
    for (const auto& [resource, amount] : exchanged)
        if (amount < 0)
            price.Add(ExpeditionStock::ItemOf(resource), resource == "energy" ? Discounted(wallet, -amount * times) : -amount * times);
    return price;
}

static CashData RewardIn(const Exchanged& exchanged, int times = 1) {
    CashData reward;
    for (const auto& [resource, amount] : exchanged)
        if (amount > 0) reward.Add(ExpeditionStock::ItemOf(resource), amount * times);
    return reward;
}

// Also true for a list that asks for nothing.
static bool IsOnlyForEnergy(const Exchanged& exchanged) {
    return std::ranges::all_of(exchanged, [](const auto& line) { return line.value >= 0 || line.key == "energy"; });
}

CashData Island::PriceOf(const Thing& thing) const {
    // What is already paid costs nothing more.
    if (TimesPaid(thing) > 0) return {};
    return PriceIn(wallet, ExchangedFor(*this, thing), TimesFor(thing));
}

int Island::TimesFor(const Thing& thing) const {
    return thing.kind->is == ThingType::bush && IsOnlyForEnergy(ExchangedFor(*this, thing)) ? multiplier : 1;
}

CashData Island::RewardOf(const Thing& thing) const {
    const Deed deed = DeedFor(thing);
    const GeneratorData* grows = deed == Deed::Collect || deed == Deed::Wait ? data.FindGenerator(thing.key) : nullptr;
    if (grows) return RewardIn(data.Pool(grows->Resource));
    // Once paid, the times saved with the payment count, so switching the multiplier during the
    // work doesn't change the reward.
    const int paid = TimesPaid(thing);
    return RewardIn(ExchangedFor(*this, thing), paid > 0 ? paid : TimesFor(thing));
}

bool Island::Pay(const Thing& thing) {
    const Deed deed = DeedFor(thing);
    if (deed != Deed::Work && deed != Deed::Upgrade) return false;
    // Paying again is a success that takes nothing, so work that was broken off after the payment
    // can go on.
    if (TimesPaid(thing) > 0) return true;
    const Exchanged& asked = ExchangedFor(*this, thing);
    const int times = TimesFor(thing);
    const CashData price = PriceOf(thing);
    if (!wallet.CanAfford(price) || !wallet.Debit(price, {"upgrades"})) return false;
    StateObjectSaveData& saved = RowOf(MapRows(Saved()).stateObjects, thing.id);
    saved.currentTransitionPrice.clear();
    for (const auto& [resource, amount] : asked) {
        if (amount >= 0) continue;
        auto& line = saved.currentTransitionPrice.Add();
        line.locationResource = resource;
        // Saved under the name in the event's data and without the discount, because TimesPaid
        // divides it by the amount asked there. 2 energy at 3 times are saved as 6, whatever the
        // wallet was charged.
        line.amount = -amount * times;
        line.paid = true;
    }
    StateChangedEvent::Fire();
    if (deed == Deed::Upgrade) OnUpgradePaid(&thing, &price);
    OnChanged();
    return true;
}

bool Island::Change(const Thing& thing) {
    const Exchanged& exchanged = ExchangedFor(*this, thing);
    // A step that asks for nothing has no paid line to find, so it goes ahead once without Pay.
    const bool isFree = std::ranges::none_of(exchanged, [](const auto& line) { return line.value < 0; });
    const int times = isFree ? 1 : TimesPaid(thing);
    if (times == 0 || Step(thing) >= thing.Steps()) return false;
    // Worked out before the step moves on, as TimesPaid reads the lines that are cleared next.
    const CashData reward = RewardIn(exchanged, times);
    StateObjectSaveData& saved = RowOf(MapRows(Saved()).stateObjects, thing.id);
    saved.currentTransitionPrice.clear();
    ++saved.currentIndex;
    // IsFinished reads the step from this same row, so the index has to be raised first.
    saved.completed = IsFinished(thing);
    if (!reward.IsEmpty()) wallet.Payroll(reward, {"container"});
    OnWorked(&thing);
    Follow();
    return true;
}

void Island::CallOff(const Thing& thing) {
    // Read before the lines are cleared, for they are the only record of the payment. Nothing paid
    // means nothing to give back, so it can be called at any time.
    const int times = TimesPaid(thing);
    if (times == 0) return;
    const CashData paid = PriceIn(wallet, ExchangedFor(*this, thing), times);
    RowOf(MapRows(Saved()).stateObjects, thing.id).currentTransitionPrice.clear();
    DropIfEmpty(MapRows(Saved()).stateObjects, thing.id);
    // Marked as given back, so that the story doesn't take it for something found.
    wallet.Payroll(paid, {"upgrades", ExpeditionStock::GivenBack});
    OnChanged();
}

bool Island::Read(const Thing& thing) {
    if (DeedFor(thing) != Deed::Read) return false;
    RowOf(MapRows(Saved()).defaultObjects, thing.id).completed = true;
    Follow();
    return true;
}

void Island::SetLook(const Thing& thing, int index) {
    // An index equal to the number of looks is allowed: it is the step at which nothing is left to
    // see.
    if (index < 0 || index > int(thing.looks.size()))
        return Log::Error("Incorrect set stateIndex: {0} (assetKey: {1}, objectId: {2})", index, thing.key, thing.id);
    // A payment belongs to the look it was made for, so it goes back before the look changes.
    CallOff(thing);
    StateObjectSaveData& saved = RowOf(MapRows(Saved()).stateObjects, thing.id);
    saved.currentIndex = index;
    saved.completed = IsFinished(thing);
    DropIfEmpty(MapRows(Saved()).stateObjects, thing.id);
    OnWorked(&thing);
    Follow();
}

// Looks for the next bush to go on with, at most 3 cells away in a straight line between first
// cells: an offset of (2, 2) is 2.8 and fits, (3, 1) is 3.2 and doesn't. Of two equally near, the
// earlier on the map wins.
const Thing* Island::NextBush(const Thing& cleared) const {
    constexpr int farthest = 3;
    const auto distance = [&](const Thing& thing) {
        return std::hypot(thing.cells[0].x - cleared.cells[0].x, thing.cells[0].y - cleared.cells[0].y);
    };
    const Thing* next = nullptr;
    for (const Thing& thing : map.Things())
        if (thing.kind->is == ThingType::bush && &thing != &cleared && distance(thing) <= farthest && DeedFor(thing) == Deed::Work &&
            TimesPaid(thing) == 0 && (!next || distance(thing) < distance(*next)))
            next = &thing;
    return next;
}

void Island::NextMultiplier() {
    // Finds the first multiplier above the present one, which needs the list in ascending order;
    // after the last it begins again.
    const auto next = std::ranges::upper_bound(Multipliers, multiplier);
    multiplier = next == std::end(Multipliers) ? Multipliers[0] : *next;
    OnChanged();
}

void Island::ResetMultiplier() { multiplier = Multipliers[0]; }

CashData Island::PriceOf(const CraftData& recipe) const { return PriceIn(wallet, data.Pool(recipe.Resources)); }
CashData Island::RewardOf(const CraftData& recipe) const { return RewardIn(data.Pool(recipe.Resources)); }

/// By work that is left, by growing it, by what is being made or by a recipe.
bool Island::Gives(const Thing& thing, const std::string& resource) const {
    const auto gives = [&](const Exchanged& exchanged) { return exchanged.Get(resource) > 0; };
    // Begins at the present step, so what earlier steps gave no longer counts.
    for (int step = Step(thing); step < thing.Steps(); ++step)
        if (const ObjectsTransitionData* next = data.FindTransition(thing.looks[step]); next && gives(next->prices)) return true;
    const bool isUsedUp = thing.kind->is == ThingType::generator && IsFinished(thing);
    const GeneratorData* grows = thing.Does(ThingType::generator) && !isUsedUp ? data.FindGenerator(thing.key) : nullptr;
    if (grows && gives(data.Pool(grows->Resource))) return true;
    const auto isMade = [&](const Production& made) { return gives(data.Pool(made.recipe->Resources)); };
    // A recipe that can be made only once drops out when this station has made it.
    const auto canBeMade = [&](const CraftData& recipe) {
        return recipe.StationKey == thing.key && gives(data.Pool(recipe.Resources)) && !(recipe.OnceCraft && WasMade(thing, recipe));
    };
    return thing.Does(ThingType::station) &&
           (std::ranges::any_of(Productions(thing), isMade) || std::ranges::any_of(data.craftData, canBeMade));
}

bool Island::CanStillCome(const std::string& resource) const {
    return std::ranges::any_of(map.Things(), [&](const Thing& thing) { return Gives(thing, resource); });
}

/// Else one that can be seen, though something stands in the way.
template <class Fits> const Thing* Island::Nearest(Fits fits) const {
    const Thing *nearest = nullptr, *seen = nullptr;
    std::size_t shortest = 0;
    for (const Thing& thing : map.Things()) {
        const Deed deed = DeedFor(thing);
        if (deed == Deed::Nothing || deed == Deed::UnderClouds || !fits(thing)) continue;
        if (deed == Deed::NoWay) {
            // Only the first such thing is remembered, and it is returned only if nothing can be
            // reached.
            if (!seen) seen = &thing;
            continue;
        }
        const std::size_t way = Ways().PathTo(thing).size();
        if (!nearest || way < shortest) nearest = &thing, shortest = way;
    }
    return nearest ? nearest : seen;
}

// Finds what to clear first on the way to a thing, by the route with the fewest obstacles. Null
// means either that nothing stands in the way or that no route leads there.
const Thing* Island::InTheWay(const Thing& thing) const {
    const auto canGo = [](const Thing* there) {
        return there && (there->kind->is == ThingType::bush || (there->kind->is == ThingType::building && there->kind->flat));
    };
    struct Step {
        Cell cell;
        const Thing* first;
    };
    std::deque<Step> edge{{Stands(), nullptr}};
    for (std::set<Cell> been; !edge.empty();) {
        const auto [cell, first] = edge.front();
        edge.pop_front();
        if (!been.insert(cell).second) continue;
        for (const Cell next : Beside(cell)) {
            const Thing* there = map.At(next);
            if (there == &thing) return first;
            // Free cells go to the front and blocked ones to the back, so cells are taken in order
            // of the obstacles passed. A long way round past one bush is thus found before a
            // straight one through two.
            if (IsFree(next)) edge.push_front({next, first});
            else if (canGo(there) && open.contains(map.ZoneAt(next))) edge.push_back({next, first ? first : there});
        }
    }
    return nullptr;
}

const Thing* Island::WhereIs(const std::string& resource) const {
    return Nearest([&](const Thing& thing) { return Gives(thing, resource); });
}

const Thing* Island::WhereIs(const StoryTrigger& wanted) const {
    // A wanted resource goes before the things the trigger means; those are asked for only when no
    // resource is named.
    if (!wanted.Values.LocationResource.id.empty()) return WhereIs(wanted.Values.LocationResource.id);
    const std::vector<const Thing*> meant = story.Meant(wanted);
    return Nearest([&](const Thing& thing) { return !IsFinished(thing) && std::ranges::count(meant, &thing) > 0; });
}

}
